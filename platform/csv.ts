import type { Column } from './html';

/** A table as CSV text. An empty row gives an empty line. */
export const csv = (rows: (string | number)[][]): string =>
  rows.map((row) => row.map(cell).join(',')).join('\n');

/** The lines that `table` prints, for `csv`. */
export const csvTable = <Row>(columns: readonly Column<Row>[], rows: readonly Row[]) => [
  columns.map(({ title }) => title),
  ...rows.map((row) => columns.map((column) => column.cell(row))),
];

function cell(value: string | number): string {
  // A spreadsheet program would run such a text as a formula.
  const runs = typeof value === 'string' && /^[=+\-@\t\r]/.test(value) && !/^-[\d,.]+$/.test(value);
  const text = `${runs ? "'" : ''}${value}`;
  return /[",\r\n]/.test(text) ? `"${text.replaceAll('"', '""')}"` : text;
}
