import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { clamp } from '#/i18n/numbers';
import { Inline, Txt } from '#/ui/kit';
import { colors, inks, radius } from '#/ui/theme';
import type { StageProgress } from './progress';

const HOUSE = 22;
const DOT = 12;

/** How far the work is: a house on its way along a line, with a dot for each stage. */
export function ProgressLine(props: { stages: StageProgress[]; overallPct: number }) {
  const { stages } = props;
  const [width, setWidth] = useState(0);
  const pct = clamp(props.overallPct, 0, 100);
  /** Centres something of this size on a share of the line, without leaving the line. */
  const at = (share: number, size: number) => ({
    start: clamp(share * width - size / 2, 0, width - size),
  });

  return (
    <View>
      <View
        aria-hidden
        onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
        style={styles.drawing}
      >
        <View style={styles.track}>
          <View style={[styles.fill, { width: `${pct}%` }]} />
        </View>
        {width > 0 && (
          <>
            <Text allowFontScaling={false} style={[styles.house, at(pct / 100, HOUSE)]}>
              🏠
            </Text>
            {stages.map((stage, i) => (
              <View
                // biome-ignore lint/suspicious/noArrayIndexKey: dots have no identity but their place
                key={i}
                style={[
                  styles.dot,
                  stage.pct >= 100 ? styles.done : stage.pct > 0 && styles.active,
                  at((i + 1) / stages.length, DOT),
                ]}
              />
            ))}
          </>
        )}
      </View>
      <Inline between>
        <Txt kind="muted">Work progress</Txt>
        <Txt kind="strong">{Math.round(pct)}%</Txt>
      </Inline>
    </View>
  );
}

const styles = StyleSheet.create({
  drawing: { height: HOUSE + 20, paddingTop: HOUSE + 6 },
  house: { fontSize: 16, position: 'absolute', textAlign: 'center', top: 0, width: HOUSE },
  track: { backgroundColor: colors.borderStrong, borderRadius: radius.pill, overflow: 'hidden' },
  fill: { backgroundColor: colors.success, height: 4 },
  dot: {
    backgroundColor: colors.surface,
    borderColor: inks.borderStrong,
    borderRadius: radius.pill,
    borderWidth: 2,
    height: DOT,
    position: 'absolute',
    top: HOUSE + 2,
    width: DOT,
  },
  done: { backgroundColor: colors.success, borderColor: colors.success },
  // Not the theme's wash: the track would show through it.
  active: { backgroundColor: '#FCF1D5', borderColor: colors.warning },
});
