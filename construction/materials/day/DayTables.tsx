import {
  type DailyStockReconciliation,
  deleteMaterialConsumption,
  type MaterialConsumption,
  type MaterialInward,
} from '#/construction/materials/stock';
import { stockLabel } from '#/construction/materials/stockKey';
import { fmt } from '#/i18n/numbers';
import { useAction } from '#/shell/data/useAction';
import { Badge, IconButton, Inline, Stack, Table, type TableColumn, Txt } from '#/ui/kit';

function Part<Row>(props: {
  title: string;
  empty: string;
  columns: TableColumn<Row>[];
  rows: Row[];
  hint?: string | false;
}) {
  const { title, empty, hint, ...table } = props;
  return (
    <Stack gap="sm">
      <Txt kind="strong">{title}</Txt>
      {table.rows.length > 0 ? <Table {...table} /> : <Txt kind="muted">{empty}</Txt>}
      {hint ? <Txt kind="muted">{hint}</Txt> : null}
    </Stack>
  );
}

const WHAT: TableColumn<MaterialInward | MaterialConsumption>[] = [
  { title: 'Material', cell: ({ material }) => material, width: 84 },
  { title: 'Qty', cell: ({ qty }) => fmt(qty), number: true },
  { title: 'Unit', cell: ({ unit }) => unit || '—', flex: 0.2 },
];

export const Arrivals = ({ rows }: { rows: MaterialInward[] }) => (
  <Part
    title="📥 Aaj aaya"
    empty="Aaj koi material nahi aaya."
    columns={[...WHAT, { title: 'Source', cell: ({ source }) => source || '—' }]}
    rows={rows}
  />
);

function typeOf({ kind, source }: MaterialConsumption) {
  if (kind !== 'wastage' && source !== 'auto') return 'used';
  return (
    <Inline>
      {kind === 'wastage' ? (
        <Badge label="wastage" tone="warning" />
      ) : (
        <Badge label="auto" tone="secondary" />
      )}
    </Inline>
  );
}

export const Consumption = ({ rows }: { rows: MaterialConsumption[] }) => (
  <Part
    title="📤 Aaj laga"
    empty="Aaj koi consumption record nahi hua."
    columns={[
      ...WHAT,
      { title: 'Type', cell: typeOf, width: 64, flex: 0.4 },
      { title: '', cell: (row) => <Delete key={row.id} row={row} />, width: 44, flex: 0 },
    ]}
    rows={rows}
    hint={
      rows.some(({ source }) => source === 'auto') &&
      '“auto” = quality work entry se norm ke hisaab se khud aaya. Galat lage to delete karke sahi qty manually daalein.'
    }
  />
);

function Delete({ row: { id, material, qty, unit } }: { row: MaterialConsumption }) {
  const remove = useAction(() => deleteMaterialConsumption(id), {
    confirm: {
      title: 'Delete consumption?',
      message: `${material} ${qty} ${unit ?? ''}`,
      label: 'Delete',
      danger: true,
    },
    failed: 'Could not delete',
  });
  return <IconButton small icon="delete" label={`Delete ${material}`} action={remove} />;
}

const BALANCES: TableColumn<DailyStockReconciliation>[] = [
  { title: 'Material', cell: stockLabel, width: 84 },
  { title: 'Open', cell: ({ opening }) => fmt(opening), number: true },
  { title: 'In', cell: ({ inward }) => fmt(inward), number: true },
  { title: 'Used', cell: ({ used }) => fmt(used), number: true },
  {
    title: 'Wst',
    cell: ({ wastage }) => fmt(wastage),
    number: true,
    tone: ({ wastage }) => (wastage > 0 ? 'warning' : undefined),
  },
  {
    title: 'Bal',
    cell: ({ closing }) => fmt(closing),
    number: true,
    tone: ({ closing }) => (closing < 0 ? 'error' : undefined),
  },
];

export const Reconciliation = ({ rows }: { rows: DailyStockReconciliation[] }) => (
  <Part
    title="Daily stock reconcile"
    empty="No material inwarded yet. Tap “Inward” when material reaches site."
    columns={BALANCES}
    rows={rows}
  />
);
