/*
 * Pins the take-off's quantities, prices and flags to known figures. Two whole buildings are
 * checked, the blank input and the worked example, and then single changes to the blank one show
 * how edge cases move particular lines. A change in a formula, a default or a rate will therefore
 * show up here.
 */
import { expect, test } from 'vitest';
import { computeAccurate } from './engine';
import { exampleAccurateInput } from './example';
import { type AccurateInput, blankAccurateInput, blankFloor, nextColumn } from './input';
import { DEFAULT_ACCURATE_RATES, priceBoq, rateKeyOf, summaryOf } from './rates';

const blank = blankAccurateInput();
/**
 * Wraps each figure so that it may differ by less than half a unit of its last digit: with 2
 * digits, by less than 0.005.
 */
const near = (figures: Record<string, number>, digits: number) =>
  Object.fromEntries(Object.entries(figures).map(([key, n]) => [key, expect.closeTo(n, digits)]));
/**
 * Each change replaces a whole top-level field of the blank input, so a changed floor has to come
 * inside a complete floors array.
 */
const flagsOf = (change: Partial<AccurateInput>) =>
  computeAccurate({ ...blank, ...change }).flags.map(({ key }) => key);

// Quantities are compared by position, so adding, dropping or moving a line fails here even when
// the total stays the same.
test('the blank take-off', () => {
  const { lines } = computeAccurate(blank);
  // biome-ignore format: in the order of the bill, a line for each part of the building
  const quantities = [
    168, 19.44, 1.296, 1.944, 3.84, 1.548624, 170.348653, 0.2346, 3.604, 25.806, 14.416776,
    1.28, 3.84, 38.4, 422.4, 0.3312, 5.088, 36.432, 9.6, 12.8, 12.8, 110, 10,
    0.828, 12.72, 91.08, 3.84, 40.7, 422.4, 12.5, 100, 1375, 0.359, 3.59, 39.49, 0.8, 8.4, 88, 0.423, 4.23, 46.53,
    7.0405, 0, 3.59, 100, 11.025, 2.16, 24.23875, 24.23875, 100, 1.795, 0.57, 1.2,
    1.071627, 9.441273, 117.879005, 19, 136.358125, 136.358125, 12.119375, 7.2, 9.765,
    0.240469, 9.765, 5, 5, 10, 5, 5, 15, 113.04, 7.2, 3.6, 6, 6, 24, 12,
  ];
  expect(lines.map(({ qty }) => qty)).toEqual(quantities.map((qty) => expect.closeTo(qty, 5)));
  // Total and stages are rounded separately: the stages listed below add up to 907,370.30 against
  // a total of 907,370.31.
  const { total, stageTotals } = priceBoq(lines, DEFAULT_ACCURATE_RATES);
  expect({ total, ...stageTotals }).toEqual(
    near(
      {
        total: 907_370.31,
        Site: 2520,
        Foundation: 195_125.27,
        Plinth: 93_504,
        Superstructure: 355_047.45,
        Masonry: 47_019.75,
        Finishes: 147_169.79,
        Openings: 66_984.04,
      },
      2,
    ),
  );
  expect(summaryOf(lines)).toEqual(near({ concrete: 25.8, steel: 2948.4, brick: 17.9 }, 1));
});

test('the worked example, which uses every rate', () => {
  const { lines } = computeAccurate(exampleAccurateInput);
  const { total, stageTotals } = priceBoq(lines, DEFAULT_ACCURATE_RATES);
  expect(lines).toHaveLength(189);
  expect(total).toBeCloseTo(10_773_075.25);
  expect(stageTotals.External).toBeCloseTo(397_749);
  // Equal sets work both ways: no rate goes unused by the example, and no line asks for a key
  // outside the rates.
  expect(new Set(lines.map(({ key }) => rateKeyOf(key)))).toEqual(
    new Set(Object.keys(DEFAULT_ACCURATE_RATES)),
  );
});

const steelOf = <T>(groups: T[], steelKg: number) => groups.map((group) => ({ ...group, steelKg }));

// Each row gives a name, a change and only the lines worth checking. A second footing without a
// column of its own borrows the first column, so pedestal concrete doubles from 0.2346 to 0.4692.
// With steel stated by only one of two column groups, the estimate stands for both: twice 91.08 is
// 182.16. A height of 2.7 is exactly 18 risers of 0.15, where a rounding error upwards would add a
// nosing to the 17.
test.each<[string, Partial<AccurateInput>, Record<string, number>]>([
  [
    'a pit too shallow',
    { footingDepth: 0.3 },
    { 'pedestal.concrete': -0.0966, 'back.filling': -0.804024 },
  ],
  [
    'no column group',
    { columns: [] },
    {
      'pedestal.concrete': 0,
      'pedestal.shuttering': 0,
      'footing.concrete': 1.309013,
      'floor.0.col.steel': 0,
    },
  ],
  [
    'more footings than columns',
    { footings: [...blank.footings, ...blank.footings] },
    { 'pedestal.concrete': 0.4692 },
  ],
  [
    'steel stated by all groups',
    { footings: steelOf(blank.footings, 90), columns: steelOf(blank.columns, 70) },
    { 'footing.steel': 90, 'floor.0.col.steel': 70, 'substr.col.steel': 36.432 },
  ],
  [
    'steel stated by some',
    { columns: [...steelOf(blank.columns, 70), ...blank.columns] },
    { 'floor.0.col.steel': 182.16 },
  ],
  [
    'a floor exactly 18 risers high',
    { floors: [{ ...blankFloor(), height: 2.7 }] },
    { 'floor.0.stair.nosing': 17 },
  ],
  [
    'no sunshade',
    { floors: [{ ...blankFloor(), chajjaThk: 0 }] },
    { 'floor.0.chajja.shuttering': 0 },
  ],
])('%s', (_, change, expected) => {
  const { lines } = computeAccurate({ ...blank, ...change });
  expect(Object.fromEntries(lines.map(({ key, qty }) => [key, qty]))).toMatchObject(
    near(expected, 5),
  );
});

test('flags are raised by what the building has', () => {
  const usual = ['footing.frustum.formula', 'toilet.dado.deduction', 'internal.plaster.formula'];
  expect(flagsOf({})).toEqual(usual);
  expect(flagsOf({ columns: [...blank.columns, nextColumn([])] })).toEqual([
    'footing.column.pairing',
    ...usual,
  ]);
  // No floors silences the toilet and plaster flags, and a flat footing top the frustum flag.
  expect(
    flagsOf({ floors: [], footings: blank.footings.map((one) => ({ ...one, trapH: 0 })) }),
  ).toEqual([]);
});
