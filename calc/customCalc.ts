import * as z from 'zod/mini';
import { queries } from '#/shell/queries';
import {
  deleteCustomCalc,
  getCustomCalc,
  type listCustomCalcs,
  saveCustomCalc,
} from '#/shell/saved';
import { num } from './numbers';

const Field = z.object({ key: z.string(), label: z.string(), unit: z.string() });

/** A user's own formula calculator, as it is stored. What is empty is left out. */
export const CustomCalcSnapshot = z.object({
  name: z.string(),
  section: z.optional(z.string()),
  description: z.optional(z.string()),
  fields: z.array(Field),
  formula: z.string(),
  resultLabel: z.string(),
  resultUnit: z.optional(z.string()),
  /** Rupees per result unit. */
  rate: z.optional(z.number()),
});
export type CustomCalcSnapshot = z.infer<typeof CustomCalcSnapshot>;

/** The builder's form: every text as typed. */
export const CalcForm = z.object({
  name: z.string(),
  description: z.string(),
  fields: z.array(Field),
  formula: z.string(),
  resultLabel: z.string(),
  resultUnit: z.string(),
  rate: z.string(),
});
export type CalcForm = z.infer<typeof CalcForm>;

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
  fields: calc.fields,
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
  return { section, savedAt: updated_at, calc: CustomCalcSnapshot.parse(snapshot) };
}

type Rows = Awaited<ReturnType<typeof listCustomCalcs>>;
const LISTS = { queryKey: ['customCalcs'] };

/** A calculator that one of the lists has brought already. */
export function listedCalc(id: string): CustomCalcSnapshot | undefined {
  const lists = queries.getQueriesData<Rows>(LISTS);
  const row = lists.flatMap(([, rows]) => rows ?? []).find((one) => one.id === id);
  return CustomCalcSnapshot.safeParse(row?.snapshot).data;
}

export const calcKey = (id: string) => ['customCalc', id];

/** Saves a calculator, a new one without an id, and shows it to the screens that are open. */
export async function saveCalc(id: string | undefined, calc: CustomCalcSnapshot): Promise<void> {
  const { name, section } = calc;
  const savedId = await saveCustomCalc({ id, name, section, snapshot: calc });
  queries.setQueryData(calcKey(savedId), calc);
  void queries.invalidateQueries(LISTS);
}

export async function deleteCalc(id: string): Promise<void> {
  await deleteCustomCalc(id);
  queries.setQueriesData<Rows>(LISTS, (rows) => rows?.filter((row) => row.id !== id));
}
