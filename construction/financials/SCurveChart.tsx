/*
 * Draws planned, earned and actual totals as lines over the periods, with the budget as a dashed
 * line. The data is first reduced to the known points of each series, and these give the common
 * scale. With fewer than two periods it returns bars, as there is no line to draw. Otherwise the
 * width is measured by layout, and `x` and `y` turn places and amounts into positions inside the
 * insets. A spoken summary and a legend go with the drawing.
 */
import { Fragment, useState } from 'react';
import { View } from 'react-native';
import Svg, { Circle, G, Line, Polyline, Text } from 'react-native-svg';
import { formatMoneyCompact } from '#/i18n/numbers';
import { leftToRight } from '#/platform/direction';
import { Bar, Fact, Inline, Stack, Txt } from '#/ui/kit';
import { colors, fonts, inks } from '#/ui/theme';
import type { AnalyticsPoint } from './analytics';
import { Dot } from './charts';

/**
 * The keys name fields of `AnalyticsPoint`, and the tones are also keys of `colors`. Later series
 * are drawn over earlier ones.
 */
const SERIES = [
  { key: 'pv', label: 'Planned (PV)', tone: 'secondary' },
  { key: 'ev', label: 'Earned (EV)', tone: 'primary' },
  { key: 'ac', label: 'Actual (AC)', tone: 'error' },
] as const;

/**
 * Room around the plot: the left side holds the amounts and the bottom the periods. `left` is a
 * minimum that long amounts widen.
 */
const INSET = { left: 48, right: 12, top: 12, bottom: 24 };
const LABEL = { fontSize: 10, fontFamily: fonts.regular, fill: inks.textFaint };

/** Planned, earned and spent over the periods, against the budget. One period alone shows as bars. */
export function SCurveChart(props: {
  data?: readonly AnalyticsPoint[];
  /**
   * Zero, the default, means no budget line.
   */
  bac?: number;
  height?: number;
  showAc?: boolean;
  formatValue?: (amount: number) => string;
}) {
  const {
    data = [],
    bac = 0,
    height = 210,
    showAc = true,
    formatValue = formatMoneyCompact,
  } = props;
  // Zero until the first layout, and the drawing waits for it; the outer view already has its full
  // height, so nothing jumps.
  const [width, setWidth] = useState(0);
  const series = SERIES.filter(({ key }) => showAc || key !== 'ac').map((one) => {
    // Skips nulls but keeps each value's place, so that it stays over its own period: null
    // followed by 5 gives one point at place 1. The line runs straight across a gap.
    const points = data.flatMap(({ [one.key]: value }, place) =>
      value === null ? [] : [{ place, value }],
    );
    return { ...one, points, last: points.at(-1) };
  });
  // The 1 keeps later divisions from dividing by zero when all is 0. The budget counts too, so its
  // line always fits: a budget of 100 with 120 spent gives 120. A hidden series does not stretch
  // the scale.
  const scale = Math.max(
    1,
    bac,
    ...series.flatMap(({ points }) => points.map(({ value }) => value)),
  );

  // Has to come before `x`, which divides by the number of periods less one. It also covers empty
  // data, where each series shows a dash.
  if (data.length < 2)
    return (
      <>
        {series.map(({ label, tone, last }) => (
          <Stack key={label} gap="xs">
            <Fact label={label} value={last ? formatValue(last.value) : '—'} />
            <Bar label={label} value={last?.value} of={scale} tone={tone} height={12} />
          </Stack>
        ))}
        <Txt kind="muted">Trend chart banega jaise-jaise daily progress record hoga.</Txt>
      </>
    );

  const top = formatValue(scale);
  // Reckons 6 units per character and 6 for the gap: the 13 characters of that amount need 84,
  // while a text of 5 needs 36 and gets the minimum of 48.
  const left = Math.max(INSET.left, 6 * top.length + 6); // room for an amount such as "AED 12,50,000"
  const right = width - INSET.right;
  // Spreads the periods evenly from edge to edge. With `left` 48, `right` 348 and three periods
  // they stand at 48, 198 and 348.
  const x = (place: number) => left + (place / (data.length - 1)) * Math.max(1, right - left);
  // Turned over, because SVG counts downwards. At a height of 210 the plot is 174 high: zero lies
  // at 186, half the scale at 99 and the full scale at 12.
  const y = (value: number) =>
    INSET.top + Math.max(1, height - INSET.top - INSET.bottom) * (1 - value / scale);
  const across = (value: number) => ({ x1: left, x2: right, y1: y(value), y2: y(value) });
  // The last period with an earned value, marked by a vertical line; undefined, and so no line,
  // when there is none.
  const reach = series.find(({ key }) => key === 'ev')?.last;
  // The chart is one image to a screen reader, so the latest amount of each series is put into its
  // label.
  const spoken = series.map(
    ({ label, last }) => `${label} ${last ? formatValue(last.value) : '—'}`,
  );

  return (
    <>
      <View
        accessible
        role="img"
        aria-label={spoken.join(', ')}
        style={[leftToRight, { height }]}
        onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
      >
        {width > 0 && (
          <Svg width={width} height={height}>
            <Line {...across(0)} stroke={colors.border} />
            <Text {...LABEL} x={left - 6} y={y(0) + 3} textAnchor="end">
              0
            </Text>
            <Text {...LABEL} x={left - 6} y={y(scale) + 3} textAnchor="end">
              {top}
            </Text>
            {bac > 0 && (
              <G>
                <Line {...across(bac)} stroke={colors.textFaint} strokeDasharray={[4, 4]} />
                <Text
                  {...LABEL}
                  fontFamily={fonts.medium}
                  x={right}
                  y={y(bac) - 4}
                  textAnchor="end"
                >
                  BAC
                </Text>
              </G>
            )}
            {reach && (
              <Line
                x1={x(reach.place)}
                x2={x(reach.place)}
                y1={y(scale)}
                y2={y(0)}
                stroke={colors.borderStrong}
                strokeDasharray={[2, 3]}
              />
            )}
            {series.map(
              ({ key, tone, points, last }) =>
                last && (
                  <Fragment key={key}>
                    <Polyline
                      points={points.map(({ place, value }) => `${x(place)},${y(value)}`).join(' ')}
                      fill="none"
                      stroke={colors[tone]}
                      strokeWidth={2.5}
                      strokeLinecap="round"
                      strokeLinejoin="round"
                    />
                    <Circle cx={x(last.place)} cy={y(last.value)} r={3} fill={colors[tone]} />
                  </Fragment>
                ),
            )}
            <Text {...LABEL} x={left} y={height - 6}>
              {data[0]?.period}
            </Text>
            <Text {...LABEL} x={right} y={height - 6} textAnchor="end">
              {data.at(-1)?.period}
            </Text>
          </Svg>
        )}
      </View>
      <Inline wrap gap="md">
        {series.map(({ label, tone }) => (
          <Inline key={label} gap="xs">
            <Dot color={colors[tone]} />
            <Txt kind="muted">{label}</Txt>
          </Inline>
        ))}
      </Inline>
    </>
  );
}
