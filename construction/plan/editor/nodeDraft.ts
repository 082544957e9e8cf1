/*
 * Turns nodes into drafts for typing, and drafts into what `setWbsNode` takes. In a draft the
 * fields of the form are text; `nodeToSave` parses them and looks up in the plan what nobody
 * types, such as the sort order, the floor's cost and the lines of a formula. The functions keep
 * nothing between calls, so the caller decides how fresh the nodes are.
 */
import { formulaKey, type MaterialFormula } from '#/construction/plan/formulas';
import { type Floor, floorCost } from '#/construction/plan/stages';
import type { setWbsNode, WbsNode } from '#/construction/plan/wbs';
import { categoryOfWork } from '#/construction/plan/workMaterials';
import { ungroup } from '#/i18n/numbers';

/** A stage or an activity as it is typed. */
export type NodeDraft = typeof BLANK & { id?: string; parentId: string | null };

type Saved = Parameters<typeof setWbsNode>[0];
type Around = {
  id: string;
  total: number;
  nodes: readonly WbsNode[];
  floors: readonly Floor[];
  formulas: readonly MaterialFormula[];
};

// `category` only narrows the choice of materials, and is not stored.
const BLANK = {
  name: '',
  pct: '',
  qty: '',
  unit: '',
  rate: '',
  workKey: '',
  category: '',
  floorLabel: '',
};

/** Stricter than `num`: "12,5" must not be saved as 12. */
export function typedNumber(text: string): number {
  // `Number` reads the whole text or gives NaN, so "12 kg" becomes 0, as an empty field does.
  const value = Number(ungroup(text));
  return Number.isFinite(value) ? value : 0;
}

/**
 * The first floor is preselected. Without floors the label stays empty, and the percent counts
 * against the whole project.
 */
export const newStage = (floors: readonly Floor[]): NodeDraft => ({
  ...BLANK,
  parentId: null,
  unit: 'sqft',
  floorLabel: floors[0]?.label ?? '',
});

export const newActivity = (stage: WbsNode): NodeDraft => ({
  ...BLANK,
  parentId: stage.id,
  unit: 'sqm',
  floorLabel: stage.floor_label ?? '',
});

/**
 * A percent or quantity of 0 becomes an empty field, while a rate of 0 stays visible because only
 * a missing one is blanked. The category is worked out from the work's key, or else from the
 * stored snapshot.
 */
export const draftOf = (node: WbsNode): NodeDraft => ({
  id: node.id,
  parentId: node.parent_id,
  name: node.name,
  pct: String(node.cost_pct || ''),
  qty: String(node.total_qty || ''),
  unit: node.qty_unit ?? '',
  rate: String(node.rate ?? ''),
  workKey: node.work_key ?? '',
  category: categoryOfWork(node.work_key) ?? node.material_snapshot?.category ?? '',
  floorLabel: node.floor_label ?? '',
});

/** A floor that the agreement has renamed keeps its cost: at 0 the stage would count against the whole project. */
function costOfFloor({ id, floorLabel }: NodeDraft, { floors, nodes }: Around): number | null {
  if (!floorLabel) return null;
  if (floors.length === 0) return 0;
  // The agreement's present cost comes first, then the cost stored in the node, and 0 when neither
  // is known.
  return floorCost(floors, floorLabel) ?? nodes.find((node) => node.id === id)?.floor_cost ?? 0;
}

/** What the draft's percent is a part of. */
export function baseOf(draft: NodeDraft, plan: Around): { label: string; amount: number } {
  if (draft.parentId)
    return {
      label: 'Stage',
      amount: plan.nodes.find(({ id }) => id === draft.parentId)?.amount ?? 0,
    };
  // `||` lets both null and 0 fall back to the project's total, so with a total of 900000 and no
  // floor the percent is a part of 900000.
  return { label: draft.floorLabel || 'Project', amount: costOfFloor(draft, plan) || plan.total };
}

function snapshotOf({ workKey }: NodeDraft, { formulas }: Around): Saved['materialSnapshot'] {
  // Only keys that start with `cf:` are looked up among the formulas. Other keys, and no key at
  // all, get an empty snapshot.
  if (!workKey.startsWith('cf:')) return {};
  const formula = formulas.find((one) => formulaKey(one) === workKey);
  // One that is deleted, or another builder's, lives on in the node.
  if (!formula) return null;
  const { name, category, unit, lines } = formula;
  return { label: name, category, unit, perUnit: lines };
}

export function nodeToSave(draft: NodeDraft, plan: Around): Saved {
  const { id, parentId } = draft;
  const siblings = plan.nodes.filter(({ parent_id }) => parent_id === parentId);
  // The 0 keeps `Math.max` from giving -Infinity when there are no siblings. After siblings at 1
  // and 4 a new node gets 5, while one already among them keeps its own order.
  const last = Math.max(0, ...siblings.map(({ sort_order }) => sort_order));
  // Empty texts are sent as null, and so is a rate that is 0, negative or not a number.
  return {
    projectId: plan.id,
    id,
    parentId,
    name: draft.name.trim(),
    type: parentId ? 'substage' : 'stage',
    qtyUnit: draft.unit || null,
    totalQty: typedNumber(draft.qty),
    costPct: typedNumber(draft.pct),
    rate: Math.max(0, typedNumber(draft.rate)) || null,
    workKey: draft.workKey || null,
    sortOrder: siblings.find((node) => node.id === id)?.sort_order ?? last + 1,
    floorLabel: draft.floorLabel || null,
    floorCost: costOfFloor(draft, plan),
    materialSnapshot: snapshotOf(draft, plan),
  };
}
