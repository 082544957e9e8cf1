/*
 * Turns a header and titled sections of label and value rows into an HTML page or CSV text, and
 * hands the result to the platform's sharing functions. Values arrive as formatted text, so
 * nothing is calculated here.
 */
import { csv } from '#/platform/csv';
import { sharePdf, shareText } from '#/platform/files';
import { heading, html, htmlPage, note, type PageColumn, table } from '#/platform/html';
import { safeFileName } from '#/platform/safeFileName';

type ReportHeader = { name: string; subtitle?: string };
export type ReportSection = { title: string; rows: { label: string; value: string }[] };

const COLUMNS: PageColumn<ReportSection['rows'][number]>[] = [
  { title: 'Item', cell: ({ label }) => label },
  { title: 'Value', cell: ({ value }) => value, number: true },
];

export const labourToHtml = ({ name, subtitle }: ReportHeader, sections: ReportSection[]): string =>
  htmlPage(
    name,
    html`${heading(name, subtitle)}
${table(COLUMNS, sections)}
${note('Thumb-rule estimate — verify rates before use.')}`,
  );

/**
 * An empty row goes before each section, which puts a blank line between it and what precedes it.
 * An absent or empty subtitle adds no row at all.
 */
export const labourToCsv = ({ name, subtitle }: ReportHeader, sections: ReportSection[]): string =>
  csv([
    [name],
    ...(subtitle ? [[subtitle]] : []),
    ...sections.flatMap(({ title, rows }) => [
      [],
      [title],
      ...rows.map((row) => [row.label, row.value]),
    ]),
  ]);

const fileName = ({ name }: ReportHeader, ending: string) =>
  `${safeFileName(name, 'labour')}.${ending}`;

export const exportLabourPdf = (header: ReportHeader, sections: ReportSection[]) =>
  sharePdf(labourToHtml(header, sections), fileName(header, 'pdf'), header.name);

/**
 * The argument order differs from the PDF export: shareText takes the file name and MIME type
 * before the contents, while sharePdf takes the contents first.
 */
export const exportLabourCsv = (header: ReportHeader, sections: ReportSection[]) =>
  shareText(fileName(header, 'csv'), 'text/csv', labourToCsv(header, sections), header.name);
