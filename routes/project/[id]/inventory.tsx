/*
 * Shows a project's materials as stock, ledger and plan against actual, for the site team only.
 * One query feeds all three tabs, and the tab, the search text and the ledger filter are held
 * above them, so they outlast a change of tab. Picking a material in the stock tab leads to the
 * ledger, filtered to it.
 */
import { useState } from 'react';
import type { LedgerFilter } from '#/construction/materials/inventory/figures';
import { inventoryOf } from '#/construction/materials/inventory/inventory';
import { LedgerTab } from '#/construction/materials/inventory/LedgerTab';
import { PlannedTab } from '#/construction/materials/inventory/PlannedTab';
import { StockTab } from '#/construction/materials/inventory/StockTab';
import { Only } from '#/construction/Only';
import { useProject } from '#/construction/useProject';
import { useData } from '#/shell/data/queries';
import { NotLoaded, Screen, Tabs, useToday } from '#/ui/kit';

/**
 * The const assertion keeps the keys as literals, and the type of the tab state below is taken
 * from them.
 */
const TABS = [
  { key: 'stock', label: '📊 Stock' },
  { key: 'ledger', label: '📒 Ledger' },
  { key: 'plan', label: '🎯 Plan vs Actual' },
] as const;

export default function InventoryScreen() {
  const { role } = useProject();
  return (
    <Only
      when={role === 'builder' || role === 'supervisor' || role === 'engineer'}
      text="Sirf site team ke liye — project inventory builder, supervisor ya engineer hi dekh sakte hain."
    >
      <Inventory />
    </Only>
  );
}

function Inventory() {
  const { id } = useProject();
  const loaded = useData({ inventory: inventoryOf(id, useToday()) });
  // Unwraps the single query but keeps its other fields, so each tab gets the inventory itself as
  // data.
  const data = { ...loaded, data: loaded.data?.inventory };
  const [tab, setTab] = useState<(typeof TABS)[number]['key']>('stock');
  const [search, setSearch] = useState('');
  const [filter, setFilter] = useState<LedgerFilter>({ key: null, days: 30 });

  // Replaces the whole filter: the starting 30 days become 0 and the key is the one pressed.
  const openLedger = (key: string) => {
    setFilter({ key, days: 0 });
    setTab('ledger');
  };

  // Compares with false on purpose: while loading, the value is undefined and no warning may
  // appear.
  const top = (
    <>
      <Tabs options={TABS} value={tab} onChange={setTab} />
      {data.data?.whole === false && (
        <NotLoaded
          text="Reorder levels ya plan load nahi hua. Dobara try karein."
          retry={data.refetch}
        />
      )}
    </>
  );

  // The ledger and plan tabs take the data and the top bar themselves, so they are not wrapped in
  // the screen below.
  if (tab === 'ledger')
    return <LedgerTab data={data} top={top} filter={filter} onFilter={setFilter} />;
  if (tab === 'plan') return <PlannedTab data={data} top={top} />;
  return (
    <Screen data={data} top={top}>
      {(inventory) => (
        <StockTab inventory={inventory} search={search} onSearch={setSearch} onOpen={openLedger} />
      )}
    </Screen>
  );
}
