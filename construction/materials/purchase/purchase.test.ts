/*
 * Checks how typed receipt quantities become a result, lines for the backend and a warning, and
 * how a purchase order prints. The receipt tests share three items that cover a number, a text
 * with a thousands comma and a missing quantity.
 */
import { expect, test } from 'vitest';
import { purchaseOrderHtml } from './purchaseOrder';
import { missesStock, receiptLines, receiptRows, resultOf } from './receipt';

const items = [
  { material: 'Cement', qty: 50, unit: 'bag' },
  { material: 'Bricks', qty: '1,000' },
  { material: 'Nails' },
];
/**
 * Fills the received cells from the top; rows without a value stay untouched.
 */
const arrived = (...typed: string[]) =>
  receiptRows(items).map((row, i) => ({ ...row, received: typed[i] ?? '' }));

// 999 of 1,000 bricks is short, hence partial. Three nails alone are partial too, because
// untouched cement counts as 0 of 50. Sixty for 50 is not short, nor is 0 where no quantity was
// ordered, so the last case is received.
test.each([
  [[], null],
  [['0', '0'], 'rejected'],
  [['50'], 'partial'],
  [['50', '999'], 'partial'],
  [['', '', '3'], 'partial'],
  [['50', '1,000'], 'received'],
  [['60', '1000', '0'], 'received'],
])('arrived %j is %s', (typed, result) => expect(resultOf(arrived(...typed))).toBe(result));

test('one typed cell sends every line, and none sends none', () => {
  expect(receiptLines(arrived())).toEqual([]);
  // Cement and Nails go along with 0 although their cells are empty.
  expect(receiptLines(arrived('', '1,200'))).toEqual([
    { material: 'Cement', unit: 'bag', ordered_qty: 50, challan_qty: 0, received_qty: 0 },
    { material: 'Bricks', ordered_qty: 1000, challan_qty: 0, received_qty: 1200 },
    { material: 'Nails', ordered_qty: 0, challan_qty: 0, received_qty: 0 },
  ]);
});

test('accepted goods that would miss the stock are noticed', () => {
  const challanOnly = arrived().map((row) => ({ ...row, challan: '5' }));
  // A typed challan rules out "all came as ordered", and nothing typed as arrived is left to add.
  expect(missesStock(challanOnly, 'received')).toBe(true);
  expect(missesStock(arrived(), 'partial')).toBe(true);
  // Untouched cells with "received" stand for the ordered quantities, so nothing is missed;
  // "partial" can't say how much.
  expect(missesStock(arrived(), 'received')).toBe(false);
  // No quantity was ordered either, so there is none to fall back on.
  expect(missesStock(receiptRows([{ material: 'Sand' }]), 'received')).toBe(true);
  expect(missesStock(arrived('0'), 'rejected')).toBe(false);
});

test('a purchase order prints names as typed', () => {
  const page = purchaseOrderHtml({
    supplier_name: null,
    needed_by: null,
    items: [{ material: 'Stone <20 mm & dust', qty: 3, unit: 'cum' }],
  });
  // The name must be escaped, or "<20 mm" would be read as markup; missing facts print as a dash.
  for (const part of [
    '>Stone &lt;20 mm &amp; dust<',
    '>3 cum<',
    'Supplier:</b> —',
    'Needed by:</b> —',
  ])
    expect(page).toContain(part);
});
