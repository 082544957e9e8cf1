/*
 * Defines two isolated-footing templates that turn a footing's sizes into bar rows. Both spread
 * the same MESH fields, so meshRows can build a layer for either. The bars functions describe one
 * footing; template() picks the cover for the category and multiplies the counts by `n`.
 */
import { bendDeduction, lapLength } from '#/calc/steel/rules';
import { meshBars } from './mesh';
import { count, dia, metres, mm, template, type Values } from './template';

const MESH = {
  L: metres('Footing length', 1.5),
  W: metres('Footing width', 1.5),
  diaX: dia('Bar dia (parallel to length)', 12),
  spacingX: mm('Spacing (parallel to length)', 150),
  diaY: dia('Bar dia (parallel to width)', 12),
  spacingY: mm('Spacing (parallel to width)', 150),
};
const n = count('No. of footings', 1);

/**
 * X bars run along L and are spread over W, Y bars the reverse. The layer's first letter makes the
 * marks BX and BY or TX and TY. With L 1500 and cover 50, an X bar is 1500 − 2 × 50 = 1400 mm
 * long.
 */
const meshRows = (layer: 'Bottom' | 'Top', v: Values<typeof MESH>, cover: number) => [
  meshBars(`${layer[0]}X`, `${layer} bars (parallel to length)`, {
    diaMm: v.diaX,
    spacing: v.spacingX,
    along: v.L,
    across: v.W,
    cover,
  }),
  meshBars(`${layer[0]}Y`, `${layer} bars (parallel to width)`, {
    diaMm: v.diaY,
    spacing: v.spacingY,
    along: v.W,
    across: v.L,
    cover,
  }),
];

export const FOOTINGS = [
  template({
    key: 'footing-type1',
    category: 'footing',
    label: 'Footing Type 1 (bottom mesh)',
    description: 'Isolated footing with a single bottom reinforcement mesh.',
    fields: { ...MESH, n },
    bars: (v, cover) => meshRows('Bottom', v, cover),
  }),
  template({
    key: 'footing-type2',
    category: 'footing',
    label: 'Footing Type 2 (bottom + top mesh + dowels)',
    description: 'Isolated footing with bottom + top mesh and column starter (dowel) bars.',
    fields: {
      ...MESH,
      depth: mm('Footing depth', 450),
      dowelDia: dia('Dowel (starter) bar dia', 16),
      nDowel: count('No. of dowel bars', 4),
      n,
    },
    // Depth 450 and cover 50 give a dowel of 350 mm plus the lap, less one 90° bend deduction.
    bars: (v, cover, s) => [
      ...meshRows('Bottom', v, cover),
      ...meshRows('Top', v, cover),
      {
        barMark: 'D',
        description: 'Dowel / starter bars (shape 11)',
        shapeCode: '11',
        diaMm: v.dowelDia,
        numBars: v.nDowel,
        cuttingLengthMm:
          v.depth - 2 * cover + lapLength(v.dowelDia, s) - bendDeduction(90, v.dowelDia, s),
      },
    ],
  }),
];
