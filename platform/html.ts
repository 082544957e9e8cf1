// Documents that the phone prints as PDF: reports, schedules, bills, purchase orders.
import { PAPER } from './htmlStyle';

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
<head><meta charset="utf-8"><title>${title}</title><style>${new Html(PAPER + style)}</style></head>
<body>${content}</body>
</html>`.markup;

/** The top of a document: its title over a line or two about it. */
export const heading = (title: Value, ...lines: Value[]): Html =>
  html`<header><h1>${title}</h1>
${lines.map((line) => line && html`<p>${line}</p>`)}</header>`;

/** What a document is about, as labelled values side by side. */
export const facts = (values: Record<string, Value>): Html =>
  html`<div class="box facts">${Object.entries(values).map(([label, value]) => html`<div><b>${label}:</b> ${value || '—'}</div>`)}</div>`;

/** One column of a table: on the screen, in a document and in a CSV file. */
export type Column<Row> = { title: string; cell: (row: Row) => string | number; number?: boolean };

/** In a document a cell may also be markup. `width` is in pixels. */
export type PageColumn<Row> = Omit<Column<Row>, 'cell'> & {
  cell: (row: Row, at: number) => Value;
  middle?: boolean;
  width?: number;
};

/** Rows that belong together, under a band with their `title`; its `figures` end the band. */
type Group<Row> = { title?: Value; figures?: string[]; rows: readonly Row[] };

type Total = readonly [label: string, amount: string] | false;

/**
 * Its head stands on every page. The `totals` close it, the last as the grand total, and under them
 * what belongs to them: a note, the signatures. All this never stands on a page without a row. A cell
 * is told its row's place in the whole table.
 */
export function table<Row>(
  columns: readonly PageColumn<Row>[],
  groups: readonly Group<Row>[],
  totals: readonly Total[] = [],
  ...under: Value[]
): Html {
  const kind = ({ number, middle }: PageColumn<Row>) =>
    number ? 'number' : middle ? 'middle' : '';
  const head = (column: PageColumn<Row>) =>
    html`<th class="${kind(column)}"${column.width && html` style="width: ${column.width}px"`}>${column.title}</th>`;
  const band = ({ title, figures = [] }: Group<Row>) =>
    html`<tr class="band"><td colspan="${columns.length - figures.length}">${title}</td>${figures.map((figure) => html`<td class="number">${figure}</td>`)}</tr>\n`;
  const line = (row: Row, at: number) =>
    html`<tr>${columns.map((column) => html`<td class="${kind(column)}">${column.cell(row, at)}</td>\n`)}</tr>`;
  const total = (sum: Total, at: number) =>
    sum &&
    html`<tr class="total ${at === totals.length - 1 && 'grand'}"><td colspan="${columns.length - 1}" class="number">${sum[0]}</td><td class="number">${sum[1]}</td></tr>`;

  let at = 0;
  const body = groups.flatMap((group) => {
    const [first, ...others] = group.rows.map((row) => line(row, at++));
    return [[group.title && band(group), first], ...others];
  });
  // One body with the last row: a browser may tear totals that only avoid a break before them.
  const last = totals.length > 0 && body.pop();
  return html`<table>
<thead><tr>${columns.map(head)}</tr></thead>
<tbody>${body}</tbody>
${totals.length > 0 && html`<tbody class="totals">${last}${totals.map(total)}${under.length > 0 && html`<tr class="under"><td colspan="${columns.length}">${under}</td></tr>`}</tbody>`}
</table>`;
}

/** The column that counts the rows. */
export const serial = (title: string): PageColumn<unknown> => ({
  title,
  cell: (_, at) => at + 1,
  middle: true,
  width: 22,
});

/** Small print under a table, which stays on the table's page. */
export const note = (text: Value): Html => html`<p class="note">${text}</p>`;

/** Lines to sign on, side by side, each over its caption. */
export const signatures = (...captions: Value[]): Html =>
  html`<div class="signatures">${captions.map((caption) => html`<div>${caption}</div>`)}</div>`;

function toMarkup(value: Value): string {
  if (value instanceof Html) return value.markup;
  if (Array.isArray(value)) return value.map(toMarkup).join('');
  if (value === false || value == null) return '';
  const text = String(value).replace(/[&<>"']/g, (character) => ENTITIES[character] ?? character);
  // Isolated, or a name in Urdu would turn the date and the figures beside it round.
  return RIGHT_TO_LEFT.test(text) ? `\u2068${text}\u2069` : text;
}

const RIGHT_TO_LEFT = /[\u0590-\u08FF]/;

const ENTITIES: Record<string, string> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
};
