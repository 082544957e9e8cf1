import { fmt } from '#/i18n/numbers';
import { csv, csvTable } from '#/platform/csv';
import { sharePdf, shareText } from '#/platform/files';
import { type Column, html, htmlPage, signatures } from '#/platform/html';
import { safeFileName } from '#/platform/safeFileName';
import type { BbsRow, BbsSummary } from './schedule';

export type BbsHeader = { name: string; subtitle: string };

const rowHtml = (row: BbsRow) => html`<tr>
<td class="mark">${row.barMark}</td><td>${row.description}</td><td class="shape">${row.shapeCode}</td>
<td class="number">${row.diaMm}</td><td class="number">${row.numBars}</td>
<td class="number cut">${fmt(row.cuttingLengthMm, 0)}</td>
<td class="number">${fmt(row.totalLengthM)}</td><td class="number">${fmt(row.totalWeightKg)}</td>
</tr>`;

const sumHtml = (kind: 'sum' | 'total', label: string, kg: number) =>
  html`<tr class="${kind}"><td colspan="7" class="number">${label}</td><td class="number">${fmt(kg)} kg</td></tr>`;

const STYLE = `
h1 { overflow-wrap: anywhere }
.shape { text-align: center }
.mark, .cut { font-weight: bold; white-space: nowrap }
.sum td { background: #F6F3F4 }
.total td { padding: 8px; font-size: 14px; font-weight: 800; color: #fff; background: #A3155C }
table { margin-bottom: 16px }
`;

export const bbsToHtml = ({ name, subtitle }: BbsHeader, summary: BbsSummary): string =>
  htmlPage(
    name,
    html`<h1>${name}</h1>
<p class="muted">${subtitle} · Bar Bending Schedule</p>
<table>
<thead><tr><th>Mark</th><th>Description</th><th class="shape">Shape</th>
${['Ø mm', 'Nos', 'Cut (mm)', 'Total (m)', 'Weight (kg)'].map((title) => html`<th class="number">${title}</th>`)}
</tr></thead>
${summary.rows.map(rowHtml)}
${[...summary.weightByDia].map(([d, kg]) => sumHtml('sum', `Ø ${d} mm`, kg))}
${sumHtml('total', 'TOTAL STEEL', summary.totalWeightKg)}
</table>
<p class="muted">Cutting lengths use the SP 34 simplified deduction method with editable cover/hook/lap. Verify against your drawing &amp; code before fabrication.</p>
${signatures('Prepared by', 'Checked by')}`,
    STYLE,
  );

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

const sumLine = (label: string, kg: number) => ['', label, '', '', '', '', '', kg.toFixed(2)];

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

const fileName = ({ name }: BbsHeader, ending: string) => `${safeFileName(name, 'bbs')}.${ending}`;

export const exportBbsPdf = (header: BbsHeader, summary: BbsSummary) =>
  sharePdf(bbsToHtml(header, summary), fileName(header, 'pdf'), header.name);

export const exportBbsCsv = (header: BbsHeader, summary: BbsSummary) =>
  shareText(fileName(header, 'csv'), 'text/csv', bbsToCsv(header, summary), header.name);
