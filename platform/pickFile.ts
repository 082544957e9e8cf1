import { getDocumentAsync } from 'expo-document-picker';

export type PickedFile = { uri: string; name: string; mimeType?: string; size?: number };

/** Lets the user choose one file of these types, copied into the app's cache. Null when they don't. */
export async function pickFile(type: string | string[]): Promise<PickedFile | null> {
  const { assets } = await getDocumentAsync({ type, copyToCacheDirectory: true, multiple: false });
  return assets?.[0] ?? null;
}
