import { useEffect, useSyncExternalStore } from 'react';
import type { Stored } from '#/shell/data/saved';
import { useAuth } from '#/shell/session/session';
import type { RateAreaSnapshot, WorkInput } from './area';
import { editDraft, heldDraft, loadDraft, type RateDraft, watchDrafts } from './draft';

/** Whose draft and default profit the screens use. */
export const useOwner = () => useAuth().userId ?? '';

/** The rate area being worked on; undefined until the phone's store has answered. */
export function useRateDraft() {
  const owner = useOwner();
  useEffect(() => void loadDraft(owner), [owner]);
  return useSyncExternalStore(watchDrafts, () => heldDraft(owner));
}

/** Apart from the draft, so that a keystroke draws only the row it changes. */
export function useDraftEdits() {
  const owner = useOwner();
  const editArea = (fields: (area: RateAreaSnapshot) => Partial<RateAreaSnapshot>) =>
    editDraft(owner, (draft) => ({ ...draft, area: { ...draft.area, ...fields(draft.area) } }));
  return {
    update: (fields: Partial<RateDraft>) => editDraft(owner, (draft) => ({ ...draft, ...fields })),
    /** The draft `of` this id was saved, as itself or as a copy. Another may have been opened since. */
    savedAs: (of: string, { id, name, updated_at: seen }: Stored) =>
      editDraft(owner, (draft) => {
        if (draft.id !== of) return draft;
        return id === of ? { ...draft, seen } : { ...draft, id, name, seen };
      }),
    patchArea: (fields: Partial<RateAreaSnapshot>) => editArea(() => fields),
    setBasicRate: (key: string, rate: number) =>
      editArea(({ basicRates }) => ({ basicRates: { ...basicRates, [key]: rate } })),
    setWorkInput: (key: string, fields: WorkInput) =>
      editArea(({ works }) => ({ works: { ...works, [key]: { ...works[key], ...fields } } })),
  };
}
