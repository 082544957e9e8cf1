/*
 * Puts `phoneTable` and `phoneValue` through simultaneous changes, damaged contents and a store
 * that fails.
 */
import * as v from '@badrap/valita';
import { expect, test, vi } from 'vitest';
import { store } from '#/platform/store';
import { phoneTable, phoneValue } from './phone';

const Note = v.object({ id: v.string(), text: v.string() });
const notes = phoneTable({
  index: 'note.index',
  keyOf: (id) => `note.${id}`,
  shape: Note,
  summary: ({ id }) => ({ id }),
  summaryShape: Note.pick('id'),
});
const ids = async () => (await notes.list()).map(({ id }) => id).join('');

test('no record is lost by saves at once, a kill before the index is written, or a damaged index', async () => {
  // The saves take turns on the index, each putting its record first: a, ba, cba, then acb.
  await Promise.all(['a', 'b', 'c', 'a'].map((id) => notes.save({ id, text: '' })));
  expect(await ids()).toBe('acb');
  // A record without an index entry; the next change finds it by its key prefix and lists it
  // first.
  await store.set('note.d', JSON.stringify({ id: 'd', text: '' }));
  await notes.remove('c');
  expect(await ids()).toBe('dab');
  await store.set('note.index', '[{');
  // Sorted, because a list rebuilt from the records alone has the order of the store's keys.
  expect([...(await ids())].sort()).toEqual(['a', 'b', 'd']);
});

test('a full phone is told, and a value that could not be read is not overwritten', async () => {
  const count = phoneValue('count', v.number(), 0);
  await Promise.all([count.update((n) => n + 1), count.update((n) => n + 1)]);
  // Were this taken for an empty store, the update would write 0 + 1 over the 2.
  vi.spyOn(store, 'get').mockRejectedValueOnce(new Error('busy'));
  await expect(count.update((n) => n + 1)).rejects.toThrow('busy');
  vi.spyOn(store, 'set').mockRejectedValueOnce(new Error('full'));
  await expect(count.set(9)).rejects.toThrow('full');
  expect(await count.get()).toBe(2);
});
