/*
 * Shows the site's stock as count tiles, a reorder warning, two entry forms and a searchable
 * register. The inventory and the search text come from the parent; the one state held here is
 * which form is open. registerRows turns the loaded lists into rows, the search narrows them for
 * the register, and knownMaterials gives both forms the stocks they can refer to. Saving closes
 * the form and starts no reload here, so new figures have to arrive through the inventory prop.
 */
import { useState } from 'react';
import { LowStock } from '#/construction/materials/LowStock';
import { formatQty } from '#/i18n/numbers';
import { comparable } from '#/i18n/words';
import {
  Buttons,
  Card,
  Columns,
  EmptyState,
  GhostButton,
  PrimaryButton,
  SearchField,
  SectionTitle,
  StatTile,
  Txt,
} from '#/ui/kit';
import { ConsumptionForm, InwardForm } from './EntryForms';
import { knownMaterials, registerRows } from './figures';
import type { Inventory } from './inventory';
import { Register } from './Register';

type Way = 'in' | 'out';

export function StockTab(props: {
  inventory: Inventory;
  search: string;
  onSearch: (text: string) => void;
  /** Shows the ledger of a stock. */
  onOpen: (key: string) => void;
}) {
  const { inventory, search, onSearch, onOpen } = props;
  const { low, inward } = inventory;
  // A single value for both forms, so they can't be open together; null means that neither is.
  const [form, setForm] = useState<Way | null>(null);

  // Unlike the register's rows, this also holds materials that so far appear in the inward list
  // alone.
  const known = knownMaterials(inventory);
  // Kept apart from the filtered list: the tile counts all rows, and a search without a hit must
  // leave the search field on screen instead of the empty state.
  const rows = registerRows(inventory);
  // Both sides pass through comparable, so typing "CEM" still finds "Cement".
  const found = rows.filter(({ material }) => comparable(material).includes(comparable(search)));
  // Counts entries, not quantities or materials: two deliveries of cement make 2.
  const arrivals = inward.length;

  // A slow answer leaves alone the form that was opened since.
  const close = (way: Way) => setForm((now) => (now === way ? null : now));
  // Yields the props of one button. While its form is open the button closes it; otherwise it
  // opens its own form, which replaces the other one without a separate close.
  const opener = (way: Way, label: string) =>
    form === way
      ? { label: '× Band karein', onPress: () => close(way) }
      : { label, onPress: () => setForm(way) };

  return (
    <>
      <Card>
        <Columns>
          <StatTile label="Total items" value={rows.length} />
          <StatTile label="Low stock" value={low.length} tone={low.length ? 'error' : undefined} />
          <StatTile label="Aaj inward" value={arrivals} tone={arrivals ? 'success' : undefined} />
        </Columns>
        <LowStock
          title="Stock kam — reorder ka time!"
          items={low}
          line={(item) =>
            `${formatQty(item.balance)} ${item.unit ?? ''} bacha (min ${formatQty(item.reorder_level)})`
          }
        />
        <Buttons>
          <PrimaryButton {...opener('in', '+ Inward')} />
          <GhostButton {...opener('out', '+ Consume')} />
        </Buttons>
      </Card>
      <InwardForm open={form === 'in'} known={known} onSaved={() => close('in')} />
      <ConsumptionForm open={form === 'out'} known={known} onSaved={() => close('out')} />

      <SectionTitle title="Stock register" />
      <Card>
        {rows.length > 0 || search ? (
          <>
            <SearchField placeholder="Material dhoondein…" value={search} onChange={onSearch} />
            <Register rows={found} onOpen={onOpen} />
            {found.length === 0 && <Txt center>“{search}” se koi material match nahi hua.</Txt>}
            <Txt kind="muted">
              Row par tap karein → us material ka poora ledger. 🎯 se reorder level set hota hai.
            </Txt>
          </>
        ) : (
          <EmptyState
            icon="inventory_2"
            text="Abhi tak koi material nahi aaya. Site par material aate hi “+ Inward” se entry karein — balance yahan khud banta jayega."
            actionLabel="+ Inward"
            onAction={() => setForm('in')}
          />
        )}
      </Card>
    </>
  );
}
