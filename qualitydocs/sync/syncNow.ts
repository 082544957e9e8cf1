import { flushPhotos } from './photoQueue';
import { sendProjectCalls } from './projectCalls';
import { pullProjects } from './pull';
import { pushDirty } from './push';
import { pendingCount, signedInUser } from './queues';

export type QualitySyncResult = {
  /** False when nobody is signed in: nothing was tried. */
  enabled: boolean;
  /** False when the backend did not answer. */
  reached: boolean;
  pushed: number;
  pulled: number;
  deleted: number;
  /** What is still in the two queues. */
  pending: number;
};

async function sync(): Promise<QualitySyncResult> {
  const userId = await signedInUser();
  if (!userId)
    return { enabled: false, reached: false, pushed: 0, pulled: 0, deleted: 0, pending: 0 };
  await sendProjectCalls();
  await flushPhotos();
  const { pushed, deleted } = await pushDirty(userId);
  const pulled = await pullProjects(userId);
  return {
    enabled: true,
    reached: pulled !== null,
    pushed,
    pulled: pulled ?? 0,
    deleted,
    pending: await pendingCount(),
  };
}

let running: Promise<QualitySyncResult> | undefined;

/** Calls, photos, deletions and changes go up, newer copies come down. Who asks meanwhile shares the answer. */
export function syncNow(): Promise<QualitySyncResult> {
  running ??= sync().finally(() => {
    running = undefined;
  });
  return running;
}
