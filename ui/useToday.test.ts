/*
 * Runs three `useDay` hooks side by side under a faked clock: one on a chosen day, one set back to
 * today, one by month. Time then moves by timer or by a return to the app, and failed and
 * successful saves show when the second may move on.
 */
import { act, renderHook } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { steerAppState } from '#/tests/standIns';
import { useDay } from './useToday';

afterEach(() => void vi.useRealTimers());

test('a day left on today moves at midnight and with the return to the app, a chosen one stays', async () => {
  const become = steerAppState();
  const toFake = ['Date', 'setTimeout', 'clearTimeout'] as const;
  vi.useFakeTimers({ toFake: [...toFake], now: new Date(2026, 4, 30, 23, 59) });
  const days = () => [useDay(), useDay(), useDay('month')] as const;
  const { result } = renderHook(days);
  const shown = () => result.current.map(({ value }) => value);
  act(() => result.current[0].onChange('2026-05-29'));
  act(() => result.current[1].onChange('2026-05-29'));
  act(() => result.current[1].onChange('2026-05-30')); // back to today
  // 23:59 plus 60 seconds is exactly midnight, when the timer fires.
  act(() => void vi.advanceTimersByTime(60_000));
  expect(shown()).toEqual(['2026-05-29', '2026-05-31', '2026-05']);

  // This moves the clock without firing timers, so only the return can bring the new day.
  vi.setSystemTime(new Date(2026, 5, 1, 8)); // the phone slept
  act(() => become('active'));
  expect(shown()).toEqual(['2026-05-29', '2026-06-01', '2026-06']);

  // `keep` passes a failure on to its caller, hence the catch.
  const save = (work: () => Promise<void>) =>
    act(() => result.current[1].keep(work).catch(() => {}));
  await save(() => Promise.reject(new Error('Network request failed')));
  // From 8:00 to 1:00 on June 2, past midnight.
  act(() => void vi.advanceTimersByTime(17 * 3_600_000));
  expect(shown()).toEqual(['2026-05-29', '2026-06-01', '2026-06']); // to be tried again
  await save(() => Promise.resolve());
  expect(shown()[1]).toBe('2026-06-02');

  await save(() => Promise.reject(new Error('Network request failed')));
  vi.setSystemTime(new Date(2026, 5, 3, 18));
  act(() => become('active')); // the next evening, with the next count
  expect(shown()[1]).toBe('2026-06-03');
});
