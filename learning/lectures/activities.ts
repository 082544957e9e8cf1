import { ask, backend } from '#/shell/data/backend';
import { query } from '#/shell/data/queries';
import { type ActivityDraft, toActivity } from './activityDraft';

/** For administrators: a lecture's activities in the order of the video, and how they were answered. */
async function listActivities(lecture: string) {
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
    return { ...activity, count: own.length, correct: own.filter((one) => one.is_correct).length };
  });
}
export const activityFiguresOf = query('activity figures', listActivities);
export type AnsweredActivity = Awaited<ReturnType<typeof listActivities>>[number];

export const addActivity = (lecture_id: string, at_seconds: number, draft: ActivityDraft) =>
  ask(backend.from('lecture_activities').insert({ lecture_id, at_seconds, ...toActivity(draft) }));

export const deleteActivity = (id: string) =>
  ask(backend.from('lecture_activities').delete().eq('id', id));
