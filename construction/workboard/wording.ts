/*
 * Turns the board's statuses, quantities, offers and refusals into the words users read. offerText
 * builds on rateText, so a rate reads the same in a list and in the award question.
 */
import { formatQty, formatRate } from '#/i18n/numbers';
import { joined } from '#/i18n/words';
import { explainer } from '#/shell/errors/humanError';
import type { StatusTable } from '#/ui/kit';
import type { WorkQuote } from './board';
import { tradeLabel } from './trades';

export const POST_STATUS: StatusTable = { open: 'success', awarded: 'primary', closed: 'neutral' };

/** As the poster reads them. */
export const QUOTE_STATUS: StatusTable = { submitted: 'warning', awarded: 'success' };

/**
 * Gives its own label beside each tone, as the tradesman reads it.
 */
export const MY_QUOTE_STATUS: StatusTable = {
  submitted: ['Quote bheja', 'warning'],
  awarded: ['🎉 Aapko mila', 'success'],
  rejected: ['Kisi aur ko mila', 'neutral'],
  withdrawn: ['Withdrawn', 'neutral'],
};

/**
 * A quantity of null or 0 gives '', whatever the unit.
 */
export const qtyText = ({ qty, unit }: { qty: number | null; unit: string | null }): string =>
  qty ? formatQty(qty, unit) : '';

type Offer = Pick<WorkQuote, 'rate' | 'rate_type' | 'days' | 'crew'>;

/**
 * A rate of 22.5 reads ₹22.50/sqft, or ₹22.50/unit without a unit; a lumpsum leaves the unit out.
 */
export const rateText = ({ rate, rate_type }: Offer, unit?: string | null): string =>
  `${formatRate(rate)}${rate_type === 'lumpsum' ? ' (lumpsum)' : `/${unit || 'unit'}`}`;

/**
 * Days or crew of null or 0 are left out rather than shown as 0.
 */
export const offerText = (offer: Offer, unit?: string | null): string =>
  joined(
    rateText(offer, unit),
    offer.days && `${offer.days} din`,
    offer.crew && `${offer.crew} labour/din`,
  );

export const postedText = (notified: number, trade: string): string =>
  notified > 0
    ? `${notified} ${tradeLabel(trade)} sub-contractor${notified > 1 ? 's' : ''} ko notification bhej di gayi — unke quotes yahin aayenge.`
    : 'Abhi is trade ka koi registered sub-contractor nahi hai — post open hai, jo bhi Work Board pe dekhega wo quote kar sakta hai.';

/**
 * Pairs each reason for a refusal with the text shown for it. Keep the first half in step with the
 * backend's wording.
 */
const TOO_LATE = [
  [
    'the rate has changed',
    'Is quote ka rate abhi badla hai — naya rate dekh kar dobara award kijiye.',
  ],
  [
    'the offer has changed',
    'Is quote ke din, labour ya note abhi badle hain — naya quote dekh kar dobara award kijiye.',
  ],
  ['the quote no longer stands', 'Ye quote wapas le liya gaya hai.'],
  ['the post is awarded', 'Ye kaam award ho chuka hai.'],
  ['not possible now', 'Is kaam par ab quote nahi liye ja rahe.'],
] as const;

/** Why a quote or an award was refused: as a rule the other side was quicker. */
export const refusalText = explainer(TOO_LATE);
