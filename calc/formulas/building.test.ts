/*
 * Checks the building formulas against worked figures: concrete, volumes, steel, brickwork,
 * earthwork, plaster, paint and tiles. Most tests are tables whose rows hold the inputs or a
 * finished result beside the figures expected of it. Those with several figures go through
 * expectClose, which looks only at the names a row lists, so a row may leave out results it does
 * not care about.
 */
import { expect, test } from 'vitest';
import { calcSteel } from '#/calc/steel/weight';
import { BRICK_PRESETS, calcBrick } from './brick';
import * as concrete from './concrete';
import * as earth from './earthwork';
import { calcPaint, calcPlasterFinish, calcTiles, MORTAR_RATIOS_PLASTER } from './plaster';

const { calcConcrete, MIX_PRESETS } = concrete;

type Figures = Record<string, number>;

/** Compares only the figures named, to the accuracy they are given in. */
function expectClose(result: Figures, expected: Figures) {
  for (const [name, figure] of Object.entries(expected)) {
    // The way a figure is written sets its accuracy: 32.66 is compared to two decimals and 1425 to
    // none. Trailing zeros do not count, since the number 2.50 turns into the text "2.5".
    const decimals = String(figure).split('.')[1]?.length ?? 0;
    // A name that the result lacks becomes NaN here, so a misspelt figure fails instead of passing
    // unnoticed. The second argument puts the name into the failure message.
    expect(Number(result[name]?.toFixed(decimals)), name).toBe(figure);
  }
}

test.each<{ what: string; volume: number; mix: concrete.Mix; takes: Figures }>([
  {
    what: '4 footings of M20',
    volume: concrete.boxVolume(1.5, 1.5, 0.45, 4),
    mix: MIX_PRESETS.M20,
    takes: {
      wetVolume: 4.05,
      dryVolume: 6.237,
      cementBags: 32.66,
      cementWeight: 1632.96,
      sandVolume: 1.701,
      aggregateVolume: 3.402,
    },
  },
  {
    what: '1 m³ of M15',
    volume: 1,
    mix: MIX_PRESETS.M15,
    takes: { cementVolume: 0.22, cementBags: 6.336, sandVolume: 0.44, aggregateVolume: 0.88 },
  },
  {
    what: 'a mix of nothing',
    volume: 1,
    mix: { cement: 0, sand: 0, aggregate: 0 },
    takes: { dryVolume: 1.54, cementBags: 0, sandVolume: 0, aggregateVolume: 0 },
  },
])('concrete: $what', ({ volume, mix, takes }) => {
  expectClose(calcConcrete(volume, mix), takes);
});

test.each([
  ['T-beam without a web', concrete.flangedBeamVolume(1, 0.1, 0.3, 0.05, 4), 0.4],
  ['steps without a waist slab', concrete.stairStepsOnlyVolume(10, 0.15, 0.3, 1), 0.225],
  ['staircase without steps', concrete.stairVolume(0, 0.15, 0.3, 0.15, 1), 0],
  ['sloped pit', earth.slopedVolume(2, 2, 1, 0.5), 6.5],
  ['trench of two runs', earth.trenchVolume(10, 0.6, 1, 2), 12],
  ['trench of no run counts one', earth.trenchVolume(10, 0.6, 1, 0), 6],
  ['three piles', earth.pileVolume(0.45, 6, 3), 2.86278],
])('volume of a %s', (_what, volume, expected) => {
  expect(volume).toBeCloseTo(expected, 4);
});

test('ten bars of 12 mm, 12 m long', () => {
  // The weight follows from the other two figures: 120 m × 0.88736 = 106.48.
  expectClose(calcSteel(12, 12, 10), {
    unitWeight: 0.88736,
    totalLength: 120,
    totalWeight: 106.48,
  });
});

// For 1 m³, 500 modular bricks fill 500 × 0.001539 = 0.7695 m³. The remaining 0.2305 × 1.33 gives
// 0.306565 m³ of dry mortar, of which one part in seven is cement.
test.each<{ what: string; result: Figures; takes: Figures }>([
  {
    what: '1 m³',
    result: calcBrick(1),
    takes: { numberOfBricks: 500, mortarVolume: 0.306565, cementBags: 1.2613, sandVolume: 0.26277 },
  },
  {
    what: 'a wall of 5 × 3 m',
    result: calcBrick(5 * 3 * 0.19),
    takes: { numberOfBricks: 1425, mortarVolume: 0.874, cementBags: 3.59, sandVolume: 0.749 },
  },
  {
    what: 'non-modular bricks',
    result: calcBrick(1, BRICK_PRESETS.nonModular),
    takes: { numberOfBricks: 391 },
  },
  {
    what: 'tile bricks',
    result: calcBrick(1, BRICK_PRESETS.tile),
    takes: { numberOfBricks: 673 },
  },
  { what: 'no wall', result: calcBrick(0), takes: { numberOfBricks: 0, mortarVolume: 0 } },
])('brickwork: $what', ({ result, takes }) => {
  expectClose(result, takes);
});

// A structure of 4 m³ in a pit of 10 lets 6 go back and sends 4 away, which is 4 × 1.25 = 5 loose.
// Tipper sizes of 0 and -1 fall back to 6 m³, so 11.5 loose takes 2 loads.
test.each<{ what: string; result: Figures; gives: Figures }>([
  {
    what: '10 m³ of common earth',
    result: earth.calcExcavation(10, 'common'),
    gives: {
      netFt3: 353.147,
      netBrass: 3.5315,
      bulkedVolume: 12.5,
      backfillVolume: 0,
      disposalLoose: 12.5,
      tipperLoads: 3,
    },
  },
  {
    what: 'a structure in the pit',
    result: earth.calcExcavation(10, 'common', { structureVolumeM3: 4, tipperM3: -1 }),
    gives: { backfillVolume: 6, disposalBank: 4, disposalLoose: 5, tipperLoads: 1 },
  },
  {
    what: 'a structure larger than the pit, in unknown soil',
    result: earth.calcExcavation(10, 'moon', { structureVolumeM3: 15 }),
    gives: { backfillVolume: 0, disposalBank: 10, bulkedVolume: 12.5 },
  },
  {
    what: 'a fill of 10 m³ of sand',
    result: earth.calcFilling(10, 'sand', { tipperM3: 0 }),
    gives: { compacted: 10, loose: 11.5, tipperLoads: 2 },
  },
  {
    what: 'shoring on both sides',
    result: earth.calcShoring(10, 2),
    gives: { areaM2: 40, areaFt2: 430.556 },
  },
  {
    what: 'shoring on no side counts one',
    result: earth.calcShoring(10, 2, 0),
    gives: { areaM2: 20 },
  },
])('earthwork: $what', ({ result, gives }) => {
  expectClose(result, gives);
});

// All three rows start from 10 m² × 12 mm = 0.12 m³. The sand is six sevenths of the dry volume,
// and the punning total is the sum of its two cement figures.
test.each<{ finish: string; takes: Figures }>([
  { finish: 'mortar', takes: { wetVolume: 0.12, dryVolume: 0.1524, sandVolume: 0.1306 } },
  { finish: 'punning', takes: { cementBags: 0.627, extraCementBags: 0.3, totalCementBags: 0.927 } },
  { finish: 'grit', takes: { aggregateVolume: 0.12, totalCementBags: 0.627 } },
])('10 m² of $finish plaster', ({ finish, takes }) => {
  expectClose(calcPlasterFinish(10, 12, MORTAR_RATIOS_PLASTER['1:6'], finish), takes);
});

test('paint and tiles', () => {
  expect(calcPaint(100).litres).toBeCloseTo(18.18, 2);
  expect(calcPaint(100, 2, 0).litres).toBe(0);
  // A tile covers 0.36 m², so 10 m² takes 27.8; with a tenth more for wastage that is 30.6, hence
  // 31.
  expect(calcTiles(10, 600, 600).tilesNeeded).toBe(31);
  expect(calcTiles(36, 600, 600).tilesNeeded).toBe(110); // not 111 for 110.00000000000001
  expect(calcTiles(10, 0, 600)).toEqual({ tileArea: 0, tilesNeeded: 0 });
});
