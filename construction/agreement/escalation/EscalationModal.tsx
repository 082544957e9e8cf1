/*
 * Collects the entries for a rate escalation and sends it. On each render `escalationOf` derives
 * label, old rate and deviation cost from what is typed, and that same result is both shown and
 * sent. For a fixed material the old rate and the unit are looked up in `rates`; for new work they
 * are typed. New rate and quantity serve both modes.
 */
import { useState } from 'react';
import type { LockedMaterialRate } from '#/construction/agreement/rates';
import { UNITS } from '#/construction/agreement/terms';
import { useProject } from '#/construction/useProject';
import { formatExtra, formatRate } from '#/i18n/numbers';
import { useAction } from '#/shell/data/useAction';
import {
  Choice,
  Columns,
  Dropdown,
  Fact,
  FormSheet,
  NumberField,
  Panel,
  TextField,
  Txt,
  useForm,
} from '#/ui/kit';
import { escalationOf, escalationSender, NO_ENTRIES } from './escalation';

/**
 * The keys are booleans because the choice is written straight into `isNew`.
 */
const MODES = [
  { key: false, label: 'Fixed material' },
  { key: true, label: 'New work' },
];

/** Stays mounted, and so opens again with its last entries. */
export function EscalationModal(props: {
  visible: boolean;
  rates: LockedMaterialRate[];
  currency: string;
  onClose: () => void;
}) {
  const { visible, rates, currency, onClose } = props;
  const { id } = useProject();
  const { values, field } = useForm(NO_ENTRIES);
  // The cost is the difference of the rates times the quantity: from 380 to 420 for 100 units is
  // 40 × 100 = 4000. A lower new rate gives a negative cost.
  const escalation = escalationOf(values, rates);
  const { label, unit, oldRate, newRate, delta } = escalation;
  // `useState` calls `escalationSender` once and keeps the function it gives, along with its
  // memory of a try that got no answer. Making a new sender on each render would lose that memory,
  // and a repeated try could claim the same money twice.
  const [send] = useState(escalationSender);
  const add = useAction(() => send(id, escalation, currency), {
    check: () => {
      // The label is empty while no material is picked, when the picked key isn't among `rates`,
      // and when the name of new work is blank. The next test looks at the typed text, so a rate
      // of "0" counts as entered.
      if (!label) return ['Material required', 'Pick or name a material.'];
      return (
        !(values.newRate.trim() && values.qty.trim()) && ['Missing', 'Enter new rate and qty.']
      );
    },
    failed: 'Could not add',
    after: onClose,
  });
  return (
    <FormSheet
      title="Rate escalation"
      saveLabel="Add escalation"
      visible={visible}
      action={add}
      onClose={onClose}
    >
      <Choice options={MODES} {...field('isNew')} />
      {values.isNew ? (
        <>
          <TextField label="New material / work" placeholder="Name" {...field('name')} />
          <Columns>
            <NumberField placeholder="Old rate" {...field('oldRate')} />
            <Dropdown bare label="Unit" options={UNITS} {...field('unit')} />
          </Columns>
          <TextField
            multiline
            label="Work specification"
            placeholder="What is to be done in this work…"
            {...field('spec')}
          />
        </>
      ) : (
        <>
          <Dropdown
            label="Material (fixed at agreement)"
            placeholder="Select…"
            options={rates.map((rate) => ({
              key: rate.material_key,
              label: rate.label || rate.material_key,
            }))}
            {...field('materialKey')}
          />
          {label ? (
            <Txt kind="muted">{`Previous rate: ${formatRate(oldRate, currency)}/${unit}`}</Txt>
          ) : null}
        </>
      )}
      <Columns>
        <NumberField label="New rate" placeholder="New rate" {...field('newRate')} />
        <NumberField label="Quantity" placeholder="Qty" {...field('qty')} />
      </Columns>
      <Txt kind="muted">{`Difference: ${formatRate(newRate - oldRate, currency)}`}</Txt>
      <Panel tone="warning">
        <Fact strong tone="warning" label="Deviation cost" value={formatExtra(delta, currency)} />
      </Panel>
    </FormSheet>
  );
}
