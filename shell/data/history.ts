// Lists that grow with the days. One answer of the backend ends at 10,000 rows, and says nothing of it.
import { humanError } from '#/shell/errors/humanError';
import { showToast } from '#/shell/errors/toast';
import { type Query, queries, query } from './queries';

/** Rows by their places in a list, from 0, both included: what a table's `range` takes. */
export type Page = readonly [from: number, to: number];

const AT_FIRST = 100;
// No more than any backend gives in one answer, so a shorter page is the last.
const AT_ONCE = 1000;

/** For a caller that names no page. */
export const NEWEST: Page = [0, AT_ONCE - 1];

/** A page as the procedures take it. */
export const paged = ([from, to]: Page) => ({ p_limit: to - from + 1, p_offset: from });

/** All rows, or the first so many. A row added meanwhile shifts the pages: none counts twice. */
export async function everyRow<Row extends { id: string }>(
  load: (page: Page) => Promise<Row[]>,
  most = Number.POSITIVE_INFINITY,
): Promise<Row[]> {
  const rows = new Map<string, Row>();
  for (let from = 0; rows.size < most; ) {
    const wanted = Math.min(AT_ONCE, most - rows.size);
    const some = await load([from, from + wanted - 1]);
    for (const row of some) rows.set(row.id, row);
    if (some.length < wanted) break;
    from += wanted;
  }
  return [...rows.values()];
}

/** The newest rows of a list: never sum or count them. While there are older ones, `more` adds some. */
export type History<Row> = { rows: Row[]; most: number; more?: () => Promise<void> };

/**
 * Declares the query of such a list; `ShowMore` stands under its rows:
 * `const ledgerOf = history('ledger', (id: string) => (page) => listLedger(id, page))`.
 */
export function history<A extends unknown[], Row extends { id: string }>(
  name: string,
  list: (...args: A) => (page: Page) => Promise<Row[]>,
) {
  const of: (...args: A) => Query<History<Row>> = query(name, async (...args: A) => {
    const { queryKey } = of(...args);
    // Every reload brings as many as are shown, so the list stays where the user is.
    const most = queries.getQueryData<History<Row>>(queryKey)?.most ?? AT_FIRST;
    const rows = await everyRow(list(...args), most + 1);
    const more = () => {
      queries.setQueryData<History<Row>>(queryKey, (had) => had && { ...had, most: most * 2 });
      // The page tells of a failure at its top, a hundred rows away.
      return queries
        .refetchQueries({ queryKey, exact: true }, { throwOnError: true })
        .catch((error) => showToast(`Could not load more. ${humanError(error)}`, 'error'));
    };
    return { rows: rows.slice(0, most), most, more: rows.length > most ? more : undefined };
  });
  return of;
}
