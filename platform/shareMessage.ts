import { Share } from 'react-native';

/** Hands a message to the share sheet. Closing the sheet is no failure. */
export async function shareMessage(message: string): Promise<void> {
  await Share.share({ message });
}
