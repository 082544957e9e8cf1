/*
 * Checks the inputs and the calculators built on them, mostly by typing and pressing as a user
 * would and reading the text of the result card. Inputs are found by their accessible names, so a
 * changed label breaks these tests. One table skips the screen and feeds measures straight to the
 * shapes' formulas.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { CONCRETE_ELEMENTS, type ElementKey } from '#/calc/materials/concreteElements';
import Concrete from '#/routes/concrete';
import Flooring from '#/routes/flooring';
import Plaster from '#/routes/plaster';
import { LengthInput } from './kit';
import { volumeOf } from './shape';

// The user's own calculators need a router and a session.
vi.mock('#/calc/custom/CustomSection', () => ({ CustomSection: () => null }));

const type = (label: string, value: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value } });
const press = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }));

test('a length is read in the chosen unit and reported in metres', () => {
  const reported: number[] = [];
  render(
    <LengthInput label="Width" initialMeters={0.15} onChangeMeters={(m) => reported.push(m)} />,
  );
  // Picking a unit takes two presses, first the pill that opens the sheet, then the unit. The
  // pill's name ends in the current unit, hence the pattern.
  const choose = (unit: string) => {
    press(/^Width: unit/);
    press(unit);
  };
  type('Width', '3');
  choose('Feet (ft)');
  choose('Feet + Inch');
  type('Width, feet', '5');
  type('Width, inches', '6');
  choose('Meter (m)');
  type('Width', '-2');
  // The first entry is the report at mount. The 0 comes from the feet and inches boxes, still
  // empty; the second 3 is the metre box's text, kept meanwhile. The negative length reads as 0.
  expect(reported.map((m) => m.toFixed(4))).toEqual([
    '0.1500',
    '3.0000',
    '0.9144',
    '0.0000',
    '1.5240',
    '1.6764',
    '3.0000',
    '0.0000',
  ]);
});

test.each<[ElementKey, string, Record<string, number>, number]>([
  [
    'footing',
    'trap',
    {
      fBottomLength: 2,
      fBottomWidth: 2,
      fTopLength: 0.5,
      fTopWidth: 0.5,
      fBaseSlabHeight: 0.3,
      fSlopedHeight: 0.3,
    },
    1.725,
  ],
  ['footing', 'circ', { fPileDiameter: 0.45, fPileDepth: 6, n: 3 }, 2.86278],
  ['column', 'square', { fSide: 0.3, fHeight: 3, n: 2 }, 0.54],
  [
    'beam',
    'tbeam',
    { fFlangeWidth: 1, fFlangeThickness: 0.1, fWebWidth: 0.3, fTotalDepth: 0.5, fLength: 4, n: 2 },
    1.76,
  ],
  [
    'stair',
    'waist',
    { steps: 10, fRiserHeight: 0.15, fTreadGoing: 0.3, fWaistSlabThickness: 0.15, fStairWidth: 1 },
    0.72812,
  ],
])('the measures of a %s (%s) reach its formula', (element, shapeKey, sizes, volume) => {
  const shape = CONCRETE_ELEMENTS[element].shapes.find(({ key }) => key === shapeKey);
  // Lengths are named after their label key, so the prefix is cut to match the table. A measure
  // the table lacks reads as 0, so a misspelt name shows up as a wrong volume.
  const read = (name: string) => sizes[name.replace('concrete.', '')] ?? 0;
  expect(shape && volumeOf(shape, read)).toBeCloseTo(volume, 4);
});

test('the concrete of four footings, then of as many beams', () => {
  render(<Concrete />);
  const results = () =>
    screen.getByRole('heading', { name: 'Materials Required' }).parentElement?.textContent;

  // 1.5 × 1.5 × 0.45 × 4 is 4.05 m³. The cost is taken on that and not on the dry volume: 4.05 ×
  // 5,000 = 20,250.
  press('Footing');
  type('Length', '1.5');
  type('Width', '1.5');
  type('Depth', '0.45');
  type('No. of footings', '4');
  type('Rate (per m³)', '5,000');
  expect(results()).toBe(
    'Materials Required' +
      'Concrete volume4.05 m³Dry volume6.237 m³Cement32.66 bagsCement weight1,632.96 kg' +
      'Sand1.701 m³Aggregate3.402 m³Estimated cost₹ 20,250',
  );

  // The count stays, lengths start afresh.
  press('Beam');
  expect(screen.getByLabelText('No. of beams')).toHaveProperty('value', '4');
  expect(screen.getByLabelText('Length')).toHaveProperty('value', '');
  expect(results()).toContain('Concrete volume0 m³');
});

test('another kind of flooring brings its own pieces, and a staircase its own measures', () => {
  render(<Flooring />);
  const results = () =>
    screen.getByRole('heading', { name: 'Flooring Estimate' }).parentElement?.textContent;

  type('Length', '6');
  type('Width', '6');
  type('Wastage', '0');
  press('Tiling'); // the same kind again keeps what was typed
  expect(results()).toContain('Area (+0% wastage)36 m²Pieces needed100 nos');
  press('Granite');
  // Granite replaces the typed wastage of 0 with 8: 36 × 1.08 = 38.88.
  expect(results()).toContain('Area (+8% wastage)38.88 m²Pieces needed36 nos');

  press('Staircase');
  type('Going / Tread', '0.3');
  type('Riser', '0.15');
  type('Stair width', '1');
  press('Cement mortar');
  type('Cement rate', '400');
  // The bed costs 329 and not 0.82 × 400 = 328, because the bags are rounded for display only.
  expect(results()).toBe(
    'Flooring EstimateArea4.5 m²Area (+8% wastage)4.86 m²Pieces needed5 nos' +
      'Bed cement0.82 bagsBed sand0.114 m³Bed cost₹ 329Total cost₹ 329',
  );
  press('Floor');
  expect(results()).toContain('Area0 m²');
});

test('the rate of a finish that is no longer chosen makes no cost', () => {
  render(<Plaster />);
  type('Plaster area', '100');
  press('Pebble dash');
  type('Pebble / grit rate', '1200');
  // `queryAllByText` gives an empty list where `getByText` would throw, so both checks can use it.
  expect(screen.queryAllByText('Estimated cost')).not.toEqual([]);
  press('Mortar plaster');
  expect(screen.queryAllByText('Estimated cost')).toEqual([]);
});
