import { useState } from 'react';
import { Field } from './fields';
import { Stack } from './layout';
import { labelled, type OptionKey, type Options } from './options';
import { PickerField } from './PickerField';
import { OptionRow } from './SearchableSelect';
import { Sheet } from './Sheet';
import type { Bound } from './useForm';

/** Picks one of a dozen options, where chips would take too much room and a search is not needed. */
export function Dropdown<Key extends OptionKey>(
  props: Bound<Key> & {
    label: string;
    options: Options<Key>;
    placeholder?: string;
    /** Beside fields that have no label: only its list and a screen reader name it. */
    bare?: boolean;
  },
) {
  const { label, value, onChange, placeholder = '—' } = props;
  const [open, setOpen] = useState(false);
  const options = labelled(props.options);
  const shown = options.find(({ key }) => key === value)?.label ?? String(value ?? '');
  return (
    <Field label={props.bare ? undefined : label}>
      <PickerField
        label={label}
        value={shown}
        placeholder={placeholder}
        open={open}
        onPress={() => setOpen(true)}
      />
      <Sheet dismissable title={label} visible={open} onClose={() => setOpen(false)}>
        <Stack style={{ gap: 0 }}>
          {options.map(({ key, label }) => (
            <OptionRow
              key={String(key)}
              text={label}
              strong={key === value}
              onPress={() => {
                onChange(key);
                setOpen(false);
              }}
            />
          ))}
        </Stack>
      </Sheet>
    </Field>
  );
}
