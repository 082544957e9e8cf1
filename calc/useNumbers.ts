import { useState } from 'react';
import { num } from './numbers';

type Typed<Name extends string> = Partial<Record<Name, string | number>>;

/**
 * The numbers of a form, as they are typed. `n('rate')` reads one; these tie them to their inputs:
 *
 *   <NumberInput label="Rate" {...input('rate')} />
 *   <LengthInput label="Width" {...meters('width')} />
 */
export function useNumbers<Name extends string>(initial: Typed<Name>) {
  const [typed, setTyped] = useState(initial);
  const fill = (part: Typed<Name>) => setTyped((before) => ({ ...before, ...part }));
  const put = (name: Name) => (value: string | number) =>
    setTyped((before) => ({ ...before, [name]: value }));
  return {
    typed,
    fill,
    n: (name: Name) => num(typed[name]),
    input: (name: Name) => ({ value: String(typed[name] ?? ''), onChangeText: put(name) }),
    meters: (name: Name) => ({ onChangeMeters: put(name) }),
  };
}
