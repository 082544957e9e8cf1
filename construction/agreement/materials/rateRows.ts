/*
 * Turns material rates into rows of typed text, keeps the edits to them as an unsaved form, and
 * turns the rows back into items to save or to propose to the client. Inside the form the rows lie
 * in a record by material key, so that changes by two people are compared material by material;
 * outside it, callers see plain arrays. Saving sends the whole list together with the version it
 * was based on, and then tells the form how its rows will read back.
 */
import * as v from '@badrap/valita';
import { createProposal } from '#/construction/agreement/proposals';
import {
  type LockedMaterialRate,
  type MaterialRateItem,
  setLockedRates,
} from '#/construction/agreement/rates';
import { useUnsaved } from '#/construction/agreement/useUnsaved';
import { num } from '#/i18n/numbers';
import { counted } from '#/i18n/words';
import { round2 } from '#/pricing/estimate/rates';
import type { BasicMaterial } from '#/pricing/rates/materials';

/**
 * One draft for each project, so rates typed for one do not turn up in another.
 */
const ratesDraftKey = (projectId: string) => `agreement.rates.draft.v1:${projectId}`;

/** A line of the rate list as it is typed. `saved`: it came from the project's stored list. */
const RateRow = v.object({
  saved: v.boolean(),
  material_key: v.string(),
  label: v.string(),
  unit: v.string(),
  rate: v.string(),
  brand: v.string(),
});
export type RateRow = v.Infer<typeof RateRow>;

type Source = Pick<LockedMaterialRate, 'material_key' | 'label' | 'unit' | 'brand'> & {
  rate: number;
};

/**
 * The label falls back to the material key, and a missing unit or brand becomes empty text, since
 * each field must hold a string.
 */
export const rowOf = (item: Source, saved = false): RateRow => ({
  saved,
  material_key: item.material_key,
  label: item.label || item.material_key,
  unit: item.unit ?? '',
  rate: String(item.rate),
  brand: item.brand ?? '',
});

export const rowsOfRates = (rates: LockedMaterialRate[]) =>
  rates.map((rate) => rowOf({ ...rate, rate: rate.locked_rate }, true));

/**
 * The unit is cut down to what is counted: "₹/bag" becomes "bag".
 */
export const rowOfMaterial = ({ key, label, unit, defaultRate }: BasicMaterial) =>
  rowOf({ material_key: key, label, unit: unit.replace('₹/', ''), rate: defaultRate, brand: null });

/**
 * Reads the typed text: a rate of "1,410.50 " gives 1410.5, and a blank brand gives null. `saved`
 * is dropped.
 */
export const itemsOf = (rows: RateRow[]): MaterialRateItem[] =>
  rows.map(({ material_key, label, unit, rate, brand }) => ({
    material_key,
    label,
    unit,
    rate: round2(num(rate)),
    brand: brand.trim() || null,
  }));

/**
 * The rows as they will look once stored and loaded again. The form compares texts, so "1,410.50 "
 * must first become "1410.5" to count as equal to the record.
 */
const savedRows = (rows: RateRow[]) => itemsOf(rows).map((item) => rowOf(item, true));

/** By material, as two people may work on the list. Null: taken off it, but not saved yet. */
type RowsByKey = Record<string, RateRow | null>;

/**
 * Of two rows with the same material key, the later one wins.
 */
const byKey = (rows: RateRow[]): RowsByKey =>
  Object.fromEntries(rows.map((row) => [row.material_key, row]));
const listed = (rows: Partial<RowsByKey>) => Object.values(rows).filter((row) => !!row);

export type RateList = ReturnType<typeof useRateList>;

export function useRateList(projectId: string, rates: LockedMaterialRate[], locked: boolean) {
  const form = useUnsaved(
    ratesDraftKey(projectId),
    v.record(RateRow.nullable()),
    byKey(rowsOfRates(rates)),
    rates.map(({ locked_at }) => locked_at),
    locked,
    (rows) => byKey(savedRows(listed(rows))),
  );
  return {
    ...form,
    value: listed(form.value),
    contested: listed(form.contested),
    // The form looks for differences among the keys it is given, so a row that was simply left out
    // would go unnoticed. Each present key is therefore set to null first and then overwritten by
    // the rows that remain: Cement and Sand with Sand removed gives Cement's row and `Sand: null`.
    change: (next: (rows: RateRow[]) => RateRow[]) =>
      form.change((now) => {
        const removed = Object.fromEntries(Object.keys(now).map((key) => [key, null]));
        return { ...removed, ...byKey(next(listed(now))) };
      }),
    savedAs: (rows: RateRow[]) => form.savedAs(byKey(rows)),
  };
}

export async function saveRows(projectId: string, list: RateList): Promise<void> {
  // Must succeed before `savedAs`: if it is refused, the error leaves this function and the typed
  // rows stay unsaved edits. Value and `seen` come from the same `list`, so they belong together.
  await setLockedRates(projectId, itemsOf(list.value), list.seen);
  if (list.dirty) list.savedAs(savedRows(list.value));
}

export const proposeMaterials = (projectId: string, items: MaterialRateItem[], currency: string) =>
  createProposal({
    projectId,
    kind: 'material_list',
    title: `Material rate list · ${counted(items.length, 'item')}`,
    payload: { items, currency },
  });
