import { type AgreementTerms, floorCosts } from '#/construction/agreement/terms';
import { exact, formatPercent, formatQty, sum } from '#/i18n/numbers';
import type { WbsNode } from './wbs';

// The arithmetic of a plan.

type Node = { id: string; parent_id: string | null };
export type StageGroup<N = WbsNode> = { stage: N; activities: N[] };
export type Floor = { label: string; cost: number };

/** In the order of the list, which the backend has sorted. */
export function groupStages<N extends Node>(nodes: readonly N[]): StageGroup<N>[] {
  const groups = new Map<string | null, StageGroup<N>>();
  for (const stage of nodes) if (!stage.parent_id) groups.set(stage.id, { stage, activities: [] });
  for (const node of nodes) groups.get(node.parent_id)?.activities.push(node);
  return [...groups.values()];
}

/** For a list that shows no floors: nodes of one name get their floor before it. */
export function toldApart<N extends Pick<WbsNode, 'name' | 'floor_label'>>(
  nodes: readonly N[],
): N[] {
  const floors = new Map<string, Set<string | null>>();
  for (const { name, floor_label } of nodes)
    floors.set(name, (floors.get(name) ?? new Set<string | null>()).add(floor_label));
  return nodes.map((node) =>
    node.floor_label && floors.get(node.name)?.size !== 1
      ? { ...node, name: `${node.floor_label} · ${node.name}` }
      : node,
  );
}

/** The floors of a slab-rate agreement. Two of one name are one floor, at the cost of the first. */
export const floorsOf = (terms: AgreementTerms | undefined): Floor[] =>
  floorCosts(terms?.cost_method === 'slab' ? terms.floors : []).filter(
    ({ label }, place, all) => all.findIndex((one) => one.label === label) === place,
  );

export const floorCost = (floors: readonly Floor[], label: string | null) =>
  floors.find((one) => one.label === label)?.cost;

type Measured = Pick<WbsNode, 'total_qty' | 'qty_done' | 'status'>;

/** Without a quantity of its own, a stage is as far as its activities are on average. */
export function percentDone(node: Measured, activities: readonly Measured[] = []): number {
  if (node.total_qty > 0) return Math.min(100, (node.qty_done / node.total_qty) * 100);
  if (activities.length === 0) return node.status === 'completed' ? 100 : 0;
  return sum(activities, percentDone) / activities.length;
}

/** The sum of the shares as a person adds them: 0.1 and 0.2 make 0.3. */
export function addShares(nodes: readonly Pick<WbsNode, 'cost_pct'>[]) {
  const total = exact(sum(nodes, ({ cost_pct }) => cost_pct));
  return { sum: total, ok: Math.abs(total - 100) < 0.5, over: total > 100.01 };
}

/** What must hold before the stages go to the client: a line for the whole plan, or one for each floor. */
export function checkStages(
  stages: readonly Pick<WbsNode, 'cost_pct' | 'floor_label'>[],
  floors: readonly Floor[],
): { text: string; ok: boolean }[] {
  const line = (label: string, own: typeof stages, wrong: string) => {
    const { sum, ok } = addShares(own);
    return { text: `${label}: ${formatPercent(sum)} ${ok ? '✓' : wrong}`, ok };
  };
  if (floors.length === 0) return [line('Work stages total', stages, '(must be 100%)')];

  const strays = stages
    .filter(({ floor_label }) => floorCost(floors, floor_label) === undefined)
    .map(({ floor_label }) => floor_label ?? 'No floor');
  return [
    ...floors.map(({ label }) => {
      const own = stages.filter(({ floor_label }) => floor_label === label);
      return line(label, own, own.length > 0 ? '(must be 100%)' : '(no stages yet)');
    }),
    ...[...new Set(strays)].map((label) => ({ text: `${label}: not in the agreement`, ok: false })),
  ];
}

/** "12/40 cum". */
export const doneOfTotal = (node: Pick<WbsNode, 'qty_done' | 'total_qty' | 'qty_unit'>) =>
  `${formatQty(node.qty_done)}/${formatQty(node.total_qty, node.qty_unit)}`;
