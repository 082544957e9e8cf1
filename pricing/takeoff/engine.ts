// From the building to its quantities. The formulas are those of the surveyors' reference sheet:
// where one differs from the textbook's it is kept, and a review flag says so.
import { sum } from '#/i18n/numbers';
import { floorLines } from './floorLines';
import type { AccurateInput, FootingGroup, ParapetSpec } from './input';
import { type AccurateLine, columnLines, inStage, overAll, rcc, statedSteel } from './lines';

/**
 * A note for whoever reads the bill. Raising one changes no quantity.
 */
export type ReviewFlag = { key: string; severity: 'info' | 'warn'; message: string };

/**
 * Lines come in the order of the bill, stage after stage and floor after floor. Flags are read
 * from the input alone, not from the computed lines.
 */
export function computeAccurate(input: AccurateInput) {
  const { plotL, plotW, siteMargin, floors, parapet } = input;
  // The margin is added once to each dimension, so it covers both sides together: 30 by 25 with a
  // margin of 2 gives 32 × 27 = 864.
  const site = (plotL + siteMargin) * (plotW + siteMargin);
  const lines: AccurateLine[] = [
    ...inStage('Site', ['site.cleaning', 'Site Cleaning', site, 'Sqm']),
    ...footingLines(input),
    ...plinthLines(input),
    ...floors.flatMap((floor, place) => floorLines(input, floor, place)),
    ...(parapet ? parapetLines(input, parapet) : []),
  ];
  return { lines, flags: flagsOf(input) };
}

/**
 * Stands in when there are no columns at all: its zeros make every pedestal quantity 0, while the
 * footing concrete can still be worked out.
 */
const NO_COLUMN = { count: 0, W: 0, D: 0 };

/**
 * A flat pad of L × W × H plus a sloped part on top, times the count. The offset widens only the
 * faces of the sloped part. With no offset, a 2 × 2 pad 0.2 high under a 0.5 × 0.5 column and a
 * trapH of 0.3: bottom 4, top 0.25, root 1, so 0.8 + 0.1 × (0.25 + 4 × 1) = 1.225. A trapH of 0
 * leaves the pad alone.
 */
function footingConcPer(footing: FootingGroup, column: typeof NO_COLUMN, offset: number) {
  const { count, L, W, H, trapH } = footing;
  const bottom = (L + offset) * (W + offset);
  const top = (column.W + offset) * (column.D + offset);
  return count * (L * W * H + (trapH / 3) * (top + bottom * Math.sqrt(top * bottom)));
}

function footingLines(input: AccurateInput) {
  const { footings, columns, footingDepth, excavMargin, sandThk, pccThk } = input;
  // Footing and column groups are matched by index, and a footing past the last column takes the
  // first one. The pedestal fills what the layers and the footing leave of the pit's depth; that
  // isn't held at 0, so a shallow pit gives a negative height and negative quantities.
  const pairs = footings.map((footing, i) => ({
    footing,
    column: columns[i] ?? columns[0] ?? NO_COLUMN,
    pedestalHeight: footingDepth - sandThk - pccThk - footing.H - footing.trapH,
  }));
  // Counts pedestals by the column group, not by the footing group. The callback gives what one
  // metre of height holds: the section for concrete, the perimeter for shuttering.
  const pedestals = (perMetre: (column: typeof NO_COLUMN) => number) =>
    sum(pairs, ({ column, pedestalHeight }) => column.count * perMetre(column) * pedestalHeight);

  // Digging, sand and PCC share this plan area and differ only in thickness.
  const pits = overAll(footings, ({ L, W }) => (L + excavMargin) * (W + excavMargin));
  const dug = pits * footingDepth;
  const sand = pits * sandThk;
  const pcc = pits * pccThk;
  // Only the upright sides of the pad are shuttered; the sloped part adds nothing.
  const padSides = overAll(footings, ({ L, W, H }) => 2 * (L + W) * H);
  const concrete = sum(pairs, ({ footing, column }) =>
    footingConcPer(footing, column, input.footingFrustumOffset),
  );
  // Stated steel wins over the estimate. In the blank take-off nothing is stated, and 1.548624 Cum
  // at 110 kg gives about 170.35 kg.
  const steel = statedSteel(footings) ?? concrete * input.steelCoeffKgPerM3;
  const pedestal = pedestals(({ W, D }) => W * D);
  const pedestalSides = pedestals(({ W, D }) => 2 * (W + D));
  // Back filling is the pit less everything put into it, so it has to subtract the same figures
  // billed above it. Blank take-off: 19.44 − 1.296 − 1.944 − 1.548624 − 0.2346 = 14.416776.
  return inStage(
    'Foundation',
    ['excavation', 'Excavation', dug, 'Cum'],
    ['sand.filling', 'Sand Filling', sand, 'Cum'],
    ['footing.pcc', 'Footing PCC', pcc, 'Cum'],
    ['footing.shuttering', 'Footing Shuttering', padSides, 'Sqm'],
    ['footing.concrete', 'Footing Concrete', concrete, 'Cum'],
    ['footing.steel', 'Footing Steel', steel, 'KG'],
    ...rcc(input)('pedestal', 'Pedestal', pedestal, pedestalSides),
    ['back.filling', 'Back Filling', dug - sand - pcc - concrete - pedestal, 'Cum'],
  );
}

/**
 * Spans two stages: everything up to the brickwork counts as Foundation, the rest as Plinth.
 */
function plinthLines(input: AccurateInput) {
  const { plinthHeight, plinthArea, dpcHeight, floorPccThk } = input;
  const { width, depth, innerLen, outerLen, baseBrickH } = input.groundBeam;
  const length = innerLen + outerLen;
  const plan = width * length;
  // What base brick, beam and DPC leave of the plinth height. With 1.2 − 0.1 − 0.3 − 0.05 = 0.75
  // and a plan of 12.8, the wall takes 9.6 Cum.
  const wallHeight = plinthHeight - baseBrickH - depth - dpcHeight;
  return [
    ...inStage(
      'Foundation',
      ['gb.base.brick', 'Base work for Ground Beam (Brick Work)', plan * baseBrickH, 'Cum'],
      ...rcc(input)('gb', 'Ground Beam', plan * depth, 2 * length * depth),
      ...columnLines(input, 'substr.col', 'Sub Stuc. Column', plinthHeight),
      ['brick.plinth', 'Brick Work Up to Plinth Level', plan * wallHeight, 'Cum'],
    ),
    ...inStage(
      'Plinth',
      ['plinth.dpc', 'Plinth Level DPC', plan, 'SQM'],
      ['plinth.bitumen', 'Bitumen coat above DPC', plan, 'SQM'],
      ['plinth.filling', 'Plinth filling', plinthArea * (plinthHeight - floorPccThk), 'Cum'],
      ['plinth.pcc', 'Plinth PCC', plinthArea * floorPccThk, 'Cum'],
    ),
  ];
}

function parapetLines(input: AccurateInput, { height, wallThk, perimeter }: ParapetSpec) {
  // Both faces and the top, for plaster and paint alike. The example's 132 m, 1.2 high and 0.2
  // thick, gives 316.8 + 26.4 = 343.2 Sqm.
  const facesAndTop = 2 * perimeter * height + perimeter * wallThk;
  return inStage(
    'External',
    ['parapet.brick', 'Parapet Brick Wall', perimeter * wallThk * height, 'Cum'],
    ['parapet.plaster', 'Parapet 15mm Plaster', facesAndTop, 'Sqm'],
    ['parapet.paint', 'Parapet Outer Painting', facesAndTop, 'Sqm'],
    ...columnLines(input, 'parapet.col', 'Parapet Column', height),
  );
}

function flagsOf({ footings, columns, floors }: AccurateInput): ReviewFlag[] {
  // Each condition has to be a real boolean: a bare length of 0 would get past the filter below,
  // which drops only false.
  const flags: (ReviewFlag | false)[] = [
    footings.length !== columns.length && {
      key: 'footing.column.pairing',
      severity: 'info',
      message: `Footings (${footings.length}) and columns (${columns.length}) counts differ — paired by index; extra groups fall back to the first column section.`,
    },
    footings.some(({ trapH }) => trapH > 0) && {
      key: 'footing.frustum.formula',
      severity: 'warn',
      message:
        'Footing Concrete uses the sheet’s trapezoidal formula (A_top + A_bottom×√(A_top·A_bottom)). Standard frustum volume is A_top + A_bottom + √(A_top·A_bottom) — this over/under-counts the sloped collar. Review.',
    },
    floors.some(({ toilets }) => toilets.length > 0) && {
      key: 'toilet.dado.deduction',
      severity: 'warn',
      message:
        'Toilet Wall Tile deducts the door as width×height (correct). The source sheet deducts it inconsistently (one cell reads 0.75−2.1 instead of 0.75×2.1), so this value and the internal plaster that depends on it differ from the sheet by that error. Review the sheet.',
    },
    floors.length > 0 && {
      key: 'internal.plaster.formula',
      severity: 'info',
      message:
        'Internal plaster (12/15mm) follows the sheet’s formula, which adds back a half window-area term. It reproduces the sheet’s intent but is worth reviewing against a clean two-face take-off.',
    },
  ];
  return flags.filter((flag) => flag !== false);
}
