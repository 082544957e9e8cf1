import { router } from 'expo-router';
import { Pressable, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { useTranslation } from '#/i18n';
import { Icon } from '#/ui/Icon';
import { Badge, Screen } from '#/ui/kit';
import { MENU_CATEGORIES } from '#/ui/menu';
import { colors, font, radius, spacing } from '#/ui/theme';

/** All tools for the people who run a site. */
export default function ToolsHub() {
  const { t } = useTranslation();
  const { fontScale } = useWindowDimensions();
  return (
    <Screen contentStyle={styles.grid}>
      {MENU_CATEGORIES.map(({ key, route, status, symbol = 'handyman' }) => {
        const open = status === 'soon' || !route ? undefined : () => router.push(route);
        return (
          <Pressable
            android_ripple={{ color: colors.ripple }}
            disabled={!open}
            key={key}
            onPress={open}
            role="button"
            style={({ pressed }) => [
              styles.tile,
              { minWidth: 100 * fontScale },
              pressed && { backgroundColor: colors.surfaceAlt },
              !open && { opacity: 0.55 },
            ]}
          >
            <View style={styles.square}>
              <Icon name={symbol} size={24} />
            </View>
            <Text style={styles.title}>{t(`menu.${key}`)}</Text>
            {status === 'soon' ? <Badge label={t('menu.comingSoon')} /> : null}
          </Pressable>
        );
      })}
    </Screen>
  );
}

const styles = StyleSheet.create({
  grid: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: spacing.md,
    justifyContent: 'space-between',
    paddingTop: spacing.lg,
  },
  tile: {
    alignItems: 'center',
    backgroundColor: colors.surface,
    borderRadius: radius.md,
    gap: spacing.sm,
    flexGrow: 1,
    paddingHorizontal: spacing.sm,
    paddingVertical: spacing.lg,
    width: '45%',
  },
  square: {
    alignItems: 'center',
    backgroundColor: colors.surfaceAlt,
    borderRadius: radius.md,
    height: 44,
    justifyContent: 'center',
    width: 44,
  },
  title: { ...font('semibold', 'md'), textAlign: 'center' },
});
