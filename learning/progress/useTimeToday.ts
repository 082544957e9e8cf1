import { useEffect, useState } from 'react';
import { queries } from '#/shell/data/queries';
import { getTodaySeconds, isMarkedToday } from '#/shell/streak';
import { useInView } from '#/ui/useInView';
import { streakOf } from './records';

const TICK = 3_000;

/** Follows the phone's count of today while the screen is in view. A marked day has moved the streak. */
export function useTimeToday(user: string) {
  const inView = useInView();
  const [today, setToday] = useState({ seconds: 0, marked: false });

  useEffect(() => {
    if (!inView) return;
    let following = true;
    async function tick() {
      const [seconds, marked] = await Promise.all([getTodaySeconds(), isMarkedToday(user)]);
      if (!following) return;
      setToday({ seconds, marked });
      const { queryKey } = streakOf(user);
      // A first load that failed keeps its message, and a slow read is left to finish.
      if (marked && queries.getQueryData(queryKey))
        void queries.refetchQueries({ queryKey }, { cancelRefetch: false });
    }
    void tick();
    const timer = setInterval(tick, TICK);
    return () => {
      following = false;
      clearInterval(timer);
    };
  }, [inView, user]);

  return today;
}
