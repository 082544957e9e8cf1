/**
 * Replaces a part of the take-off by a changed copy. It needn't know the present value, so it stays
 * the same function from key to key, and a keystroke draws only the field that it changed.
 */
export type Edit<T> = (change: (old: T) => T) => void;

export type Editing<T> = { value: T; edit: Edit<T> };

export const fieldOf =
  <T, Key extends keyof T>(edit: Edit<T>, key: Key): Edit<T[Key]> =>
  (change) =>
    edit((old) => ({ ...old, [key]: change(old[key]) }));

export const entryOf =
  <T>(edit: Edit<T[]>, place: number): Edit<T> =>
  (change) =>
    edit((list) => list.map((entry, i) => (i === place ? change(entry) : entry)));

export const without = <T>(list: T[], place: number) => list.filter((_, i) => i !== place);
