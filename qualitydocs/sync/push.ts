import { inTurn } from '#/platform/inTurn';
import type { ProjectV2 } from '#/qualitydocs/model/document';
import { mergeQualityDocs } from '#/qualitydocs/model/merge';
import { deleteQualityProjectCloud, readCloudRow, saveQualityProjectCloud } from './cloud';
import {
  claim,
  clearDeleted,
  clearDirty,
  getDelQueue,
  getSyncQueue,
  isDeleted,
  signedInUser,
} from './queues';
import { getSaveSeq, readProjectV2, saveProjectFromCloud, withDocLock } from './store';
import { holdsCloudCopy } from './takeIn';

const ATTEMPTS = 3;
const PUSH_DELAY = 2000;

/** This phone's writes to one row never overtake each other. */
const withRow = <T>(id: string, task: () => Promise<T>) => inTurn(`quality row:${id}`, task);

/** Other phones see a change by the row's time, so it moves on whatever this phone's clock says. */
const laterThan = (rowTime: string, doc: ProjectV2): ProjectV2 =>
  doc.updatedAt > rowTime
    ? doc
    : { ...doc, updatedAt: new Date(Date.parse(rowTime) + 1).toISOString() };

async function attemptPush(id: string, userId: string) {
  const first = await readProjectV2(id);
  if (first && !first.linkedProjectId && !(await claim(id, userId))) return 'skipped';
  const row = first?.linkedProjectId ? await readCloudRow(id) : null;

  // Every save counted here is ahead of us at the lock, and so in what goes up.
  const saves = getSaveSeq(id);
  const doc = await withDocLock(id, async () => {
    const mine = first && (await readProjectV2(id));
    if (!mine || !row) return mine;
    const merged = laterThan(row.updatedAt, mergeQualityDocs(mine, row.doc));
    await saveProjectFromCloud(merged);
    return merged;
  });

  if (doc && !(await saveQualityProjectCloud(doc, userId, row?.updatedAt))) return 'overtaken';
  if (doc) holdsCloudCopy(doc);
  await withDocLock(id, async () => {
    if (getSaveSeq(id) === saves && (doc || !(await readProjectV2(id)))) await clearDirty(id);
  });
  return doc ? 'pushed' : 'skipped';
}

/**
 * Uploads one document, a linked one merged with the cloud's copy. False when it is gone or another
 * user's. A failure is thrown and leaves it queued.
 */
export const pushOne = (id: string, userId: string): Promise<boolean> =>
  withRow(id, async () => {
    for (let attempt = 0; attempt < ATTEMPTS; attempt++) {
      const outcome = await attemptPush(id, userId);
      if (outcome !== 'overtaken') return outcome === 'pushed';
    }
    throw new Error('Other members keep changing this document');
  });

const pushDeletion = (id: string, userId: string) =>
  withRow(id, async () => {
    if (!(await isDeleted(id)) || !(await claim(id, userId))) return false;
    await deleteQualityProjectCloud(id);
    await clearDeleted(id);
    return true;
  });

/** Deletions first, then changes. What fails stays in its queue. */
export async function pushDirty(userId: string) {
  const each = async (ids: string[], push: typeof pushOne) => {
    let done = 0;
    for (const id of ids) if (await push(id, userId).catch(() => false)) done++;
    return done;
  };
  const deleted = await each(await getDelQueue(), pushDeletion);
  return { deleted, pushed: await each(await getSyncQueue(), pushOne) };
}

const timers = new Map<string, ReturnType<typeof setTimeout>>();

/** A burst of calls leads to one push, `delay` after the last. */
export function schedulePushSoon(id: string, delay = PUSH_DELAY): void {
  clearTimeout(timers.get(id));
  const push = async () => {
    timers.delete(id);
    const userId = await signedInUser();
    if (userId) await pushOne(id, userId).catch(() => {});
  };
  timers.set(id, setTimeout(push, delay));
}

/** For the store's saved-listener. A stand-alone document waits for the next sync. */
export function pushLinkedSoon(doc: ProjectV2): void {
  if (doc.linkedProjectId) schedulePushSoon(doc.id);
}
