import { createURL } from 'expo-linking';
import { maybeCompleteAuthSession, openAuthSessionAsync } from 'expo-web-browser';
import { Platform } from 'react-native';

// In a browser, the window that a sign-in returns to hands its address to the one that waits.
try {
  maybeCompleteAuthSession();
} catch {
  // A browser that keeps no data has no sign-in to complete.
}

/** Where a sign-in ends. A browser can't follow a phone's own schemes: it returns to the app's page. */
export const returnAddress = (onPhone: string): string =>
  Platform.OS === 'web' ? createURL('/') : onPhone;

/** Opens a sign-in page and gives the address at which it returned; null when the user left it. */
export async function signInInBrowser(page: string, returnsTo: string): Promise<string | null> {
  const result = await openAuthSessionAsync(page, returnsTo);
  return (result.type === 'success' && result.url) || null;
}
