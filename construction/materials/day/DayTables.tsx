/*
 * Draws a day's material records in three blocks: what arrived, what was consumed, and how each
 * stock balances. The first two share `Part`, which puts a sentence in place of the table when
 * there are no rows. The third sets each stock's name above a line of figures. All rows come in as
 * props; the one change made from here is deleting a consumption record, which asks for
 * confirmation.
 */
import { Figures } from '#/construction/materials/Figures';
import {
  type DailyStockReconciliation,
  deleteMaterialConsumption,
  type MaterialConsumption,
  type MaterialInward,
} from '#/construction/materials/stock';
import { stockKey, stockLabel } from '#/construction/materials/stockKey';
import { formatQty } from '#/i18n/numbers';
import { useAction } from '#/shell/data/useAction';
import { Badge, IconButton, Inline, Rows, Stack, Table, type TableColumn, Txt } from '#/ui/kit';

function Part<Row>(props: {
  title: string;
  empty: string;
  columns: TableColumn<Row>[];
  rows: Row[];
  /**
   * May be false, so that a caller can write `condition && text`.
   */
  hint?: string | false;
}) {
  // Once the texts are taken out, `table` holds the columns and rows, which is what `Table` is
  // given.
  const { title, empty, hint, ...table } = props;
  return (
    <Stack gap="sm">
      <Txt kind="strong">{title}</Txt>
      {table.rows.length > 0 ? <Table {...table} /> : <Txt kind="muted">{empty}</Txt>}
      {hint ? <Txt kind="muted">{hint}</Txt> : null}
    </Stack>
  );
}

/**
 * Typed for both kinds of row, so these cells can read only fields that arrivals and consumption
 * have in common.
 */
const WHAT: TableColumn<MaterialInward | MaterialConsumption>[] = [
  { title: 'Material', cell: ({ material }) => material, width: 84 },
  { title: 'Qty', cell: ({ qty }) => formatQty(qty), number: true },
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
  // Wastage is looked at before the source: a row that is both wastage and auto gets the wastage
  // badge alone. A row that is neither gets plain text.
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

/**
 * The hint explains the auto badge and appears once a row has that source. It goes by source
 * alone, so an automatic wastage row brings it up as well.
 */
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

/**
 * A component of its own because `useAction` is a hook: called from inside the cell function, it
 * would run a varying number of times as rows come and go.
 */
function Delete({ row: { id, material, qty, unit } }: { row: MaterialConsumption }) {
  const remove = useAction(() => deleteMaterialConsumption(id), {
    confirm: {
      title: 'Delete consumption?',
      message: `${material} ${formatQty(qty, unit)}`,
      label: 'Delete',
      danger: true,
    },
    failed: 'Could not delete',
  });
  return <IconButton small icon="delete" label={`Delete ${material}`} action={remove} />;
}

/**
 * In the order of the figures in `Balance`. Both go through `Figures`, which splits the width
 * evenly, so the counts must match for titles to stand over their numbers.
 */
const TITLES = ['Open', 'In', 'Used', 'Wst', 'Bal'].map((text) => ({ text }));

export const Reconciliation = ({ rows }: { rows: DailyStockReconciliation[] }) => (
  <Stack gap="sm">
    <Txt kind="strong">Daily stock reconcile</Txt>
    {rows.length === 0 ? (
      <Txt kind="muted">No material inwarded yet. Tap “Inward” when material reaches site.</Txt>
    ) : (
      <>
        <Figures head of={TITLES} />
        <Rows>
          {rows.map((row) => (
            <Balance key={stockKey(row)} row={row} />
          ))}
        </Rows>
      </>
    )}
  </Stack>
);

function Balance({ row }: { row: DailyStockReconciliation }) {
  // The closing figure is taken from the row and not worked out here. One below zero is shown as
  // it is, in the error tone.
  const { opening, inward, used, wastage, closing } = row;
  return (
    <Stack gap="xs">
      <Txt kind="small">{stockLabel(row)}</Txt>
      <Figures
        of={[
          { text: formatQty(opening) },
          { text: formatQty(inward) },
          { text: formatQty(used) },
          { text: formatQty(wastage), tone: wastage > 0 ? 'warning' : undefined },
          { text: formatQty(closing), tone: closing < 0 ? 'error' : undefined },
        ]}
      />
    </Stack>
  );
}
