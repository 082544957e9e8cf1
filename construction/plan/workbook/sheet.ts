/*
 * Defines the plan in the shape of a spreadsheet and converts to and from it. `toSheetStages`
 * turns the editor's groups into rows for export, while `toImportStages` turns parsed rows into
 * what the import call takes. The two are not mirror images: a work key leaves as a readable
 * category label, and that label is dropped on the way back.
 */
import { categoryLabel, type WbsCatalog } from '#/construction/plan/catalog/catalog';
import { type Floor, floorCost, type StageGroup } from '#/construction/plan/stages';
import type { WbsImportStage } from '#/construction/plan/wbs';
import { categoryOfWork } from '#/construction/plan/workMaterials';

// A plan as a spreadsheet holds it.

export type WbsSheetActivity = {
  name: string;
  pct: number;
  qty: number;
  unit: string | null;
  rate: number | null;
  /** A label, for the reader only. */
  category: string | null;
};

export type WbsSheetStage = {
  name: string;
  pct: number;
  floor_label: string | null;
  activities: WbsSheetActivity[];
};

export const XLSX_TYPE = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';

/** Large, and seldom needed. */
export const loadSpreadsheets = () => import('@e965/xlsx');

export const toSheetStages = (
  groups: readonly StageGroup[],
  catalog: WbsCatalog,
): WbsSheetStage[] =>
  groups.map(({ stage, activities }) => ({
    name: stage.name,
    pct: stage.cost_pct,
    floor_label: stage.floor_label,
    activities: activities.map(({ name, cost_pct, total_qty, qty_unit, rate, work_key }) => {
      // Work without a category key skips the catalog lookup and passes the empty key on as its
      // category.
      const key = categoryOfWork(work_key);
      const category = key && categoryLabel(catalog, key);
      return { name, pct: cost_pct, qty: total_qty, unit: qty_unit, rate, category };
    }),
  }));

/**
 * A floor cost of 0 is sent as null. `work_key` is null because a typed label is not matched back
 * to a key.
 */
export const toImportStages = (
  stages: readonly WbsSheetStage[],
  floors: readonly Floor[],
): WbsImportStage[] =>
  stages.map((stage) => ({
    ...stage,
    floor_cost: floorCost(floors, stage.floor_label) || null,
    activities: stage.activities.map(({ category: _, ...activity }) => ({
      ...activity,
      work_key: null,
    })),
  }));
