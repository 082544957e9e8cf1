import { useState } from 'react';

/** What every field of the kit takes. */
export type Bound<Value> = { value: Value; onChange: (value: Value) => void };

/** What is typed into a form: `<TextField {...field('note')} />`. */
export function useForm<Values extends object>(initial: Values) {
  const [first, setFirst] = useState(initial);
  const [values, setValues] = useState(initial);

  /** What isn't as at first. A form filled from a record that others change too saves nothing else. */
  const changed: Partial<Values> = {};
  for (const name in values) if (values[name] !== first[name]) changed[name] = values[name];

  const set = (patch: Partial<Values>) => setValues((old) => ({ ...old, ...patch }));

  const field = <Name extends keyof Values>(name: Name): Bound<Values[Name]> => ({
    value: values[name],
    onChange: (value) => setValues((old) => ({ ...old, [name]: value })),
  });

  /**
   * Begins the next record: the named fields, or all, are as at first. What was typed since, while a
   * save of `values` was on its way, belongs to that record and stays.
   */
  const reset = (...names: (keyof Values)[]) =>
    setValues((now) => {
      const next = { ...now };
      for (const name in now)
        if (now[name] === values[name] && (names.length === 0 || names.includes(name)))
          next[name] = initial[name];
      return next;
    });

  /** Goes on from the record as it is `now`. What the user has changed stays. */
  function follow(now: Values) {
    setFirst(now);
    setValues({ ...now, ...changed });
  }

  return { values, changed, field, set, reset, follow };
}

export type Form<Values extends object> = ReturnType<typeof useForm<Values>>;
