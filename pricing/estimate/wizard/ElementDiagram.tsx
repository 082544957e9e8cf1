/*
 * Draws a small labelled sketch of a structural element. `DRAWINGS` holds the filled faces and the
 * placed labels of each kind, and `ElementDiagram` looks up one entry, paints its faces in list
 * order and then puts the labels on top. The round column has no faces, so its circle and dashed
 * diameter are drawn separately. `ElementKind` follows from the keys of `DRAWINGS`.
 */
import Svg, { Circle, G, Line, Polygon, Text } from 'react-native-svg';
import { colors, fonts } from '#/ui/theme';

/**
 * From lightest to darkest, which gives the box its depth.
 */
const [FRONT, TOP, SIDE] = ['#EEF2F7', '#DCE4EE', '#C9D4E3'];

/**
 * The front is 90 × 60, and the back edges sit 28 to the right and 28 up: corner 140,40 goes to
 * 168,12. A label is x, y, anchor and text; 'end' makes the left label grow away from the box.
 */
const box = (below: string, right: string, left: string) => ({
  faces: [
    [FRONT, '50,40 140,40 140,100 50,100'],
    [TOP, '50,40 140,40 168,12 78,12'],
    [SIDE, '140,40 168,12 168,72 140,100'],
  ],
  // Beside the box, not on its edges.
  labels: [
    [95, 118, 'middle', below],
    [174, 60, 'start', right],
    [44, 74, 'end', left],
  ] as const,
});

const DRAWINGS = {
  footing: box('L', 'W (breadth)', 'H = depth'),
  beam: box('L = span', 'W', 'H = depth'),
  columnRect: box('L', 'W (depth)', 'H = height'),
  slab: {
    faces: [
      [TOP, '40,50 150,50 185,25 75,25'],
      [FRONT, '40,50 150,50 150,66 40,66'],
    ],
    labels: [
      [95, 92, 'middle', 'Area (L × W)'],
      [172, 66, 'middle', 'Thk'],
    ] as const,
  },
  columnCircular: {
    faces: [],
    labels: [
      [90, 62, 'middle', 'Dia (L = W)'],
      [138, 74, 'start', 'H = height'],
    ] as const,
  },
};
export type ElementKind = keyof typeof DRAWINGS;

/** Shows which size of an element is its L, its W and its H. */
export function ElementDiagram({ kind }: { kind: ElementKind }) {
  const { faces, labels } = DRAWINGS[kind];
  // The view starts at x = -28 to leave room for the left label, which ends at 44 and runs
  // leftwards.
  return (
    <Svg width="100%" height={130} viewBox="-28 0 280 130">
      <G stroke={colors.navy} strokeWidth={1.5} strokeLinejoin="round">
        {faces.map(([fill, points]) => (
          <Polygon key={points} fill={fill} points={points} />
        ))}
        {kind === 'columnCircular' && (
          <>
            <Circle cx={90} cy={70} r={42} fill={FRONT} />
            <Line
              x1={48}
              y1={70}
              x2={132}
              y2={70}
              stroke={colors.textMuted}
              strokeWidth={1}
              strokeDasharray="4 3"
            />
          </>
        )}
      </G>
      {labels.map(([x, y, anchor, text]) => (
        <Text
          key={text}
          x={x}
          y={y}
          textAnchor={anchor}
          fill={colors.textMuted}
          fontFamily={fonts.bold}
          fontSize={12}
        >
          {text}
        </Text>
      ))}
    </Svg>
  );
}
