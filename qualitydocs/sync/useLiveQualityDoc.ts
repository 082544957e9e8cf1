import { useEffect, useMemo, useState, useSyncExternalStore } from 'react';
import { showToast } from '#/shell/errors/toast';
import { useInView } from '#/ui/useInView';
import { type Change, type ChangeOptions, openDocument } from './openDocument';
import { pullLinkedDoc, subscribeQualityDoc } from './pull';
import { mergeRemoteIntoLocal } from './takeIn';

/** The hook's `change`, for the parts of a screen. */
export type SaveChange = (change: Change, options?: ChangeOptions) => Promise<boolean>;

/**
 * A screen's way to a quality document: the phone's copy at once, and for a linked one the other
 * members' changes while the screen is in view.
 *
 *     const { doc, loading, change } = useLiveQualityDoc(pid);
 *     const floor = newFloorV2(name);
 *     const saved = await change((doc) =>
 *       patchSubProject(doc, spId, (sp) => ({ ...sp, floors: [...sp.floors, floor] })));
 *
 * `change` shows its result at once, saves it and answers whether that worked; when not, it has told
 * the user. Its function runs more than once, on the newest copy: make new nodes outside of it.
 */
export function useLiveQualityDoc(id: string) {
  // Holds the edits that are not written yet, so it must last as long as the id.
  const open = useMemo(() => openDocument(id), [id]);
  const { doc, unsaved } = useSyncExternalStore(open.subscribe, open.view);
  const [asked, setAsked] = useState<{ id: string; reached: boolean }>();
  const inView = useInView();
  const linked = !!doc?.linkedProjectId;

  const mayBeShared = inView && (linked || doc === null);
  const [pull] = useState(() => async (id: string) => {
    setAsked({ id, reached: (await pullLinkedDoc(id)) !== undefined });
  });
  useEffect(() => {
    if (mayBeShared) void pull(id);
  }, [id, mayBeShared, pull]);

  useEffect(() => {
    if (mayBeShared) return subscribeQualityDoc(id, mergeRemoteIntoLocal);
  }, [id, mayBeShared]);

  // Apart from the answer, so that it stays the same function while the document changes.
  const change = async (edit: Change, options?: ChangeOptions): Promise<boolean> => {
    const saved = await open.change(edit, options);
    if (!saved) showToast('Save nahi hua', 'error');
    return saved;
  };

  return {
    doc: doc ?? null,
    /** Without a document and no longer loading: there is none, here or within reach. */
    loading: !doc && asked?.id !== id,
    /** The phone has no copy and the cloud did not answer: there may well be one. */
    unreached: !doc && asked?.id === id && !asked.reached,
    askAgain: () => {
      setAsked(undefined);
      void pull(id);
    },
    /** A change with `keep` is on screen but not stored. */
    unsaved,
    change,
  };
}
