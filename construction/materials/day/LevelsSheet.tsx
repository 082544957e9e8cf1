/*
 * Edits the reorder levels of the given stocks in one sheet. Stored levels fill the fields, what
 * is typed lies over them by stock key, and saving sends just the rows that were typed in.
 */
import { useState } from 'react';
import {
  type DailyStockReconciliation,
  reorderLevelsOf,
  setReorderLevel,
} from '#/construction/materials/stock';
import { levelsByKey, type Stocked, stockKey, stockLabel } from '#/construction/materials/stockKey';
import { useProject } from '#/construction/useProject';
import { formatQty, num } from '#/i18n/numbers';
import { useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import { FormSheet, NumberField, Row, Rows, Stack, Txt } from '#/ui/kit';

export function LevelsSheet(props: { stock: DailyStockReconciliation[]; onClose: () => void }) {
  const { stock, onClose } = props;
  const { id } = useProject();
  // Levels that didn't load show empty, and stay as they are unless one is typed.
  const stored = levelsByKey(useData({ levels: reorderLevelsOf(id) }).data?.levels ?? []);
  // Holds text for touched fields only. A key's presence marks a row to be saved, even if its text
  // is now empty.
  const [typed, setTyped] = useState<Record<string, string>>({});
  // `??` lets a cleared field stay clear: with 20 stored and '' typed, '' is shown. With `||` the
  // 20 would jump back in.
  const shown = (row: Stocked) => typed[stockKey(row)] ?? String(stored.get(stockKey(row)) ?? '');

  const save = useAction(
    async () => {
      // One call after another. If one fails, the loop stops there: earlier rows are already
      // stored, later ones are not. `typed` still holds them all, so saving again sends the
      // earlier ones a second time with the same level.
      for (const row of stock)
        if (stockKey(row) in typed)
          await setReorderLevel(id, row.material, row.unit, num(shown(row)));
    },
    { failed: 'Could not save', after: onClose },
  );

  return (
    <FormSheet title="Reorder levels" saveLabel="Save levels" action={save} onClose={onClose}>
      <Txt kind="muted">
        Har material ka minimum stock level. Balance isse neeche gaya to reorder alert milega. 0 =
        alert band.
      </Txt>
      {stock.length === 0 && <Txt>Pehle material inward kijiye.</Txt>}
      <Rows>
        {stock.map((row) => (
          <Row
            key={stockKey(row)}
            title={stockLabel(row)}
            meta={`bal ${formatQty(row.closing)}`}
            end={
              <Stack style={{ width: 100 }}>
                <NumberField
                  aria-label={`Level: ${stockLabel(row)}`}
                  placeholder="0"
                  value={shown(row)}
                  onChange={(level) => setTyped({ ...typed, [stockKey(row)]: level })}
                />
              </Stack>
            }
          />
        ))}
      </Rows>
    </FormSheet>
  );
}
