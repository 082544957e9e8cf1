/*
 * Writes changes to a person's profile, passes the stored row on to the session, and reads a
 * profile's `answers` as a plain object.
 */
import { ask, backend, refuseIfUnchanged } from '#/shell/data/backend';
import { showProfile, type UserProfile } from '#/shell/session/session';
import type { Database, Json } from '#/supabase/types';

type Changes = Database['public']['Tables']['profiles']['Update'];

export async function updateProfile(
  id: string,
  changes: Pick<Changes, 'full_name' | 'mobile' | 'role' | 'answers'>,
): Promise<void> {
  // Without `select()` the update would return no rows to show.
  const rows = await ask(backend.from('profiles').update(changes).eq('id', id).select());
  refuseIfUnchanged(rows);
  for (const row of rows) await showProfile(row);
}

/** What a profile knows beyond its columns, such as where the person lives. */
export function answersOf(profile: UserProfile | null): Record<string, Json | undefined> {
  const answers = profile?.answers;
  // `typeof` says 'object' for null and arrays too, so both are ruled out separately.
  return typeof answers === 'object' && answers !== null && !Array.isArray(answers) ? answers : {};
}
