/*
 * Turns a bill into an HTML page and shares it as a PDF. The page holds a heading, a table with a
 * row for each line, the totals, the note if there is one, and places for two signatures. The
 * totals come from the bill's own sums and are not added up again from its lines.
 */
import { prettyDate } from '#/i18n/days';
import { formatQty, inrRate } from '#/i18n/numbers';
import { sharePdf } from '#/platform/files';
import {
  heading,
  html,
  htmlPage,
  note,
  type PageColumn,
  serial,
  signatures,
  table,
} from '#/platform/html';
import type { RaBill, RaBillLine } from './bills';

export type BillPrintOptions = { projectName?: string; currency?: string };

// Five columns of figures leave the work's name little room.
const STYLE = `
th, td { padding-inline: 6px; font-size: 11px }
.floor { font-size: 10px }
`;

/** Unlike the screen, the document keeps the paise. */
export function billToHtml(bill: RaBill, { projectName = '', currency = 'INR' }: BillPrintOptions) {
  // The currency comes from the caller, not from the bill; without one, amounts print in INR.
  const money = (amount: number) => inrRate(amount, currency);
  const columns: PageColumn<RaBillLine>[] = [
    serial('#'),
    {
      title: 'Work',
      // The plain name is escaped, while `html` marks the floor's div as markup and escapes what
      // is put into it.
      cell: ({ name, floor }) => [name, floor && html`<div class="floor muted">${floor}</div>`],
    },
    {
      title: 'Qty',
      number: true,
      // A missing quantity or a planned total of 0 gives a dash. A done quantity of 0 still
      // prints.
      cell: ({ qty_done, total_qty, unit }) =>
        qty_done !== null && total_qty
          ? `${formatQty(qty_done)}/${formatQty(total_qty, unit)}`
          : '—',
    },
    { title: 'Rate', number: true, cell: ({ rate }) => (rate === undefined ? '—' : money(rate)) },
    { title: 'Value till date', number: true, cell: ({ value }) => money(value) },
    { title: 'Prev. billed', number: true, cell: ({ prev }) => money(prev) },
    { title: 'This bill', number: true, cell: ({ this_bill }) => html`<b>${money(this_bill)}</b>` },
  ];
  const title = `RA Bill #${bill.bill_no}`;
  // Gross less previous makes the net, such as 800 − 300 = 500. The minus is only text before the
  // amount.
  const totals = [
    ['Work value till date', money(bill.gross)],
    ['Less: previous bills', `− ${money(bill.prev_billed)}`],
    ['Payable this bill', money(bill.net)],
  ] as const;
  const content = html`${heading(title, html`${projectName} · ${prettyDate(bill.created_at)} · pattern: ${bill.pattern}`)}
${table(
  columns,
  [{ rows: bill.lines }],
  totals,
  bill.note && note(html`Note: ${bill.note}`),
  signatures('Contractor', 'Client'),
)}`;
  return htmlPage(title, content, STYLE);
}

/** Answers whether this phone can share. */
export const exportBillPdf = (bill: RaBill, options: BillPrintOptions) =>
  sharePdf(billToHtml(bill, options), `RA-Bill-${bill.bill_no}.pdf`, `RA Bill #${bill.bill_no}`);
