// Ten minutes with the app in the foreground earn a day of the streak. The count belongs to the phone,
// the day's mark to the user; the run of days is the backend's.
import { useEffect } from 'react';
import { AppState } from 'react-native';
import { todayStr } from '#/i18n/days';
import { now } from '#/platform/clock';
import { inTurn } from '#/platform/inTurn';
import { store } from '#/platform/store';
import { ask, backend } from '#/shell/data/backend';

export const STREAK_GOAL_SECONDS = 600;
const TICK = 20_000;
/** A longer time between two credits means that the phone slept. */
const LONGEST_GAP = 120;

const secondsKey = (day: string) => `streak:secs:${day}`;
const markKey = (day: string, userId: string) => `streak:marked:${day}:${userId}`;

const secondsOn = async (day: string) =>
  Number.parseInt((await store.get(secondsKey(day))) ?? '', 10) || 0;

export const getTodaySeconds = (): Promise<number> => secondsOn(todayStr()).catch(() => 0);

export const isMarkedToday = async (userId: string): Promise<boolean> =>
  (await store.get(markKey(todayStr(), userId)).catch(() => null)) === '1';

async function addSeconds(seconds: number, day: string, userId: string): Promise<void> {
  const sum = (await secondsOn(day)) + seconds;
  await store.set(secondsKey(day), String(sum));
  if (sum < STREAK_GOAL_SECONDS || (await store.get(markKey(day, userId))) === '1') return;
  await ask(backend.rpc('touch_streak'));
  await store.set(markKey(day, userId), '1');
}

/** Counts while a user is given. */
export function useStreakTracker(userId: string | null): void {
  useEffect(() => (userId ? track(userId) : undefined), [userId]);
}

function track(userId: string): () => void {
  let credited = now();
  let active = AppState.currentState === 'active';

  function credit() {
    const seconds = Math.round((now() - credited) / 1000);
    credited = now();
    if (!active || seconds <= 0 || seconds > LONGEST_GAP) return;
    const day = todayStr();
    // After a failure the next credit goes on as usual.
    inTurn('streak', () => addSeconds(seconds, day, userId)).catch(() => {});
  }

  const timer = setInterval(credit, TICK);
  const changes = AppState.addEventListener('change', (state) => {
    if (state === 'active') credited = now();
    else credit();
    active = state === 'active';
  });
  return () => {
    clearInterval(timer);
    changes.remove();
  };
}
