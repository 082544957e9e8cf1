import { Alert } from './alert';

/** Most desktop browsers have no share sheet: there the message is shown, to be copied. */
export async function shareMessage(message: string): Promise<void> {
  if (!navigator.share) {
    return Alert.alert('Share', message, [
      { text: 'Close', style: 'cancel' },
      { text: 'Copy', onPress: () => void navigator.clipboard?.writeText(message) },
    ]);
  }
  await navigator.share({ text: message }).catch((error: Error) => {
    if (error.name !== 'AbortError') throw error;
  });
}
