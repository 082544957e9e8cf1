import { Fields, NumberInput, type Option } from './kit';

/** What was typed into each field, by the option's key. */
export type Counts<Key extends string> = Partial<Record<Key, string>>;

/** Asks how many there are of each. */
export function CountFields<Key extends string>(props: {
  options: readonly Option<Key>[];
  unit: string;
  counts: Counts<Key>;
  onChange: (counts: Counts<Key>) => void;
}) {
  const { options, unit, counts, onChange } = props;
  return (
    <Fields>
      {options.map(({ key, label }) => (
        <NumberInput
          key={key}
          label={label}
          unit={unit}
          value={counts[key] ?? ''}
          onChangeText={(text) => onChange({ ...counts, [key]: text })}
        />
      ))}
    </Fields>
  );
}
