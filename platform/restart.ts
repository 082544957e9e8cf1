import { reloadAsync } from 'expo-updates';

/** Starts the app afresh. Fails where the update client can't reload it. */
export const restartApp = (): Promise<void> => reloadAsync();
