/*
 * Builds the material part of a day's page from five queries loaded together. The card shows
 * arrivals, consumption, low stock and the day's balance, and its buttons open the sheets for
 * levels and for inward entries. Below it stands the form for logging consumption, outside
 * `Loaded`, so it can be used while the card is still waiting. Both entry forms leave their fields
 * and saving to `useStockEntry`, told apart by 'in' and 'out'.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { LowStock } from '#/construction/materials/LowStock';
import {
  consumptionOf,
  dailyStockOf,
  inwardOf,
  lowStockOf,
  type StockBalance,
  stockOf,
} from '#/construction/materials/stock';
import { KINDS, useStockEntry } from '#/construction/materials/useStockEntry';
import { useProject } from '#/construction/useProject';
import { formatQty } from '#/i18n/numbers';
import { useData } from '#/shell/data/queries';
import {
  Card,
  CardHead,
  CardTitle,
  Choice,
  Columns,
  type Day,
  FormSheet,
  GhostButton,
  Loaded,
  NumberField,
  PrimaryButton,
  Spinner,
  TextButton,
  TextField,
} from '#/ui/kit';
import { Arrivals, Consumption, Reconciliation } from './DayTables';
import { LevelsSheet } from './LevelsSheet';

/** What came to the site on one day, what was used, and what that leaves. */
export function MaterialSection({ day }: { day: Day }) {
  const { id } = useProject();
  const date = day.value;
  // Arrivals, consumption and the daily balance are asked for by date. The known stocks and the
  // low-stock list take the project alone, so moving to another day doesn't change what they ask
  // for.
  const data = useData({
    inward: inwardOf(id, date),
    known: stockOf(id),
    used: consumptionOf(id, date),
    stock: dailyStockOf(id, date),
    low: lowStockOf(id),
  });
  // One value for both sheets, so that they can't be open together.
  const [sheet, setSheet] = useState<'levels' | 'inward' | null>(null);
  const close = () => setSheet(null);

  // The two sheets are kept differently. `LevelsSheet` is mounted only while open and needs loaded
  // data, so typed levels are dropped when it closes. `InwardSheet` stays mounted and is told
  // whether it is visible, so closing it doesn't unmount its entry state.
  return (
    <>
      <Card>
        <CardHead icon="inventory_2" title="Aaj ka material">
          <TextButton label="Levels" disabled={!data.data} onPress={() => setSheet('levels')} />
          <TextButton label="Inward" onPress={() => setSheet('inward')} />
        </CardHead>
        <Loaded query={data} loading={<Spinner />}>
          {({ inward, used, stock, low }) => (
            <>
              <Arrivals rows={inward} />
              <Consumption rows={used} />
              <LowStock
                title="Stock kam — reorder kijiye"
                items={low}
                line={(item) =>
                  `${formatQty(item.balance)} ${item.unit ?? ''} bacha (level ${formatQty(item.reorder_level)})`
                }
              >
                <GhostButton
                  small
                  tone="error"
                  label="Supplier ko material request bhejo"
                  onPress={() => router.push(`/project/${id}/material`)}
                />
              </LowStock>
              <Reconciliation rows={stock} />
            </>
          )}
        </Loaded>
        <TextButton
          label="Poora stock register → Inventory"
          onPress={() => router.push(`/project/${id}/inventory`)}
        />
      </Card>
      <LogConsumption day={day} stock={data.data?.known ?? []} />
      <InwardSheet day={day} visible={sheet === 'inward'} onClose={close} />
      {sheet === 'levels' && data.data && <LevelsSheet stock={data.data.stock} onClose={close} />}
    </>
  );
}

/**
 * Gets an empty list until the data is in; the choice of materials is then left out and the name
 * can still be typed.
 */
function LogConsumption({ day, stock }: { day: Day; stock: StockBalance[] }) {
  const { values, field, set, save } = useStockEntry('out', {
    day,
    allowsZero: true,
    incomplete: ['Material needed', 'Pick or type the material used.'],
    failed: 'Could not add',
  });
  // A stock that has never had anything received isn't offered as a choice.
  const received = stock.filter(({ inward }) => inward > 0);
  // Keyed in lower case, so that typing “cement” also selects the choice “Cement”. A choice fills
  // in the stored spelling and the unit. Names that differ only in case or unit share one key and
  // the later row wins: “Steel” in kg followed by “steel” in ton leaves one choice, which fills in
  // ton.
  const known = new Map(received.map((row) => [row.material.toLowerCase(), row]));
  return (
    <Card>
      <CardTitle>Log today’s consumption</CardTitle>
      {known.size > 0 && (
        <Choice
          options={[...known].map(([key, { material }]) => ({ key, label: material }))}
          value={values.material.toLowerCase()}
          onChange={(key: string) =>
            set({ material: known.get(key)?.material ?? '', unit: known.get(key)?.unit ?? '' })
          }
        />
      )}
      <TextField placeholder="Material" maxLength={200} {...field('material')} />
      <Columns>
        <NumberField placeholder="Qty used" {...field('qty')} />
        <TextField placeholder="Unit" autoCapitalize="none" {...field('unit')} />
      </Columns>
      <Choice options={KINDS} {...field('kind')} />
      <PrimaryButton label="Add consumption" action={save} />
    </Card>
  );
}

/**
 * `sheet` gathers `visible` and `onClose`, which are passed straight on to `FormSheet`; a saved
 * entry closes the sheet through the same `onClose`.
 */
function InwardSheet({ day, ...sheet }: { day: Day; visible: boolean; onClose: () => void }) {
  const { field, save } = useStockEntry('in', {
    day,
    incomplete: ['Missing', 'Enter material and a received qty.'],
    failed: 'Could not add',
    onSaved: sheet.onClose,
  });
  return (
    <FormSheet title="Material inward" saveLabel="Add inward" action={save} {...sheet}>
      <TextField
        placeholder="Material (e.g. Cement OPC 53)"
        maxLength={200}
        {...field('material')}
      />
      <Columns min={150}>
        <NumberField placeholder="Qty received" {...field('qty')} />
        <TextField placeholder="Unit (bag, cum…)" autoCapitalize="none" {...field('unit')} />
      </Columns>
      <TextField placeholder="Source / invoice no (optional)" {...field('source')} />
    </FormSheet>
  );
}
