import * as v from '@badrap/valita';
import { num } from '#/i18n/numbers';
import { query } from '#/shell/data/queries';
import { getCustomCalc, listCustomCalcs } from '#/shell/data/saved';

const Field = v.object({ key: v.string(), label: v.string(), unit: v.string() });

/** A user's own formula calculator, as it is stored. What is empty is left out. */
export const CustomCalcSnapshot = v.object({
  name: v.string(),
  section: v.string().optional(),
  description: v.string().optional(),
  fields: v.array(Field),
  formula: v.string(),
  resultLabel: v.string(),
  resultUnit: v.string().optional(),
  /** Rupees per result unit. */
  rate: v.number().optional(),
});
export type CustomCalcSnapshot = v.Infer<typeof CustomCalcSnapshot>;

/** The builder's form: every text as typed. */
export const CalcForm = v.object({
  name: v.string(),
  description: v.string(),
  fields: v.array(Field),
  formula: v.string(),
  resultLabel: v.string(),
  resultUnit: v.string(),
  rate: v.string(),
});
export type CalcForm = v.Infer<typeof CalcForm>;

export const NEW_CALC: CalcForm = {
  name: '',
  description: '',
  fields: [
    { key: 'L', label: 'Length', unit: 'm' },
    { key: 'W', label: 'Width', unit: 'm' },
  ],
  formula: 'L * W',
  resultLabel: 'Result',
  resultUnit: '',
  rate: '',
};

/** A field counts once it has a variable. */
export const usedFields = (form: CalcForm) => form.fields.filter((field) => field.key !== '');

export const formOf = (calc: CustomCalcSnapshot): CalcForm => ({
  name: calc.name,
  description: calc.description ?? '',
  // In the order of a new field: the database has its own, and drafts are compared as text.
  fields: calc.fields.map(({ key, label, unit }) => ({ key, label, unit })),
  formula: calc.formula,
  resultLabel: calc.resultLabel,
  resultUnit: calc.resultUnit ?? '',
  rate: calc.rate === undefined ? '' : String(calc.rate),
});

export const snapshotOf = (form: CalcForm, section?: string): CustomCalcSnapshot => ({
  name: form.name.trim(),
  section,
  description: form.description.trim() || undefined,
  fields: usedFields(form),
  formula: form.formula.trim(),
  resultLabel: form.resultLabel.trim() || 'Result',
  resultUnit: form.resultUnit.trim() || undefined,
  rate: num(form.rate) || undefined,
});

/** Reads a calculator from the backend. */
export async function openCalc(id: string) {
  const { section, snapshot, updated_at } = await getCustomCalc(id);
  return {
    section,
    savedAt: updated_at,
    calc: CustomCalcSnapshot.parse(snapshot, { mode: 'strip' }),
  };
}

export const calcOf = query('customCalc', openCalc);
export const calcsOf = query('customCalcs', listCustomCalcs);

/** A calculator that one of the lists has brought already. */
export function listedCalc(id: string): CustomCalcSnapshot | undefined {
  const row = calcsOf
    .loaded()
    .flat()
    .find((one) => one.id === id);
  const read = CustomCalcSnapshot.try(row?.snapshot, { mode: 'strip' });
  return read.ok ? read.value : undefined;
}
