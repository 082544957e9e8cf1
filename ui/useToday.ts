import { useEffect, useState, useSyncExternalStore } from 'react';
import { AppState } from 'react-native';
import { dateOf, shiftYMD, todayStr } from '#/i18n/days';
import { now } from '#/platform/clock';
import type { Bound } from './useForm';

type Unit = 'day' | 'month';

/** At midnight, and when the app returns to the front: a phone that sleeps runs no timer. */
function followDays(changed: () => void) {
  let midnight: ReturnType<typeof setTimeout>;
  function wait() {
    clearTimeout(midnight);
    midnight = setTimeout(look, Number(dateOf(shiftYMD(todayStr(), 1))) - now());
  }
  function look() {
    wait();
    changed();
  }
  wait();
  const returns = AppState.addEventListener('change', look);
  return () => {
    clearTimeout(midnight);
    returns.remove();
  };
}

/** Today or this month, for whatever is drawn: a screen that stays open overnight moves on with it. */
export const useToday = (unit: Unit = 'day'): string =>
  useSyncExternalStore(followDays, todayStr).slice(0, unit === 'day' ? 10 : 7);

export type Day = Bound<string> & {
  /**
   * Saves for the day that is shown. Until it succeeds or the user leaves the app that day stays, so a
   * save tried again after midnight is the same.
   */
  keep: <R>(save: () => Promise<R>) => Promise<R>;
};

/** A day or month that the user may choose: `<DayStepper {...day} />`. Left on today, or cleared, it stays today. */
export function useDay(unit?: Unit): Day {
  const today = useToday(unit);
  const [chosen, choose] = useState('');
  const [kept, setKept] = useState('');
  const value = chosen || kept || today;
  // Whoever comes back to the app is no longer trying again.
  useEffect(() => {
    const returns = AppState.addEventListener('change', () => setKept(''));
    return () => returns.remove();
  }, []);
  return {
    value,
    onChange: (next) => {
      choose(next === today ? '' : next);
      setKept('');
    },
    keep: async (save) => {
      setKept(value);
      const result = await save();
      setKept('');
      return result;
    },
  };
}
