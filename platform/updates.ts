import { checkForUpdateAsync, fetchUpdateAsync, isEnabled, useUpdates } from 'expo-updates';

/** A newer script of the app: on offer, on its way (with a fraction, where known) or ready to start. */
export type Update = { pending: boolean; downloading: boolean; progress?: number };

export function useUpdate(): Update | null {
  const { isUpdateAvailable, isUpdatePending, isDownloading, downloadProgress } = useUpdates();
  if (!isEnabled || !(isUpdateAvailable || isUpdatePending)) return null;
  return { pending: isUpdatePending, downloading: isDownloading, progress: downloadProgress };
}

/** What it finds shows in `useUpdate`. Never fails. */
export async function checkForUpdate(): Promise<void> {
  if (isEnabled) await checkForUpdateAsync().catch(() => {});
}

export const downloadUpdate = (): Promise<unknown> => fetchUpdateAsync();
