import { dateOf } from '#/i18n/days';
import { fmt } from '#/i18n/numbers';
import { sharePdf } from '#/platform/files';
import { html, htmlPage, type PageColumn, signatures, table, totals } from '#/platform/html';
import type { RaBill, RaBillLine } from './bills';

export type BillPrintOptions = { projectName?: string; currency?: string };

const STYLE = `
body { padding: 28px; font-size: 12px }
h1 { font-size: 20px }
th { letter-spacing: .3px; text-transform: uppercase }
th.number { white-space: normal }
th, td { padding: 6px 5px; border: 1px solid #ccc; font-size: 11px }
.floor { font-size: 10px; color: #666 }
.totals td { border: 0; font-size: 12px }
`;

/** Unlike the screen, the document keeps the paise. */
export function billToHtml(bill: RaBill, { projectName = '', currency = 'INR' }: BillPrintOptions) {
  const money = (amount: number) => `${currency === 'INR' ? '₹' : currency} ${fmt(amount, 3)}`;
  const columns: PageColumn<RaBillLine>[] = [
    { title: '#', cell: (line) => bill.lines.indexOf(line) + 1 },
    {
      title: 'Work',
      cell: ({ name, floor }) => [name, floor && html`<div class="floor">${floor}</div>`],
    },
    {
      title: 'Qty',
      number: true,
      cell: ({ qty_done, total_qty, unit }) =>
        qty_done !== null && total_qty
          ? `${fmt(qty_done, 3)}/${fmt(total_qty, 3)} ${unit ?? ''}`
          : '—',
    },
    { title: 'Rate', number: true, cell: ({ rate }) => (rate === undefined ? '—' : money(rate)) },
    { title: 'Value till date', number: true, cell: ({ value }) => money(value) },
    { title: 'Prev. billed', number: true, cell: ({ prev }) => money(prev) },
    { title: 'This bill', number: true, cell: ({ this_bill }) => html`<b>${money(this_bill)}</b>` },
  ];
  const title = `RA Bill #${bill.bill_no}`;
  const date = dateOf(bill.created_at)?.toLocaleDateString('en-IN');
  const content = html`<h1>${title}</h1>
<p class="muted">${projectName} · ${date} · pattern: ${bill.pattern}</p>
${table(columns, bill.lines)}
${totals([
  ['Work value till date', money(bill.gross)],
  ['Less: previous bills', `− ${money(bill.prev_billed)}`],
  ['Payable this bill', money(bill.net)],
])}
${bill.note && html`<p class="muted">Note: ${bill.note}</p>`}
${signatures('Contractor', 'Client')}`;
  return htmlPage(title, content, STYLE);
}

/** Answers whether this phone can share. */
export const exportBillPdf = (bill: RaBill, options: BillPrintOptions) =>
  sharePdf(billToHtml(bill, options), `RA-Bill-${bill.bill_no}.pdf`, `RA Bill #${bill.bill_no}`);
