import * as v from '@badrap/valita';
import { newId } from '#/platform/random';
import { call } from '#/shell/data/call';
import { history, type Page, paged } from '#/shell/data/history';
import { query } from '#/shell/data/queries';

type RowOf<List extends (projectId: string) => Promise<unknown[]>> = Awaited<
  ReturnType<List>
>[number];

export type MaterialInward = RowOf<typeof listMaterialInward>;
export type MaterialConsumption = RowOf<typeof listMaterialConsumption>;
export type StockBalance = RowOf<typeof getMaterialReconciliation>;
export type DailyStockReconciliation = RowOf<typeof getMaterialReconciliationDaily>;
export type LowStockItem = RowOf<typeof getLowStock>;
export type ReorderLevel = RowOf<typeof listReorderLevels>;

type Item = { material: string; qty: number; unit?: string | null };

type Movement = Item & {
  /** A repeat under the same id replaces the row. */
  id?: string;
  projectId: string;
  /** Today when left out. */
  date?: string | null;
  note?: string | null;
};

export const addMaterialInward = (
  inward: Movement & { rate?: number | null; source?: string | null },
) =>
  call('add_material_inward', {
    p_id: inward.id ?? newId('mi'),
    p_project: inward.projectId,
    p_material: inward.material,
    p_qty: inward.qty,
    p_unit: inward.unit ?? null,
    p_rate: inward.rate ?? null,
    p_date: inward.date ?? null,
    p_source: inward.source ?? null,
    p_note: inward.note ?? null,
  });

/** Of one day, or of all. */
export const listMaterialInward = (p_project: string, p_date: string | null = null) =>
  call('list_material_inward', { p_project, p_date });
export const inwardOf = query('materialInward', listMaterialInward);

export const deleteMaterialInward = (p_id: string) => call('delete_material_inward', { p_id });

export const addMaterialConsumption = (
  use: Movement & {
    wbsNodeId?: string | null;
    workLogId?: string | null;
    kind?: 'used' | 'wastage';
  },
) =>
  call('add_material_consumption', {
    p_id: use.id ?? newId('mc'),
    p_project: use.projectId,
    p_material: use.material,
    p_qty: use.qty,
    p_unit: use.unit ?? null,
    p_date: use.date ?? null,
    p_wbs_node_id: use.wbsNodeId ?? null,
    p_work_log_id: use.workLogId ?? null,
    p_note: use.note ?? null,
    p_kind: use.kind ?? 'used',
  });

/** Makes the "auto" rows of a work entry equal to the items, and answers how many are booked. */
export async function setWorkConsumption(work: {
  projectId: string;
  workLogId: string;
  date?: string | null;
  items?: Item[];
}): Promise<number> {
  const booked = await call('set_work_consumption', {
    p_project: work.projectId,
    p_work_log_id: work.workLogId,
    p_date: work.date ?? null,
    p_items: work.items ?? [],
  });
  return Number(booked) || 0;
}

/** Of one day, or of all. */
export const listMaterialConsumption = (p_project: string, p_date: string | null = null) =>
  call('list_material_consumption', { p_project, p_date });
export const consumptionOf = query('materialConsumption', listMaterialConsumption);

/** A deleted "auto" row is not made again when its check is submitted once more. */
export const deleteMaterialConsumption = (p_id: string) =>
  call('delete_material_consumption', { p_id });

export const getMaterialReconciliation = (p_project: string) =>
  call('get_material_reconciliation', { p_project });
export const stockOf = query('stock', getMaterialReconciliation);

/** What came and went from a day on, newest first; of one stock with its running balance. */
async function listMovements(
  p_project: string,
  p_key: string | null,
  p_from: string | null,
  page: Page,
) {
  const rows = await call('list_stock_movements', { p_project, p_key, p_from, ...paged(page) });
  // A receipt and a use may bear the same id.
  return rows.map((row) => ({ ...row, id: `${row.kind}_${row.id}`, rowId: row.id }));
}
export type StockMovement = Awaited<ReturnType<typeof listMovements>>[number];
export const movementsOf = history(
  'stockMovements',
  (id: string, key: string | null, from: string | null) => (page) =>
    listMovements(id, key, from, page),
);

/** What the work entries of each plan node took, by "<node id>|<material in lower case>". */
export const consumedOf = query('materialUseByNode', (p_project: string) =>
  call('get_material_use_by_node', { p_project }, v.record(v.number())),
);

export const getMaterialReconciliationDaily = (p_project: string, p_date: string | null = null) =>
  call('get_material_reconciliation_daily', { p_project, p_date });
export const dailyStockOf = query('dailyStock', getMaterialReconciliationDaily);

export const getLowStock = (p_project: string) => call('get_low_stock', { p_project });
export const lowStockOf = query('lowStock', getLowStock);

/** A level of 0 turns the alert off. */
export const setReorderLevel = (
  p_project: string,
  p_material: string,
  unit: string | null | undefined,
  p_level: number,
) => call('set_reorder_level', { p_project, p_material, p_unit: unit ?? null, p_level });

export const listReorderLevels = (p_project: string) => call('list_reorder_levels', { p_project });
export const reorderLevelsOf = query('reorderLevels', listReorderLevels);
