/*
 * Reads, adds and deletes the lectures of a batch, and writes positions in a video as text.
 */
import { ask, backend } from '#/shell/data/backend';
import { query } from '#/shell/data/queries';
import type { Database } from '#/supabase/types';

export type BatchLecture = Database['public']['Tables']['lectures']['Row'];

/**
 * Newest first. The id settles what is left equal, so the order is the same on each load.
 */
export const lecturesOf = query('lectures', (batch: string) =>
  ask(
    backend
      .from('lectures')
      .select()
      .eq('batch_id', batch)
      .order('lecture_date', { ascending: false })
      .order('created_at', { ascending: false })
      .order('id'),
  ),
);

/** Null when it is deleted, or another batch's. */
export const lectureOf = query('lecture', (id: string) =>
  ask(backend.from('lectures').select().eq('id', id).maybeSingle()),
);

/** Answers the new lecture's id. */
export async function addLecture(lecture: Omit<BatchLecture, 'created_at'>) {
  // An id already stored is skipped without an error, so a repeated call gives the same id back.
  await ask(backend.from('lectures').upsert(lecture, { ignoreDuplicates: true }));
  return lecture.id;
}

export const deleteLecture = (id: string) => ask(backend.from('lectures').delete().eq('id', id));

/** A position in a video: 65.6 is "1:05". */
export function videoTime(seconds: number): string {
  // NaN, infinite and negative positions become 0. Hours are not split off: 3661 gives "61:01".
  const whole = Number.isFinite(seconds) ? Math.max(0, Math.floor(seconds)) : 0;
  return `${Math.floor(whole / 60)}:${String(whole % 60).padStart(2, '0')}`;
}
