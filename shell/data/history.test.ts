/*
 * Reads lists from arrays in place of a backend, to check how pages are joined and how a history
 * grows.
 */
import { expect, test } from 'vitest';
import { everyRow, type History, history, type Page } from './history';
import { queries } from './queries';

const rowsOf = (count: number) => Array.from({ length: count }, (_, i) => ({ id: `${i}` }));

test('every row is read, beyond the last of one answer, and once though the list shifts', async () => {
  const rows = rowsOf(10_500);
  const read = await everyRow(async ([from, to]: Page) => {
    // Row 1999 moves to place 2000 and is read twice, but counts once by its id; the new row, now
    // at place 0, is missed.
    if (from === 2000) rows.unshift({ id: 'new' });
    return rows.slice(from, Math.min(to + 1, from + 10_000));
  });
  expect(read).toEqual(rowsOf(10_500));
});

test('a history grows until it is whole, and a reload keeps its length', async () => {
  const rows = rowsOf(400);
  const list = history(
    'numbers',
    () =>
      async ([from, to]) =>
        rows.slice(from, to + 1),
  )();
  const shown = () => queries.getQueryData<History<unknown>>(list.queryKey);
  await queries.fetchQuery(list);
  expect(shown()?.rows).toHaveLength(100);
  await shown()?.more?.();
  await queries.fetchQuery(list);
  expect(shown()?.rows).toHaveLength(200);
  await shown()?.more?.();
  // 401 rows are asked for and 400 come, so nothing older is left.
  expect(shown()).toMatchObject({ rows, more: undefined });
});
