import { openBrowserAsync } from 'expo-web-browser';
import { Linking } from 'react-native';
import { succeeded } from './succeeded';

// Addresses come from other people's records: none may start another app or run a script.
export const isWebAddress = (url: string) => /^https?:\/\//i.test(url);

async function open(url: string, opener: (url: string) => Promise<unknown>): Promise<boolean> {
  const address = url.trim();
  if (!isWebAddress(address)) return false;
  return succeeded(opener(address));
}

/** Shows a web page over the app. False when it can't be opened. */
export const openInBrowser = (url: string): Promise<boolean> => open(url, openBrowserAsync);

/** Hands a web address to the app that the phone has for it. False when it can't be opened. */
export const openLink = (url: string): Promise<boolean> =>
  open(url, (address) => Linking.openURL(address));

export { shareMessage } from './shareMessage';
