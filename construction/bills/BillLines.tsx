import { useProject } from '#/construction/useProject';
import { fmt } from '#/i18n/numbers';
import { Table, type TableColumn, Txt } from '#/ui/kit';
import type { RaBillLine } from './bills';

export function BillLines({ lines }: { lines: readonly RaBillLine[] }) {
  const { money } = useProject();
  // With these widths "This bill" stays in view on a phone.
  const columns: TableColumn<RaBillLine>[] = [
    {
      title: 'Work',
      width: 100,
      cell: ({ name, floor, rate, unit }) => (
        <>
          <Txt kind="small">{name}</Txt>
          {floor ? <Txt kind="muted">{floor}</Txt> : null}
          {rate !== undefined && <Txt kind="muted">{`@ ${money(rate)}/${unit || 'unit'}`}</Txt>}
        </>
      ),
    },
    {
      title: 'Qty',
      number: true,
      cell: ({ qty_done, total_qty }) =>
        total_qty ? `${fmt(qty_done, 3)}/${fmt(total_qty, 3)}` : '—',
    },
    { title: 'Prev', number: true, width: 84, cell: ({ prev }) => money(prev) },
    {
      title: 'This bill',
      number: true,
      width: 84,
      tone: () => 'success',
      cell: (line) => money(line.this_bill),
    },
  ];
  return lines.length > 0 && <Table columns={columns} rows={lines} />;
}
