import type { WbsNode } from '#/construction/plan/wbs';
import { sum } from '#/i18n/numbers';
import type { BillDraft, BillPattern, RaBillLine } from './bills';

export type PlanNode = Omit<
  WbsNode,
  'material_snapshot' | 'work_key' | 'floor_cost' | 'cost_pct' | 'sort_order'
>;
type EarlierBill = { status: string; lines: Pick<RaBillLine, 'node_id' | 'this_bill'>[] };

/** What the plan's recorded work is worth beyond the approved bills. Nothing is rounded. */
export function computeBillDraft(
  nodes: readonly PlanNode[],
  pattern: BillPattern,
  bills: readonly EarlierBill[],
): BillDraft {
  const billed = new Map<string, number>();
  for (const { status, lines } of bills)
    for (const { node_id, this_bill } of status === 'approved' ? lines : [])
      billed.set(node_id, (billed.get(node_id) ?? 0) + this_bill);

  const stages = nodes.filter((node) => !node.parent_id);
  const work =
    pattern === 'item'
      ? itemWork(nodes, stages, billed)
      : stages.map((stage) => ({ ...lineOf(stage), value: stage.earned_amount }));
  const lines = work
    .map((line) => {
      const prev = billed.get(line.node_id) ?? 0;
      // Below 0 where more was billed than the work is worth now: this bill takes it off.
      return { ...line, prev, this_bill: line.value - prev };
    })
    .filter(({ value, prev }) => value > 0 || prev !== 0);

  const total = (key: 'value' | 'prev' | 'this_bill') => sum(lines, (line) => line[key]);
  return {
    lines,
    gross: total('value'),
    prev: total('prev'),
    net: total('this_bill'),
    milestoneIds: stages.flatMap(({ status, milestone_id }) =>
      status === 'completed' && milestone_id ? [milestone_id] : [],
    ),
  };
}

/** People pay whole rupees: less than one is settled. */
export const isPayable = (amount: number): boolean => amount >= 1;

/**
 * Activities by their quantities; in a plan without any, the stages by theirs. What was `billed` stays
 * on the bill, worth nothing once its quantity is gone.
 */
function itemWork(
  nodes: readonly PlanNode[],
  stages: readonly PlanNode[],
  billed: ReadonlyMap<string, number>,
) {
  const measured = nodes.filter((node) => node.total_qty > 0);
  const activities = measured.filter((node) => node.node_type === 'substage');
  const items = new Set(activities.length > 0 ? activities : measured);
  return nodes.flatMap((node) => {
    if (!items.has(node) && !billed.get(node.id)) return [];
    const rate = node.total_qty > 0 ? (node.rate ?? node.amount / node.total_qty) : 0;
    const parent = stages.find(({ id }) => id === node.parent_id);
    return [{ ...lineOf(node, parent), rate, value: node.qty_done * rate }];
  });
}

const lineOf = (node: PlanNode, parent?: PlanNode) => ({
  node_id: node.id,
  name: parent ? `${parent.name} — ${node.name}` : node.name,
  floor: node.floor_label ?? parent?.floor_label ?? null,
  unit: node.qty_unit,
  total_qty: node.total_qty,
  qty_done: node.qty_done,
});
