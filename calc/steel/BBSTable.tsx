/*
 * Shows a computed schedule as a table of its bars with a card of totals below; the weights arrive
 * summed in the summary, and this code only formats them.
 */
import { ResultCard, type ResultRow } from '#/calc/kit/kit';
import { fmt } from '#/i18n/numbers';
import { Stack, Table, type TableColumn } from '#/ui/kit';
import type { BbsRow, BbsSummary } from './schedule';

/**
 * Only the cutting length is rounded to whole millimetres; the hidden decimals still count in the
 * total length and weight.
 */
const COLUMNS: TableColumn<BbsRow>[] = [
  { title: 'Mark', cell: (row) => row.barMark, flex: 0.2 },
  { title: 'Shape', cell: (row) => row.shapeCode, flex: 0.2 },
  { title: 'Ø mm', cell: (row) => row.diaMm, number: true, width: 36 },
  { title: 'Nos', cell: (row) => row.numBars, number: true },
  { title: 'Cut (mm)', cell: (row) => fmt(row.cuttingLengthMm, 0), number: true },
  { title: 'Total (m)', cell: (row) => fmt(row.totalLengthM), number: true },
  { title: 'Wt (kg)', cell: (row) => fmt(row.totalWeightKg), number: true, tone: () => 'primary' },
];

/**
 * Spreading the map keeps its order, which `summarize` has made thinnest first.
 */
export const totalsOf = ({ totalWeightKg, weightByDia }: BbsSummary): ResultRow[] => [
  { label: 'Total steel', value: `${fmt(totalWeightKg)} kg`, highlight: true },
  ...[...weightByDia].map(([d, kg]) => ({ label: `Ø ${d} mm`, value: `${fmt(kg)} kg` })),
];

export function BBSTable({ summary }: { summary: BbsSummary }) {
  return (
    <Stack>
      <Table columns={COLUMNS} rows={summary.rows} />
      <ResultCard rows={totalsOf(summary)} />
    </Stack>
  );
}
