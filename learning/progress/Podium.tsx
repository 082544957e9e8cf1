/*
 * Draws the top three of a ranking on pedestals, with the winner in the middle and the viewer's
 * own avatar ringed. It takes `rows` as already ranked and does no sorting: the index in the list
 * is the place.
 */
import { StyleSheet, View } from 'react-native';
import { Avatar, Card, Txt } from '#/ui/kit';
import { colors, radius, spacing } from '#/ui/theme';
import type { LeaderboardRow } from './records';

export const MEDALS = ['🥇', '🥈', '🥉'];

/**
 * Listed from left to right: second, first, third. `place` counts from 0 and picks both the row
 * and the medal; the rest is passed on as the pedestal's style.
 */
const STEPS = [
  { place: 1, height: 64, backgroundColor: colors.textFaint },
  { place: 0, height: 92, backgroundColor: colors.accent },
  { place: 2, height: 48, backgroundColor: colors.warning },
];

/** The first three of a ranking. A screen reader finds them in the list below. */
export function Podium({ rows, me }: { rows: readonly LeaderboardRow[]; me: string }) {
  return (
    <Card style={styles.card}>
      <View aria-hidden style={styles.steps}>
        {STEPS.map(({ place, ...pedestal }) => {
          // Undefined when fewer than three are ranked. The column is still drawn empty, so a lone
          // winner stays in the middle.
          const row = rows[place];
          return (
            <View key={place} style={styles.step}>
              {row && (
                <>
                  <Txt style={styles.medal}>{MEDALS[place]}</Txt>
                  <View style={[styles.ring, row.user_id === me && styles.mine]}>
                    <Avatar name={row.name} size={48} />
                  </View>
                  <Txt kind="small" numberOfLines={1} style={styles.name}>
                    {row.name || '—'}
                  </Txt>
                  <Txt kind="strong" tone="primary">
                    {row.points}
                  </Txt>
                  <View style={[styles.pedestal, pedestal]} />
                </>
              )}
            </View>
          );
        })}
      </View>
    </Card>
  );
}

/**
 * `flex-end` stands the pedestals on one line, and without bottom padding they reach the card's
 * edge. The ring is always there, transparent for others, so marking the viewer shifts nothing.
 */
const styles = StyleSheet.create({
  card: { paddingBottom: 0 },
  steps: { alignItems: 'flex-end', flexDirection: 'row', gap: spacing.xs },
  step: { alignItems: 'center', flex: 1, gap: 2 },
  medal: { fontSize: 24 },
  ring: { borderColor: 'transparent', borderRadius: radius.pill, borderWidth: 2.5 },
  mine: { borderColor: colors.primary },
  name: { maxWidth: '100%' },
  pedestal: { borderTopLeftRadius: radius.sm, borderTopRightRadius: radius.sm, width: '78%' },
});
