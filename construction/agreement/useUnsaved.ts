import type * as v from '@badrap/valita';
import { useEffect, useEffectEvent, useState } from 'react';
import { useAuth } from '#/shell/session/session';
import {
  clearScratchDraft,
  isSame,
  loadScratchDraft,
  useScratchAutosave,
} from '#/shell/storage/drafts';

export type Unsaved<T extends object> = ReturnType<typeof useUnsaved<T>>;

/**
 * A form over a record that is loaded again and again. It shows what is `stored` until something is
 * typed. From then on no reload touches it and it lies on the phone, until the record says the same
 * or the agreement becomes `locked`.
 */
export function useUnsaved<T extends object>(
  key: string,
  shape: v.Type<T>,
  stored: T,
  locked: boolean,
) {
  const draft = { key, owner: useAuth().userId ?? undefined, saved: null };
  const [edits, setEdits] = useState<T | null>(null);
  const [opened, setOpened] = useState<'restored' | 'fresh'>();

  const [wasLocked, setWasLocked] = useState(locked);
  if (locked !== wasLocked) {
    setWasLocked(locked);
    if (locked) setEdits(null);
  }
  if (edits && isSame(edits, stored)) setEdits(null);

  useScratchAutosave<T | null>(draft, edits, !!opened);
  const read = useEffectEvent(() => loadScratchDraft<T | null>(draft, shape));
  const restore = useEffectEvent((value: T | null) => {
    const usable = value && !locked && !isSame(value, stored);
    if (usable) setEdits(value);
    else if (value) void clearScratchDraft(draft);
    setOpened(usable ? 'restored' : 'fresh');
  });
  useEffect(() => {
    void read().then(({ value }) => restore(value));
  }, []);

  const value = edits ?? stored;
  return {
    value,
    ready: !!opened,
    restored: opened === 'restored',
    dirty: edits !== null,
    change: (next: (now: T) => T) => setEdits((now) => next(now ?? stored)),
    discard: () => setEdits(null),
    /** `value` was saved and will read back as this. What was typed meanwhile stays. */
    savedAs: (record: T) => setEdits((now) => (now === value ? record : now)),
  };
}
