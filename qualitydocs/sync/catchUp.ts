import { AppState } from 'react-native';
import { flushPhotosOf } from './photoQueue';
import { sendProjectCalls } from './projectCalls';
import { schedulePushSoon } from './push';
import { isDirty, signedInUser } from './queues';
import { listProjectsV2 } from './store';

// A project's documents go up by themselves: their users may never open a screen that syncs.

/** Sends what of a linked document still waits on this phone: its changes and its photos. */
export async function catchUp(id: string): Promise<void> {
  if (await isDirty(id)) schedulePushSoon(id);
  if (await signedInUser()) await flushPhotosOf(id);
}

async function catchUpAll(): Promise<void> {
  await sendProjectCalls();
  for (const { id, linkedProjectId } of await listProjectsV2()) {
    if (linkedProjectId) await catchUp(id);
  }
}

/** Now and at every return to the foreground, until the answer is called. */
export function keepCatchingUp(): () => void {
  void catchUpAll();
  const listener = AppState.addEventListener('change', (state) => {
    if (state === 'active') void catchUpAll();
  });
  return () => listener.remove();
}
