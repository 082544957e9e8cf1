export type OptionKey = string | number | boolean | null;
export type Option<Key extends OptionKey = string> = { key: Key; label: string };

/** What can be chosen. A bare text or number is its own label. */
export type Options<Key extends OptionKey> = readonly (Option<Key> | Key)[];

export const labelled = <Key extends OptionKey>(options: Options<Key>): Option<Key>[] =>
  options.map((o) => (typeof o === 'object' && o !== null ? o : { key: o, label: String(o) }));

/** The options of a constant table, in its order; without `label` the keys speak for themselves. */
export function optionsOf<Table extends object>(
  table: Table,
  label: (key: Extract<keyof Table, string>) => string = (key) => key,
) {
  const options: Option<Extract<keyof Table, string>>[] = [];
  for (const key in table) options.push({ key, label: label(key) });
  return options;
}
