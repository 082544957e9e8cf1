/*
 * Reads a student's attendance, homework marks and streak, and a batch's leaderboard. Each read is
 * a plain function, which other loaders await directly, and is also wrapped by `query` for
 * screens. The row types are taken from the reads, so they follow the selected columns.
 */
import { ask, backend } from '#/shell/data/backend';
import { call } from '#/shell/data/call';
import { query } from '#/shell/data/queries';

/** A student's marked days in every batch, the newest first. */
export const listMarkedDays = (student: string) =>
  ask(
    backend
      .from('attendance')
      .select('batch_id, date, status')
      .eq('user_id', student)
      .order('date', { ascending: false }),
  );
export const markedDaysOf = query('marked days', listMarkedDays);

/** The newest homework first. */
export async function listMarks(student: string) {
  const marks = await ask(
    backend
      .from('homework_marks')
      .select('assignment_id, percent, remark, assignments(title, date)')
      .eq('user_id', student),
  );
  // A mark may lack its assignment; the fallback keeps `localeCompare` from being called on null.
  const dayOf = (mark: (typeof marks)[number]) => mark.assignments?.date ?? '';
  // Sorted here because the date belongs to the joined assignment, not to the mark.
  return marks.sort((a, b) => dayOf(b).localeCompare(dayOf(a)));
}
export const marksOf = query('homework marks', listMarks);
export type HomeworkMark = Awaited<ReturnType<typeof listMarks>>[number];

export async function getStreak(user: string) {
  const row = await ask(
    backend.from('streaks').select('current, best, last_date').eq('user_id', user).maybeSingle(),
  );
  return row ?? { current: 0, best: 0, last_date: null };
}
export const streakOf = query('streak', getStreak);

/** The best first. */
export const getLeaderboard = (batch: string) => call('get_leaderboard', { batch });
export const leaderboardOf = query('leaderboard', getLeaderboard);
export type LeaderboardRow = Awaited<ReturnType<typeof getLeaderboard>>[number];
