import * as v from '@badrap/valita';
import { storedSession } from '#/shell/session/session';
import { phoneValue } from '#/shell/storage/phone';

// What waits for the next sync. Reads never fail; a change throws when the phone's store does.

function idQueue(key: string) {
  const ids = phoneValue<string[]>(key, v.array(v.string()), []);
  return {
    get: ids.get,
    add: (id: string) => ids.update((all) => [...new Set([...all, id])]),
    remove: (id: string) => ids.update((all) => all.filter((other) => other !== id)),
  };
}

export const {
  get: getSyncQueue,
  add: markDirty,
  remove: clearDirty,
} = idQueue('quality2.syncQueue');

export const {
  get: getDelQueue,
  add: markDeleted,
  remove: clearDeleted,
} = idQueue('quality2.delQueue');

export const isDirty = async (id: string) => (await getSyncQueue()).includes(id);
export const isDeleted = async (id: string) => (await getDelQueue()).includes(id);

export const pendingCount = async (): Promise<number> =>
  (await getSyncQueue()).length + (await getDelQueue()).length;

/** Known without a network. */
export const signedInUser = async () => (await storedSession())?.user.id;

const owner = v.object({ user: v.string().optional(), linked: v.boolean().optional() });

/**
 * All users of a phone see the same documents, but each syncs only their own. This says whose a
 * stand-alone document is, and who deleted a linked one: the next user may have more rights.
 */
export const owners = phoneValue<Record<string, v.Infer<typeof owner>>>(
  'quality2.owners',
  v.record(owner),
  {},
);

/** Whether the document is this user's. One that is nobody's becomes theirs. */
export async function claim(id: string, user: string): Promise<boolean> {
  const known = (await owners.get())[id]?.user;
  if (known) return known === user;
  const all = await owners.update((all) => ({
    ...all,
    [id]: { ...all[id], user: all[id]?.user ?? user },
  }));
  return all[id]?.user === user;
}
