import { typedAmount } from '#/i18n/numbers';
import type { MaterialRequestItem, ReceiptLine, ReceiptResult } from './requests';

/** A line while it is typed: what was ordered, what the supplier's challan says, and what arrived. */
export type ReceiptRow = Record<'material' | 'unit' | 'ordered' | 'challan' | 'received', string>;

/** The text as a whole, as the backend reads it: "1,000" is a thousand, "2 trucks" no number and so 0. */
export const typedOrZero = (typed: string): number => typedAmount(typed) ?? 0;

export const receiptRows = (items: readonly MaterialRequestItem[]): ReceiptRow[] =>
  items.map(({ material, unit = '', qty = '' }) => ({
    material,
    unit,
    ordered: String(qty),
    challan: '',
    received: '',
  }));

const hasArrived = (row: ReceiptRow): boolean => typedOrZero(row.received) > 0;
export const isShort = (row: ReceiptRow): boolean =>
  typedOrZero(row.received) < typedOrZero(row.ordered);

/** What the typed quantities amount to; null while none is typed. */
export function resultOf(rows: readonly ReceiptRow[]): ReceiptResult | null {
  if (rows.every(({ received }) => !received)) return null;
  if (!rows.some(hasArrived)) return 'rejected';
  return rows.some(isShort) ? 'partial' : 'received';
}

/** Every row, or none while all cells are untouched. */
export const receiptLines = (rows: readonly ReceiptRow[]): ReceiptLine[] =>
  rows.some(({ challan, received }) => challan || received)
    ? rows.map((row) => ({
        material: row.material,
        unit: row.unit || undefined,
        ordered_qty: typedOrZero(row.ordered),
        challan_qty: typedOrZero(row.challan),
        received_qty: typedOrZero(row.received),
      }))
    : [];

/** Goods are accepted, yet nothing says how many: the stock would never hear of them. */
export function missesStock(rows: readonly ReceiptRow[], result: ReceiptResult): boolean {
  const asOrdered =
    result === 'received' &&
    receiptLines(rows).length === 0 &&
    rows.some(({ ordered }) => typedOrZero(ordered) > 0);
  return result !== 'rejected' && !asOrdered && !rows.some(hasArrived);
}
