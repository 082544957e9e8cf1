/*
 * Draws a grid of unit tiles with their progress and opens a unit's page on a tap. The grid works
 * out the state of each unit from the work and passes it to a tile, which turns it into a mark and
 * a style. The one thing kept between renders is how many tiles may be drawn.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { Pressable, StyleSheet } from 'react-native';
import { Inline, TextButton, Txt } from '#/ui/kit';
import { colors, inks, radius } from '#/ui/theme';
import type { WorkV1 } from './model';
import type { Place } from './openProject';
import { isComplete, unitNumbers, unitProgress } from './progress';

// A quantity in square feet makes thousands of units, more than a phone draws at once.
const AT_ONCE = 200;

/** One tile for each of the `count` executed units, which opens its checklist. */
export function UnitTiles({ place, work, count }: { place: Place; work: WorkV1; count: number }) {
  // For 450 units the grid starts with 200 tiles and offers 250 more, then shows 400 and offers
  // 50, then shows 450 without the button.
  const [most, setMost] = useState(AT_ONCE);
  return (
    <>
      <Inline wrap gap="sm">
        {unitNumbers(Math.min(count, most)).map((n) => {
          const progress = unitProgress(work, n);
          // Completeness is tested first, since a unit with all its points done would also pass
          // the test for a started one.
          const state = isComplete(progress)
            ? 'complete'
            : progress.done > 0
              ? 'started'
              : 'untouched';
          return <UnitTile key={n} {...place} n={n} state={state} pct={progress.pct} />;
        })}
      </Inline>
      {count > most && (
        <TextButton label={`Show more (${count - most})`} onPress={() => setMost(most + AT_ONCE)} />
      )}
    </>
  );
}

type State = 'complete' | 'started' | 'untouched';

/**
 * `state` and `pct` are taken out here, so that `params` carries just the place and `n` to the
 * route.
 */
function UnitTile({ state, pct, ...params }: Place & { n: number; state: State; pct: number }) {
  const mark = { complete: '✓', started: `${pct}%`, untouched: '—' }[state];
  // Text on the filled tile takes the surface colour to stand out; the other tiles keep the
  // default ink.
  const ink = state === 'complete' && styles.onFill;
  return (
    <Pressable
      role="link"
      android_ripple={{ color: colors.ripple }}
      onPress={() => router.push({ pathname: '/quality/unit', params })}
      style={[styles.tile, styles[state]]}
    >
      <Txt kind="strong" style={ink}>{`#${params.n}`}</Txt>
      <Txt kind="muted" style={ink}>
        {mark}
      </Txt>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  tile: {
    alignItems: 'center',
    backgroundColor: colors.surface,
    borderRadius: radius.md,
    borderWidth: 1,
    justifyContent: 'center',
    minHeight: 56,
    minWidth: 64,
  },
  complete: { backgroundColor: inks.success, borderColor: inks.success },
  started: { borderColor: inks.warning, borderWidth: 2 },
  untouched: { borderColor: colors.borderStrong },
  onFill: { color: colors.surface },
});
