/*
 * Runs the hooks and queries with which screens load, change and resend data, against functions
 * whose answers the tests hold back or let fail. Hooks and tests share one query client, so the
 * cache can be read and emptied directly. Where order matters, answers are released by hand, so
 * that an outdated one arrives at a known moment.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { act, render, renderHook, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import type { ReactNode } from 'react';
import { beforeEach, expect, test, vi } from 'vitest';
import { Alert } from '#/platform/alert';
import { AlertHost } from '#/ui/AlertHost';
import { backend } from './backend';
import { firePushMany } from './call';
import { queries, query, reload, useData } from './queries';
import { useAction } from './useAction';
import { useRetryId } from './useRetryId';

const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queries}>{children}</QueryClientProvider>
);
// The client outlives a single test, and a cached answer would reach the next one.
beforeEach(() => queries.clear());

test('an action tapped twice runs once, and the screen shows its effect before it ends', async () => {
  let bags = 0;
  const stock = query('stock', async () => bags);
  const seen: unknown[] = [];
  const { result } = renderHook(
    () => ({
      shown: useData({ bags: stock() }).data?.bags,
      add: useAction(async (more: number) => (bags += more), {
        failed: 'Could not add',
        // By the time `after` runs, the cache already holds the new stock.
        after: () => seen.push(queries.getQueryData(stock().queryKey)),
      }),
    }),
    { wrapper },
  );
  await waitFor(() => expect(result.current.shown).toBe(0));
  const { run } = result.current.add;
  // Both calls come before the first has ended: the second is turned away with false, and the
  // stock is 5, not 10.
  expect(await act(() => Promise.all([run(5), run(5)]))).toEqual([true, false]);
  expect(seen).toEqual([5]);
});

test('a failed action says so, and its reason need not be typed again', async () => {
  const alert = vi.spyOn(Alert, 'alert').mockImplementation(() => {});
  const reject = vi.fn(async (_why: string) => {}).mockRejectedValueOnce(new Error('timed out'));
  const after = vi.fn();
  render(<AlertHost />);
  const { result } = renderHook(() =>
    useAction(reject, { reason: { title: 'Why?' }, failed: 'Could not reject', after }),
  );
  void result.current.run();
  await userEvent.type(await screen.findByRole('textbox'), ' Not received ');
  await userEvent.click(screen.getByRole('button', { name: 'Reject' }));
  expect(alert).toHaveBeenCalledWith('Could not reject', expect.stringMatching(/^Internet slow/));
  expect(after).not.toHaveBeenCalled();

  await act(async () => void result.current.run());
  // Nothing is typed this time: the reason of the failed try is sent again, trimmed as before.
  await userEvent.click(screen.getByRole('button', { name: 'Reject' }));
  expect(reject.mock.calls).toEqual([['Not received'], ['Not received']]);
  expect(after).toHaveBeenCalledOnce();
});

test('a retry keeps its id; any other entry is a new one, and is doubted while an answer is missing', async () => {
  const once = renderHook(() => useRetryId()).result.current;
  const refused = Object.assign(new Error('invalid input: amount'), { code: '22023' });
  const ids: string[] = [];
  const send = async (entry: object, error?: Error) => {
    await once(entry, async (id) => {
      ids.push(id);
      if (error) throw error;
    }).catch(() => {});
    // The place of the latest id among the different ones so far: a number seen before means that
    // an id was used again.
    return [...new Set(ids)].indexOf(ids.at(-1) ?? '');
  };
  const [first, noted, other] = [{ amount: 5 }, { amount: 5, note: 'cash' }, { amount: 9 }];

  // A refusal with a code is a definite answer, so id 0 leaves no doubt over the next entry.
  await send(other, refused);
  expect(once.doubt(first)).toBe(false);
  expect(await send(first, new Error('timed out'))).toBe(1);
  expect([!!once.doubt(first), !!once.doubt(noted)]).toEqual([false, true]);
  expect(await send(noted, new Error('timed out'))).toBe(2);
  // The entry that timed out gets its id 1 back although another was sent in between. Once it has
  // succeeded, the same entry counts as new and gets 3.
  expect(await send(first)).toBe(1);
  expect(once.doubt(other)).toBe(false);
  expect(await send(first)).toBe(3);
});

test('a retry whose first try was rejected since goes out as a new entry at once', async () => {
  const once = renderHook(() => useRetryId()).result.current;
  const failures = ['Failed to fetch', 'not possible now: rejected in between'];
  const ids = new Set<string>();
  const tap = () =>
    once({ amount: 5 }, async (id) => {
      ids.add(id);
      const message = failures.shift();
      // Only the second message starts with "n" and gets a code; assigning `false` adds nothing to
      // the first.
      if (message) throw Object.assign(new Error(message), message[0] === 'n' && { code: 'P0001' });
      return 'booked';
    });
  await expect(tap()).rejects.toThrow('fetch');
  expect(await tap()).toBe('booked');
  // Three sends, two ids: the second tap repeats the first id, is refused, and goes out again
  // under a new one.
  expect(ids.size).toBe(2);
});

test('a slow answer for another day never shows', async () => {
  const answers = new Map<string, (text: string) => void>();
  const logOf = query(
    'log',
    (day: string) => new Promise<string>((give) => answers.set(day, give)),
  );
  const { result, rerender } = renderHook((day) => useData({ log: logOf(day) }).data?.log, {
    wrapper,
    initialProps: 'Monday',
  });
  rerender('Tuesday');
  answers.get('Tuesday')?.('plaster');
  await waitFor(() => expect(result.current).toBe('plaster'));
  await act(async () => answers.get('Monday')?.('bricks'));
  expect(result.current).toBe('plaster');
});

test('a first load that began before a change is loaded once more', async () => {
  let paid = 0;
  const answers: (() => void)[] = [];
  const sums = query('sums', () => {
    const found = paid; // what the backend reads, before its answer is under way
    return new Promise<number>((give) => answers.push(() => give(found)));
  });
  const { result } = renderHook(() => useData({ paid: sums() }).data?.paid, { wrapper });
  paid = 500;
  void reload();
  answers[0]?.();
  // The first answer carries the 0 read before the payment. The second load must have begun before
  // `answers[1]` is called, else the optional call would do nothing.
  await waitFor(() => expect(answers).toHaveLength(2));
  answers[1]?.();
  await waitFor(() => expect(result.current).toBe(500));
});

test('a kept query shows its last answer after a start without a network, with the failure', async () => {
  const load = vi.fn(async () => 'Villa');
  const nameOf = query('name', load, { keep: true });
  await queries.fetchQuery(nameOf());
  // Emptying the cache plays the new start, so the name can only come from what `keep` stored
  // outside it.
  queries.clear();
  load.mockRejectedValue(new Error('offline'));
  const { result } = renderHook(() => useData({ name: nameOf() }), { wrapper });
  await waitFor(() => expect(result.current.error).toBeTruthy());
  expect(result.current.data).toEqual({ name: 'Villa' });
});

test('the first 100 notifications are pushed side by side, and no failure is passed on', async () => {
  // The client makes a new functions object at each access, so a spy on a single one would miss
  // the calls.
  const invoke = vi.spyOn(Object.getPrototypeOf(backend.functions), 'invoke');
  invoke.mockRejectedValue(new Error('offline'));
  // The two empty ids are dropped before the cut at 100, so the last one pushed is n99, not n97.
  const pushing = firePushMany([null, '', ...Array.from({ length: 150 }, (_, i) => `n${i}`)]);
  expect(invoke).toHaveBeenCalledTimes(100);
  expect(invoke).toHaveBeenLastCalledWith('send-push', { body: { notification_id: 'n99' } });
  await pushing;
});
