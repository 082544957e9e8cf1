// The backend owns XP, coins and badges. The day's quests are decided here, from its rows.
import * as v from '@badrap/valita';
import { todayStr } from '#/i18n/days';
import { now } from '#/platform/clock';
import { ask, backend } from '#/shell/data/backend';
import { call } from '#/shell/data/call';
import { queries, query, useData } from '#/shell/data/queries';
import { getStreak } from './records';
import { buildUserContext, type Learner } from './studentContext';

/**
 * `as const` keeps the keys as literal types, so `QuestSignals` demands a signal for each quest
 * listed here.
 */
export const QUESTS = [
  { key: 'streak', emoji: '🔥', reward: 'streak' },
  { key: 'quiz', emoji: '🎬', reward: '+15 XP' },
  { key: 'social', emoji: '💬', reward: '+5 XP' },
] as const;
export type QuestSignals = Record<(typeof QUESTS)[number]['key'], boolean>;

const GameTotals = v.object({ xp: v.number(), coins: v.number(), newly: v.array(v.string()) });

/** The badges are read afterwards, so that one just awarded is among them. */
async function recomputeGame(user: string) {
  const totals = await call('recompute_game', {}, GameTotals);
  const badges = await ask(backend.from('earned_badges').select('badge_key').eq('user_id', user));
  return { ...totals, earned: badges.map(({ badge_key }) => badge_key) };
}

async function getQuestSignals(user: string): Promise<QuestSignals> {
  // `setHours` returns milliseconds, hence the outer `Date`. The day begins at the device's own
  // midnight, written in UTC: five hours ahead of UTC, that is 19:00 of the day before.
  const midnight = new Date(new Date(now()).setHours(0, 0, 0, 0)).toISOString();
  const anyToday = async (
    table: 'activity_responses' | 'posts' | 'post_replies',
    owner: string,
  ) => {
    const own = backend.from(table).select('id').filter(owner, 'eq', user);
    // One row is proof enough, so no more are read.
    return (await ask(own.gte('created_at', midnight).limit(1))).length > 0;
  };
  const [streak, quiz, posted, replied] = await Promise.all([
    getStreak(user),
    anyToday('activity_responses', 'user_id'),
    anyToday('posts', 'author_id'),
    anyToday('post_replies', 'author_id'),
  ]);
  // Without a streak row `last_date` is null, which leaves that quest open. A post or a reply
  // alone fulfils the social one.
  return { streak: streak.last_date === todayStr(), quiz, social: posted || replied };
}

const totalsOf = query('game', recomputeGame);
const signalsOf = query('quests', getQuestSignals);
/**
 * Passes no `onMissing`, so one failed read fails the whole context instead of showing zeros.
 */
const contextOf = query('student context', (learner: Learner) => buildUserContext(learner));

export function useGame({ id, batch_id, full_name, email, enrollment_no }: Learner) {
  // Picks out the fields of `Learner`, so that whatever else a fuller profile carries stays out of
  // the query.
  return useData({
    totals: totalsOf(id),
    signals: signalsOf(id),
    ctx: contextOf({ id, batch_id, full_name, email, enrollment_no }),
  });
}

/** The loaded game outlives its screen: without this the next visit would celebrate again. */
export function markCelebrated(user: string): void {
  // Puts a copy in place of the loaded totals and leaves XP, coins and earned badges as they were.
  // If nothing is loaded, there is nothing to clear.
  queries.setQueryData<Awaited<ReturnType<typeof recomputeGame>>>(
    totalsOf(user).queryKey,
    (totals) => totals && { ...totals, newly: [] },
  );
}
