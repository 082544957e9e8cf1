/*
 * Shows the sheet that adds one expense or revenue entry to a project's ledger. The form keeps
 * what is typed as text; each render reads the amount from it, and that number both unlocks the
 * save and is what gets sent. A successful save closes the sheet through `onClose`.
 */
import { useProject } from '#/construction/useProject';
import { typedAmount } from '#/i18n/numbers';
import { useAction } from '#/shell/data/useAction';
import { Choice, FormSheet, NumberField, TextField, useForm } from '#/ui/kit';
import { type LedgerDirection, writeLedgerEntry } from './ledger';

/**
 * The keys are what is sent as the entry's direction, so they have to stay values of
 * `LedgerDirection`; only the labels are free to change.
 */
const DIRECTIONS = [
  { key: 'expense', label: 'Expense out' },
  { key: 'revenue', label: 'Revenue in' },
] as const;

type Typed = { direction: LedgerDirection; amount: string; head: string; note: string };

export function AddModal({ projectId, onClose }: { projectId: string; onClose: () => void }) {
  const { values, field } = useForm<Typed>({
    direction: 'expense',
    amount: '',
    head: '',
    note: '',
  });
  // Text that can't be read counts as 0, which keeps the save disabled: "12abc" is never booked as
  // 12.
  const amount = typedAmount(values.amount) ?? 0;
  const save = useAction(
    () =>
      writeLedgerEntry({
        projectId,
        direction: values.direction,
        amount,
        head: values.head.trim(),
        note: values.note.trim(),
      }),
    { failed: 'Could not save', after: onClose },
  );
  return (
    <FormSheet title="Add ledger entry" action={save} disabled={amount <= 0} onClose={onClose}>
      <Choice
        options={DIRECTIONS}
        toneOf={(key) => (key === 'expense' ? 'error' : 'success')}
        {...field('direction')}
      />
      <NumberField label="Amount" placeholder={useProject().sign} {...field('amount')} />
      <TextField
        label="Head / category"
        placeholder="e.g. Fuel, Equipment, Misc"
        {...field('head')}
      />
      <TextField placeholder="Note (optional)" {...field('note')} />
    </FormSheet>
  );
}
