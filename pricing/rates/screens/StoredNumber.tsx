import { useState } from 'react';
import { NumberInput } from '#/calc/kit/inputs';
import { num } from '#/i18n/numbers';

type Stored = {
  value: number | undefined;
  onChange: (value: number, text: string) => void;
  /** Of a number that was computed; one that was typed shows as it was typed. */
  decimals?: number;
};

/** The text of a field over a stored number: what was typed, for as long as it means that number. */
export function useStoredNumber({ value, onChange, decimals = 4 }: Stored) {
  const [typed, setTyped] = useState<string>();
  // On its way through another unit a number loses its last bit.
  const holds = typed !== undefined && Math.abs(num(typed) - (value ?? 0)) <= 1e-12 * num(typed);
  const stored = value === undefined ? '' : String(Number(value.toFixed(decimals)));
  return {
    value: holds ? typed : stored,
    onChangeText: (text: string) => {
      setTyped(text);
      onChange(num(text), text);
    },
  };
}

export function StoredNumber(
  props: Stored & { label: string; unit: string; info?: string; placeholder?: string },
) {
  const { label, unit, info, placeholder } = props;
  return <NumberInput {...{ label, unit, info, placeholder }} {...useStoredNumber(props)} />;
}
