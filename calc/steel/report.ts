/*
 * Turns a schedule's summary into a printable page or a spreadsheet and hands it to the share
 * functions. Both forms take the rows in the summary's order, then list the weight by diameter and
 * the total. They differ in their numbers: the page uses `fmt`, the spreadsheet plain digits.
 */
import { fmt } from '#/i18n/numbers';
import { csv, csvTable } from '#/platform/csv';
import { sharePdf, shareText } from '#/platform/files';
import {
  type Column,
  heading,
  html,
  htmlPage,
  note,
  type PageColumn,
  signatures,
  table,
} from '#/platform/html';
import { safeFileName } from '#/platform/safeFileName';
import type { BbsRow, BbsSummary } from './schedule';

export type BbsHeader = { name: string; subtitle: string };

/**
 * Markup goes through the `html` tag; a plain string is text, not markup.
 */
const PAGE_COLUMNS: PageColumn<BbsRow>[] = [
  { title: 'Mark', cell: (row) => html`<b class="mark">${row.barMark}</b>` },
  { title: 'Description', cell: (row) => row.description },
  { title: 'Shape', cell: (row) => row.shapeCode, middle: true },
  { title: 'Ø mm', cell: (row) => row.diaMm, number: true },
  { title: 'Nos', cell: (row) => row.numBars, number: true },
  { title: 'Cut (mm)', cell: (row) => html`<b>${fmt(row.cuttingLengthMm, 0)}</b>`, number: true },
  { title: 'Total (m)', cell: (row) => fmt(row.totalLengthM), number: true },
  { title: 'Weight (kg)', cell: (row) => fmt(row.totalWeightKg), number: true },
];

const METHOD =
  'Cutting lengths use the SP 34 simplified deduction method with editable cover/hook/lap. Verify against your drawing & code before fabrication.';

/**
 * The totals follow the order of `weightByDia`, thinnest first, with the whole weight last.
 */
export function bbsToHtml({ name, subtitle }: BbsHeader, summary: BbsSummary): string {
  const weight = (label: string, kg: number) => [label, `${fmt(kg)} kg`] as const;
  const totals = [
    ...[...summary.weightByDia].map(([d, kg]) => weight(`Ø ${d} mm`, kg)),
    weight('TOTAL STEEL', summary.totalWeightKg),
  ];
  return htmlPage(
    name,
    html`${heading(name, html`${subtitle} · Bar Bending Schedule`)}
${table(PAGE_COLUMNS, [{ rows: summary.rows }], totals, note(METHOD), signatures('Prepared by', 'Checked by'))}`,
    '.mark { white-space: nowrap }', // "B-bent" would break at its hyphen
  );
}

/**
 * Numbers avoid `fmt`, which groups thousands: 4410 mm must not become "4,410", a text with a
 * comma in it.
 */
const CSV_COLUMNS: Column<BbsRow>[] = [
  { title: 'Mark', cell: (row) => row.barMark },
  { title: 'Description', cell: (row) => row.description },
  { title: 'Shape', cell: (row) => row.shapeCode },
  { title: 'Dia (mm)', cell: (row) => row.diaMm },
  { title: 'Nos', cell: (row) => row.numBars },
  { title: 'Cut Length (mm)', cell: (row) => Math.round(row.cuttingLengthMm) },
  { title: 'Total Length (m)', cell: (row) => row.totalLengthM.toFixed(2) },
  { title: 'Weight (kg)', cell: (row) => row.totalWeightKg.toFixed(2) },
];

/**
 * Eight cells, as many as `CSV_COLUMNS` has: the label falls under Description and the weight
 * under Weight (kg). A column added or moved there needs the same change here.
 */
const sumLine = (label: string, kg: number) => ['', label, '', '', '', '', '', kg.toFixed(2)];

/**
 * The empty arrays become blank lines that set the heading and the sums apart from the table.
 */
export const bbsToCsv = ({ name, subtitle }: BbsHeader, summary: BbsSummary): string =>
  csv([
    [name],
    [subtitle],
    [],
    ...csvTable(CSV_COLUMNS, summary.rows),
    [],
    ...[...summary.weightByDia].map(([d, kg]) => sumLine(`Ø ${d} mm total`, kg)),
    sumLine('TOTAL STEEL', summary.totalWeightKg),
  ]);

/**
 * Only the file's name is altered to suit a file system; the page, the spreadsheet and the share
 * title keep the name as typed.
 */
const fileName = ({ name }: BbsHeader, ending: string) => `${safeFileName(name, 'bbs')}.${ending}`;

export const exportBbsPdf = (header: BbsHeader, summary: BbsSummary) =>
  sharePdf(bbsToHtml(header, summary), fileName(header, 'pdf'), header.name);

export const exportBbsCsv = (header: BbsHeader, summary: BbsSummary) =>
  shareText(fileName(header, 'csv'), 'text/csv', bbsToCsv(header, summary), header.name);
