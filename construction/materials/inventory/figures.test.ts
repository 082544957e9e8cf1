/*
 * Checks the figures behind the inventory tabs with small handmade lists. The first test joins
 * stock, movements, warnings and levels whose names differ in case and spaces; the second sets
 * consumption against the plan of each activity.
 */
import { expect, test } from 'vitest';
import type { MaterialInward } from '#/construction/materials/stock';
import type { WbsNode } from '#/construction/plan/wbs';
import { knownMaterials, planCards, registerRows } from './figures';

/**
 * The id is built from the quantity alone, so entries with equal quantities would share one.
 */
const came = (qty: number, inward_date: string, material = 'Cement'): MaterialInward => ({
  id: `${qty}`,
  material,
  unit: 'Bag',
  qty,
  inward_date,
  source: null,
  note: null,
});

test('level, warning and the day find their row however material and unit were typed', () => {
  const sums = { inward: 100, used: 70, wastage: 0 };
  // Sand stands first here so that the expected order below also proves the sorting by name.
  const stock = [
    { material: 'Sand', unit: null, ...sums, balance: 30 },
    { material: 'Cement', unit: 'Bag', ...sums, balance: 30 },
  ];
  const typed = { material: 'cement ', unit: 'bag' };
  const rows = registerRows({
    stock,
    day: [{ ...typed, opening: 0, inward: 1000, used: 0, wastage: 2.5, closing: 0 }],
    low: [{ ...typed, balance: 30, reorder_level: 40 }],
    levels: [
      { material: null, material_key: 'cement', unit: ' BAG', reorder_level: 40 },
      { material: 'Sand', material_key: 'sand', unit: null, reorder_level: 0 },
    ],
  });
  // Cement gets its level, warning and movement although those lists spell it differently. Zero
  // opening, used and closing leave no trace in the text, and Sand's reorder level of 0 reads as
  // no level.
  expect(rows).toMatchObject([
    { material: 'Cement', level: 40, low: true, today: '+1,000 −2.5 wst' },
    { material: 'Sand', level: null, low: false, today: undefined },
  ]);
  // "cement " in Bag is the Cement already in stock, so two stocks remain, not three.
  expect(knownMaterials({ stock, inward: [came(1, '2026-05-03', 'cement ')] })).toHaveLength(2);
});

test('what an activity took stands against its plan', () => {
  const material_snapshot = {
    unit: 'cum',
    perUnit: [{ material: 'Cement', unit: 'bag', qtyPerUnit: 5 }],
  };
  // The stage has no material snapshot, hence no lines, and drops out of the cards.
  const nodes = [
    { id: 'wall', total_qty: 10, material_snapshot },
    { id: 'slab', total_qty: 10, material_snapshot },
    { id: 'stage', total_qty: 10 },
  ] as WbsNode[];
  // 10 units of work at 5 bags each plan 50. The wall took 60 and is over; the slab has no entry
  // and counts as 0.
  expect(planCards(nodes, { 'wall|cement': 60 })).toMatchObject([
    { id: 'wall', lines: [{ qty: 50, actual: 60, over: true }] },
    { id: 'slab', lines: [{ qty: 50, actual: 0, over: false }] },
  ]);
});
