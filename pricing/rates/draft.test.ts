/*
 * Checks what a draft does when storage holds bad data or refuses a write. A fresh owner for each
 * case keeps the stored keys and the held copies of the cases apart.
 */
import { expect, test, vi } from 'vitest';
import { newUuid } from '#/platform/random';
import { store } from '#/platform/store';
import { readStored } from '#/shell/storage/readStored';
import { editDraft, heldDraft, loadDraft, newDraft } from './draft';

// Zero is a valid profit. A negative number or a text falls back to 15.
test.each([
  ['12.5', 12.5],
  ['0', 0],
  ['-3', 15],
  ['plenty', 15],
])('with a default profit stored as %s a new area has %d', async (stored, profit) => {
  const owner = newUuid();
  await store.set(`rate:defaultProfit:${owner}`, stored);
  expect((await newDraft(owner)).area.defaultProfitPct).toBe(profit);
});

test('a damaged draft opens as a new one, stored with its first edit and for its owner only', async () => {
  const owner = newUuid();
  const key = `rate:draft:${owner}`;
  // It lacks the id and the area, so the shape refuses it whole, and the old name goes too.
  await store.set(key, '{"name":"Old"}');
  expect(await loadDraft(owner)).toMatchObject({ name: 'My rates', region: '' });
  editDraft(owner, (draft) => ({ ...draft, name: 'Pune' }));
  expect(await readStored(key)).toMatchObject({ name: 'Pune' });
  expect((await loadDraft(newUuid())).name).toBe('My rates');
});

test('on a full phone edits still count, and a new area that fails leaves them', async () => {
  const owner = newUuid();
  await newDraft(owner);
  const full = vi.spyOn(store, 'set').mockRejectedValue(new Error('Disk full'));
  editDraft(owner, (draft) => ({ ...draft, name: 'Pune' }));
  await expect(newDraft(owner)).rejects.toThrow('Disk full');
  full.mockRestore();
  // The store still has the first draft, but the held copy wins over what is read.
  await loadDraft(owner);
  expect(heldDraft(owner)?.name).toBe('Pune');
});
