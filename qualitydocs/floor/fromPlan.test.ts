import { expect, test } from 'vitest';
import type { Segment } from '#/qualitydocs/model/document';
import {
  EMPTY_CHECKLIST,
  floorsFromPlan,
  groupByStage,
  type PlanNode,
  segmentFromPlan,
} from './fromPlan';

const node = (id: string, parent_id: string | null = null, name = id): PlanNode => ({
  id,
  name,
  parent_id,
  node_type: parent_id ? 'substage' : 'stage',
  total_qty: 0,
  qty_unit: null,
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
  const plan = [null, 'Ground', 'ground ', ' ', 'GROUND', ' First'].map((floor_label) => ({
    floor_label,
  }));
  expect(floorsFromPlan(plan, [{ name: 'first ' }])).toEqual({
    labels: ['Ground', 'First'],
    missing: ['Ground'],
  });
});

test('activities stand under their stages and wait across them', () => {
  const plan = [
    node('Other work'),
    node('Walls'),
    node('Roof'),
    node('Unused'),
    node('upper walls', null, 'Walls'),
    node('brick', 'upper walls'),
    node('slab', 'Roof'),
  ];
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
  expect(shown(floor, [node('Unused')])).toEqual([
    [null, 'slab', 'brick', 'Roof waits', 'removed'],
  ]);
});
