import * as v from '@badrap/valita';
import { inr, sum } from '#/i18n/numbers';
import { now } from '#/platform/clock';
import { randomInt } from '#/platform/random';
import { lenient } from '#/shell/data/lenient';

// biome-ignore format: a list of words
export const QUOTE_UNITS = [
  'sqft', 'sqm', 'rft', 'rmt', 'cft', 'cum', 'nos', 'kg', 'quintal', 'ton', 'ls', 'job', 'day', 'month',
] as const;

/** A label only: any status may follow any other, and none locks the quotation. */
export const STATUS_LABEL = {
  draft: 'Draft',
  sent: 'Sent',
  accepted: 'Accepted',
  rejected: 'Rejected',
};

// The phone holds the only copy, so one odd field must not make a whole quotation unreadable.
const text = lenient(v.string(), '');
const toFigure = (value: unknown) => Number(value) || 0;
const figure = v.unknown().optional().map(toFigure);
const Status = v.union(
  v.literal('draft'),
  v.literal('sent'),
  v.literal('accepted'),
  v.literal('rejected'),
);

/** The letterhead. Each quotation has a copy of its own. */
export const BusinessProfile = v.object({
  name: text,
  tagline: v.string().optional(),
  phone: v.string().optional(),
  email: v.string().optional(),
  address: v.string().optional(),
  gstin: v.string().optional(),
});
export type BusinessProfile = v.Infer<typeof BusinessProfile>;

const QuotationItem = v.object({
  id: v.string(),
  desc: text,
  qty: figure,
  unit: text,
  rate: figure,
});
export type QuotationItem = v.Infer<typeof QuotationItem>;

export const Quotation = v.object({
  id: v.string(),
  number: v.string(),
  templateKey: text,
  templateName: text,
  status: lenient(Status, 'draft' as const),
  from: BusinessProfile,
  clientName: text,
  clientPhone: text,
  clientAddress: text,
  siteAddress: text,
  title: text,
  scope: text,
  items: v.array(QuotationItem),
  discountPct: figure,
  taxPct: figure,
  qualityWorkIds: v.array(v.string()),
  qualityLevel: lenient(v.union(v.literal('basic'), v.literal('advanced')), 'advanced' as const),
  paymentTerms: text,
  terms: v.array(v.string()),
  notes: text,
  validityDays: figure,
  createdAt: text,
  updatedAt: text,
  /** The project that it was last converted into. */
  projectId: v.string().optional(),
});
export type Quotation = v.Infer<typeof Quotation>;

/** What the list shows of a quotation. */
export const QuotationMeta = Quotation.pick(
  'id',
  'number',
  'clientName',
  'title',
  'templateName',
  'status',
  'updatedAt',
).extend({ grandTotal: figure });
export type QuotationMeta = v.Infer<typeof QuotationMeta>;

export function toMeta(quotation: Quotation): QuotationMeta {
  const { id, number, clientName, title, templateName, status, updatedAt } = quotation;
  const grandTotal = computeTotals(quotation).grand;
  return { id, number, clientName, title, templateName, status, grandTotal, updatedAt };
}

export const newId = (): string => now().toString(36) + randomInt(1_000_000).toString(36);

export const itemAmount = ({ qty, rate }: QuotationItem): number => toFigure(qty) * toFigure(rate);

/** GST is charged on what is left after the discount. Nothing is rounded before it is shown. */
export function computeTotals({
  items,
  discountPct,
  taxPct,
}: Pick<Quotation, 'items' | 'discountPct' | 'taxPct'>) {
  const sub = sum(items, itemAmount);
  const discount = (sub * toFigure(discountPct)) / 100;
  const taxable = sub - discount;
  const tax = (taxable * toFigure(taxPct)) / 100;
  return { sub, discount, taxable, tax, grand: taxable + tax };
}
export type QuotationTotals = ReturnType<typeof computeTotals>;

/** Whole rupees, halves upward: ₹ 12,34,568. */
export const rupees = (amount: number): string => inr(Math.round(amount));
