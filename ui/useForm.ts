import { useState } from 'react';
import { newId } from '#/platform/random';

/** What every field of the kit takes. */
export type Bound<Value> = { value: Value; onChange: (value: Value) => void };

/**
 * What is typed into a form: `<TextField {...field('note')} />`. `id` lasts until `reset`, so a
 * save that is tried again under it adds nothing twice.
 */
export function useForm<Values extends object>(initial: Values, idPrefix = 'id') {
  const [values, setValues] = useState(initial);
  const [id, setId] = useState(() => newId(idPrefix));

  const set = (patch: Partial<Values>) => setValues((old) => ({ ...old, ...patch }));

  const field = <Name extends keyof Values>(name: Name): Bound<Values[Name]> => ({
    value: values[name],
    onChange: (value) => setValues((old) => ({ ...old, [name]: value })),
  });

  /** Begins the next record: the named fields, or all, are as at first. */
  const reset = (...names: (keyof Values)[]) => {
    setValues((old) => {
      if (names.length === 0) return initial;
      const next = { ...old };
      for (const name of names) next[name] = initial[name];
      return next;
    });
    setId(newId(idPrefix));
  };

  return { values, field, set, reset, id };
}

export type Form<Values extends object> = ReturnType<typeof useForm<Values>>;
