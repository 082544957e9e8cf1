/*
 * Writes drafts through `startAutosave` and reads them back through `loadScratchDraft`, as a form
 * does that is closed and opened again. The clock is faked, so that the wait before a write is
 * stepped through by hand, and an empty `localStorage` shows that no draft was left behind.
 */
import * as v from '@badrap/valita';
import { beforeEach, expect, test, vi } from 'vitest';
import { Alert } from '#/platform/alert';
import { store } from '#/platform/store';
import { type DraftForm, loadScratchDraft, startAutosave } from './drafts';

const shape = v.object({ name: v.string() });
const form: DraftForm<{ name: string }> = {
  key: 'draft',
  owner: 'ravi',
  saved: { name: 'Tank' },
  savedAt: 'Monday',
};
/**
 * Opens the form again; `part` makes it another account's, or one whose record has changed since.
 */
const load = (part: Partial<typeof form> = {}) => loadScratchDraft({ ...form, ...part }, shape);

beforeEach(() => {
  vi.useFakeTimers();
  return () => vi.useRealTimers();
});

test('a draft comes back to its own account, 600 ms after the last change or on leaving', async () => {
  const write = vi.spyOn(store, 'set');
  const autosave = startAutosave(form, form.saved);
  // Each change restarts the 600 ms, so 3 × 599 = 1797 ms of typing still write nothing.
  for (const name of ['T', 'To', 'Tow']) {
    autosave.change({ name });
    vi.advanceTimersByTime(599);
  }
  expect(write).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(await load()).toEqual({ value: { name: 'Tow' }, notice: 'restored' });

  autosave.change({ name: 'Tower' });
  await autosave.flush();
  expect(await load()).toEqual({ value: { name: 'Tower' }, notice: 'restored' });
  expect(await load({ owner: 'meena' })).toEqual({ value: { name: 'Tank' } });
  expect(write).toHaveBeenCalledTimes(2);
});

test('a form that equals the saved record keeps no draft', async () => {
  const autosave = startAutosave(form, form.saved);
  // It equals what the form opened with, so `change` returns before it sets a timer.
  autosave.change({ name: 'Tank' });
  await autosave.flush();
  expect(localStorage).toHaveLength(0);

  autosave.change({ name: 'Tower' });
  await autosave.flush();
  autosave.change({ name: 'Tank' });
  await autosave.flush();
  expect(localStorage).toHaveLength(0);
});

test('a draft of an older state of the record is dropped only when the user says so', async () => {
  const answer = (label: string) =>
    vi
      .spyOn(Alert, 'alert')
      .mockImplementationOnce((_title, _message, buttons) =>
        buttons?.find(({ text }) => text === label)?.onPress?.(),
      );
  const autosave = startAutosave(form, form.saved);
  autosave.change({ name: 'Tower' });
  await autosave.flush();
  const newer = { savedAt: 'Tuesday', saved: { name: 'Well' } };
  // The draft's own `savedAt` comes back only because the record changed elsewhere; a plain
  // restore has none.
  const kept = { value: { name: 'Tower' }, savedAt: 'Monday', notice: 'restored' };
  answer('Keep my draft');
  expect(await load(newer)).toEqual(kept);
  answer('Drop my draft');
  expect(await load(newer)).toEqual({ value: { name: 'Well' } });
  // The drop above removed the draft, so this load has nothing to ask about.
  expect(await load(newer)).toEqual({ value: { name: 'Well' } });
});

test('a draft outlives its own saves whose answers were lost, whichever arrived', async () => {
  const autosave = startAutosave(form, form.saved);
  autosave.change({ name: 'Tower ' });
  // A repeated value is listed once: after these sends `sent.values` holds Tower and Tower 2.
  for (const name of ['Tower', 'Tower', 'Tower 2']) await autosave.send('id', { name });
  autosave.change({ name: 'Tower 3' });
  await autosave.flush();
  // The saved record matches a sent value, so the later `savedAt` raises no question.
  for (const name of ['Tower', 'Tower 2'])
    expect(await load({ savedAt: 'Tuesday', saved: { name } })).toEqual({
      value: { name: 'Tower 3' },
      notice: 'restored',
      sent: { id: 'id', values: [{ name: 'Tower' }, { name: 'Tower 2' }] },
    });
});

test('after a save nothing writes the draft again', async () => {
  const autosave = startAutosave(form, form.saved);
  autosave.change({ name: 'Tower' });
  await autosave.clear();
  // `clear` has stopped the timer of the change above and taken Tower as saved, so neither this
  // nor the flush writes.
  vi.runAllTimers();
  await autosave.flush();
  expect(localStorage).toHaveLength(0);
});

test('a form that stays open keeps a draft of what is typed during and after its save', async () => {
  const autosave = startAutosave(form, form.saved);
  const now = { key: 'saved', savedAt: 'Tuesday', saved: { name: 'Tower' } };
  autosave.change({ name: 'Tower 2' });
  await autosave.flush();
  // Tower was saved while the form already showed Tower 2: the old key is emptied, and Tower 2
  // becomes a draft under the new one.
  await autosave.clear(now);
  expect(await load()).toEqual({ value: form.saved });
  expect((await load(now)).value).toEqual({ name: 'Tower 2' });
  autosave.change({ name: 'Tower 3' });
  await autosave.flush();
  expect((await load(now)).value).toEqual({ name: 'Tower 3' });
});

test('a failed write is tried again, and what no form could have written is ignored', async () => {
  vi.spyOn(store, 'set').mockRejectedValueOnce(new Error('full'));
  const autosave = startAutosave(form, form.saved);
  autosave.change({ name: 'Tower' });
  // This write fails, which resets `written`; otherwise the second flush would take the text as
  // stored and skip it.
  await autosave.flush();
  await autosave.flush();
  expect((await load()).value).toEqual({ name: 'Tower' });

  // Two texts that don't parse, and one that parses but has a number for a name.
  for (const text of ['', '{', '{"value":{"name":5}}']) {
    await store.set('draft:ravi', text);
    expect(await load()).toEqual({ value: form.saved });
  }
});
