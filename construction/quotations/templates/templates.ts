/*
 * Turns the written patterns into templates, with item tuples as named fields and payment stages
 * as one text, a stage to a line.
 */
import { CONTRACTS } from './contracts';
import { PACKAGES } from './packages';

export const QUOTE_TEMPLATES = [...CONTRACTS, ...PACKAGES].map((pattern) => ({
  ...pattern,
  defaultTaxPct: 18,
  items: pattern.items.map(([desc, qty, unit, rate]) => ({ desc, qty, unit, rate })),
  paymentTerms: pattern.paymentTerms.join('\n'),
}));
export type QuoteTemplate = (typeof QUOTE_TEMPLATES)[number];

export const getTemplate = (key: string | undefined): QuoteTemplate | undefined =>
  QUOTE_TEMPLATES.find((template) => template.key === key);
