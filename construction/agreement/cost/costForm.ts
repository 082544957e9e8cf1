/*
 * Translates between the agreement as stored and the cost as typed, and keeps the unsaved form of
 * each project. `costFormOf` fills the form, `agreementOfForm` turns it back into terms with a
 * total, and `useCostForm` joins both to the unsaved state. `saveCost` and `proposeCost` take the
 * stored shape, so a form has to pass through `agreementOfForm` before either.
 */
import * as v from '@badrap/valita';
import { type Agreement, setAgreement, versionOf } from '#/construction/agreement/agreement';
import { createProposal } from '#/construction/agreement/proposals';
import {
  AgreementFloor,
  AgreementTerms,
  AgreementWork,
  agreementTotal,
} from '#/construction/agreement/terms';
import { useUnsaved } from '#/construction/agreement/useUnsaved';
import { prettyDate } from '#/i18n/days';
import { formatCurrency } from '#/i18n/numbers';
import { joined } from '#/i18n/words';
import { round2 } from '#/pricing/estimate/rates';
import { lenient } from '#/shell/data/lenient';
import { isSame } from '#/shell/storage/drafts';

export const CURRENCIES = 'INR USD EUR GBP AED SAR QAR KWD OMR AUD CAD'.split(' ');

const costDraftKey = (projectId: string) => `agreement.draft.v1:${projectId}`;

/**
 * Numbers are kept as text, so an untouched field is '' rather than 0, and the adders test for
 * just that. These objects are shared by the forms: copy them, never change them.
 */
export const NEXT_FLOOR: AgreementFloor = { name: '', area: '', rate: '' };
export const NEXT_WORK: AgreementWork = { label: '', qty: '', unit: 'sqm', rate: '' };

/** Everything as it was typed, with the lines that wait for their "+". */
export const CostForm = v.object({
  method: AgreementTerms.shape.cost_method,
  currency: v.string(),
  floors: AgreementTerms.shape.floors,
  works: AgreementTerms.shape.works,
  nextFloor: lenient(AgreementFloor, NEXT_FLOOR),
  nextWork: lenient(AgreementWork, NEXT_WORK),
  lumpsum: v.string(),
  scope: v.string(),
  timelineStart: v.string(),
  timelineMonths: v.string(),
});
export type CostForm = v.Infer<typeof CostForm>;

/**
 * The form neither shows nor keeps `from_quotation`, so the terms built from it can't supply that
 * key.
 */
type Stored = Pick<Agreement, 'total_cost' | 'currency'> & {
  terms: Omit<AgreementTerms, 'from_quotation'>;
};

/**
 * Without an agreement the terms are the defaults of the schema. A total of 0 becomes '' so that
 * the field shows its placeholder. The total fills `lumpsum` whatever the method: an agreement by
 * floors over 500000 offers "500000" when switched to a lump sum.
 */
export function costFormOf(agreement: Stored | null): CostForm {
  const terms = agreement?.terms ?? AgreementTerms.parse({});
  return {
    method: terms.cost_method,
    currency: agreement?.currency ?? 'INR',
    floors: terms.floors,
    works: terms.works,
    nextFloor: NEXT_FLOOR,
    nextWork: NEXT_WORK,
    lumpsum: String(agreement?.total_cost || ''),
    scope: terms.scope,
    timelineStart: terms.timeline.start,
    timelineMonths: terms.timeline.months,
  };
}

/** Rows that were entered under another method are kept, though they don't count. */
export function agreementOfForm(form: CostForm): Stored {
  // `nextFloor` and `nextWork` are left out on purpose: a line counts only after it was added to
  // its list.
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

export type Cost = ReturnType<typeof useCostForm>;

/** What the builder will offer next. */
export function useCostForm(projectId: string, agreement: Agreement | null) {
  // During a revision the form starts from the draft, not from the signed terms.
  const stored = agreement?.draft ?? agreement;
  // The last argument turns a form into the stored shape and back, which gives the form as saving
  // would leave it: a scope of " roof " becomes "roof", and the waiting lines become empty.
  const form = useUnsaved(
    costDraftKey(projectId),
    CostForm.partial(),
    costFormOf(stored),
    versionOf(agreement),
    !!agreement?.signed_at,
    (form) => costFormOf(agreementOfForm(form)),
  );
  // Date, months and scope can be quoted as they are. The remaining contested fields end up in
  // `cost` and are summed up by one stored total, since lists of floors or works don't fit a line.
  const { scope, timelineStart, timelineMonths, ...cost } = form.contested;
  const colleagues = [
    stored && !isSame(cost, {}) && formatCurrency(stored.total_cost, stored.currency),
    prettyDate(timelineStart),
    timelineMonths && `${timelineMonths} months`,
    scope,
  ];
  return { ...form, colleagues: colleagues.filter(Boolean).join('\n') };
}

/** The line that is typed but not on the list that makes the cost. */
export function waitingLine({ method, nextFloor, nextWork }: CostForm): string {
  // Only the line of the current method is looked at. The unit of a work is left out because it is
  // set from the start, and an untouched line would otherwise seem to be typed.
  if (method === 'slab') return joined(nextFloor.name, nextFloor.area, nextFloor.rate);
  if (method === 'item') return joined(nextWork.label, nextWork.qty, nextWork.rate);
  return '';
}

export const saveCost = (
  projectId: string,
  { total_cost, currency, terms }: Stored,
  seen: string | null,
) => setAgreement({ projectId, totalCost: total_cost, currency, terms, seen });

/**
 * Terms, total and currency are copied into the payload, so the proposal can be shown from its own
 * data after the agreement has moved on.
 */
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
