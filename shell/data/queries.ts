import { focusManager, QueryClient, useQueries } from '@tanstack/react-query';
import { AppState } from 'react-native';
import { store } from '#/platform/store';
import { readStored } from '#/shell/storage/readStored';
import { useInView } from '#/ui/useInView';

// Whoever comes back to the app sees fresh data, on the phone too.
focusManager.setEventListener((focus) => {
  const subscription = AppState.addEventListener('change', (state) => focus(state === 'active'));
  return () => subscription.remove();
});

/** What the app has loaded from the backend. Emptied when the user signs out. */
export const queries = new QueryClient({
  defaultOptions: {
    // A phone doesn't know whether it has a network: a call is tried, and its failure is shown.
    queries: { networkMode: 'always', refetchOnReconnect: true, retry: false },
  },
});

/** Something that a screen can show: what `useData` takes. */
export type Query<T> = {
  queryKey: readonly unknown[];
  queryFn: () => Promise<T>;
  staleTime?: number | 'static';
  gcTime?: number;
};

type Options = {
  /**
   * Holds the last answer on the phone until sign-out, and shows it while the backend is asked. The
   * copy is trusted like the answer: give the query a new name when its form changes.
   */
  keep?: boolean;
  /** For a form that is filled from it: read at each opening, and never again while it is open. */
  once?: boolean;
  /** For so many milliseconds one more component that asks gets the last answer. */
  fresh?: number;
};

/** Declares a query beside its data function: `const receiptsOf = query('receipts', listReceipts)`. */
export function query<A extends unknown[], T>(
  name: string,
  load: (...args: A) => Promise<T>,
  { keep, once, fresh = 0 }: Options = {},
) {
  const of = (...args: A): Query<T> => {
    const queryKey = [DECLARED, name, ...args];
    const copyKey = `${name}.cache.v1:${args.join(':')}`;
    return {
      queryKey,
      queryFn: () => (keep ? withCopy(queryKey, copyKey, load(...args)) : load(...args)),
      ...(once ? { staleTime: 'static', gcTime: 0 } : { staleTime: fresh }),
    };
  };
  /** The answers that are at hand, whatever they were asked with. */
  const loaded = (): T[] =>
    queries
      .getQueriesData<T>({ queryKey: [DECLARED, name] })
      .flatMap(([, one]) => (one ? [one] : []));
  return Object.assign(of, { loaded });
}

const DECLARED = 'data';

async function withCopy<T>(queryKey: unknown[], key: string, loading: Promise<T>): Promise<T> {
  const showCopy = async () => {
    const copy = queries.getQueryData(queryKey) ?? (await readStored(key));
    if (queries.getQueryState(queryKey))
      queries.setQueryData(queryKey, (had) => (had ? undefined : copy));
  };
  const shown = showCopy();
  const answer = await loading.finally(() => shown);
  // Not after a sign-out, which has emptied the queries.
  if (queries.getQueryState(queryKey)) store.set(key, JSON.stringify(answer)).catch(() => {});
  return answer;
}

/** Loads again what is in view, and all else when it comes into view: every query, or those of a name. */
export async function reload(name?: string): Promise<void> {
  const queryKey = name ? [DECLARED, name] : [DECLARED];
  const tooEarly = queries.isFetching({
    queryKey,
    predicate: ({ state }) => state.data === undefined,
  });
  await queries.invalidateQueries({ queryKey });
  // A first load that was under way is waited for, but may not know yet what has changed.
  if (tooEarly) await queries.invalidateQueries({ queryKey });
}

type Wanted = Record<string, Query<unknown> | false | undefined>;
type Answer<Q> = Q extends Query<infer T> ? T : undefined;
type Answers<W extends Wanted> = { [K in keyof W]: Answer<W[K]> };

/** What `useData` gives, and `Screen`, `ListScreen` and `Loaded` take. */
export type Data<T> = { data: T | undefined; error: unknown; refetch: () => Promise<unknown> };

/**
 * Loads a screen's queries side by side; `data` is there when all are. `allowed && query(id)` leaves
 * one out. An answer shows only under the arguments it was asked for, so a slow one for another day
 * or search never does. A covered screen keeps its data, and catches up when it is back in view.
 */
export function useData<W extends Wanted>(wanted: W): Data<Answers<W>>;
export function useData(wanted: Wanted): Data<Record<string, unknown>> {
  const inView = useInView();
  const asked = Object.entries(wanted).flatMap(([name, one]) => (one ? [{ name, one }] : []));
  const results = useQueries({
    queries: asked.map(({ one }) => ({
      ...one,
      enabled: inView,
      notifyOnChangeProps: inView ? SHOWN : [],
    })),
  });
  const whole = results.every(({ data }) => data !== undefined);
  return {
    data: whole
      ? Object.fromEntries(asked.map(({ name }, i) => [name, results[i]?.data]))
      : undefined,
    error: results.find(({ error }) => error)?.error ?? null,
    refetch: () => Promise.all(results.map(({ refetch }) => refetch())),
  };
}

const SHOWN: ('data' | 'error')[] = ['data', 'error'];
