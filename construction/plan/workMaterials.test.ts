/*
 * Checks how a quantity of work becomes a list of materials: which source supplies the lines, how
 * units are converted, and which lines are dropped.
 */
import { expect, test } from 'vitest';
import {
  builtinWorksByCategory,
  categoryOfWork,
  MATERIAL_WORKS,
  resolveNodeMaterials,
} from './workMaterials';

/**
 * Without a snapshot, the materials come from the work key.
 */
const work = (work_key: string, qty_unit: string | null, quantity: number | null) =>
  resolveNodeMaterials({ work_key, qty_unit, material_snapshot: null }, quantity);

test('ten cubic metres of M20 take their cement, sand and aggregate', () => {
  expect(work('rcc_m20', 'cum', 10)).toEqual([
    { material_key: 'cement', material: 'Cement (OPC/PPC)', unit: 'bag', qty: 80.64 },
    { material_key: 'sand', material: 'Sand', unit: 'cft', qty: 148.32 },
    { material_key: 'aggregate', material: 'Aggregate', unit: 'cft', qty: 296.64 },
  ]);
});

test.each([
  ['plaster', 100, 'sqm', 1076.39],
  ['plaster', 100, 'Sq. m', 1076.39],
  ['pcc', 10, 'cum', 353.147],
  ['rcc_m20', 353.147, 'cft', 10],
  ['rcc_m20', 10, 'sqm', 10],
])('%s: %d %s count as %d of its own unit', (key, quantity, unit, own) => {
  // Two empty lists would be equal too, so this makes sure that there is something to compare.
  expect(work(key, unit, quantity)).not.toEqual([]);
  // A null unit converts by 1, so `own` is already in the work's unit. That is also why 10 sqm of
  // a volume work stay 10.
  expect(work(key, unit, quantity)).toEqual(work(key, null, own));
});

test('a stored formula goes before the work, in its own unit and without its empty lines', () => {
  const perUnit = [
    { material: 'Pipe', unit: 'kg', qtyPerUnit: 2 },
    { material: '  ', unit: 'kg', qtyPerUnit: 2 },
    { material: 'Primer', unit: 'ltr', qtyPerUnit: 0.0001 },
  ];
  const node = { work_key: 'rcc_m20', qty_unit: 'rmt' };
  // 10 rmt are about 32.81 rft, and 2 kg for each make 65.62. The blank name is dropped, and so is
  // the primer, whose 0.003 rounds to 0.
  expect(
    resolveNodeMaterials({ ...node, material_snapshot: { unit: 'rft', perUnit } }, 10),
  ).toEqual([{ material_key: '', material: 'Pipe', unit: 'kg', qty: 65.62 }]);
  // A formula without lines gives way to the work, here M20 with its three materials.
  expect(resolveNodeMaterials({ ...node, material_snapshot: { perUnit: [] } }, 10)).toHaveLength(3);
});

test('only works with materials give any, and are offered', () => {
  // The first work has no materials, the second key is no built-in work, and a null quantity
  // counts as 0, which drops each line.
  expect([work('earthwork', 'cum', 5), work('cf:1', 'cum', 5), work('pcc', 'cum', null)]).toEqual([
    [],
    [],
    [],
  ]);
  expect(MATERIAL_WORKS).toHaveLength(15);
  expect(categoryOfWork('earthwork')).toBe('excavation');
  expect(builtinWorksByCategory('excavation')).toEqual([]);
  expect(builtinWorksByCategory('concrete').map(({ key }) => key)).toEqual([
    'rcc_m15',
    'rcc_m20',
    'rcc_m25',
    'pcc',
  ]);
});
