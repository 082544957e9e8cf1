/*
 * Draws a bar shape as a square sketch from the points and letters stored with the shape, placed
 * on a grid of 0 to 100 that is scaled to `size`.
 */
import { View } from 'react-native';
import Svg, { Circle, Polyline, Text } from 'react-native-svg';
import { colors, fonts } from '#/ui/theme';
import type { BarShape } from './shapes';

export function ShapeDiagram(props: {
  shape: BarShape;
  size?: number;
  stroke?: string;
  hideLabels?: boolean;
}) {
  const { shape, size = 220, stroke = colors.primary, hideLabels } = props;
  // An empty `points` stands for a round shape, drawn as a circle about the middle. The labels'
  // texts must differ within a shape, since they serve as React keys.
  const { points, labels } = shape.draw;
  // The grid leaves a margin for letters at its edge.
  const at = (grid: number) => ((6 + grid * 0.88) / 100) * size;
  // Letters scale with the sketch: 16.5 at the usual size of 220. SVG sets text on its baseline,
  // so each is lowered by 0.35 of this to sit centred on its point.
  const letter = 0.075 * size;
  const bar = {
    fill: 'none',
    stroke,
    strokeWidth: 3,
    strokeLinecap: 'round',
    strokeLinejoin: 'round',
  } as const;
  return (
    <View aria-hidden style={{ alignSelf: 'center' }}>
      <Svg width={size} height={size}>
        {points.length > 0 ? (
          <Polyline {...bar} points={points.map(([x, y]) => `${at(x)},${at(y)}`).join(' ')} />
        ) : (
          <Circle {...bar} cx={size / 2} cy={size / 2} r={0.32 * size} />
        )}
        {(hideLabels ? [] : labels).map(({ text, x, y }) => (
          <Text
            key={text}
            x={at(x)}
            y={at(y) + 0.35 * letter}
            fill={colors.text}
            fontFamily={fonts.semibold}
            fontSize={letter}
            textAnchor="middle"
          >
            {text}
          </Text>
        ))}
      </Svg>
    </View>
  );
}
