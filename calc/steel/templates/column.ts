/*
 * Defines the column templates: vertical bars with rectangular ties, the same with circular rings,
 * and a single tie. The two full columns share the main bar fields and `mainBars`, and differ in
 * how a tie's length is found: rectangular ties use `stirrupCuttingLength`, rings the rule of
 * shape 75. The ties are spaced over the whole storey height. The number of columns is a field of
 * the form, but the bars given here are those of one column.
 */
import { lapLength, stirrupCount, stirrupCuttingLength } from '#/calc/steel/rules';
import type { BbsSettings } from '#/calc/steel/settings';
import { shapeCuttingLength } from '#/calc/steel/shapes';
import { count, dia, metres, mm, template, type Values } from './template';

const SECTION = { b: mm('Column width (b)', 300), D: mm('Column depth (D)', 450) };
const n = count('No. of columns', 1);

/**
 * `bars` is only the number the form starts with, 4 for the rectangular and 6 for the circular
 * column.
 */
const mainFields = (bars: number) => ({
  H: metres('Storey height', 3),
  mainDia: dia('Main bar dia', 16),
  nMain: count('No. of main bars', bars),
});

/**
 * No cover is taken off, as the bar runs on past the storey by a lap: 3000 + 50 × 16 = 3800 mm by
 * default. The lap grows with the bar's diameter.
 */
const mainBars = (v: Values<ReturnType<typeof mainFields>>, s: BbsSettings) => ({
  barMark: 'C1',
  description: 'Vertical (main) bars — height + lap',
  shapeCode: '00',
  diaMm: v.mainDia,
  numBars: v.nMain,
  cuttingLengthMm: v.H + lapLength(v.mainDia, s),
});

export const COLUMNS = [
  template({
    key: 'column-rect',
    category: 'column',
    label: 'Rectangular tied column',
    description:
      'Rectangular column — N vertical bars + rectangular ties. Set the bar count for any 4/6/8/10/12-bar layout.',
    fields: {
      ...SECTION,
      ...mainFields(4),
      tieDia: dia('Tie / stirrup dia', 8),
      tieSpacing: mm('Tie spacing', 150),
      n,
    },
    // By default 3000 / 150 gives 20 spaces and 21 ties, each 2 × 750 - 8 × 40 + 2 × 75 - 3 × 16 =
    // 1282 mm. With a blank section this falls below zero, and `makeRow` then sets it to 0.
    bars: (v, cover, s) => [
      mainBars(v, s),
      {
        barMark: 'C-tie',
        description: 'Lateral ties (shape 51)',
        shapeCode: '51',
        diaMm: v.tieDia,
        numBars: stirrupCount(v.H, v.tieSpacing),
        cuttingLengthMm: stirrupCuttingLength(v.b, v.D, v.tieDia, cover, s),
      },
    ],
  }),
  template({
    key: 'column-circular',
    category: 'column',
    label: 'Circular column',
    description: 'Circular column — N vertical bars + circular ties/rings (shape 75).',
    fields: {
      dia: mm('Column diameter', 400),
      ...mainFields(6),
      tieDia: dia('Ring dia', 8),
      tieSpacing: mm('Ring spacing', 150),
      n,
    },
    // `v.dia` is the column's diameter, and A the ring's: 400 - 2 × 40 = 320, so π × 320 plus a
    // lap of 50 × 8 is 1405.31 mm. A is held at 0 or above, or a column thinner than its covers
    // would eat into the lap.
    bars: (v, cover, s) => [
      mainBars(v, s),
      {
        barMark: 'C-ring',
        description: 'Circular ties / rings (shape 75)',
        shapeCode: '75',
        diaMm: v.tieDia,
        numBars: stirrupCount(v.H, v.tieSpacing),
        cuttingLengthMm: shapeCuttingLength(
          '75',
          v.tieDia,
          { A: Math.max(0, v.dia - 2 * cover) },
          s,
        ),
      },
    ],
  }),
  template({
    key: 'column-ring',
    category: 'column',
    label: 'Column ring / tie (single)',
    description: 'Cutting length & weight for a single rectangular column tie (shape 51).',
    fields: { ...SECTION, tieDia: dia('Tie dia', 8), nos: count('No. of ties', 1) },
    // A blank or zero number counts as one tie, since the form is there to show the length and
    // weight of one.
    bars: (v, cover, s) => [
      {
        barMark: 'Tie',
        description: 'Rectangular column tie (shape 51)',
        shapeCode: '51',
        diaMm: v.tieDia,
        numBars: Math.max(1, v.nos),
        cuttingLengthMm: stirrupCuttingLength(v.b, v.D, v.tieDia, cover, s),
      },
    ],
  }),
];
