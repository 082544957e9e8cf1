import * as v from '@badrap/valita';
import { useEffect, useState } from 'react';
import { AppState } from 'react-native';
import { store } from '#/platform/store';
import { readStored } from './readStored';

// The unsaved contents of a form lie on the phone, so that a call, a crash or a flat battery loses
// nothing that was typed.

/** A form that keeps a draft. */
export type DraftForm<T> = {
  key: string;
  /** The signed-in user's id: a draft is shown to its own account only. */
  owner: string | undefined;
  /** What the form shows when nothing is unsaved. */
  saved: T;
  /** When the saved record was last changed. A draft of an older state of it is dropped. */
  savedAt?: string;
  /** What the last save was to store, and under which id. It may have, though no answer came. */
  sent?: { id: string; value: T };
};

const storeKey = ({ key, owner = '' }: DraftForm<unknown>) => `${key}:${owner}`;

/**
 * What a form opens with: the draft, if there is one that differs from the saved record. Its shape is
 * checked, because an older version of the app may have written it.
 */
export async function loadScratchDraft<T>(
  form: DraftForm<T>,
  shape: v.Type<T>,
): Promise<{ value: T; notice?: 'restored' | 'outdated'; sent?: DraftForm<T>['sent'] }> {
  const draft = v
    .object({
      savedAt: v.string().optional(),
      sent: v.object({ id: v.string(), value: shape }).optional(),
      value: shape,
    })
    .try(await readStored(storeKey(form)), { mode: 'strip' });
  if (!draft.ok) return { value: form.saved };

  const { savedAt, sent, value } = draft.value;
  const saved = JSON.stringify(form.saved);
  const unchanged = JSON.stringify(value) === saved;
  // The record may have changed by this form's own save, whose answer was lost on the way.
  const current = savedAt === form.savedAt || JSON.stringify(sent?.value) === saved;
  if (!unchanged && current) return { value, notice: 'restored', sent };
  await clearScratchDraft(form);
  return { value: form.saved, notice: unchanged ? undefined : 'outdated' };
}

export const clearScratchDraft = (form: DraftForm<unknown>): Promise<void> =>
  store.remove(storeKey(form)).catch(() => {});

/**
 * Keeps the draft equal to `value`: 600 ms after each change, and at once when the screen closes or
 * the app leaves the foreground. Call `send` with what a save will store, and `clear` once it has.
 */
export function useScratchAutosave<T>(form: DraftForm<T>, value: T) {
  const [autosave] = useState(() => startAutosave(form, value));
  useEffect(() => autosave.change(value));
  useEffect(() => {
    const leaving = AppState.addEventListener('change', autosave.flush);
    return () => {
      leaving.remove();
      autosave.flush();
    };
  }, [autosave]);
  return autosave;
}

/** `opened`: what the form showed first, which needs no writing. */
export function startAutosave<T>(form: DraftForm<T>, opened: T) {
  const key = storeKey(form);
  let latest = opened;
  let written = JSON.stringify(opened);
  let timer: ReturnType<typeof setTimeout> | undefined;
  let { sent } = form;
  let over = false;

  async function flush() {
    clearTimeout(timer);
    const text = JSON.stringify(latest);
    if (over || text === written) return;
    written = text;
    try {
      // A form that equals the saved record has no draft.
      if (text === JSON.stringify(form.saved)) await store.remove(key);
      else await store.set(key, JSON.stringify({ savedAt: form.savedAt, sent, value: latest }));
    } catch {
      written = ''; // the next chance writes again
    }
  }

  return {
    change(value: T) {
      if (JSON.stringify(value) === JSON.stringify(latest)) return;
      latest = value;
      clearTimeout(timer);
      timer = setTimeout(flush, 600);
    },
    flush,
    send(id: string, value: T) {
      sent = { id, value };
      written = '';
      return flush();
    },
    async clear() {
      over = true;
      clearTimeout(timer);
      await clearScratchDraft(form);
    },
  };
}
