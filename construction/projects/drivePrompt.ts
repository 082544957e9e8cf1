/*
 * Decides whether site staff are asked to connect Drive, and remembers for each project the day
 * they put it off.
 */
import { now } from '#/platform/clock';
import { store } from '#/platform/store';
import { query } from '#/shell/data/queries';
import { driveConnected, isDriveConfigured } from '#/shell/drive/connection';
import { isSiteTeam, type ProjectRole } from '#/shell/session/projects';

const snoozeKey = (projectId: string) => `drive.gate.snooze.${projectId}`;

/**
 * Local date without padding, such as 2025-3-7. It is only compared for equality, never sorted.
 */
function today(): string {
  const date = new Date(now());
  return `${date.getFullYear()}-${date.getMonth() + 1}-${date.getDate()}`;
}

export async function isDrivePromptDue(projectId: string, role: ProjectRole): Promise<boolean> {
  if (!isDriveConfigured || !isSiteTeam(role) || (await driveConnected())) return false;
  // A snooze lapses by itself: yesterday's date no longer equals today's.
  return (await store.get(snoozeKey(projectId))) !== today();
}
export const drivePromptDue = query('drivePrompt', isDrivePromptDue, { once: true });

/** For this project, until tomorrow. */
export const snoozeDrivePrompt = (projectId: string): Promise<void> =>
  store.set(snoozeKey(projectId), today()).catch(() => {});
