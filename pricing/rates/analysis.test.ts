/*
 * Pins the figures that the rate analysis gives for works in a default area, and the way from
 * there to an estimate's rate sheet. `analyse` builds an area around one work, and `about`
 * compares with a small tolerance. The expected figures rest on the default prices and the default
 * profit of 15%, so a change to a default moves them. The last tests hold the keys of areas, works
 * and estimates together.
 */
import { expect, test } from 'vitest';
import { DEFAULT_RATES } from '#/pricing/estimate/rates';
import { analyseWork, areaToRateSheet, type WorkAnalysis } from './analysis';
import { defaultArea, type RateAreaSnapshot, type WorkInput } from './area';
import { BASIC_MATERIALS } from './materials';
import {
  ANALYSIS_WORK_KEYS,
  DIRECT_WORK_KEYS,
  resolveTargetForEstimationKey,
  WORK_BY_KEY,
} from './works';

/**
 * `area` is spread last and replaces whole fields: a `basicRates` given here drops the prices it
 * doesn't name, and a `works` would push out `input`.
 */
function analyse(key: string, input: WorkInput = {}, area: Partial<RateAreaSnapshot> = {}) {
  const work = WORK_BY_KEY[key];
  if (!work) throw new Error(`No work ${key}`);
  return analyseWork(work, { ...defaultArea(), works: { [key]: input }, ...area });
}

/**
 * Four decimals means off by less than 0.00005, which absorbs floating-point noise.
 */
const about = (figures: object) =>
  Object.fromEntries(Object.entries(figures).map(([name, n]) => [name, expect.closeTo(n, 4)]));

// Figures that a row leaves out are not checked. For `bathtub`, 1000 plus 10% wastage is 1100,
// equipment makes it 1200, and 15% profit gives 1380.
test.each<[string, WorkInput, Partial<WorkAnalysis>]>([
  ['rcc_m15', {}, { finalRate: 9580.90041 }],
  ['rcc_m20', {}, { materialBase: 5747.06958, finalRate: 10257.40392, slabRate: 410.29616 }],
  ['rcc_m20', { water: true, electricity: true }, { utilities: 178.38963, finalRate: 10462.552 }],
  ['rcc_m20', { profitOverridePct: 0, labourPerUnit: 0 }, { finalRate: 5919.48167 }],
  ['rcc_m25', {}, { finalRate: 11441.28506 }],
  ['brickwork_230', {}, { finalRate: 10251.51616, slabRate: 1025.15162 }],
  ['pcc', {}, { materialBase: 119.19716, labourPerUnit: 0, finalRate: 141.18903 }],
  ['plaster', {}, { subtotal: 48.24508, finalRate: 55.48184, slabRate: 144.25278 }],
  ['earthwork', {}, { materialBase: 0, finalRate: 16.1, slabRate: 4.83 }],
  ['flooring_ceramicTile', {}, { subtotal: 113.6, finalRate: 130.64 }],
  ['paint_emulsion', {}, { finalRate: 27.79425 }],
  ['paint_premiumEmulsion', {}, { labourPerUnit: 35.4263 }],
  ['paint_texture', {}, { labourPerUnit: 46.0645 }],
  ['door_flushDoor', {}, { finalRate: 7475, slabRate: 0 }],
  ['bathtub', { directRate: 1000, wastagePct: 10, equipmentPerUnit: 100 }, { finalRate: 1380 }],
])('%s with %o', (key, input, figures) => {
  expect(analyse(key, input)).toMatchObject(about(figures));
});

test("a work's own choice holds over the area's", () => {
  const wet = { defaultWater: true };
  // One charge is 1% of the subtotal. Without an input the area decides, while a stored `false`
  // counts as a choice.
  expect(analyse('pcc', {}, wet).waterPct).toBe(1);
  expect(analyse('pcc', { water: false }, wet).waterPct).toBe(0);
});

test('dearer cement makes plaster dearer, and takes nothing from its labour', () => {
  // Cement is the one price in this area, so a further material would count as 0 in
  // `materialBase`.
  const { materialBase, labourPerUnit } = analyse('plaster', {}, { basicRates: { cement: 1000 } });
  expect({ materialBase, labourPerUnit }).toEqual(
    about({ materialBase: 5.82521, labourPerUnit: 43.0985 }),
  );
});

test('an area has a rate for all that an estimate prices, unless it lacks the material', () => {
  const tables = [BASIC_MATERIALS, ANALYSIS_WORK_KEYS, DIRECT_WORK_KEYS];
  // Adding or removing a material or a work means changing these counts too.
  expect(tables.map(({ length }) => length)).toEqual([28, 16, 31]);
  const sheet = areaToRateSheet(defaultArea());
  // Sorted, because the two sheets need the same keys but not the same order.
  expect(Object.keys(sheet).sort()).toEqual(Object.keys(DEFAULT_RATES).sort());
  expect(sheet).toMatchObject(about({ cement: 400, pcc: 141.18903, door_flushDoor: 7475 }));
  // Works still give their rates in an area without prices, but a material's own key is copied
  // from `basicRates` and so goes missing.
  expect(areaToRateSheet({ ...defaultArea(), basicRates: {} })).not.toHaveProperty('bricks');
});

test("an estimate's rate leads to its material or its work", () => {
  // A material's key gets the prefix `mat-`, and a key that nothing matches comes back as it is.
  const targets = ['cement', 'plaster', 'other'].map(resolveTargetForEstimationKey);
  expect(targets).toEqual(['mat-cement', 'plaster', 'other']);
});
