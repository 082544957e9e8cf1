/*
 * Shows one chip whose label and press both depend on whether a refresh token is stored on this
 * phone. Without one, a press runs the browser sign-in; with one, it opens a dialog that offers to
 * disconnect. Neither path sets state here: both reload the `driveConnection` query, and the chip
 * redraws from it.
 */
import { Alert } from '#/platform/alert';
import { useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import { GhostButton } from '#/ui/kit';
import { connectDrive, disconnectDrive, driveConnection, isDriveConfigured } from './connection';

const TITLE = 'Google Drive';

/** The button with which users connect or disconnect their own Drive. */
export function DriveConnect() {
  const connected = useData({ connected: driveConnection() }).data?.connected;
  const { run: onConnect, busy } = useAction(connectDrive, {
    failed: TITLE,
    reloads: false,
    // `connectDrive` returns its failures instead of throwing them, so a closed sign-in page shows
    // up here as "Cancelled."
    after: ({ error }) =>
      Alert.alert(TITLE, error ?? 'Connected! Ab photos aapke apne Drive me save honge.'),
  });
  // Stands below the hooks, which React needs in the same order at each render.
  if (!isDriveConfigured) return null;

  const onManage = () =>
    Alert.alert(TITLE, 'Photos aapke Drive me save ho rahe hain.', [
      { text: 'Disconnect', style: 'destructive', onPress: disconnectDrive },
      { text: 'OK' },
    ]);

  // Until the query has answered, `connected` is undefined and counts as not connected.
  const label = connected
    ? '☁ Drive connected — photos aapke Drive me'
    : '🔗 Connect Google Drive (photos ke liye)';
  return (
    <GhostButton
      small
      label={label}
      loading={busy}
      onPress={() => (connected ? onManage() : onConnect())}
      style={{ alignSelf: 'flex-start' }}
    />
  );
}
