/*
 * Asks the backend for the latest Android release and compares its version, number by number, with
 * the installed one.
 */
import { appVersion as installedVersion } from '#/platform/appVersion';
import { ask, backend, isSupabaseConfigured } from '#/shell/data/backend';

export type AppRelease = {
  version_name: string;
  apk_url: string;
  notes: string | null;
  mandatory: boolean;
  installedVersion: string;
};

/**
 * '2.0-beta' gives [2, 0], as `parseInt` stops at the dash. A part without a leading digit counts
 * as 0.
 */
const numbersOf = (version: string) =>
  version.split('.').map((part) => Number.parseInt(part, 10) || 0);

export function isNewer(version: string, than: string): boolean {
  const [ours, theirs] = [numbersOf(version), numbersOf(than)];
  for (let i = 0; i < Math.max(ours.length, theirs.length); i++) {
    // A missing part counts as 0, so '1.2' equals '1.2.0'. '1.3' against '1.2.9' is decided at the
    // second part.
    const difference = (ours[i] ?? 0) - (theirs[i] ?? 0);
    if (difference !== 0) return difference > 0;
  }
  return false;
}

/** The newest Android release, if it is newer than the installed app. Never fails. */
export async function checkForApkUpdate(): Promise<AppRelease | null> {
  if (!installedVersion || !isSupabaseConfigured) return null;
  // A failed request becomes an empty list, and `newest` is then undefined.
  const [newest] = await ask(
    backend
      .from('app_releases')
      .select('version_name, apk_url, notes, mandatory')
      .eq('platform', 'android')
      .order('created_at', { ascending: false })
      .limit(1),
  ).catch(() => []);
  const offered = newest?.apk_url && isNewer(newest.version_name, installedVersion);
  return offered ? { ...newest, installedVersion } : null;
}
