import { router } from 'expo-router';
import {
  type DimensionValue,
  Pressable,
  StyleSheet,
  Text,
  useWindowDimensions,
  View,
} from 'react-native';
import { useTranslation } from '#/i18n';
import { useBackendProblem } from '#/shell/data/backendReach';
import { Icon } from '#/ui/Icon';
import { Card, Screen, ui } from '#/ui/kit';
import { MENU_CATEGORIES, type MenuEntry } from '#/ui/menu';
import { colors, font, fonts, radius, spacing } from '#/ui/theme';

const LECTURES: MenuEntry = {
  key: 'lectures',
  icon: '🎬',
  color: colors.violet,
  route: '/lectures',
  status: 'ready',
  symbol: 'play_circle',
};

/** The landing tab: one tile for each tool. */
export default function Calculators() {
  const { t } = useTranslation();
  const problem = useBackendProblem();
  const { fontScale, width } = useWindowDimensions();
  // Fewer for large letters, whose words would break.
  const columns = Math.min(4, Math.floor(width / (70 * fontScale)));
  const tileWidth = `${100 / columns}%` as const;
  const tools = MENU_CATEGORIES.filter(({ key }) => key !== 'projects');
  return (
    <Screen>
      <Card style={styles.sheet}>
        <Text role="heading" style={styles.heading}>
          Tools
        </Text>
        <View style={styles.grid}>
          {tools.map((tool) => (
            <Tile entry={tool} key={tool.key} title={t(`menu.${tool.key}`)} width={tileWidth} />
          ))}
          <Tile entry={LECTURES} title="Lectures" width={tileWidth} />
        </View>
      </Card>
      {problem ? <Text style={styles.problem}>{problem}</Text> : null}
    </Screen>
  );
}

function Tile(props: { entry: MenuEntry; title: string; width: DimensionValue }) {
  const { entry, title, width } = props;
  const { route, status, symbol = 'calculate' } = entry;
  const open = status === 'soon' || !route ? undefined : () => router.push(route);
  return (
    <Pressable
      disabled={!open}
      onPress={open}
      role="button"
      style={({ pressed }) => [
        styles.tile,
        { width },
        pressed && styles.pressed,
        !open && styles.soon,
      ]}
    >
      <View style={styles.square}>
        <Icon name={symbol} size={26} />
      </View>
      <Text numberOfLines={2} style={styles.title}>
        {title}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  problem: { ...ui.muted, textAlign: 'center' },
  sheet: { marginTop: -spacing.sm },
  heading: { ...font('bold', 'lg', 'textMax'), marginBottom: spacing.sm },
  grid: { flexDirection: 'row', flexWrap: 'wrap', marginHorizontal: -spacing.sm },
  tile: {
    alignItems: 'center',
    borderRadius: radius.md,
    gap: spacing.sm,
    paddingHorizontal: spacing.xs,
    paddingVertical: spacing.md,
  },
  pressed: { backgroundColor: colors.ripple },
  soon: { opacity: 0.5 },
  square: {
    alignItems: 'center',
    backgroundColor: colors.surfaceAlt,
    borderRadius: radius.xl,
    height: 52,
    justifyContent: 'center',
    width: 52,
  },
  title: {
    color: colors.text,
    fontFamily: fonts.medium,
    fontSize: 12,
    lineHeight: 19,
    textAlign: 'center',
  },
});
