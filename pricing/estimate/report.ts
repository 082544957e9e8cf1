/*
 * Renders a priced bill as an HTML page or as CSV text and hands either to the share functions.
 * Both forms take their lines through `groupOrdered`, so heads come in the same order. The page
 * formats figures for reading and can add a comparison with a revision; the CSV keeps plain
 * numbers and leaves the comparison out.
 */
import { fmt, fmtPaise, formatQty, inr, inrRate } from '#/i18n/numbers';
import { csv } from '#/platform/csv';
import { sharePdf, shareText } from '#/platform/files';
import { heading, html, htmlPage, note, type PageColumn, table } from '#/platform/html';
import { safeFileName } from '#/platform/safeFileName';
import { amountOf, type BoqLine, type EstimationResult, groupOrdered } from './bill';
import { THUMB_RULE_NOTE } from './labels';
import { round2 } from './rates';
import { changeText, type RevisionDiff } from './revisions';

type BoqReportHeader = { name: string; buildingType: string; comparison?: RevisionDiff };

/** The bill as a document, with what has changed since the last revision. */
export type BoqReport = BoqReportHeader & EstimationResult;

const whole = (value: number) => fmt(value, 0);

/**
 * Amounts are rounded only for display, line by line, so the shown amounts may differ by a few
 * rupees from the shown total.
 */
const COLUMNS: PageColumn<BoqLine>[] = [
  { title: 'Item', cell: (line) => line.label },
  { title: 'Qty', cell: (line) => formatQty(line.qty), number: true },
  { title: 'Unit', cell: (line) => line.unit, middle: true },
  { title: 'Rate ₹', cell: (line) => fmtPaise(line.rate), number: true },
  { title: 'Amount ₹', cell: (line) => whole(amountOf(line)), number: true },
];

function changes({ revNumber, rows, grand }: RevisionDiff) {
  const columns: PageColumn<(typeof rows)[number]>[] = [
    { title: 'Head', cell: (row) => row.label },
    { title: `Rev ${revNumber}`, cell: (row) => whole(row.oldAmount), number: true },
    { title: 'Now', cell: (row) => whole(row.newAmount), number: true },
    { title: 'Change', cell: changeText, number: true },
  ];
  // Must follow the order of the three number columns above, since the total is drawn as a group
  // with figures and no rows.
  const figures = [inr(grand.oldAmount), inr(grand.newAmount), changeText(grand)];
  return html`<section><h2>Changes vs Revision ${revNumber}</h2>
${table(columns, [{ rows }, { title: 'GRAND TOTAL', figures, rows: [] }])}</section>`;
}

export function boqToHtml(report: BoqReport): string {
  const { name, builtUpSqft, comparison } = report;
  // The first figure is the head's cost per built-up sqft: 62,148 / 1,559.06 = 39.86. Without an
  // area it is an empty text, which keeps the total in second place.
  const groups = groupOrdered(report.lines).map(({ label, lines, total }) => ({
    title: label,
    figures: [builtUpSqft > 0 ? `${inrRate(total / builtUpSqft)}/sqft` : '', inr(total)],
    rows: lines,
  }));
  const areas = `Carpet ${whole(report.carpetSqft)} sqft · Built-up ${whole(builtUpSqft)} sqft · Super built-up ${whole(report.superBuiltUpSqft)} sqft`;
  // Exactly one of the two conditions yields the note, so it closes the page with or without a
  // comparison. The style rule keeps the comparison from being split across printed pages.
  return htmlPage(
    name,
    html`${heading(name, `${report.buildingType} · ${report.units} unit(s)`, areas)}
${table(COLUMNS, groups, [['GRAND TOTAL', inr(report.grandTotal)]], !comparison && note(THUMB_RULE_NOTE))}
${comparison && [changes(comparison), note(THUMB_RULE_NOTE)]}`,
    'section { break-inside: avoid }',
  );
}

/**
 * Numbers go in without digit grouping so that a spreadsheet can add them up. Each item repeats
 * its head, and the blanks in the last row put the total under Amount.
 */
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
        round2(line.rate),
        Math.round(amountOf(line)),
      ]),
    ),
    [],
    ['', 'GRAND TOTAL', '', '', '', Math.round(report.grandTotal)],
  ]);

const fileName = ({ name }: BoqReport, ending: string) =>
  `${safeFileName(name, 'estimate')}.${ending}`;

/**
 * Mind the order of arguments: `sharePdf` takes the content before the file name, `shareText` the
 * file name first.
 */
export const exportBoqPdf = (report: BoqReport) =>
  sharePdf(boqToHtml(report), fileName(report, 'pdf'), report.name);

export const exportBoqCsv = (report: BoqReport) =>
  shareText(fileName(report, 'csv'), 'text/csv', boqToCsv(report), report.name);
