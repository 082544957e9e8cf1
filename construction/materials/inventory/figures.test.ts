import { expect, test } from 'vitest';
import type { WbsNode } from '#/construction/plan/wbs';
import type { WorkLogEntry } from '#/construction/progress/workLog';
import type { MaterialConsumption, MaterialInward } from '../stock';
import { knownMaterials, movements, planCards, registerRows } from './figures';

const came = (qty: number, inward_date: string, material = 'Cement'): MaterialInward => ({
  id: `${qty}`,
  material,
  unit: 'Bag',
  qty,
  inward_date,
  source: null,
  note: null,
});

const went = (
  qty: number,
  consume_date: string,
  more: Partial<MaterialConsumption> = {},
): MaterialConsumption => ({
  id: `${qty}`,
  material: 'cement ',
  unit: 'bag',
  qty,
  consume_date,
  kind: 'used',
  source: 'manual',
  wbs_node_id: null,
  work_log_id: null,
  note: null,
  ...more,
});

test('the balance runs over the whole history of one stock, whatever days are shown', () => {
  const lists = {
    today: '2026-05-10',
    inward: [came(7, '2026-05-04', 'Sand'), came(100, '2026-05-03')],
    consumption: [went(30, '2026-05-03'), went(20, '2026-05-02')],
  };
  const balances = (days: number) =>
    movements(lists, { key: 'cement|bag', days }).map(({ balance }) => balance);
  expect(balances(0)).toEqual([50, 80, -20]);
  expect(balances(7)).toEqual([50, 80]);
  expect(movements(lists, { key: null, days: 0 })).toHaveLength(4);
});

test('level, warning and the day find their row however material and unit were typed', () => {
  const sums = { inward: 100, used: 70, wastage: 0 };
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
  expect(rows).toMatchObject([
    { material: 'Cement', level: 40, low: true, today: '+1,000 −2.5 wst' },
    { material: 'Sand', level: null, low: false, today: undefined },
  ]);
  expect(knownMaterials({ stock, inward: [came(1, '2026-05-03', 'cement ')] })).toHaveLength(2);
});

test("only what an activity's own work entries took counts against its plan", () => {
  const material_snapshot = {
    unit: 'cum',
    perUnit: [{ material: 'Cement', unit: 'bag', qtyPerUnit: 5 }],
  };
  const nodes = [
    { id: 'wall', total_qty: 10, material_snapshot },
    { id: 'slab', total_qty: 10, material_snapshot },
    { id: 'stage', total_qty: 10 },
  ] as WbsNode[];
  const workLog = [
    { id: 'a', wbs_node_id: 'wall' },
    { id: 'b', wbs_node_id: null },
  ] as WorkLogEntry[];
  const consumption = [
    went(55, '2026-05-03', { work_log_id: 'a' }),
    went(5, '2026-05-03', { work_log_id: 'a', kind: 'wastage', unit: null }),
    went(9, '2026-05-03', { work_log_id: 'b' }),
    went(9, '2026-05-03', { wbs_node_id: 'wall' }),
  ];
  expect(planCards({ nodes, workLog, consumption })).toMatchObject([
    { id: 'wall', lines: [{ qty: 50, actual: 60, over: true }] },
    { id: 'slab', lines: [{ qty: 50, actual: 0, over: false }] },
  ]);
});
