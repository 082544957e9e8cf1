import { expect, test } from 'vitest';
import { standInForBackend } from '#/tests/standIns';
import { DEFAULT_ACTIVITIES } from './catalog/activities';
import { catalogKeyForProjectType, isCatalogRpcMissing, loadCatalog } from './catalog/catalog';
import { DEFAULT_WBS_CATALOG } from './catalog/stages';
import { baseOf, draftOf, newActivity, newStage, nodeToSave } from './editor/nodeDraft';
import { isCurrent } from './schedule';
import { checkStages, percentDone } from './stages';
import type { WbsNode } from './wbs';

/**
 * The overrides are spread last and so win over the defaults. Without any, the node is a pending
 * stage with neither quantity nor money, which counts as 0% done.
 */
const node = (fields: Partial<WbsNode>): WbsNode => ({
  id: 'stage',
  parent_id: null,
  name: 'Slab',
  node_type: 'stage',
  sort_order: 1,
  cost_pct: 0,
  amount: 0,
  total_qty: 0,
  qty_done: 0,
  qty_unit: null,
  rate: null,
  earned_amount: 0,
  floor_label: null,
  floor_cost: null,
  work_key: null,
  material_snapshot: null,
  status: 'pending',
  milestone_id: null,
  ...fields,
});
/**
 * FF costs 0 on purpose: it is still a floor of the agreement, as lookups tell a cost of 0 from a
 * missing floor, but it gives no amount to take a share of.
 */
const floors = [
  { label: 'GF', cost: 200_000 },
  { label: 'FF', cost: 0 },
];

test.each([
  [99.4, false],
  [99.6, true],
  [100.4, true],
  [100.6, false],
])('stages that add up to %d may be sent: %s', (cost_pct, ok) => {
  expect(checkStages([node({ cost_pct })], [])).toMatchObject([{ ok }]);
});

// GF reaches 100 by its own three shares, and the two stages of 5% count towards no floor. The
// agreement's floors come first, in their order, and then one line for each label that is not
// among them.
test('each floor adds up by itself, and a stage on another floor stops the schedule', () => {
  const shares = [
    ['GF', 33.3],
    ['GF', 33.3],
    ['GF', 33.4],
    ['Terrace', 5],
    [null, 5],
  ] as const;
  const stages = shares.map(([floor_label, cost_pct]) => node({ floor_label, cost_pct }));
  expect(checkStages(stages, floors)).toEqual([
    { text: 'GF: 100% ✓', ok: true },
    { text: 'FF: 0% (no stages yet)', ok: false },
    { text: 'Terrace: not in the agreement', ok: false },
    { text: 'No floor: not in the agreement', ok: false },
  ]);
});

test('a stage is as far as its quantity, or else as its activities', () => {
  // The first activity is at 5 of 10, or 50%, and the second is completed without a quantity, or
  // 100%, which averages 75.
  expect(
    percentDone(node({}), [node({ total_qty: 10, qty_done: 5 }), node({ status: 'completed' })]),
  ).toBe(75);
  // 12 of 10 would be 120% and is capped. The pending activity has no say, because the stage has a
  // quantity of its own.
  expect(percentDone(node({ total_qty: 10, qty_done: 12 }), [node({})])).toBe(100);
});

test('a node is saved in its place, with the cost of its floor and the materials of its formula', () => {
  const renamed = node({ sort_order: 7, floor_label: 'Ground', floor_cost: 150_000 });
  const linked = node({ id: 'wall', parent_id: 'stage', sort_order: 2, work_key: 'cf:gone' });
  const lines = [{ material: 'Pipe', unit: 'kg', qtyPerUnit: 2 }];
  const formula = {
    id: 'f',
    user_id: 'u',
    name: 'Rail',
    category: 'railing',
    unit: 'rft',
    lines,
    created_at: '',
    updated_at: '',
  };
  const plan = { id: 'p', total: 900_000, nodes: [renamed, linked], floors, formulas: [formula] };

  // Neither "12,5" nor "-1" is taken as a figure: the share falls to 0 and the rate to null. The
  // new stage comes after the highest sibling, 7, and so gets 8.
  expect(nodeToSave({ ...newStage(floors), pct: '12,5', rate: '-1' }, plan)).toMatchObject({
    sortOrder: 8,
    floorLabel: 'GF',
    floorCost: 200_000,
    costPct: 0,
    rate: null,
  });
  // "Ground" is not among the agreement's floors, so the node keeps the floor cost it was stored
  // with.
  expect(nodeToSave(draftOf(renamed), plan)).toMatchObject({ sortOrder: 7, floorCost: 150_000 });
  // As FF costs 0, the share is taken of the plan's total instead.
  expect(baseOf({ ...newStage(floors), floorLabel: 'FF' }, plan).amount).toBe(900_000);
  expect(nodeToSave({ ...newActivity(renamed), workKey: 'cf:f' }, plan)).toMatchObject({
    sortOrder: 3,
    materialSnapshot: { label: 'Rail', unit: 'rft', perUnit: lines },
  });
  // No formula in the plan has the key "cf:gone". Null tells the backend to keep the stored
  // materials, whereas the empty object sent for a cleared work key wipes them.
  expect(nodeToSave(draftOf(linked), plan).materialSnapshot).toBeNull();
  expect(nodeToSave({ ...draftOf(linked), workKey: '' }, plan).materialSnapshot).toEqual({});
});

test('every kind of project has its list, which its own name finds', () => {
  const lists = Object.entries(DEFAULT_WBS_CATALOG);
  // Counting through a set makes a repeated name lower the number, so these figures also guard
  // against duplicates.
  expect(lists.map(([, names]) => new Set(names).size)).toEqual([52, 59, 34, 55, 16, 17, 52]);
  expect(new Set(DEFAULT_ACTIVITIES).size).toBe(162);
  for (const [kind] of lists) expect(catalogKeyForProjectType(kind)).toBe(kind);
  // Longer labels find their list too, and a label without one, or null, ends at "General".
  expect(
    [
      'Residential — Bungalow / Villa',
      'Industrial — Factory / Warehouse',
      'Mixed-use',
      'Boundary Wall / Compound',
      null,
    ].map(catalogKeyForProjectType),
  ).toEqual(['Villa/Bungalow', 'Industrial', 'Commercial', 'General', 'General']);
});

test("a project's entries hide, replace and add names; without them the built-in lists stand", async () => {
  const backend = standInForBackend([
    { id: '1', kind: 'stage', name: ' foundation & footing LEVEL ', hidden: true },
    { id: '2', kind: 'stage', name: 'Plinth Level', project_category: 'Residential' },
    { id: '3', kind: 'stage', name: 'Showroom', project_category: 'Commercial' },
    { id: '4', kind: 'stage', name: 'Unknown', hidden: true },
    { id: '5', kind: 'category', name: 'Carpentry' },
  ]);
  // Names match whatever their case and outer spaces, so entry 1 hides a built-in stage and 52
  // become 51. "Plinth Level" takes the place of a built-in one and adds nothing to the count. The
  // Commercial entry does not apply to an apartment, and hiding an unknown name leaves no trace.
  const { stages, hiddenStages, categories } = await loadCatalog('p', 'Apartment');
  expect(stages).toHaveLength(51);
  expect(stages.filter(({ custom }) => custom)).toEqual([
    { name: 'Plinth Level', custom: true, entryId: '2' },
  ]);
  expect(hiddenStages).toEqual([{ name: ' foundation & footing LEVEL ', entryId: '1' }]);
  // The added category is sorted without regard to case; otherwise its capital would put it first.
  expect(categories.slice(0, 4).map(({ key }) => key)).toEqual([
    'brickwork',
    'Carpentry',
    'concrete',
    'excavation',
  ]);

  // From here on the backend fails, and loading must still resolve with the built-in stages and
  // say so through `cloudOk`.
  backend.offline = true;
  expect(await loadCatalog('p', null)).toMatchObject({ cloudOk: false, stages: { length: 52 } });
  expect(
    [{ code: 'PGRST202' }, new Error('function x does not exist'), new Error('timeout'), null].map(
      isCatalogRpcMissing,
    ),
  ).toEqual([true, true, false, false]);
});

test('the client has approved a schedule only with the amounts that it has now', () => {
  const payload = { milestones: [{ title: 'Slab', pct: 40, amount: 400_000 }] };
  // The node's share stays 0 while the payload says 40, which shows that title and amount decide
  // and the percentage does not. The cast is enough because `isCurrent` reads nothing but
  // `payload`.
  const current = (amount: number) =>
    isCurrent({ payload } as Parameters<typeof isCurrent>[0], [node({ amount })]);
  expect([current(400_000), current(300_000)]).toEqual([true, false]);
});
