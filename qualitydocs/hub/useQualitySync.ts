import { useEffect, useState } from 'react';
import { Alert } from '#/platform/alert';
import { pendingCount } from '#/qualitydocs/sync/queues';
import { syncNow } from '#/qualitydocs/sync/syncNow';
import { useInView } from '#/ui/useInView';

/** Synchronises whenever the screen comes into view. The phone's own list never waits for it. */
export function useQualitySync() {
  // Nobody is told that they are offline before the first answer.
  const [state, setState] = useState({ enabled: true, reached: true, pending: 0, busy: true });
  const inView = useInView();

  const [sync] = useState(() => async () => {
    setState((known) => ({ ...known, busy: true }));
    const result = await syncNow().catch(() => null);
    const pending = await pendingCount();
    const { enabled = true, reached = false } = result ?? {};
    setState({ enabled, reached, pending, busy: false });
    return result;
  });
  useEffect(() => {
    if (inView) void sync();
  }, [inView, sync]);

  return {
    ...state,
    sync,
    /** Synchronises and tells what came of it. */
    async doSync() {
      const result = await sync();
      if (!result?.enabled) return;
      const waiting = result.pending ? `, ${result.pending} pending` : '';
      const offline = result.pending || !result.reached ? ' (offline?)' : '';
      Alert.alert('Sync', `Pushed ${result.pushed}, pulled ${result.pulled}${waiting}${offline}.`);
    },
    /** After a change that has joined a queue. */
    async recount() {
      const pending = await pendingCount();
      setState((known) => ({ ...known, pending }));
    },
  };
}
