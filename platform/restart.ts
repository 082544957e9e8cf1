import { reloadAsync } from 'expo-updates';
import { DevSettings } from 'react-native';

/** Starts the app afresh. Fails where the update client can't reload it. */
export const restartApp = (): Promise<void> => reloadAsync();

/** The same for a user who asks for it, also in a development build. Never fails. */
export const refreshApp = (): Promise<void> =>
  restartApp()
    .catch(() => DevSettings.reload())
    .catch(() => {});
