import { router } from 'expo-router';
import { Platform } from 'react-native';
import { NotificationBell } from '#/shell/notices/NotificationBell';
import { IconButton } from '#/ui/kit';
import { colors, fonts } from '#/ui/theme';

/** A phone draws its own arrow; the one that a browser gets is too small for a thumb. */
const backArrow = ({ canGoBack }: { canGoBack?: boolean }) =>
  canGoBack ? (
    <IconButton
      icon="arrow_back"
      label="Go back"
      tone="secondary"
      onPress={() => router.back()}
      style={{ marginStart: 4 }}
    />
  ) : null;

/** The look of every navigation header, of the stacks and of the tabs. */
export const headerOptions = {
  headerStyle: { backgroundColor: colors.surface },
  headerTintColor: colors.navy,
  headerTitleStyle: { color: colors.textMax, fontFamily: fonts.semibold },
  headerShadowVisible: false,
  headerLeft: Platform.OS === 'web' ? backArrow : undefined,
} as const;

/** The right side of every header but the administrators'. */
export const HeaderRight = () => <NotificationBell />;
