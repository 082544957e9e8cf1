/*
 * Pins the estimate to known figures, from a stored record to the finished bill. Most tests go
 * through `bill`, which completes a partial record, seeds its rates and prices it, so a changed
 * default, rate or coefficient shows up here as a changed total. Footings, measured elements and
 * the reading of older records are also checked on their own, with figures small enough to work
 * out by hand.
 */
import { describe, expect, test } from 'vitest';
import { DEFAULT_ASSUMPTIONS } from './assumptions';
import { categoryTotals, computeEstimation } from './bill';
import { DEFAULT_INPUT, EstimationInput } from './input';
import { QUALITY_PRESETS } from './presets';
import { footingVolume, M3_TO_CFT, quantitiesOf } from './quantities';
import { buildSeedRates, DEFAULT_RATES, round2 } from './rates';

/**
 * Strip mode drops keys that the schema doesn't know, where the parser would otherwise reject the
 * record. Missing fields are filled in, so `{}` is a whole building.
 */
const read = (stored: object) => EstimationInput.parse(stored, { mode: 'strip' });

/**
 * `rates` override the seeded ones key by key. `line` finds a line by its id, and gives undefined
 * for one that the bill left out.
 */
function bill(stored: object = {}, rates = {}) {
  const input = read(stored);
  const result = computeEstimation(input, { ...buildSeedRates(input), ...rates });
  return { ...result, line: Object.fromEntries(result.lines.map((line) => [line.id, line])) };
}

test('the default bungalow', () => {
  const result = bill();
  // The table in `itemsOf` has 32 rows. The bathtub has no quantity here and falls out, and
  // contingency is added at the end.
  expect(result.lines).toHaveLength(32);
  expect(result).toMatchObject({
    grandTotal: 3251773.14,
    builtUpSqft: 1559.06,
    carpetSqft: 1091.34,
    superBuiltUpSqft: 1948.83,
    units: 2,
  });
  expect(result.line).toMatchObject({
    cement: { qty: 399.18, unit: 'bag' },
    steel: { qty: 3732.88, rate: 73.5, label: 'Steel (TMT, Fe500)' },
    earthwork: { qty: 3069.02, label: 'Earthwork excavation (Isolated, 1.2 m)' },
    bricks: { qty: 33267.15, label: 'Bricks/Blocks (Red Clay)' },
    flooring_bedrooms: { qty: 491.1, label: 'Flooring – Bedrooms (Vitrified Tile)' },
    contingency: { rate: 125068.2, label: 'Contingency (4%)' },
  });
  // These heads add up to the grand total. Contingency sits in the extras: the other lines come to
  // 3,126,704.94, and 4% of that is 125,068.20.
  expect(
    Object.entries(categoryTotals(result)).map(([key, total]) => [key, round2(total)]),
  ).toEqual([
    ['foundation', 62147.53],
    ['structure', 569455.38],
    ['masonry', 399205.8],
    ['finishes', 319019.04],
    ['flooring', 384633.45],
    ['painting', 185754.24],
    ['mep', 561261.6],
    ['doorsWindows', 310000],
    ['extras', 460296.1],
  ]);
  // Several floors share one rate key, which is listed once. Contingency has no entry, as its rate
  // is worked out and not looked up.
  expect(result.usedRateKeys.filter((key) => /vitrified|bathtub|contingency/.test(key))).toEqual([
    'flooring_vitrifiedTile',
  ]);
});

test.each([
  [
    {
      cityTier: 'metro',
      cementGrade: 'OPC53',
      steelGrade: 'Fe550',
      steelType: 'TMX',
      brickType: 'aac',
    },
    { cement: 500.32, steel: 94.49, bricks: 17.7, plaster: 56.64 },
  ],
  [
    { cityTier: 'tier2', cementGrade: 'PPC', steelGrade: 'Fe415', brickType: 'flyAsh' },
    { cement: 319.2, steel: 58.8, bricks: 9.07 },
  ],
  [{ cityTier: 'unheard of' }, { cement: 400, steel: 73.5 }],
])('seed rates of %j', (stored, rates) => {
  expect(buildSeedRates(read(stored))).toMatchObject(rates);
});

test.each(Object.entries(QUALITY_PRESETS))(
  'all that the package %s sets has a rate',
  (_, preset) => {
    const { usedRateKeys, line } = bill(preset);
    // A key without a default rate would not fail in the bill but be priced at 0, so a gap in the
    // rates has to be caught here.
    expect(Object.keys(DEFAULT_RATES)).toEqual(expect.arrayContaining(usedRateKeys));
    expect(line.flooring_dining?.rateKey).toBe(line.flooring_halls?.rateKey);
  },
);

// Shares count in proportion to their sum: 60 and 60 give the same as 50 and 50. With the default
// coefficients, half of a 0.2 m raft is 10 m³ and half of 0.12 × 100 is 6. Shares that are all 0
// must give 0 and not NaN.
test.each([
  [{ raft: 50, pile: 50 }, 16],
  [{ raft: 60, pile: 60 }, 16],
  [{ raft: 0, pile: 0 }, 0],
  [{ trapezoidal: 100 }, 6.8],
])('footings of %j under 100 m²', (shares, volume) => {
  const types = Object.entries(shares).map(([type, sharePct]) => ({ type, sharePct }));
  const foundation = { ...DEFAULT_INPUT.foundation, types };
  expect(footingVolume(foundation, 100, DEFAULT_ASSUMPTIONS)).toBeCloseTo(volume);
});

describe('measured elements', () => {
  const column = { count: 4, widthM: 0.23, depthM: 0.3, heightM: 3, diaM: 0.3 };
  const detailed = {
    footings: [{ count: 4, lengthM: 1.5, breadthM: 1.5, depthM: 0.3 }],
    columns: [column],
    beams: [{ lengthM: 4, widthM: 0.23, depthM: 0.3 }],
    slabs: [{ areaSqm: 50, thicknessM: 0.125 }],
    walls: [{ areaSqm: 50, thicknessM: 0.115 }],
  };

  test('take the place of the thumb rules', () => {
    const all = quantitiesOf(read({ mode: 'detailed', detailed }));
    // Columns 0.828, beams 0.276 and slabs 6.25 make 7.354 m³, and the footings 2.7 m³, at 95 kg
    // each.
    expect(all.steelKg).toBeCloseTo((7.354 + 2.7) * 95);
    // The footings cover 4 × 1.5 × 1.5 = 9 m², under which the bed is 0.1 m thick.
    expect(all.pccCft).toBeCloseTo(0.9 * M3_TO_CFT);
    // The same 9 m², dug to the default depth of 1.2 m.
    expect(all.excavationCft).toBeCloseTo(10.8 * M3_TO_CFT);
    expect(all.bricks).toBe(0); // the openings are more than this wall

    // A circular column goes by `diaM` and ignores width and depth: 2 × π × 0.15² × 3 = 0.424 m³.
    const columns = [{ ...column, count: 2, shape: 'circular' }];
    expect(
      quantitiesOf(read({ mode: 'detailed', detailed: { columns } })).steelKg / 95,
    ).toBeCloseTo(0.424, 3);
  });

  test.each([{ mode: 'detailed' }, { mode: 'quick', detailed }])(
    'count only in detailed mode, once there is one',
    (stored) => {
      expect(bill(stored).grandTotal).toBe(3251773.14);
    },
  );
});

test('lines come and go with their quantity, not with their price', () => {
  const { line } = bill(
    {
      boundaryWall: { enabled: true, sides: ['left', 'front'] },
      balconyRunningLengthM: 0,
      wallTile: 'gold',
      assumptions: { contingencyPct: 0 },
    },
    { cement: 0 },
  );
  // One plot length and one breadth, in feet.
  expect(line.boundaryWall).toMatchObject({ label: 'Boundary Wall (Left, Front)', qty: 69.98 });
  // A price of 0 is a valid price, and a finish without a rate also gets 0; both lines stay in the
  // bill.
  expect([line.cement?.rate, line.wallTile?.rate]).toEqual([0, 0]);
  expect([line.railing, line.contingency]).toEqual([undefined, undefined]);
  expect(bill({ floors: 0, flatsPerFloor: 0, coverageFactor: -0.2 })).toMatchObject({
    units: 1,
    builtUpSqft: 0,
  });
});

// A single foundation type becomes one share of 100%. An old count of 8 doors splits into 2 for
// bathrooms and 5 inner ones, while a count of 2 leaves 0 inner doors and not a negative number.
test.each([
  [
    { plumbing: 'cheap' },
    { plumbing: 'economy', electrical: 'standard', kitchenPlatform: 'granite' },
  ],
  [
    { foundation: { type: 'raft', types: [] } },
    { foundation: { types: [{ type: 'raft', sharePct: 100 }], depthM: 1.2 } },
  ],
  [
    { doors: { material: 'flushDoor', countPerUnit: 8 } },
    { doors: { bathroom: { countPerUnit: 2 }, inner: { countPerUnit: 5 } } },
  ],
  [
    { doors: { material: 'wpcDoor', countPerUnit: 2 } },
    { doors: { inner: { material: 'wpcDoor', countPerUnit: 0 } } },
  ],
  [
    { assumptions: { steelKgPerM3: 80 } },
    { assumptions: { steelKgPerM3: 80, pileVolPerSqm: 0.12 } },
  ],
])('an older record is completed: %j', (stored, input) => {
  expect(read(stored)).toMatchObject(input);
});
