/*
 * Lists a project's stock movements, narrowed by material and by number of days, and lets a long
 * press delete one. The inventory has to arrive first: it supplies the materials to choose from
 * and the `today` that the date range is counted from. The filter belongs to the parent, so a
 * choice goes up through `onFilter` and comes back as a prop, which changes the query. `Line`
 * draws a movement and picks the delete call that fits its kind.
 */
import type { ReactNode } from 'react';
import { Pressable } from 'react-native';
import {
  deleteMaterialConsumption,
  deleteMaterialInward,
  movementsOf,
  type StockMovement,
} from '#/construction/materials/stock';
import { stockKey, stockLabel } from '#/construction/materials/stockKey';
import { openWork } from '#/construction/progress/WorkEntry';
import { useProject } from '#/construction/useProject';
import { prettyDate, shiftYMD } from '#/i18n/days';
import { formatQty } from '#/i18n/numbers';
import { type Data, reload, useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import {
  Badge,
  Choice,
  EmptyState,
  Inline,
  ListScreen,
  Row,
  SectionTitle,
  ShowMore,
  Stack,
  TextButton,
  Txt,
} from '#/ui/kit';
import { spacing } from '#/ui/theme';
import { knownMaterials, type LedgerFilter } from './figures';
import type { Inventory } from './inventory';

/**
 * The key is the number of days to go back. 0 stands for no limit.
 */
const RANGES = [
  { key: 7, label: '7 din' },
  { key: 30, label: '30 din' },
  { key: 0, label: 'Sab' },
];

export function LedgerTab(props: {
  data: Data<Inventory>;
  top: ReactNode;
  filter: LedgerFilter;
  onFilter: (filter: LedgerFilter) => void;
}) {
  const { data, top, filter, onFilter } = props;
  const { id } = useProject();
  const inventory = data.data;
  // A null key means all materials. The footer then explains that a running balance needs one
  // material to be picked.
  const chosen = filter.key !== null;
  // False takes the query's place until the inventory is there, since the start date depends on
  // its `today`. If today is the 10th, 7 days gives the 3rd as the start; 0 days gives null, hence
  // no start date.
  const moved = useData({
    movements:
      !!inventory &&
      movementsOf(id, filter.key, filter.days ? shiftYMD(inventory.today, -filter.days) : null),
  });
  // `top` is drawn from the outset, and the filters join it once the inventory is in. An inventory
  // error is reported ahead of one from the movements, which can't be asked for without it.
  return (
    <ListScreen
      divided
      data={{
        data: moved.data?.movements,
        error: data.error ?? moved.error,
        // The wrapper calls `reload` without arguments, whatever the list may pass to `refetch`.
        refetch: () => reload(),
      }}
      top={
        <>
          {top}
          {inventory && (
            <>
              <SectionTitle title="Material" />
              <Choice
                scroll
                clearable
                options={[
                  { key: null, label: 'Sab' },
                  ...knownMaterials(inventory).map((one) => ({
                    key: stockKey(one),
                    label: stockLabel(one),
                  })),
                ]}
                value={filter.key}
                onChange={(key) => onFilter({ ...filter, key })}
              />
              <Choice
                options={RANGES}
                value={filter.days}
                onChange={(days: number) => onFilter({ ...filter, days })}
              />
              <SectionTitle title="Movement register" />
            </>
          )}
        </>
      }
      rows={({ rows }) => rows}
      row={(movement) => <Line movement={movement} />}
      empty={
        <EmptyState
          icon="receipt_long"
          text="Is filter me koi entry nahi. Material ya date-range badal kar dekhein."
        />
      }
      footer={(movements) => (
        <>
          <ShowMore of={movements} />
          <Txt kind="muted">Galat entry? Row ko der tak dabayein (long-press) → delete.</Txt>
          {!chosen && (
            <Txt kind="muted">Running balance dekhne ke liye upar ek material chunein.</Txt>
          )}
        </>
      )}
    />
  );
}

function Line({ movement }: { movement: StockMovement }) {
  const { id } = useProject();
  // Everything that isn't an inward counts as going out, wastage included. The sign, the tone, the
  // badges and the delete call all follow from this.
  const came = movement.kind === 'inward';
  // The sign comes from the kind and not from the quantity: 5 reads “+5” when it arrived and “−5”
  // when it was used or wasted.
  const change = `${came ? '+' : '−'}${formatQty(movement.qty)}`;
  const date = prettyDate(movement.day);

  // `rowId` doesn't say which kind of record it belongs to, so the kind has to choose between the
  // two delete calls. The confirmation repeats material, change and date, as a long press can
  // easily land on the wrong row.
  const remove = useAction(
    () => (came ? deleteMaterialInward : deleteMaterialConsumption)(movement.rowId),
    {
      confirm: {
        title: `${came ? 'Inward' : 'Consumption'} entry delete karein?`,
        message: `${movement.material} · ${change} ${movement.unit ?? ''} · ${date}`,
        label: 'Delete',
        danger: true,
      },
      failed: 'Delete nahi hua',
    },
  );

  // Without a work log there is nothing to open, and the button is left out.
  const log = movement.work_log_id;
  const showWork = () =>
    openWork(id, log, { title: movement.work_title ?? '', segment_ref: movement.segment_ref });

  // The balance is compared with null because 0 is a real balance: a used-up stock still shows
  // “bal 0”, which a plain truth test would hide. An inward names its source beside the date;
  // anything else gets badges instead.
  return (
    <Pressable onLongPress={() => remove.run()}>
      <Row
        title={stockLabel(movement)}
        meta={[date, came && (movement.source || 'Inward')]}
        end={
          <Stack gap="xs" style={{ alignItems: 'flex-end' }}>
            <Txt kind="strong" tone={came ? 'success' : 'error'}>
              {change}
            </Txt>
            {movement.balance !== null && <Txt kind="muted">bal {formatQty(movement.balance)}</Txt>}
          </Stack>
        }
      >
        {!came && (
          <Inline wrap gap="xs" style={{ marginTop: spacing.xs }}>
            <Inline gap="xs">
              {movement.kind === 'wastage' ? (
                <Badge label="wastage" tone="warning" />
              ) : (
                <Badge label="used" />
              )}
              {movement.source === 'auto' && <Badge label="auto" tone="secondary" />}
            </Inline>
            {log ? (
              <TextButton
                label="Kaam entry dekhein"
                onPress={showWork}
                style={{ marginVertical: -10 }}
              />
            ) : null}
          </Inline>
        )}
      </Row>
    </Pressable>
  );
}
