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
      ? itemWork(nodes, stages)
      : stages.map((stage) => ({ ...lineOf(stage), value: stage.earned_amount }));
  const lines = work
    .filter(({ value }) => value > 0)
    .map((line) => {
      const prev = billed.get(line.node_id) ?? 0;
      return { ...line, prev, this_bill: Math.max(0, line.value - prev) };
    });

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

/** Rates such as 1000 ÷ 3 leave specks of a paisa behind a bill that was approved in full. */
export const isPayable = (amount: number): boolean => amount >= 0.005;

/** Activities by their quantities; in a plan without any, the stages by theirs. */
function itemWork(nodes: readonly PlanNode[], stages: readonly PlanNode[]) {
  const activities = nodes.filter((node) => node.node_type === 'substage' && node.total_qty > 0);
  const items = activities.length > 0 ? activities : stages.filter((node) => node.total_qty > 0);
  return items.map((node) => {
    const rate = node.rate ?? node.amount / node.total_qty;
    const parent = stages.find(({ id }) => id === node.parent_id);
    return { ...lineOf(node, parent), rate, value: node.qty_done * rate };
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
