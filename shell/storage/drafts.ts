import * as v from '@badrap/valita';
import { useEffect, useEffectEvent, useRef } from 'react';
import { store } from '#/platform/store';
import { askToConfirm, type Confirm } from '#/ui/questions';
import { readStored } from './readStored';
import { useLastChance } from './useLastChance';

// The unsaved contents of a form lie on the phone, so that a call, a crash or a flat battery loses
// nothing that was typed.

/** A form that keeps a draft. */
export type DraftForm<T> = {
  key: string;
  /** The signed-in user's id: a draft is shown to its own account only. */
  owner: string | undefined;
  /** What the form shows when nothing is unsaved. */
  saved: T;
  /** The state of the saved record that the form goes on from: when it was last changed. */
  savedAt?: string;
  /** What saves were to store since the last answer, and under which id. Any of it may be stored. */
  sent?: { id: string; values: T[] };
};

const storeKey = ({ key, owner = '' }: DraftForm<unknown>) => `${key}:${owner}`;

const sortKeys = (_: string, value: unknown) =>
  value && typeof value === 'object' && !Array.isArray(value)
    ? Object.fromEntries(Object.entries(value).sort(([a], [b]) => (a < b ? -1 : 1)))
    : value;

/** Whether two values hold the same, in whatever order of keys: the database has its own. */
export const isSame = (a: unknown, b: unknown): boolean =>
  JSON.stringify(a, sortKeys) === JSON.stringify(b, sortKeys);

/**
 * The draft as it lies there, for a form whose record can't be read. Its shape is checked, because an
 * older version of the app may have written it.
 */
export async function readScratchDraft<T>(form: DraftForm<T>, shape: v.Type<T>) {
  const draft = v
    .object({
      savedAt: v.string().optional(),
      sent: v.object({ id: v.string(), values: v.array(shape) }).optional(),
      value: shape,
    })
    .try(await readStored(storeKey(form)), { mode: 'strip' });
  return draft.ok ? draft.value : undefined;
}

/**
 * What a form opens with: the draft, if there is one that differs from the saved record. When that was
 * changed elsewhere since, the user says whether to drop the draft. One that he keeps goes on from the
 * older `savedAt`, so that its save replaces nothing that he hasn't seen.
 */
export async function loadScratchDraft<T>(
  form: DraftForm<T>,
  shape: v.Type<T>,
): Promise<{ value: T; notice?: 'restored' } & Pick<DraftForm<T>, 'savedAt' | 'sent'>> {
  const draft = await readScratchDraft(form, shape);
  if (!draft) return { value: form.saved };

  const { savedAt, sent, value } = draft;
  if (!isSame(value, form.saved)) {
    const restored = { value, notice: 'restored', sent } as const;
    // The record may have changed by this form's own save, whose answer was lost on the way.
    const isOwn = sent?.values.some((one) => isSame(one, form.saved));
    if (savedAt === form.savedAt || isOwn) return restored;
    if (!(await askToConfirm(DROP))) return { ...restored, savedAt };
  }
  await clearScratchDraft(form);
  return { value: form.saved };
}

const DROP: Confirm = {
  title: 'Changed on another phone',
  message:
    'It was saved there after you opened it here. What you typed is still here: keep it, and you can save it as a copy. Or drop it, and see what was saved.',
  label: 'Drop my draft',
  danger: true,
  cancel: 'Keep my draft',
};

export const clearScratchDraft = (form: DraftForm<unknown>): Promise<void> =>
  store.remove(storeKey(form)).catch(() => {});

/**
 * Keeps the draft equal to `value` once it is `enabled`: 600 ms after each change, and at once when the
 * screen closes or the app leaves the front. Call `send` with what a save will store, and `clear` once
 * it has.
 */
export function useScratchAutosave<T>(form: DraftForm<T>, value: T, enabled = true) {
  const running = useRef<ReturnType<typeof startAutosave<T>>>(null);
  const start = useEffectEvent(() => startAutosave(form, value));
  useEffect(() => {
    if (enabled) running.current = start();
  }, [enabled]);
  useEffect(() => {
    if (enabled) running.current?.change(value);
  });
  useLastChance(() => running.current?.flush());
  return {
    send: async (id: string, sent: T) => running.current?.send(id, sent),
    clear: async (now?: Partial<DraftForm<T>>) => running.current?.clear(now),
  };
}

/** `opened`: what the form showed first, which needs no writing. */
export function startAutosave<T>(first: DraftForm<T>, opened: T) {
  let form = first;
  let latest = opened;
  let written = JSON.stringify(opened);
  let timer: ReturnType<typeof setTimeout> | undefined;

  async function flush() {
    clearTimeout(timer);
    const text = JSON.stringify(latest);
    if (text === written) return;
    written = text;
    const { saved, savedAt, sent } = form;
    try {
      // A form that equals the saved record has no draft.
      if (text === JSON.stringify(saved)) await store.remove(storeKey(form));
      else await store.set(storeKey(form), JSON.stringify({ savedAt, sent, value: latest }));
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
      const others = form.sent?.values.filter((one) => !isSame(one, value)) ?? [];
      form = { ...form, sent: { id, values: [...others, value] } };
      written = '';
      return flush();
    },
    /**
     * After a save the draft goes on from what is `now` saved: by default all that the form shows. What
     * was typed while the save ran stays a draft, under a new record's own `key` if that is given.
     */
    async clear(now: Partial<DraftForm<T>> = {}) {
      const before = form;
      form = { ...form, sent: undefined, saved: latest, ...now };
      written = '';
      await Promise.all([clearScratchDraft(before), flush()]);
    },
  };
}
