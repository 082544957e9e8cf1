/*
 * Draws the finance charts: a ring cut into coloured arcs, a thin bar with an optional mark, and a
 * dot for legends. The ring is a stack of stroked circles with one centre and radius, so the dash
 * pattern alone decides which arc of each is seen. No state is kept; what is drawn follows from
 * the props and the theme.
 */
import { StyleSheet, View } from 'react-native';
import Svg, { Circle } from 'react-native-svg';
import { clamp, sum } from '#/i18n/numbers';
import { Bar, type Tone, Txt } from '#/ui/kit';
import { colors } from '#/ui/theme';

/**
 * The ring uses labels as React keys, so they must differ within one chart.
 */
type Share = { label: string; value: number; color: string };

/** A ring of shares, clockwise from the top. */
export function DonutChart(props: {
  data: readonly Share[];
  size?: number;
  thickness?: number;
  centerValue?: string;
  centerLabel?: string;
}) {
  const { size = 140, thickness = 18, centerValue, centerLabel } = props;
  // Values of zero or less drop out first, so lengthOf never divides by a total of zero. With no
  // shares left, the track circle stands alone.
  const shares = props.data.filter(({ value }) => value > 0);
  // A stroke lies half inside and half outside its radius: size 140 and thickness 18 give a radius
  // of 61, and 61 + 9 just reaches the edge at 70.
  const ring = {
    cx: size / 2,
    cy: size / 2,
    r: (size - thickness) / 2,
    fill: 'none',
    strokeWidth: thickness,
  };
  const round = 2 * Math.PI * ring.r;
  const totalOf = (some: Share[]) => sum(some, ({ value }) => value);
  // On a circumference of 400, the values 30 and 10 become arcs of 300 and 100. The second gets an
  // offset of -300, so it begins where the first ends.
  const lengthOf = (value: number) => (value / totalOf(shares)) * round;
  return (
    <View style={[styles.donut, { width: size, height: size }]}>
      <View aria-hidden style={[StyleSheet.absoluteFill, styles.turned]}>
        <Svg width={size} height={size}>
          <Circle {...ring} stroke={colors.surfaceAlt} />
          {shares.map(({ label, value, color }, i) => (
            <Circle
              key={label}
              {...ring}
              stroke={color}
              strokeDasharray={[lengthOf(value), round - lengthOf(value)]}
              strokeDashoffset={-lengthOf(totalOf(shares.slice(0, i)))}
            />
          ))}
        </Svg>
      </View>
      {centerValue ? (
        <Txt kind="strong" center style={{ maxWidth: size - 2 * thickness - 8 }}>
          {centerValue}
        </Txt>
      ) : null}
      {centerLabel ? <Txt kind="muted">{centerLabel}</Txt> : null}
    </View>
  );
}

/** A thin bar, filled to `pct` percent, with a mark where it was planned to be. */
export function MiniBar(props: {
  label: string;
  pct: number;
  tone?: Tone;
  height?: number;
  plannedPct?: number;
}) {
  const { pct, plannedPct, height = 8, ...bar } = props;
  // A planned value of 0 still draws a mark; just undefined leaves it out.
  const mark = clamp(plannedPct ?? 0, 0, 100);
  return (
    <View style={styles.clipped}>
      <Bar value={pct} height={height} {...bar} />
      {plannedPct !== undefined && <View style={[styles.mark, { start: `${mark}%` }]} />}
    </View>
  );
}

/** Tells which colour of a chart a label belongs to. */
export const Dot = ({ color }: { color: string }) => (
  <View style={[styles.dot, { backgroundColor: color }]} />
);

/**
 * A circle's stroke begins at three o'clock, and `turned` moves that to the top. It wraps the
 * drawing alone, so the text in the centre stays upright.
 */
const styles = StyleSheet.create({
  donut: { alignItems: 'center', alignSelf: 'center', justifyContent: 'center' },
  turned: { transform: [{ rotate: '-90deg' }] },
  clipped: { overflow: 'hidden' },
  mark: { backgroundColor: colors.textFaint, bottom: 0, position: 'absolute', top: 0, width: 2 },
  dot: { borderRadius: 5, height: 9, width: 9 },
});
