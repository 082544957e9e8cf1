/*
 * Sends calls through `runTool` as the model would and compares the results with worked figures.
 * One table holds input that must pass without a note; the other holds values that must be
 * replaced, with a note that says so.
 */
import { expect, test } from 'vitest';
import { runTool, TOOL_DECLARATIONS } from './tools';

test('a declaration says what must be sent', () => {
  // Index 7 is calc_paint, so this depends on the order of the tools. `coats` has a fallback and
  // stays out of `required`; the undefined description of `area` is dropped by stringify.
  expect(JSON.stringify(TOOL_DECLARATIONS[7]?.parameters)).toBe(
    '{"type":"OBJECT","properties":{"area":{"type":"NUMBER"},"coats":{"type":"NUMBER","description":"default 2"}},"required":["area"]}',
  );
});

// 10 m² in tiles of 0.25 m² makes 40, and the default 10 % wastage makes 44. What is left out or
// null, such as `numberOfBars` or `soil`, takes its fallback without a note.
test.each([
  ['calc_brick', { wallVolume: 2 }, { numberOfBricks: 1000 }],
  ['calc_steel', { diameterMm: 12, lengthM: 6 }, { totalWeight: 0 }],
  ['calc_tiles', { floorArea: 10, tileWidthMm: 500, tileHeightMm: 500 }, { tilesNeeded: 44 }],
  ['calc_excavation', { netVolumeM3: 8, soil: null }, { disposalLoose: 10 }],
  ['convert_area', { value: 1, fromKey: 'sqft', toKey: 'x' }, { result: Number.NaN, toKey: 'x' }],
  ['evaluate_construction', { expression: '5 ft 6 in * 2' }, { primary: '11 ft 0 in' }],
  ['evaluate_construction', { expression: '1,200 mm * 1 m' }, { primary: '1.2 m²' }],
  ['evaluate_construction', { expression: '(1 m' }, { error: 'Mismatched parentheses' }],
  ['evaluate_scientific', { expression: '1,50,000 × 2' }, { result: 300000 }],
])('%s of %j', (name, args, expected) => {
  const result = runTool(name, args);
  expect(result).toMatchObject(expected);
  expect(result).not.toHaveProperty('note');
});

test.each([
  [
    'calc_concrete',
    { wetVolume: 1 },
    { mix: 'M30' },
    'mix M30 is not available, computed with M20',
  ],
  [
    'calc_plaster',
    { area: 9 },
    { thicknessMm: '20' },
    'thicknessMm "20" is not a number, computed with 12',
  ],
])('%s tells what it has replaced', (name, usable, unusable, note) => {
  expect(runTool(name, { ...usable, ...unusable })).toEqual({ ...runTool(name, usable), note });
});
