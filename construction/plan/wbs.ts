import * as v from '@badrap/valita';
import { ask, backend } from '#/shell/data/backend';
import { call } from '#/shell/data/call';
import { lenient } from '#/shell/data/lenient';
import { query } from '#/shell/data/queries';

const text = lenient(v.string(), '');

export const PerUnitLines = v.array(
  v.object({ material: text, unit: text, qtyPerUnit: lenient(v.number(), 0) }),
);

const WbsMaterialSnapshot = v.object({
  label: text,
  category: text,
  unit: text,
  perUnit: PerUnitLines,
});

/** A formula's materials, frozen into a node: they hold for every member, and outlive the formula. */
export type WbsMaterialSnapshot = v.Infer<typeof WbsMaterialSnapshot>;
/** A stage, or with a `parent_id` an activity. Its money is 0 or null for those who see none. */
export type WbsNode = Awaited<ReturnType<typeof listWbs>>[number];
export type WbsClientRow = Awaited<ReturnType<typeof getWbsClientView>>[number];

export type WbsImportStage = {
  name: string;
  pct: number;
  floor_label: string | null;
  floor_cost: number | null;
  activities: {
    name: string;
    pct: number;
    qty: number;
    unit: string | null;
    rate: number | null;
    work_key: string | null;
  }[];
};

/** A node without a formula stores an empty object, which reads as null. */
function readSnapshot(stored: unknown): WbsMaterialSnapshot | null {
  const read = WbsMaterialSnapshot.try(stored, { mode: 'strip' });
  return read.ok ? read.value : null;
}

/** Each stage followed by its activities. */
export async function listWbs(p_project: string) {
  const nodes = await call('list_wbs', { p_project });
  return nodes.map((node) => ({
    ...node,
    material_snapshot: readSnapshot(node.material_snapshot),
  }));
}
export const wbsOf = query('wbs', listWbs);

/** The same nodes with their progress and without money. */
export const getWbsClientView = (p_project: string) => call('get_wbs_client_view', { p_project });
export const wbsClientViewOf = query('wbsClientView', getWbsClientView);

export async function getWbsNodeMaterialPlan(nodeId: string) {
  const columns = backend.from('project_wbs_nodes').select('work_key, material_snapshot, qty_unit');
  const node = await ask(columns.eq('id', nodeId).maybeSingle());
  return {
    work_key: node?.work_key ?? null,
    qty_unit: node?.qty_unit ?? null,
    material_snapshot: readSnapshot(node?.material_snapshot),
  };
}

export const getWbsNodeWorkKey = async (nodeId: string) =>
  (await getWbsNodeMaterialPlan(nodeId)).work_key;

/** Makes a node, or with an `id` changes it. */
export const setWbsNode = (node: {
  projectId: string;
  id?: string | null;
  /** For a new node: saved again under it, the node is not made twice. */
  newId?: string;
  parentId?: string | null;
  name: string;
  type: 'stage' | 'substage';
  qtyUnit?: string | null;
  totalQty?: number | null;
  costPct?: number | null;
  workKey?: string | null;
  qualitySegmentId?: string | null;
  sortOrder?: number | null;
  rate?: number | null;
  floorLabel?: string | null;
  floorCost?: number | null;
  /** Null keeps the stored one, an empty object clears it. */
  materialSnapshot?: WbsMaterialSnapshot | Record<string, never> | null;
}) =>
  call('set_wbs_node', {
    p_project: node.projectId,
    p_id: node.id ?? null,
    p_parent: node.parentId ?? null,
    p_name: node.name,
    p_type: node.type,
    p_qty_unit: node.qtyUnit ?? null,
    p_total_qty: node.totalQty ?? 0,
    p_cost_pct: node.costPct ?? 0,
    p_work_key: node.workKey ?? null,
    p_quality_segment_id: node.qualitySegmentId ?? null,
    p_sort_order: node.sortOrder ?? 0,
    p_rate: node.rate ?? null,
    p_floor_label: node.floorLabel ?? null,
    p_floor_cost: node.floorCost ?? null,
    p_material_snapshot: node.materialSnapshot ?? null,
    p_new_id: node.newId,
  });

/** A stage takes its activities along. */
export const deleteWbsNode = (p_id: string) => call('delete_wbs_node', { p_id });

/** Takes one group of siblings in their new order. */
export async function reorderWbsNodes(p_project: string, p_ids: string[]): Promise<void> {
  if (p_ids.length > 0) await call('reorder_wbs_nodes', { p_project, p_ids });
}

const Imported = v
  .object({ stages: v.number(), activities: v.number() })
  .nullable(() => ({ stages: 0, activities: 0 }));

/**
 * Appends once for each `p_id`. Once the client has accepted a payment schedule, "replace" fails with
 * "WBS_LOCKED" in its message.
 */
export const importWbs = (
  p_project: string,
  p_stages: WbsImportStage[],
  p_mode: 'append' | 'replace',
  p_id?: string,
) => call('import_wbs', { p_project, p_stages, p_mode, p_id }, Imported);

const Figure = v.unknown().map((answer) => Number(answer) || 0);

/** The sum of the stages' percentages; with floors, that of the floor farthest from 100. */
export const validateWbsPct = (p_project: string) =>
  call('validate_wbs_pct', { p_project }, Figure);

export const recalcWbsAmounts = (p_project: string) => call('recalc_wbs_amounts', { p_project });

/** Gives each stage its payment milestone, and answers how many they are. */
export const syncWbsMilestones = (p_project: string) =>
  call('sync_wbs_milestones', { p_project }, Figure);

const Recorded = v
  .object({ earned: v.number(), held: v.number().optional(), qty_done: v.number().optional() })
  .nullable(() => ({ earned: 0 }));

/** A repeat for the same report, node and day replaces the quantity. */
export const recordWbsProgress = (work: {
  nodeId: string;
  reportId: string;
  date: string;
  qtyToday: number;
  checklistOk?: boolean;
  summary?: string | null;
}) =>
  call(
    'record_wbs_progress',
    {
      p_node_id: work.nodeId,
      p_report_id: work.reportId,
      p_date: work.date,
      p_qty_today: work.qtyToday,
      p_checklist_ok: work.checklistOk ?? true,
      p_summary: work.summary ?? null,
    },
    Recorded,
  );
