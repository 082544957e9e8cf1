/*
 * Checks the formulas for flooring, paint, railings, plumbing, water tanks, wiring and area units
 * against worked figures. The plumbing and wiring tests first turn the returned lists into objects
 * keyed by size or gauge, so that a row can state them briefly and their order does not matter.
 * Rows with zero, negative or no input fix what comes out when there is nothing to estimate.
 */
import { expect, test } from 'vitest';
import { convertArea } from './area';
import { calcElectrical } from './electrical';
import { calcEpoxyKg, calcFlooringPieces } from './flooring';
import { calcPaintQty, PAINT_TYPES } from './painting';
import { calcPlumbing, calcWaterTank } from './plumbing';
import { calcRailing } from './railing';

// 36 m² is exactly 100 tiles of 0.36 m², and 110 with wastage; a rounding error just above 110
// must not add another tile.
test.each([
  [36, 600, 600, 10, 110],
  [10, 600, 600, 10, 31],
  [10, 0, 600, 10, 0],
  [0, 600, 600, 10, 0],
])('%d m² of %d × %d mm tiles with %d %% wastage: %d pieces', (area, w, h, wastage, pieces) => {
  expect(calcFlooringPieces(area, w, h, wastage).pieces).toBe(pieces);
});

test('epoxy goes by weight, and none without a thickness', () => {
  expect(calcEpoxyKg(10, 2, 5)).toBeCloseTo(31.5);
  expect(calcEpoxyKg(10, 0, 5)).toBe(0);
});

test('a wall of 12 m² takes 2.18 L of emulsion or 12 kg of texture paint', () => {
  const { emulsion, texture } = PAINT_TYPES;
  expect(calcPaintQty(12, emulsion.coveragePerCoat, emulsion.defaultCoats)).toBeCloseTo(2.18);
  expect(calcPaintQty(12, texture.coveragePerCoat, texture.defaultCoats)).toBe(12);
});

// Glass gets a weight of 0 although 12 is passed for it too, while its area still follows the
// height: 10 × 1.2 = 12.
test('a railing is weighed in steel and measured in glass', () => {
  expect(calcRailing(10, 1, 'ms', 12)).toEqual({ length: 10, area: 10, weight: 120 });
  expect(calcRailing(10, 1.2, 'glass', 12)).toEqual({ length: 10, area: 12, weight: 0 });
});

test.each([
  {
    rooms: { bathToiletTub: 1 },
    metres: { sup15: 11, sup20: 6, drain40: 2.5, drain50: 9, soil110: 4 },
    totalLength: 32.5,
    fittings: 26,
  },
  { rooms: { kitchen: 1.5 }, metres: { sup15: 4.5, drain50: 4.5 }, totalLength: 9, fittings: 9 },
  { rooms: { kitchen: -1 }, metres: {}, totalLength: 0, fittings: 0 },
])('pipes of $rooms', ({ rooms, metres, totalLength, fittings }) => {
  const { lines, ...totals } = calcPlumbing(rooms);
  // The whole object is compared, so a size that is not needed must be absent rather than listed
  // with 0 metres; a count of -1 gives no lines.
  expect(Object.fromEntries(lines.map(({ size, length }) => [size, length]))).toEqual(metres);
  expect(totals).toEqual({ totalLength, fittings });
});

test('four people store 540 L for a day', () => {
  expect(calcWaterTank(4, 135, 1)).toEqual({ daily: 540, capacity: 540, capacityM3: 0.54 });
});

// In the first row, 12 × 60 + 4 × 80 = 1040 W and 16 points both call for 2 light circuits, and 16
// runs of 8 m make 128 m of wire. The MCBs are one more than the circuits, but 0 when there are
// none.
test.each([
  {
    points: { light: 12, fan: 4 },
    wire: { g1_5: 128 },
    circuits: [2, 0, 0],
    mcbs: 3,
    connectedW: 1040,
  },
  { points: { light: 25 }, wire: { g1_5: 200 }, circuits: [3, 0, 0], mcbs: 4, connectedW: 1500 },
  { points: { socket16: 4 }, wire: { g2_5: 40 }, circuits: [0, 2, 0], mcbs: 3, connectedW: 4000 },
  {
    points: { ac: 1, geyser: 1 },
    wire: { g4: 22 },
    circuits: [0, 0, 2],
    mcbs: 3,
    connectedW: 4000,
  },
  { points: {}, wire: {}, circuits: [0, 0, 0], mcbs: 0, connectedW: 0 },
])('wiring of $points', ({ points, wire, circuits, mcbs, connectedW }) => {
  const plan = calcElectrical(points);
  expect(Object.fromEntries(plan.wireByGauge.map((w) => [w.gauge, w.length]))).toEqual(wire);
  expect([plan.circuitsLight, plan.circuitsPower, plan.circuitsDedicated]).toEqual(circuits);
  expect(plan).toMatchObject({ mcbs, connectedW });
  expect(plan.demandW).toBeCloseTo(0.7 * connectedW);
});

// 40 guntha to the acre and 9 square feet to the square yard hold exactly, so these rows would
// show a wrong factor in the table.
test.each([
  [1000, 'sqft', 'sqm', 92.90304],
  [1, 'acre', 'guntha', 40],
  [1, 'sqyd', 'sqft', 9],
  [7, 'bigha_wb', 'bigha_wb', 7],
])('%d %s in %s is %d', (value, from, to, result) => {
  expect(convertArea(value, from, to)).toBeCloseTo(result, 9);
});
