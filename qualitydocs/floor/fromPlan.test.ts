/*
 * Checks how a plan's floors, nodes and stages are matched to a document. The helpers build the
 * smallest nodes and activities that the functions accept, and boil grouped results down to plain
 * strings, so that each expectation reads as a list.
 */
import { expect, test } from 'vitest';
import type { Segment } from '#/qualitydocs/model/document';
import {
  EMPTY_CHECKLIST,
  floorsFromPlan,
  groupByStage,
  type PlanNode,
  planOfFloor,
  segmentFromPlan,
} from './fromPlan';

/**
 * The type follows from the parent: with one the node is a substage, without one a stage.
 */
const node = (id: string, parent_id: string | null = null, name = id): PlanNode => ({
  id,
  name,
  parent_id,
  node_type: parent_id ? 'substage' : 'stage',
  total_qty: 0,
  qty_unit: null,
  floor_label: null,
});
const activity = (nodeId: string, order: number, more?: Partial<Segment>) => ({
  ...segmentFromPlan(node(nodeId), EMPTY_CHECKLIST),
  order,
  ...more,
});
const shown = (...given: Parameters<typeof groupByStage>) =>
  groupByStage(...given).map(({ name, activities }) => [
    name,
    ...activities.map(({ segment, waits }) => `${segment.name}${waits ? ' waits' : ''}`),
  ]);

test('a floor comes once, in the form that the plan names first', () => {
  // Null and blank name no floor, and the three spellings of Ground count as one. 'first ' matches
  // ' First', which leaves Ground missing.
  const plan = [null, 'Ground', 'ground ', ' ', 'GROUND', ' First'].map((floor_label) => ({
    floor_label,
  }));
  expect(floorsFromPlan(plan, [{ name: 'first ' }])).toEqual({
    labels: ['Ground', 'First'],
    missing: ['Ground'],
  });
});

test("another floor's work is not chosen by itself, where the plan knows this floor", () => {
  const on = (floor_label: string | null, id: string) => ({ ...node(id), floor_label });
  const plan = [on('Ground', 'a'), on('First', 'b'), on(null, 'c')];
  // Node c has no floor label and so goes with each floor. No node names Office, so nothing is
  // filtered out there.
  const chosen = (floor: string) => planOfFloor(plan, floor).map(({ id }) => id);
  expect([chosen(' first'), chosen('Office')]).toEqual([
    ['b', 'c'],
    ['a', 'b', 'c'],
  ]);
});

test('activities stand under their stages and wait across them', () => {
  // Two stages bear the name Walls; brick hangs under the second, yet the name makes one group.
  const plan = [
    node('Other work'),
    node('Walls'),
    node('Roof'),
    node('Unused'),
    node('upper walls', null, 'Walls'),
    node('brick', 'upper walls'),
    node('slab', 'Roof'),
  ];
  // In sequence: slab, brick, Roof, removed. Slab is complete, so brick need not wait; Roof waits
  // for brick; removed has already begun.
  const floor = [
    activity('removed', 3, { beforeApproved: true }),
    activity('slab', 0, { afterApproved: true }),
    activity('brick', 1),
    activity('Roof', 1),
  ];
  expect(shown(floor, plan)).toEqual([
    ['Walls', 'brick'],
    ['Roof', 'slab', 'Roof waits'],
    ['Other work', 'removed'],
  ]);
  // None of the activities has a node in this plan, so the groups give way to one without a name.
  expect(shown(floor, [node('Unused')])).toEqual([
    [null, 'slab', 'brick', 'Roof waits', 'removed'],
  ]);
});
