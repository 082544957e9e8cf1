import { ActivityIndicator, Pressable, StyleSheet, Text } from 'react-native';
import { Alert } from '#/platform/alert';
import { useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import { colors, fonts, radius, spacing } from '#/ui/theme';
import { connectDrive, disconnectDrive, driveConnection, isDriveConfigured } from './connection';

const TITLE = 'Google Drive';

/** The chip with which users connect or disconnect their own Drive. */
export function DriveConnect() {
  const connected = useData({ connected: driveConnection() }).data?.connected;
  const { run: onConnect, busy } = useAction(connectDrive, {
    failed: TITLE,
    reloads: false,
    after: ({ error }) =>
      Alert.alert(TITLE, error ?? 'Connected! Ab photos aapke apne Drive me save honge.'),
  });
  if (!isDriveConfigured) return null;

  const onManage = () =>
    Alert.alert(TITLE, 'Photos aapke Drive me save ho rahe hain.', [
      { text: 'Disconnect', style: 'destructive', onPress: disconnectDrive },
      { text: 'OK' },
    ]);

  const label = connected
    ? '☁ Drive connected — photos aapke Drive me'
    : '🔗 Connect Google Drive (photos ke liye)';
  return (
    <Pressable
      role="button"
      aria-label={label}
      aria-busy={busy}
      disabled={busy}
      onPress={() => (connected ? onManage() : onConnect())}
      style={styles.chip}
    >
      {busy ? (
        <ActivityIndicator size="small" color={colors.primary} />
      ) : (
        <Text style={styles.label}>{label}</Text>
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  chip: {
    alignSelf: 'flex-start',
    justifyContent: 'center',
    minHeight: 44,
    paddingHorizontal: spacing.md,
    borderWidth: 1,
    borderColor: colors.borderStrong,
    borderRadius: radius.pill,
    backgroundColor: colors.surfaceAlt,
  },
  label: { color: colors.primary, fontFamily: fonts.semibold, fontSize: 12 },
});
