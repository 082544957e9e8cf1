import { fmt, inr } from '#/i18n/numbers';
import { csv } from '#/platform/csv';
import { sharePdf, shareText } from '#/platform/files';
import { html, htmlPage } from '#/platform/html';
import { safeFileName } from '#/platform/safeFileName';
import { amountOf, type BoqLine, type EstimationResult, groupOrdered } from './bill';
import { THUMB_RULE_NOTE } from './labels';
import { type Change, changeText, type RevisionDiff } from './revisions';

type BoqReportHeader = { name: string; buildingType: string; comparison?: RevisionDiff };

/** The bill as a document, with what has changed since the last revision. */
export type BoqReport = BoqReportHeader & EstimationResult;

const whole = (value: number) => fmt(value, 0);
const numbers = (...cells: string[]) => cells.map((cell) => html`<td class="number">${cell}</td>`);
const heads = (...titles: string[]) =>
  titles.map((title) => html`<th class="number">${title}</th>`);

const lineRow = (line: BoqLine) =>
  html`<tr><td>${line.label}</td>${numbers(fmt(line.qty, 3))}<td class="unit">${line.unit}</td>${numbers(whole(line.rate), whole(amountOf(line)))}</tr>`;

function changes({ revNumber, rows, grand }: RevisionDiff) {
  const cells = (row: Change, amount: typeof whole) =>
    numbers(amount(row.oldAmount), amount(row.newAmount), changeText(row, row.pct.toFixed(1)));
  return html`<section><h2>Changes vs Revision ${revNumber}</h2>
<table>
<thead><tr><th>Head</th>${heads(`Rev ${revNumber}`, 'Now', 'Change')}</tr></thead>
${rows.map((row) => html`<tr><td>${row.label}</td>${cells(row, whole)}</tr>`)}
<tr class="group"><td>GRAND TOTAL</td>${cells(grand, inr)}</tr>
</table></section>`;
}

export function boqToHtml(report: BoqReport): string {
  const { name, builtUpSqft, comparison } = report;
  const groups = groupOrdered(report.lines).map(({ label, lines, total }) => [
    html`<tr class="group"><td colspan="3">${label}</td>${numbers(builtUpSqft > 0 ? `${inr(total / builtUpSqft)}/sqft` : '', inr(total))}</tr>`,
    lines.map(lineRow),
  ]);
  return htmlPage(
    name,
    html`<h1>${name}</h1>
<p class="muted">${report.buildingType} · ${report.units} unit(s)<br>Carpet ${whole(report.carpetSqft)} sqft · Built-up ${whole(builtUpSqft)} sqft · Super built-up ${whole(report.superBuiltUpSqft)} sqft</p>
<table>
<thead><tr><th>Item</th>${heads('Qty')}<th class="unit">Unit</th>${heads('Rate ₹', 'Amount ₹')}</tr></thead>
${groups}
<tr class="total"><td colspan="4">GRAND TOTAL</td>${numbers(inr(report.grandTotal))}</tr>
</table>
${comparison && changes(comparison)}
<p class="muted">${THUMB_RULE_NOTE}</p>`,
    `table { margin-bottom: 16px }
section { break-inside: avoid }
h2 { font-size: 16px; color: #A3155C }
.unit { text-align: center }
.total td { font-size: 15px; font-weight: 900; color: #fff; background: #A3155C }`,
  );
}

export const boqToCsv = (report: BoqReport): string =>
  csv([
    [report.name],
    [
      report.buildingType,
      'Built-up',
      Math.round(report.builtUpSqft),
      'sqft',
      'Units',
      report.units,
    ],
    [],
    ['Category', 'Item', 'Qty', 'Unit', 'Rate', 'Amount'],
    ...groupOrdered(report.lines).flatMap(({ label, lines }) =>
      lines.map((line) => [
        label,
        line.label,
        line.qty,
        line.unit,
        Math.round(line.rate),
        Math.round(amountOf(line)),
      ]),
    ),
    [],
    ['', 'GRAND TOTAL', '', '', '', Math.round(report.grandTotal)],
  ]);

const fileName = ({ name }: BoqReport, ending: string) =>
  `${safeFileName(name, 'estimate')}.${ending}`;

export const exportBoqPdf = (report: BoqReport) =>
  sharePdf(boqToHtml(report), fileName(report, 'pdf'), report.name);

export const exportBoqCsv = (report: BoqReport) =>
  shareText(fileName(report, 'csv'), 'text/csv', boqToCsv(report), report.name);
