/*
 * Freezes a priced estimate into a numbered revision, compares a later result with it, and puts
 * the outcome into words. Both `freeze` and `diffRevisions` get their head totals from
 * `categoryTotals`, so the two sides of a comparison are summed the same way. The diff then feeds
 * `changeText` for the amounts and `statusOf` for the status line. The number and the time of a
 * revision come from the caller, and saving it is left to the caller too.
 */
import * as v from '@badrap/valita';
import { fmt, formatPercent } from '#/i18n/numbers';
import { categoryTotals, type EstimationResult } from './bill';
import { EstimationInput } from './input';
import { BOQ_CATEGORY_LABELS, CATEGORY_ORDER } from './labels';
import type { RateSheet } from './rates';

/**
 * Plain number by string key, used for the totals by head as well as for the rates.
 */
const Amounts = v.record(v.number());

/** An estimate as it was submitted. The backend refuses a save that would lose one. */
export const EstimationRevision = v.object({
  number: v.number(),
  submittedAt: v.string(),
  grandTotal: v.number(),
  builtUpSqft: v.number(),
  categoryTotals: Amounts,
  input: EstimationInput,
  rates: Amounts,
});
export type EstimationRevision = v.Infer<typeof EstimationRevision>;

type Priced = {
  input: EstimationInput;
  effectiveRates: RateSheet;
  result: EstimationResult;
};

export const freeze = (
  priced: Priced,
  number: number,
  submittedAt: string,
): EstimationRevision => ({
  number,
  submittedAt,
  grandTotal: priced.result.grandTotal,
  builtUpSqft: priced.result.builtUpSqft,
  categoryTotals: categoryTotals(priced.result),
  input: priced.input,
  rates: priced.effectiveRates,
});

/**
 * The percentage is measured against the old amount. 200 → 250 gives delta 50 and pct 25; 0 → 500
 * gives delta 500 but pct 0, which avoids a division by zero.
 */
function change(label: string, oldAmount: number, newAmount: number) {
  const delta = newAmount - oldAmount;
  return { label, oldAmount, newAmount, delta, pct: oldAmount > 0 ? (delta / oldAmount) * 100 : 0 };
}
export type Change = ReturnType<typeof change>;

/** What has changed since a revision, head by head. */
export function diffRevisions(revision: EstimationRevision, result: EstimationResult) {
  // A head that is zero or absent on both sides gets no row. One found on a single side counts as
  // 0 on the other, so a new or a dropped head still shows.
  const [before, now] = [revision.categoryTotals, categoryTotals(result)];
  return {
    revNumber: revision.number,
    rows: CATEGORY_ORDER.filter((key) => before[key] || now[key]).map((key) =>
      change(BOQ_CATEGORY_LABELS[key], before[key] ?? 0, now[key] ?? 0),
    ),
    grand: change('Grand total', revision.grandTotal, result.grandTotal),
  };
}
export type RevisionDiff = ReturnType<typeof diffRevisions>;

const plus = (value: number) => (value > 0 ? '+' : '');

/** +12,345 (+2.5%) */
export const changeText = ({ delta, pct }: Change) =>
  `${plus(delta)}${fmt(delta, 0)} (${plus(pct)}${formatPercent(pct)})`;

export function statusOf(diff?: RevisionDiff): string {
  // No diff means there is no submitted revision to compare with.
  if (!diff) return 'Status: Draft (not yet submitted)';
  // Only the grand total decides this wording. Once it has moved since Revision 2, the text
  // announces Revision 3.
  const since =
    diff.grand.delta === 0
      ? 'no changes since'
      : `unsaved changes → next submit = Revision ${diff.revNumber + 1}`;
  return `Revision ${diff.revNumber} submitted · ${since}`;
}
