import type { WbsClientRow } from '#/construction/plan/wbs';
import { comparable } from '#/i18n/words';
import { distinct } from '#/qualitydocs/model/distinct';
import type { Segment } from '#/qualitydocs/model/document';
import { deriveStatus } from '#/qualitydocs/model/progress';
import { newSegment } from '#/qualitydocs/model/segment';
import type { ChecklistTemplate } from '#/qualitydocs/templates/template';

// What a linked document takes from the plan of its project.

export type PlanNode = Pick<
  WbsClientRow,
  'id' | 'parent_id' | 'name' | 'node_type' | 'total_qty' | 'qty_unit' | 'floor_label'
>;

/** The floors that the plan names, and those of them that are not among `floors`. */
export function floorsFromPlan(
  plan: readonly { floor_label: string | null }[],
  floors: readonly { name: string }[],
) {
  const labels = distinct(plan.map(({ floor_label }) => floor_label?.trim() ?? ''));
  const present = new Set(floors.map(({ name }) => comparable(name)));
  return { labels, missing: labels.filter((label) => !present.has(comparable(label))) };
}

/** Without the nodes of other floors, where the plan knows this one. */
export function planOfFloor(nodes: readonly PlanNode[], floor: string): readonly PlanNode[] {
  const isOwn = ({ floor_label }: PlanNode) => comparable(floor_label) === comparable(floor);
  return nodes.some(isOwn) ? nodes.filter((node) => isOwn(node) || !node.floor_label) : nodes;
}

export const EMPTY_CHECKLIST: ChecklistTemplate = {
  id: 'custom-empty',
  title: 'Custom checklist',
  icon: '📋',
  sections: [
    'Before — Kaam shuru hone se pehle',
    'During — Kaam ke dauran',
    'After — Kaam ke baad',
  ].map((label) => ({ label, items: [] })),
};

export const segmentFromPlan = (node: PlanNode, template: ChecklistTemplate): Segment =>
  newSegment({
    name: node.name,
    template,
    level: 'basic',
    qtyUnit: node.qty_unit || 'nos',
    totalQty: node.total_qty || 0,
    wbsNodeId: node.id,
    wbsNodeName: node.name,
  });

const OTHER_WORK = 'Other work';

/** `waits`: not begun, and the activity before it is not complete. It blocks nothing. */
export type Activity = { segment: Segment; waits: boolean };

/**
 * A floor's activities in their sequence, under the names of the plan's stages. Where none belongs to
 * a stage, they form one group without a name.
 */
export function groupByStage(
  segments: readonly Segment[],
  plan: readonly PlanNode[],
): { name: string | null; activities: Activity[] }[] {
  const nodes = new Map(plan.map((node) => [node.id, node]));
  const stageOf = ({ wbsNodeId }: Segment) => {
    const node = nodes.get(wbsNodeId ?? '');
    const stage = node?.node_type === 'stage' ? node : nodes.get(node?.parent_id ?? '');
    return stage?.name ?? OTHER_WORK;
  };

  const inOrder = [...segments].sort((a, b) => a.order - b.order);
  const activities = inOrder.map((segment, at) => {
    const previous = inOrder[at - 1];
    const waits =
      !!previous &&
      deriveStatus(previous) !== 'completed' &&
      deriveStatus(segment) === 'not_started';
    return { segment, waits };
  });

  const used = new Set(inOrder.map(stageOf));
  if ([...used].every((name) => name === OTHER_WORK)) return [{ name: null, activities }];

  const stages = plan.flatMap(({ node_type, name }) => (node_type === 'stage' ? name : []));
  const names = [...new Set([...stages, ...used])].filter((name) => name !== OTHER_WORK);
  return [...names, OTHER_WORK]
    .filter((name) => used.has(name))
    .map((name) => ({
      name,
      activities: activities.filter(({ segment }) => stageOf(segment) === name),
    }));
}
