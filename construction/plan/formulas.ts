import * as v from '@badrap/valita';
import { ask, backend } from '#/shell/data/backend';
import { lenient } from '#/shell/data/lenient';
import { query } from '#/shell/data/queries';
import { type Saving, STORED, saveRow } from '#/shell/data/saved';
import { PerUnitLines } from './wbs';
import type { PerUnitLine } from './workMaterials';

/** A builder's own materials for one unit of a work. Each user sees only their own. */
export type MaterialFormula = Awaited<ReturnType<typeof listMaterialFormulas>>[number];

const table = () => backend.from('material_formulas');
const Stored = v.object({ lines: lenient(PerUnitLines, []) });
const withLines = <Row extends object>(row: Row & { lines: unknown }) => {
  const { lines: _, ...rest } = row;
  return { ...rest, ...Stored.parse(row, { mode: 'strip' }) };
};

/** The work key of a node that takes its materials from this formula. */
export const formulaKey = (formula: { id: string }) => `cf:${formula.id}`;

export async function listMaterialFormulas(category?: string) {
  const all = table().select().order('created_at');
  const rows = await ask(category ? all.eq('category', category) : all);
  return rows.map((row) => withLines(row));
}
export const formulasOf = query('materialFormulas', listMaterialFormulas);

export async function getMaterialFormula(id: string): Promise<MaterialFormula | null> {
  const row = await ask(table().select().eq('id', id).maybeSingle());
  return row && withLines(row);
}

type Formula = { category: string; unit: string; lines: PerUnitLine[] };

export const saveMaterialFormula = (formula: Saving<Formula>) =>
  saveRow('material_formulas', formula, (row) => table().upsert(row).select(STORED).single());

/** Nodes that carry the formula keep their copy of it. */
export async function deleteMaterialFormula(id: string): Promise<void> {
  await ask(table().delete().eq('id', id));
}
