import { csv } from '#/platform/csv';
import { sharePdf, shareText } from '#/platform/files';
import { html, htmlPage } from '#/platform/html';
import { safeFileName } from '#/platform/safeFileName';

export type ReportHeader = { name: string; subtitle?: string };
export type ReportSection = { title: string; rows: { label: string; value: string }[] };

export const labourToHtml = ({ name, subtitle }: ReportHeader, sections: ReportSection[]): string =>
  htmlPage(
    name,
    html`<h1>${name}</h1>
${subtitle && html`<p class="muted">${subtitle}</p>`}
<table>
<thead><tr><th>Item</th><th class="number">Value</th></tr></thead>
${sections.map(
  ({ title, rows }) => html`<tr class="group"><td colspan="2">${title}</td></tr>
${rows.map((row) => html`<tr><td>${row.label}</td><td class="number">${row.value}</td></tr>`)}`,
)}
</table>
<p class="muted">Thumb-rule estimate — verify rates before use.</p>`,
    'table { margin-bottom: 16px; font-size: 13px }',
  );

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

export const exportLabourCsv = (header: ReportHeader, sections: ReportSection[]) =>
  shareText(fileName(header, 'csv'), 'text/csv', labourToCsv(header, sections), header.name);
