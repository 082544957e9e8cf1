/*
 * Draws the bell with the count of unread notifications and leads to their list. The count comes
 * from the notifications context, so the bell must stand inside `NotificationsProvider`, or the
 * hook throws. Pressing only navigates and marks nothing as seen.
 */
import { router } from 'expo-router';
import { Pressable, StyleSheet, View } from 'react-native';
import { useTranslation } from '#/i18n';
import { Text } from '#/ui/Text';
import { colors, fonts, radius, spacing } from '#/ui/theme';
import { useNotifications } from './NotificationsProvider';
import { badgeOf } from './notification';

/** Counts what is unread, and opens the list. */
export function NotificationBell() {
  const { t } = useTranslation();
  // An empty text means no badge, and the label is then the bare name; with '3' the label ends in
  // ": 3".
  const badge = badgeOf(useNotifications().unread);
  const name = t('screens.notifications');
  return (
    <Pressable
      role="button"
      aria-label={badge ? `${name}: ${badge}` : name}
      // Not a second list on top of the first.
      onPress={() => router.navigate('/me/notifications')}
      style={styles.bell}
    >
      <Text allowFontScaling={false} style={styles.glyph}>
        🔔
      </Text>
      {badge !== '' && (
        <View style={styles.badge}>
          <Text maxFontSizeMultiplier={1.3} style={styles.count}>
            {badge}
          </Text>
        </View>
      )}
    </Pressable>
  );
}

/**
 * The badge is placed by `end`, so it changes sides in right-to-left layouts, and it widens from
 * 18 with longer text.
 */
const styles = StyleSheet.create({
  bell: {
    width: 44,
    height: 44,
    marginEnd: spacing.sm,
    alignItems: 'center',
    justifyContent: 'center',
  },
  glyph: { fontSize: 20 },
  badge: {
    position: 'absolute',
    top: 3,
    end: 1,
    minWidth: 18,
    paddingHorizontal: spacing.xs,
    alignItems: 'center',
    borderRadius: radius.pill,
    backgroundColor: colors.error,
  },
  count: { color: colors.surface, fontFamily: fonts.bold, fontSize: 11, lineHeight: 18 },
});
