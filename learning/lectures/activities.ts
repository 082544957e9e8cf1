/*
 * Reads and writes the activities of a lecture and the answers to them. Administrators query the
 * tables directly, while students go through server procedures whose replies are checked against
 * the shapes declared here. Drafts are turned into rows by `toActivity` just before they are
 * saved.
 */
import * as v from '@badrap/valita';
import { ask, backend } from '#/shell/data/backend';
import { call } from '#/shell/data/call';
import { query } from '#/shell/data/queries';
import { type ActivityDraft, toActivity } from './activityDraft';

/** For administrators: a lecture's activities in the order of the video, and how they were answered. */
async function listActivities(lecture: string) {
  // Neither query needs the other's result, so they run together and are joined below by activity
  // id.
  const [activities, responses] = await Promise.all([
    ask(
      backend
        .from('lecture_activities')
        .select()
        .eq('lecture_id', lecture)
        .order('at_seconds')
        .order('created_at'),
    ),
    ask(
      backend
        .from('activity_responses')
        .select('activity_id, is_correct')
        .eq('lecture_id', lecture),
    ),
  ]);
  return activities.map((activity) => {
    const own = responses.filter(({ activity_id }) => activity_id === activity.id);
    // An activity nobody answered gets 0 and 0. A response whose `is_correct` is null or false
    // adds to `count` but not to `correct`.
    return { ...activity, count: own.length, correct: own.filter((one) => one.is_correct).length };
  });
}
export const activityFiguresOf = query('activity figures', listActivities);
export type AnsweredActivity = Awaited<ReturnType<typeof listActivities>>[number];

/**
 * The caller supplies the id. A row already stored under it is left as it is, so a repeated save
 * neither doubles nor overwrites the activity.
 */
export const addActivity = (
  id: string,
  lecture_id: string,
  at_seconds: number,
  draft: ActivityDraft,
) =>
  ask(
    backend
      .from('lecture_activities')
      .upsert({ id, lecture_id, at_seconds, ...toActivity(draft) }, { ignoreDuplicates: true }),
  );

export const deleteActivity = (id: string) =>
  ask(backend.from('lecture_activities').delete().eq('id', id));

/**
 * `type` is any string, not an `ActivityKind`, so a kind unknown to this code still parses.
 */
const LectureActivity = v.object({
  id: v.string(),
  at_seconds: v.number(),
  type: v.string(),
  question: v.string(),
  options: v.array(v.string()),
});
export type LectureActivity = v.Infer<typeof LectureActivity>;

/** For students: the activities without their right answers. */
export const activitiesOf = query('lecture activities', (p_lecture: string) =>
  call('get_lecture_activities', { p_lecture }, v.array(LectureActivity)),
);

/** A poll has no verdict, and a repeated answer earns no XP. */
const Verdict = v.object({
  correct_index: v.number().nullable(),
  is_correct: v.boolean().nullable(),
  xp: v.number(),
});
export type Verdict = v.Infer<typeof Verdict>;

export async function submitAnswer(p_activity: string, p_selected: number): Promise<Verdict> {
  const verdict = await call('submit_activity_response', { p_activity, p_selected }, Verdict);
  // Starts only once the answer is accepted, and is not awaited: a slow or failed recount neither
  // delays the verdict nor turns it into an error.
  call('recompute_game').catch(() => {}); // the progress screen asks again
  return verdict;
}
