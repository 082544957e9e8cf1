/*
 * Draws the buttons that save, list and clear the take-off, and below them the saved estimates
 * once they are asked for. The work itself is done by the actions of `takeOff`; the state kept
 * here is whether the list is shown. The entries are queried even while the list is hidden,
 * because the button carries their number.
 */
import { useState } from 'react';
import { prettyDate } from '#/i18n/days';
import { inr } from '#/i18n/numbers';
import { type AccEstimateEntry, accEstimatesOf } from '#/pricing/takeoff/saved';
import { useData } from '#/shell/data/queries';
import {
  Buttons,
  Card,
  GhostButton,
  IconButton,
  ListCard,
  PrimaryButton,
  Row,
  TextButton,
} from '#/ui/kit';
import type { TakeOff } from './useTakeOff';

/** Save, New, and the list of what is saved. */
export function Saved({ scope, takeOff }: { scope: string; takeOff: TakeOff }) {
  // `id` belongs to the take-off on the screen. The entry with the same id gets the "open" mark,
  // so two estimates of one name are still told apart.
  const { id, save, open, remove, clearAll } = takeOff;
  const data = useData({ entries: accEstimatesOf(scope) });
  const [shown, setShown] = useState(false);
  // The list closes only if the run resolves to something truthy. Otherwise it stays, and another
  // entry can be chosen.
  const loadEst = async (entry: AccEstimateEntry) => (await open.run(entry)) && setShown(false);
  return (
    <>
      <Card>
        <Buttons>
          <PrimaryButton small style={grow} label="💾 Save" action={save} />
          <GhostButton
            small
            style={grow}
            label={data.data ? `📂 Saved (${data.data.entries.length})` : '📂 Saved'}
            onPress={() => setShown(!shown)}
          />
          <GhostButton small style={grow} label="↺ New" onPress={clearAll} />
        </Buttons>
      </Card>
      {shown && (
        <ListCard
          data={data}
          rows={({ entries }) => entries}
          empty="Abhi koi saved estimate nahi. Neeche details bhar ke 💾 Save dabaiye."
          row={(entry) => (
            <Row
              oneLine={entry.id !== id} // or a long name would hide the mark
              title={entry.id === id ? `${entry.name}  • open` : entry.name}
              meta={[inr(entry.total), prettyDate(entry.updatedAt)]}
              onPress={() => loadEst(entry)}
              arrow={false}
              end={
                <>
                  <TextButton label="Open" onPress={() => loadEst(entry)} />
                  <IconButton
                    icon="delete"
                    label={`Delete ${entry.name}`}
                    onPress={() => remove.run(entry)}
                  />
                </>
              }
            />
          )}
        />
      )}
    </>
  );
}

/**
 * Kept outside the component, so each render hands the buttons the same object.
 */
const grow = { flexGrow: 1 };
