/*
 * Edits the materials whose rates and brands belong to the agreement. `list` holds the rows as
 * they are being edited, `rates` the stored ones with the ids needed for deleting. Edits wait for
 * "Save list", but removing a stored row deletes it straight away. While the agreement is locked,
 * adding, loading, saving and removing are refused, yet typing and saving a template still work.
 */
import { useContext, useState } from 'react';
import { Contested } from '#/construction/agreement/Contested';
import { deleteLockedRate, type LockedMaterialRate } from '#/construction/agreement/rates';
import { agreementErr, LOCKED_TEXT } from '#/construction/agreement/wording';
import { useProject } from '#/construction/useProject';
import { joined } from '#/i18n/words';
import { Alert } from '#/platform/alert';
import { useAction } from '#/shell/data/useAction';
import {
  Buttons,
  Card,
  Fold,
  GhostButton,
  Held,
  IconButton,
  Inline,
  NumberField,
  PrimaryButton,
  Rows,
  Stack,
  TextField,
  Txt,
} from '#/ui/kit';
import { AddMaterials } from './AddMaterials';
import { itemsOf, type RateList, type RateRow, rowOf, saveRows } from './rateRows';
import { LoadTemplate, SaveTemplate } from './Templates';

type Props = { list: RateList; rates: LockedMaterialRate[]; locked: boolean };

/**
 * Stands in for the real action when the agreement is locked, so that a press explains itself
 * instead of doing nothing.
 */
const refuse = () => Alert.alert('Agreement locked', LOCKED_TEXT);

/** The rates and brands that the client agrees to. `slabRate` is offered for a new template. */
export function MaterialRateList({ slabRate, ...props }: Props & { slabRate: number }) {
  const { list, locked } = props;
  const { id, sign } = useProject();
  // Adding a material appends to these rows, whereas loading a template replaces them altogether.
  const rows = list.value;
  // One state for three sheets means that two can't be open together. Each is mounted only while
  // it is open, so the search in `AddMaterials` starts empty every time.
  const [sheet, setSheet] = useState<'add' | 'load' | 'save'>();
  const close = () => setSheet(undefined);
  const save = useAction(() => saveRows(id, list), {
    failed: 'Could not save',
    explain: agreementErr,
    done: 'Material rate list saved.',
  });
  // The `Held` below replaces the value from further up for its rows. Without reading the outer
  // one here, it would release rows that are held from outside whenever this list isn't being
  // saved.
  const held = useContext(Held) || save.busy;
  return (
    <Card>
      <Fold head={`Material rate list (${rows.length})`}>
        <Buttons>
          <GhostButton label="+ Add materials" onPress={locked ? refuse : () => setSheet('add')} />
          <GhostButton label="Load template" onPress={locked ? refuse : () => setSheet('load')} />
        </Buttons>
        {rows.length === 0 ? (
          <Txt tone="neutral">No materials yet. Tap “+ Add materials”.</Txt>
        ) : (
          <>
            <Contested
              by={list}
              saved={list.contested
                .map(({ label, rate, brand }) => joined(label, `${sign}${rate}`, brand))
                .join('\n')}
            />
            <Held value={held}>
              <Rows>
                {rows.map((row) => (
                  <RateLine key={row.material_key} row={row} {...props} />
                ))}
              </Rows>
            </Held>
            <Buttons>
              <GhostButton label="Save as template" onPress={() => setSheet('save')} />
              <PrimaryButton
                label="Save list"
                loading={save.busy}
                onPress={locked ? refuse : () => save.run()}
              />
            </Buttons>
          </>
        )}
        <Txt kind="muted">
          Rates here are what the client agrees to. Send them with the cost proposal, or separately
          on request.
        </Txt>
      </Fold>
      {sheet === 'add' && <AddMaterials list={list} onClose={close} />}
      {sheet === 'load' && (
        <LoadTemplate
          onLoad={(items) => list.change(() => items.map((item) => rowOf(item)))}
          onClose={close}
        />
      )}
      {sheet === 'save' && (
        <SaveTemplate
          items={itemsOf(rows)}
          slabRate={slabRate}
          // A locked list can be edited for a template, but must not go on showing other rates than the agreed ones.
          onSaved={() => locked && list.discard()}
          onClose={close}
        />
      )}
    </Card>
  );
}

function RateLine({ row, list, rates, locked }: Props & { row: RateRow }) {
  // Rows are matched by key and not by place, because the list can change while a deletion is
  // still under way.
  const isThis = ({ material_key }: { material_key: string }) => material_key === row.material_key;
  // Rate and brand are both kept as text. A change goes over the current rows and copies only the
  // one with this key.
  const field = (name: 'rate' | 'brand') => ({
    value: row[name],
    onChange: (text: string) =>
      list.change((rows) => rows.map((one) => (isThis(one) ? { ...one, [name]: text } : one))),
  });
  // `list.outdated` is called only after the deletion went through, since a rejected promise skips
  // `then`.
  const deleteRate = useAction((id: string) => deleteLockedRate(id).then(list.outdated), {
    failed: 'Could not delete',
    explain: agreementErr,
  });
  // The row disappears before the server has answered and comes back if the deletion fails.
  const removeRow = async () => {
    list.change((rows) => rows.filter((one) => !isThis(one)));
    // The id to delete is found in `rates`. A row that was added but never saved has nothing
    // stored, so leaving the list is all it takes.
    const stored = row.saved && rates.find(isThis);
    // The row returns with the values it had when the button was pressed, at the end of the list:
    // after a failed removal of A, the rows A, B, C stand as B, C, A.
    if (stored && !(await deleteRate.run(stored.id))) list.change((rows) => [...rows, row]);
  };
  return (
    <Stack gap="xs">
      <Inline>
        <Txt kind="strong" grow>
          {row.label} <Txt kind="muted">/{row.unit}</Txt>
        </Txt>
        <IconButton
          icon="close"
          label={`Remove ${row.label}`}
          onPress={locked ? refuse : removeRow}
        />
      </Inline>
      <Inline>
        <TextField
          grow
          aria-label={`Brand of ${row.label}`}
          placeholder="Brand / specification"
          {...field('brand')}
        />
        <Stack style={{ width: '32%' }}>
          <NumberField
            aria-label={`Rate of ${row.label}`}
            placeholder="Rate"
            style={{ textAlign: 'right' }}
            {...field('rate')}
          />
        </Stack>
      </Inline>
    </Stack>
  );
}
