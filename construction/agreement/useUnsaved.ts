import * as v from '@badrap/valita';
import { useEffect, useEffectEvent, useState } from 'react';
import { useAuth } from '#/shell/session/session';
import {
  clearScratchDraft,
  isSame,
  loadScratchDraft,
  useScratchAutosave,
} from '#/shell/storage/drafts';

/** The fields that were typed over, and the record as it was then. */
type Edits<T> = { typed: Partial<T>; was: Partial<T> };

const NOTHING = { typed: {}, was: {} };

/** The fields of `from` that `than` has otherwise. */
function differing<T extends object>(from: Partial<T>, than: Partial<T>): Partial<T> {
  const found: Partial<T> = {};
  for (const name in from)
    if (!isSame(from[name] ?? null, than[name] ?? null)) found[name] = from[name];
  return found;
}

/**
 * A form over a record that is loaded again and again, and that others change too. It shows what is
 * `stored`, and over it the fields that were typed. These no reload touches, and they lie on the phone,
 * until the record says the same or the agreement becomes `locked`.
 */
export function useUnsaved<T extends object, Version>(
  key: string,
  shape: v.Type<Partial<T>>,
  stored: T,
  /** Tells this state of the record from every other. */
  version: Version,
  locked: boolean,
  /** What a save makes of the form: "10,00,000" reads back as "1000000". */
  asSaved: (value: T) => T,
) {
  const draft = { key, owner: useAuth().userId ?? undefined, saved: null };
  const [edits, setEdits] = useState<Edits<T> | null>(null);
  /** What was typed when the form was opened. A save that had been sent by then may be answered later. */
  const [found, setFound] = useState<Edits<T>>();
  /** What the user's own last save has made of the record, until that is read anew. */
  const [saved, setSaved] = useState<{ over: Version; as: T }>();
  const unread = isSame(version, saved?.over);
  const record = saved && unread ? saved.as : stored;

  const [wasLocked, setWasLocked] = useState(locked);
  if (locked !== wasLocked) {
    setWasLocked(locked);
    if (locked) setEdits(null);
  }
  /** A save that was answered after the form had closed is known only by what it made of the record. */
  const fromSave = ({ typed, was }: Edits<T>) => {
    const made = asSaved({ ...record, ...was, ...typed });
    return (name: keyof T) => name in typed && isSame(made[name], record[name]);
  };
  /** What the record says by now is typed no longer, and follows the next change. */
  function stillTyped(now: Edits<T>): Partial<T> {
    const left = differing(now.typed, record);
    const isSaved = fromSave(now);
    for (const name in differing(record, now.was)) if (isSaved(name)) delete left[name];
    return left;
  }
  const typed = edits ? stillTyped(edits) : {};
  const dirty = Object.keys(typed).length > 0;
  if (edits && !dirty) {
    setEdits(null);
    setFound(NOTHING);
  } else if (edits && Object.keys(typed).length < Object.keys(edits.typed).length)
    setEdits({ ...edits, typed });

  useScratchAutosave<Edits<T> | null>(draft, edits, !!found);
  const read = useEffectEvent(() =>
    loadScratchDraft<Edits<T> | null>(draft, v.object({ typed: shape, was: shape })),
  );
  const restore = useEffectEvent((kept: Edits<T> | null) => {
    const usable = !!kept && !locked && !isSame(stillTyped(kept), {});
    if (usable) setEdits(kept);
    else if (kept) void clearScratchDraft(draft);
    setFound(usable ? kept : NOTHING);
  });
  useEffect(() => {
    void read().then(({ value }) => restore(value));
  }, []);

  const value = { ...record, ...typed };
  const contested = differing(record, edits?.was ?? {});
  const wasSent = fromSave(found ?? NOTHING);
  for (const name in contested) if (!(name in typed) || wasSent(name)) delete contested[name];
  return {
    value,
    ready: !!found,
    restored: !!found && found !== NOTHING,
    dirty,
    change: (next: (now: T) => T) =>
      setEdits((old) => {
        const changed = differing<T>(next({ ...record, ...old?.typed }), record);
        const was: Partial<T> = { ...record, ...old?.was };
        for (const name in changed) if (!old || !(name in old.typed)) was[name] = record[name];
        return { typed: changed, was };
      }),
    discard: () => setEdits(null),
    /** What the record has now in fields that were typed here and changed by somebody else. */
    contested,
    /** Shows the record's own words there. */
    giveWay: () =>
      setEdits((now) => {
        const kept: Partial<T> = { ...now?.typed };
        for (const name in contested) delete kept[name];
        return now && { ...now, typed: kept };
      }),
    /** A save says which state of the record it replaces. Just after another one that isn't known yet. */
    seen: unread ? null : version,
    /** `value` was saved and will read back as this. What was `left` out or changed meanwhile stays typed. */
    savedAs(as: T, left: Partial<T> = {}) {
      setSaved({ over: version, as });
      setEdits((now) => ({ typed: { ...left, ...differing(now?.typed ?? {}, value) }, was: as }));
    },
    /** For the user's own change of the record by another way than a save. */
    outdated: () =>
      setSaved((now) => (now && isSame(now.over, version) ? now : { over: version, as: record })),
  };
}
