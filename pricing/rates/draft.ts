// The rate area that the screens work on lies on the phone, one for each account, until another is
// created or opened. The backend gets it only when the user saves.

import * as v from '@badrap/valita';
import { newUuid } from '#/platform/random';
import { store } from '#/platform/store';
import { watchers } from '#/platform/watchers';
import { readStored } from '#/shell/storage/readStored';
import { DEFAULT_PROFIT_PCT, defaultArea, rateAreaShape } from './area';

export const DEFAULT_AREA_NAME = 'My rates';

const draftShape = v.object({
  /** Of its row. Made on the phone, so that a save repeated after a lost answer adds no second one. */
  id: v.string(),
  /** The state of that row which this was made from; none before the first save. */
  seen: v.string().optional(),
  name: v.string(),
  region: v.string(),
  area: rateAreaShape,
});
export type RateDraft = v.Infer<typeof draftShape>;

const draftKey = (owner: string) => `rate:draft:${owner}`;
const profitKey = (owner: string) => `rate:defaultProfit:${owner}`;

/** The contractor's profit that new areas start with. */
export async function getDefaultProfit(owner: string): Promise<number> {
  const stored = await readStored(profitKey(owner));
  return typeof stored === 'number' && stored >= 0 ? stored : DEFAULT_PROFIT_PCT;
}

export const setDefaultProfit = (owner: string, percent: number) =>
  store.set(profitKey(owner), String(percent));

const blankDraft = async (owner: string): Promise<RateDraft> => ({
  id: newUuid(),
  name: DEFAULT_AREA_NAME,
  region: '',
  area: defaultArea(await getDefaultProfit(owner)),
});

// All screens show the same copy, so each has the others' edits, also those a full phone can't store.
const held = new Map<string, RateDraft>();
const { subscribe, tell } = watchers();

export const heldDraft = (owner: string) => held.get(owner);
export const watchDrafts = subscribe;

function hold(owner: string, draft: RateDraft) {
  held.set(owner, draft);
  tell();
  return draft;
}

/** Where none can be read it is a new one, which is stored with its first edit. */
export async function loadDraft(owner: string): Promise<RateDraft> {
  const stored = draftShape.try(await readStored(draftKey(owner)), { mode: 'strip' });
  const draft = stored.ok ? stored.value : await blankDraft(owner);
  return held.get(owner) ?? hold(owner, draft);
}

/** Puts another draft in the place of the present one, which stays if the write fails. */
export async function saveDraft(owner: string, draft: RateDraft): Promise<RateDraft> {
  await store.set(draftKey(owner), JSON.stringify(draft));
  return hold(owner, draft);
}

export const newDraft = async (owner: string) => saveDraft(owner, await blankDraft(owner));

/** Shows at once. Each edit writes the whole draft, and so makes good a write that failed. */
export function editDraft(owner: string, change: (draft: RateDraft) => RateDraft): void {
  const draft = held.get(owner);
  if (draft) store.set(draftKey(owner), JSON.stringify(hold(owner, change(draft)))).catch(() => {});
}
