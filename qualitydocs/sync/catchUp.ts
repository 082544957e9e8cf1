import { onlineManager } from '@tanstack/react-query';
import { AppState } from 'react-native';
import { isSupabaseConfigured } from '#/shell/data/backend';
import { listen } from '#/shell/data/live';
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

/**
 * Now, at every return to the foreground and whenever the network is back, on whatever screen, until
 * the answer is called.
 */
export function keepCatchingUp(): () => void {
  void catchUpAll();
  const listener = AppState.addEventListener('change', (state) => {
    if (state === 'active') void catchUpAll();
  });
  // A browser tells when it is online again; on a phone, a channel that follows no changes is connected anew.
  const stopOnline = onlineManager.subscribe((online) => online && void catchUpAll());
  const stopChannel = isSupabaseConfigured ? listen('catch up', [], () => {}, catchUpAll) : null;
  return () => {
    listener.remove();
    stopOnline();
    stopChannel?.();
  };
}
