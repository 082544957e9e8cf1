import { useState } from 'react';
import { signedNum, ungroup } from '#/i18n/numbers';
import { type Bound, NumberField } from '#/ui/kit';

type Props = Bound<number> & { label?: string; placeholder?: string; whole?: boolean };

/** Keeps the typed text while it has the focus, or the point of "150." could never be typed. */
export function FigureField({ value, onChange, ...field }: Props) {
  const [typed, setTyped] = useState<string>();
  return (
    <NumberField
      {...field}
      signed={!field.whole} // a deduction is a row below zero
      value={typed ?? String(value)}
      onChange={(text) => {
        const digits = ungroup(text);
        setTyped(digits);
        onChange(signedNum(digits));
      }}
      onBlur={() => setTyped(undefined)}
    />
  );
}
