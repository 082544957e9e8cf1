import * as v from '@badrap/valita';
import { type Agreement, setAgreement } from '#/construction/agreement/agreement';
import { createProposal } from '#/construction/agreement/proposals';
import { AgreementTerms, agreementTotal } from '#/construction/agreement/terms';
import { formatCurrency } from '#/i18n/numbers';
import { round2 } from '#/pricing/estimate/rates';

export const CURRENCIES = 'INR USD EUR GBP AED SAR QAR KWD OMR AUD CAD'.split(' ');

export const costDraftKey = (projectId: string) => `agreement.draft.v1:${projectId}`;

/** Everything as it was typed. */
export const CostForm = v.object({
  method: AgreementTerms.shape.cost_method,
  currency: v.string(),
  floors: AgreementTerms.shape.floors,
  works: AgreementTerms.shape.works,
  lumpsum: v.string(),
  scope: v.string(),
  timelineStart: v.string(),
  timelineMonths: v.string(),
});
export type CostForm = v.Infer<typeof CostForm>;

type Stored = Pick<Agreement, 'total_cost' | 'currency'> & {
  terms: Omit<AgreementTerms, 'from_quotation'>;
};

export function costFormOf(agreement: Stored | null): CostForm {
  const terms = agreement?.terms ?? AgreementTerms.parse({});
  return {
    method: terms.cost_method,
    currency: agreement?.currency ?? 'INR',
    floors: terms.floors,
    works: terms.works,
    lumpsum: String(agreement?.total_cost || ''),
    scope: terms.scope,
    timelineStart: terms.timeline.start,
    timelineMonths: terms.timeline.months,
  };
}

/** Rows that were entered under another method are kept, though they don't count. */
export function agreementOfForm(form: CostForm): Stored {
  const terms = {
    cost_method: form.method,
    floors: form.floors,
    works: form.works,
    scope: form.scope.trim(),
    timeline: { start: form.timelineStart.trim(), months: form.timelineMonths.trim() },
  };
  const total_cost = round2(agreementTotal(terms, form.lumpsum));
  return { total_cost, currency: form.currency, terms };
}

export const saveCost = (projectId: string, { total_cost, currency, terms }: Stored) =>
  setAgreement({ projectId, totalCost: total_cost, currency, terms });

export const proposeCost = (
  projectId: string,
  { total_cost: total, currency, terms }: Stored,
  includes_material_list: boolean,
) =>
  createProposal({
    projectId,
    kind: 'cost',
    title: `Project cost · ${formatCurrency(total, currency)}`,
    amount: total,
    payload: { ...terms, total, currency, includes_material_list },
  });
