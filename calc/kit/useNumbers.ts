import { useState } from 'react';
import { num } from '#/i18n/numbers';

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
  // Each number keeps its one setter, so that a key redraws only the input it is typed into.
  const [put] = useState(() =>
    oncePerName(
      (name: Name) => (value: string | number) =>
        setTyped((before) => ({ ...before, [name]: value })),
    ),
  );
  // A user's own calculator may call a number "constructor".
  const read = (name: Name) => (Object.hasOwn(typed, name) ? typed[name] : undefined);
  return {
    typed,
    fill,
    n: (name: Name) => num(read(name)),
    input: (name: Name) => ({ value: String(read(name) ?? ''), onChangeText: put(name) }),
    meters: (name: Name) => ({ onChangeMeters: put(name) }),
  };
}

function oncePerName<Name, Made>(make: (name: Name) => Made) {
  const made = new Map<Name, Made>();
  return (name: Name): Made => {
    const known = made.get(name) ?? make(name);
    made.set(name, known);
    return known;
  };
}
