// The quotation as the client gets it. It is English, whatever language the app speaks.

import {
  computeTotals,
  itemAmount,
  type Quotation,
  type QuotationItem,
  rupees,
} from '#/construction/quotations/quotation';
import { dateOf } from '#/i18n/days';
import { formatPercent, formatQty, inrRate } from '#/i18n/numbers';
import { sharePdf } from '#/platform/files';
import { html, htmlPage, type PageColumn, serial, signatures, table } from '#/platform/html';
import { buildQualityBlocks, type QualityBlock } from './qualityPlan';
import { STYLE } from './style';

/**
 * When dateOf finds no date in createdAt the result is an empty string, so the letterhead and the
 * footer print no date instead of failing. The locale is fixed to en-IN, apart from the app's
 * language.
 */
export const quotationDateLine = ({ createdAt }: Quotation): string =>
  dateOf(createdAt)?.toLocaleDateString('en-IN', {
    day: '2-digit',
    month: 'short',
    year: 'numeric',
  }) ?? '';

/**
 * Serves both as the title of the share and as the title of the page. A quotation numbered Q-7
 * without a client name gives "Q-7 — Quotation".
 */
const titleOf = ({ number, clientName }: Quotation) => `${number} — ${clientName || 'Quotation'}`;

export async function exportQuotationPdf(quotation: Quotation): Promise<void> {
  await sharePdf(quotationToHtml(quotation), `${quotation.number}.pdf`, titleOf(quotation));
}

/**
 * Parts without content come out as an empty string, or as false from a length test, and rely on
 * html to print neither. That is how a heading disappears together with its text.
 */
export function quotationToHtml(quotation: Quotation): string {
  const { from, clientName, scope, paymentTerms, notes, validityDays } = quotation;
  // A condition added in the editor and left blank is dropped here, before the list is built, so
  // the printed numbers have no gaps.
  const terms = quotation.terms.filter((term) => term.trim());
  const content = html`
${letterhead(quotation)}
${parties(quotation)}
${scope && html`<p class="scope">${lines(scope)}</p>`}
${prices(quotation)}
<h2>Payment Schedule</h2>
<p class="box payment">${lines(paymentTerms)}</p>
${qualityPlan(buildQualityBlocks(quotation.qualityWorkIds, quotation.qualityLevel))}
${terms.length > 0 && html`<h2>Terms &amp; Conditions</h2><ol>${terms.map((term) => html`<li>${term}</li>`)}</ol>`}
${notes && html`<h2>Notes</h2>${paragraph(notes)}`}
${signatures(html`Prepared by<br><b>${from.name}</b>`, html`Accepted by<br>${clientName || 'Client'}`)}
<footer>This is a computer-generated quotation. Prices valid for ${validityDays} days from ${quotationDateLine(quotation)}. Generated with Kol Vane · Quendalix.</footer>`;
  return htmlPage(titleOf(quotation), content, STYLE);
}

/**
 * The break goes before each line but the first: "a\nb" becomes [false, 'a'] and [<br>, 'b']. The
 * text itself stays a plain value beside the markup and is never joined into it.
 */
const lines = (text: string) => text.split(/\r?\n/).map((line, i) => [i > 0 && html`<br>`, line]);
/**
 * Undefined or empty text is handed back as it is, so no empty paragraph takes up space.
 */
const paragraph = (text: string | undefined) => text && html`<p>${lines(text)}</p>`;

/**
 * The dot between phone and email is printed only when both exist; with one of them, that one
 * stands alone.
 */
function letterhead(quotation: Quotation) {
  const { name, tagline, address, phone, email, gstin } = quotation.from;
  return html`<header>
<div class="firm">
  <h1>${name || 'Your Business Name'}</h1>
  ${tagline && html`<p class="tagline">${tagline}</p>`}
  ${paragraph(address)}
  <p>${phone && `☎ ${phone}`}${phone && email && html` &nbsp;·&nbsp; `}${email && `✉ ${email}`}</p>
  ${gstin && html`<p>GSTIN: ${gstin}</p>`}
</div>
<div class="issue">
  <p class="kind">QUOTATION</p>
  <p><b>${quotation.number}</b></p>
  <p>${quotationDateLine(quotation)}</p>
  <p>Valid for ${quotation.validityDays} days</p>
</div>
</header>`;
}

/**
 * Both boxes are printed even when nothing is known, with a dash for the missing name or title, so
 * the two-column row keeps its shape.
 */
const parties = ({ clientName, clientPhone, clientAddress, title, siteAddress }: Quotation) =>
  html`<div class="cards">
<div class="box"><h3>Quotation For</h3><b>${clientName || '—'}</b>${clientPhone && html`<p>☎ ${clientPhone}</p>`}${paragraph(clientAddress)}</div>
<div class="box"><h3>Project / Site</h3><b>${title || '—'}</b>${paragraph(siteAddress)}</div>
</div>`;

const COLUMNS: PageColumn<QuotationItem>[] = [
  serial('#'),
  { title: 'Description of work', cell: (item) => item.desc },
  { title: 'Qty', cell: (item) => formatQty(item.qty), number: true },
  { title: 'Unit', cell: (item) => item.unit, middle: true },
  { title: 'Rate', cell: (item) => inrRate(item.rate), number: true },
  { title: 'Amount', cell: (item) => rupees(itemAmount(item)), number: true },
];

/**
 * The totals come from the whole quotation and not from the rows left after filtering. Discount
 * and GST lines are tested by their percentage, so 0% leaves the line out, while the sub-total and
 * grand total are printed in every case.
 */
function prices(quotation: Quotation) {
  const { items, discountPct, taxPct } = quotation;
  const { sub, discount, tax, grand } = computeTotals(quotation);
  // A row goes only when it has neither text nor an amount. One with text and a zero amount is
  // still information, and one with an amount but no text must stay, or the client could not
  // account for the sum.
  const rows = items.filter((item) => item.desc.trim() || itemAmount(item) !== 0);
  return table(
    COLUMNS,
    [{ rows }],
    [
      ['Sub-total', rupees(sub)],
      discountPct !== 0 && [`Discount (${formatPercent(discountPct)})`, `− ${rupees(discount)}`],
      taxPct !== 0 && [`GST (${formatPercent(taxPct)})`, rupees(tax)],
      ['GRAND TOTAL', rupees(grand)],
    ],
  );
}

/**
 * Without blocks this is false, so the heading and lead line go too.
 */
const qualityPlan = (blocks: QualityBlock[]) =>
  blocks.length > 0 &&
  html`<h2>Quality Assurance Plan</h2>
<p class="lead muted">Every included work is executed and inspected against the following checkpoints (IS / CPWD norms) — before, during and after execution.</p>
${blocks.map(({ icon, title, stages }) => html`<div class="work"><h3>${icon} ${title}</h3>${stages.map(stage)}</div>`)}`;

/**
 * The dash belongs to the tolerance, so a point without one ends after its text.
 */
const stage = ({ label, points }: QualityBlock['stages'][number]) =>
  html`<h4>${label}</h4><ul>${points.map(
    ({ text, tolerance }) =>
      html`<li>${text}${tolerance && html` — <span class="tolerance">${tolerance}</span>`}</li>`,
  )}</ul>`;
