import { dateOf } from '#/i18n/days';

const SHORT = { weekday: 'short', day: 'numeric', month: 'short' } as const;

/** A day of class, "Sat, 2 May", whatever the app's language. */
export const classDay = (day: string): string =>
  dateOf(day)?.toLocaleDateString('en-IN', SHORT) ?? day;

/** The same with its year. */
export const fullDate = (day: string): string =>
  dateOf(day)?.toLocaleDateString('en-IN', { ...SHORT, year: 'numeric' }) ?? day;

export type DateFolder<Item> = { date: string; items: Item[] };

/** A folder for each day, the newest first. Inside it the rows keep their order. */
export function groupByDate<Field extends string, Item extends Record<Field, string>>(
  rows: readonly Item[],
  field: Field,
): DateFolder<Item>[] {
  const days = new Map<string, Item[]>();
  for (const row of rows) days.set(row[field], [...(days.get(row[field]) ?? []), row]);
  return [...days]
    .map(([date, items]) => ({ date, items }))
    .sort((a, b) => (a.date < b.date ? 1 : -1));
}
