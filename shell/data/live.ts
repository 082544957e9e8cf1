import { skipToken, useQuery } from '@tanstack/react-query';
import { useEffect, useEffectEvent } from 'react';
import { inTurn } from '#/platform/inTurn';
import { store } from '#/platform/store';
import { readStored } from '#/shell/storage/readStored';
import { useInView } from '#/ui/useInView';
import { backend, renewSession } from './backend';
import { queries, reload } from './queries';

type Row = Record<string, unknown>;
type Change = { table: string; event: 'INSERT' | 'UPDATE' | '*'; filter?: string };

type Source<T> = {
  /** With the user's id behind it, the name of the realtime channel. */
  name: string;
  /** Whose data it is; null while nobody is signed in. */
  userId: string | null;
  load: (userId: string) => Promise<T>;
  /** The copy on this phone: its key, and whether what lies there is this user's. */
  copy?: { key: `${string}.cache.v1${string}`; fits: (value: unknown) => value is T };
  /** Which changed rows the backend sends to this user's phone. */
  changes: Change[];
  /** The data with a changed row taken in. Left out: any change loads everything again. */
  take?: (data: T, row: Row) => T;
  /** Hears of every changed row, also while the data is being loaded. */
  onChange?: (row: Row) => void;
};

/**
 * Data of the signed-in user that is always there and always current: the copy on the phone at once,
 * then the backend's answer, then every change, and all of it again when the user comes back to the
 * app. Everything is kept under the user's id, so a late answer never reaches the next user.
 */
export function useLive<T>({ name, userId, load, copy, changes, take, onChange }: Source<T>) {
  const queryKey = [name, userId];
  const { data, error, isError, isFetching, refetch } = useQuery({
    queryKey,
    queryFn: userId === null ? skipToken : () => load(userId),
    retry: 3,
    retryDelay: (failures) => 600 * (failures + 1),
    refetchOnWindowFocus: 'always',
  });

  const refresh = async () => {
    if (userId !== null) await refetch();
  };

  const takeCopy = useEffectEvent(async () => {
    if (!copy) return;
    const value = await readStored(copy.key);
    if (value === undefined) return;
    if (!copy.fits(value)) await store.remove(copy.key).catch(() => {});
    else if (queries.getQueryData(queryKey) === undefined) queries.setQueryData<T>(queryKey, value);
  });
  useEffect(() => {
    if (userId !== null) void takeCopy();
  }, [userId]);

  const copyKey = copy?.key;
  useEffect(() => {
    if (userId === null || copyKey === undefined || data === undefined) return;
    store.set(copyKey, JSON.stringify(data)).catch(() => {});
  }, [userId, copyKey, data]);

  const changesNow = useEffectEvent(() => changes);
  const catchUp = useEffectEvent(async () => {
    // An answer that is on its way may be older than the change. With data there, a refresh drops it.
    if (data === undefined) await queries.cancelQueries({ queryKey });
    await refresh();
  });
  const changed = useEffectEvent((row: Row) => {
    onChange?.(row);
    if (take && data !== undefined && !isFetching) {
      queries.setQueryData<T>(queryKey, take(data, row));
    } else void catchUp();
  });
  useEffect(() => {
    if (userId === null) return;
    return listen(`${name}:${userId}`, changesNow(), changed, catchUp);
  }, [name, userId]);

  return { data, error, settled: data !== undefined || isError, refresh };
}

/**
 * Follows changed rows while the screen is in view. Each change, and each new connection, loads the
 * screen again or calls `onChange`; a burst that is less than `settle` ms apart does so once.
 */
export function useChanges(
  channel: string | null,
  changes: Change[],
  { settle = 0, onChange = reload }: { settle?: number; onChange?: () => unknown } = {},
): void {
  const name = useInView() ? channel : null;
  const changesNow = useEffectEvent(() => changes);
  const changed = useEffectEvent(() => onChange());
  useEffect(() => {
    if (name === null) return;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const soon = () => {
      clearTimeout(timer);
      timer = setTimeout(changed, settle);
    };
    const stop = listen(name, changesNow(), soon, soon);
    return () => {
      clearTimeout(timer);
      stop();
    };
  }, [name, settle]);
}

const REOPEN_AFTER = 1_000;

/**
 * Keeps a realtime channel open until the answer is called. `onOpen` is called whenever it is connected:
 * what changed before is not sent again.
 */
export function listen(
  name: string,
  changes: Change[],
  onChange: (row: Row) => void,
  onOpen: () => void,
): () => void {
  let over = false;
  let close = () => {};
  // The client has one channel of a name: a new one waits until the last has been closed.
  void inTurn(`channel:${name}`, async () => {
    while (!over) {
      const token = await presentToken();
      if (over) return;
      const channel = backend.channel(name);
      for (const change of changes) {
        const filter = { schema: 'public', ...change };
        channel.on('postgres_changes', filter, (message) => onChange(message.new));
      }
      await new Promise<void>((closed) => {
        close = closed;
        channel.subscribe(async (status) => {
          if (status === 'CLOSED') setTimeout(closed, REOPEN_AFTER); // by the service
          if (status !== 'SUBSCRIBED') return;
          renewSession();
          // A token that is renewed while the channel opens never reaches it.
          if (token !== (await presentToken())) closed();
          else if (!over) onOpen();
        });
      });
      await backend.removeChannel(channel);
    }
  });
  return () => {
    over = true;
    close();
  };
}

/** What channels open with. When it has run out it is renewed first, unless there is no network. */
async function presentToken(): Promise<string | null> {
  await backend.realtime.setAuth();
  return backend.realtime.accessTokenValue;
}

/** Removes all copies of users' data from this phone, also those of an earlier run of the app. */
export async function removeCopies(): Promise<void> {
  const keys = await store.keys().catch(() => []);
  const copies = keys.filter((key) => key.includes('.cache.v1'));
  await Promise.all(copies.map((key) => store.remove(key).catch(() => {})));
}
