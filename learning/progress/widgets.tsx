/*
 * Draws the day's quests, a percentage with its meter, and the badges. The components load nothing
 * and keep no state: the lists and their order come from `QUESTS` and `BADGES`, and the props only
 * decide which entries look done or earned.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '#/i18n';
import { Badge, Icon, Inline, Panel, Stack, Txt } from '#/ui/kit';
import { colors, inks, radius, spacing } from '#/ui/theme';
import { BADGES } from './badges';
import { QUESTS, type QuestSignals } from './game';
import { Meter } from './Meter';

export function QuestList({ signals }: { signals: QuestSignals }) {
  const { t } = useTranslation();
  return (
    <Stack gap="sm">
      {QUESTS.map(({ key, emoji, reward }) => {
        // The key finds both the signal and the translated title, so a new quest also needs its
        // `game.quest_` text.
        const [done, title] = [signals[key], t(`game.quest_${key}`)];
        // The box only shows the state and can't be pressed, hence `aria-disabled`. It carries the
        // title as its label, because a screen reader would otherwise meet a checkbox without a
        // name.
        return (
          <Panel key={key} tone={done ? 'success' : 'neutral'}>
            <Inline>
              <View
                accessible
                role="checkbox"
                aria-label={title}
                aria-checked={done}
                aria-disabled
                style={[styles.check, done && styles.checked]}
              >
                {done && <Icon name="check" size={16} color={colors.surface} />}
              </View>
              <Txt kind="small" grow tone={done ? 'success' : undefined}>{`${emoji} ${title}`}</Txt>
              <Badge label={reward} tone="secondary" />
            </Inline>
          </Panel>
        );
      })}
    </Stack>
  );
}

export function StatRing({
  value,
  label,
  color = colors.primary,
}: {
  value: number;
  label: string;
  color?: string;
}) {
  // The ring is a plain border that looks the same at 10 and at 90; the meter below shows the
  // share. The text may grow by a fifth at most, since the ring's size is fixed.
  return (
    <View style={styles.stat}>
      <View style={[styles.ring, { borderColor: color }]}>
        <Txt kind="strong" maxFontSizeMultiplier={1.2}>{`${value}%`}</Txt>
      </View>
      <View style={styles.meter}>
        <Meter label={label} percent={value} color={color} height={5} />
      </View>
      <Txt kind="label" center>
        {label}
      </Txt>
    </View>
  );
}

export function BadgeGrid({ earned }: { earned: readonly string[] }) {
  return (
    <View style={styles.grid}>
      {BADGES.map(({ key, emoji, title, desc }) => {
        // Goes through all known badges, so an earned key that isn't in `BADGES` draws nothing. A
        // locked badge still shows its title and description.
        const has = earned.includes(key);
        return (
          <Panel key={key} tone={has ? 'primary' : 'neutral'} style={styles.badge}>
            <Txt center style={[styles.emoji, !has && styles.locked]}>
              {has ? emoji : '🔒'}
            </Txt>
            <Txt kind="label" center tone={has ? 'primary' : 'neutral'} style={styles.title}>
              {title}
            </Txt>
            <Txt kind={has ? 'small' : 'muted'} center style={styles.desc}>
              {desc}
            </Txt>
          </Panel>
        );
      })}
    </View>
  );
}

/**
 * `as const` keeps 'center' a literal, which the style types require.
 */
const circle = (size: number) =>
  ({
    alignItems: 'center',
    borderRadius: radius.pill,
    height: size,
    justifyContent: 'center',
    width: size,
  }) as const;

/**
 * Three badges and two gaps make 3 × 31.9 + 2 × 2 = 99.7 per cent, so three fit in a row; at 32.1
 * the third would wrap.
 */
const styles = StyleSheet.create({
  check: { ...circle(22), borderColor: inks.borderStrong, borderWidth: 1.5 },
  checked: { backgroundColor: inks.success, borderWidth: 0 },
  stat: { alignItems: 'center', flex: 1, gap: spacing.sm },
  ring: { ...circle(64), borderWidth: 5 },
  meter: { width: '70%' },
  grid: { columnGap: '2%', flexDirection: 'row', flexWrap: 'wrap', rowGap: spacing.sm },
  badge: { gap: 2, paddingHorizontal: spacing.xs, width: '31.9%' },
  emoji: { fontSize: 26 },
  locked: { opacity: 0.6 },
  title: { fontSize: 12 },
  desc: { fontSize: 11 },
});
