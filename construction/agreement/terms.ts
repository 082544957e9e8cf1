import * as v from '@badrap/valita';
import { num, signedNum, sum } from '#/i18n/numbers';
import { lenient } from '#/shell/data/lenient';

/** Numbers in the terms stay the text that was typed. */
const typed = lenient(v.union(v.string(), v.number().map(String)), '');

const CostMethod = v.union(v.literal('slab'), v.literal('item'), v.literal('lumpsum'));
export const AgreementFloor = v.object({ name: typed, area: typed, rate: typed });
export const AgreementWork = v.object({ label: typed, qty: typed, unit: typed, rate: typed });

/** Empty terms read as those of an empty lump-sum agreement. */
export const AgreementTerms = v.object({
  cost_method: lenient(CostMethod, 'lumpsum' as const),
  floors: lenient(v.array(AgreementFloor), []),
  works: lenient(v.array(AgreementWork), []),
  scope: typed,
  timeline: lenient(v.object({ start: typed, months: typed }), { start: '', months: '' }),
  /** The number of the quotation that the project was made from. */
  from_quotation: lenient(v.string(), null),
});

export type CostMethod = v.Infer<typeof CostMethod>;
export type AgreementFloor = v.Infer<typeof AgreementFloor>;
export type AgreementWork = v.Infer<typeof AgreementWork>;
export type AgreementTerms = v.Infer<typeof AgreementTerms>;

export const METHOD_LABEL = { slab: 'Slab rate', item: 'Item rate', lumpsum: 'Lumpsum' };
export const UNITS = 'nos sqm cum rmt sqft cft kg bag ltr m lot'.split(' ');

/** The floors under the names by which the plan knows them. */
export const floorCosts = (floors: readonly AgreementFloor[]) =>
  floors.map(({ name, area, rate }, i) => ({
    label: name.trim() || `Floor ${i + 1}`,
    cost: num(area) * num(rate),
  }));

/** Below zero for a discount or a deduction. */
export const workCost = ({ qty, rate }: AgreementWork) => signedNum(qty) * signedNum(rate);

export function agreementTotal(
  { cost_method, floors, works }: Pick<AgreementTerms, 'cost_method' | 'floors' | 'works'>,
  lumpsum: string | number,
): number {
  if (cost_method === 'slab') return sum(floorCosts(floors), ({ cost }) => cost);
  if (cost_method === 'item') return sum(works, workCost);
  return num(lumpsum);
}
