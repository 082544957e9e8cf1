/*
 * Gathers a student's records and boils them down to one flat object of figures. The reads run
 * side by side: `read` decides what a failure does, and `ofBatch` skips those that need a batch
 * when there is none. Either way a missing result is null, and the defaults at the end turn it
 * into zero, null or an empty list.
 */
import { ask, backend } from '#/shell/data/backend';
import type { UserProfile } from '#/shell/session/session';
import { attendanceFigures, homeworkAverage } from './figures';
import { getLeaderboard, getStreak, listMarkedDays, listMarks } from './records';

export type Learner = Pick<
  UserProfile,
  'id' | 'batch_id' | 'full_name' | 'email' | 'enrollment_no'
>;
export type StudentContext = Awaited<ReturnType<typeof buildUserContext>>;

/**
 * A student's figures, for the game and the assistant. A read that fails fails the whole, unless
 * `onMissing` is given: that hears its name, and its figures are then zeros.
 */
export async function buildUserContext(profile: Learner, onMissing?: (name: string) => void) {
  const { id, batch_id } = profile;
  // Takes a promise that is already running. Rethrowing makes `Promise.all` reject; returning null
  // lets the other reads count.
  const read = <T>(name: string, reading: Promise<T>) =>
    reading.catch((error) => {
      if (!onMissing) throw error;
      onMissing(name);
      return null;
    });
  // Takes a function, so that nothing is asked without a batch. `onMissing` doesn't hear of that,
  // as it is no failure.
  const ofBatch = <T>(name: string, load: (batch: string) => Promise<T>) =>
    batch_id ? read(name, load(batch_id)) : null;

  // The names match the reads by position: add or move both together.
  const [days, marks, streak, answers, lectures, batch, ranking, posts, replies] =
    await Promise.all([
      read('attendance', listMarkedDays(id)),
      read('homework', listMarks(id)),
      read('streak', getStreak(id)),
      read(
        'quizzes',
        ask(backend.from('activity_responses').select('is_correct').eq('user_id', id)),
      ),
      ofBatch('lectures', (batch) =>
        ask(backend.from('lectures').select('id').eq('batch_id', batch)),
      ),
      ofBatch('batch', (batch) =>
        ask(backend.from('batches').select('name').eq('id', batch).maybeSingle()),
      ),
      ofBatch('leaderboard', getLeaderboard),
      read('posts', ask(backend.from('posts').select('id').eq('author_id', id))),
      read('replies', ask(backend.from('post_replies').select('id').eq('author_id', id))),
    ]);
  // Answers with a null `is_correct` count nowhere: true, false and null give 1 correct of 2.
  const graded = answers?.filter(({ is_correct }) => is_correct !== null) ?? [];
  // -1 stands both for no ranking and for a student who isn't in it; the points are then 0 and the
  // rank null. Index 2 is rank 3, which relies on the leaderboard's order.
  const place = ranking?.findIndex(({ user_id }) => user_id === id) ?? -1;

  return {
    name: profile.full_name || profile.email || 'Student',
    enrollment: profile.enrollment_no,
    batch: batch?.name ?? null,
    ...attendanceFigures(days ?? []),
    homework_pct: homeworkAverage(marks ?? []),
    homework_count: marks?.length ?? 0,
    streak_current: streak?.current ?? 0,
    streak_best: streak?.best ?? 0,
    leaderboard_points: ranking?.[place]?.points ?? 0,
    leaderboard_rank: place < 0 ? null : place + 1,
    batch_size: ranking?.length ?? 0,
    lectures_count: lectures?.length ?? 0,
    quiz_correct: graded.filter(({ is_correct }) => is_correct).length,
    quiz_total: graded.length,
    posts_count: posts?.length ?? 0,
    replies_count: replies?.length ?? 0,
  };
}
