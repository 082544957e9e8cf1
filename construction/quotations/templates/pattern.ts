import type { QUOTE_UNITS } from '#/construction/quotations/quotation';

/** A template as it is written down. Quantities and rates are those of a typical job. */
export type Pattern = {
  key: string;
  name: string;
  icon: string;
  desc: string;
  scope: string;
  validityDays: number;
  items: [desc: string, qty: number, unit: (typeof QUOTE_UNITS)[number], rate: number][];
  /** Built-in checklists, in the order in which the quality plan prints them. */
  qualityWorkIds: string[];
  paymentTerms: string[];
  terms: string[];
};
