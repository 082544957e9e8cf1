// Documents that the phone prints as PDF: reports, schedules, bills, purchase orders.

/** Markup, made only by `html`; everything else is text and gets escaped. */
class Html {
  constructor(readonly markup: string) {}
}

export type { Html };

type Value = string | number | Html | false | null | undefined | Value[];

/**
 * Markup around values: html`<td>${name}</td>`. A list puts its values one after another; false,
 * null and undefined leave nothing.
 */
export const html = (markup: TemplateStringsArray, ...values: Value[]): Html =>
  new Html(String.raw({ raw: markup }, ...values.map(toMarkup)));

/** A whole A4 page; `style` adds to its style sheet. */
export const htmlPage = (title: string, content: Html, style = ''): string =>
  html`<!DOCTYPE html>
<html>
<head><meta charset="utf-8"><title>${title}</title><style>${new Html(STYLE + style)}</style></head>
<body>${content}</body>
</html>`.markup;

type Line = readonly [label: string, value: Value] | false | null | undefined;

const filled = (lines: readonly Line[]) =>
  lines.flatMap((line) => (line && toMarkup(line[1]) !== '' ? [line] : []));

/** What a document is about, as labelled values side by side. Blank ones are left out. */
export const facts = (lines: readonly Line[]): Html =>
  html`<dl class="facts">${filled(lines).map(([label, value]) => html`<div><dt>${label}</dt><dd>${value}</dd></div>`)}</dl>`;

/** One column of a table: on the screen, in a document and in a CSV file. */
export type Column<Row> = { title: string; cell: (row: Row) => string | number; number?: boolean };

/** In a document a cell may also be markup. */
export type PageColumn<Row> = Omit<Column<Row>, 'cell'> & { cell: (row: Row) => Value };

/** With `groupOf`, a heading stands over each run of rows of one group. */
export function table<Row>(
  columns: readonly PageColumn<Row>[],
  rows: readonly Row[],
  groupOf?: (row: Row) => string,
): Html {
  const kind = ({ number }: PageColumn<Row>) => (number ? 'number' : '');
  const groups = rows.map((row) => groupOf?.(row));
  const body = rows.map((row, i) => [
    groups[i] !== groups[i - 1] &&
      html`<tr class="group"><td colspan="${columns.length}">${groups[i]}</td></tr>`,
    html`<tr>${columns.map((column) => html`<td class="${kind(column)}">${column.cell(row)}</td>`)}</tr>`,
  ]);
  return html`<table>
<thead><tr>${columns.map((column) => html`<th class="${kind(column)}">${column.title}</th>`)}</tr></thead>
<tbody>${body}</tbody>
</table>`;
}

/** The sums under a table; the last line is the total. */
export const totals = (lines: readonly Line[]): Html =>
  html`<table class="totals">${filled(lines).map(([label, value]) => html`<tr><td>${label}</td><td class="number">${value}</td></tr>`)}</table>`;

/** Lines to sign on, side by side, each over its caption. */
export const signatures = (...captions: Value[]): Html =>
  html`<div class="signatures">${captions.map((caption) => html`<div>${caption}</div>`)}</div>`;

function toMarkup(value: Value): string {
  if (value instanceof Html) return value.markup;
  if (Array.isArray(value)) return value.map(toMarkup).join('');
  if (value === false || value == null) return '';
  return String(value).replace(/[&<>"']/g, (character) => ENTITIES[character] ?? character);
}

const ENTITIES: Record<string, string> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
};

// Printers drop backgrounds unless told not to, and white header text with them.
const STYLE = `
@page { size: A4; margin: 0 }
body { margin: 0; padding: 24px; box-decoration-break: clone; font: 13px/1.4 system-ui, sans-serif; color: #1A1A1A; print-color-adjust: exact; -webkit-print-color-adjust: exact }
h1 { margin: 0 0 4px; font-size: 22px; color: #A3155C }
h2 { margin: 20px 0 8px; font-size: 15px; break-after: avoid }
table { width: 100%; border-collapse: collapse; font-size: 12px }
tr { break-inside: avoid }
th { padding: 8px; text-align: left; color: #fff; background: #A3155C }
td { padding: 6px 8px; border-bottom: 1px solid #eee }
.group td { font-weight: bold; color: #A3155C; background: #F4E3EB; break-after: avoid }
.number { text-align: right; white-space: nowrap; font-variant-numeric: tabular-nums }
.muted { margin: 0 0 16px; font-size: 12px; color: #666 }
.facts { display: flex; flex-wrap: wrap; gap: 8px 32px; margin: 12px 0 16px }
.facts dt { font-size: 11px; color: #666 }
.facts dd { margin: 0; font-weight: 600 }
.totals { width: auto; min-width: 45%; margin: 12px 0 16px auto; font-size: 13px; break-inside: avoid }
.totals tr:last-child td { border-top: 2px solid #A3155C; border-bottom: 0; font-size: 15px; font-weight: bold }
.signatures { display: flex; justify-content: space-between; gap: 32px; padding-top: 56px; break-inside: avoid }
.signatures > div { flex: 0 1 220px; padding-top: 6px; border-top: 1px solid #666; font-size: 12px; text-align: center }
`;
