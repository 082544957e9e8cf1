/*
 * Steps a faked clock through `useStreakTracker`, which credits foreground time every 20 seconds,
 * and checks the phone's count and each user's mark. The clock starts ten minutes before midnight,
 * so that a test can cross into the next day.
 */
import { renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { standInForBackend, steerAppState } from '#/tests/standIns';
import { getTodaySeconds, isMarkedToday, useStreakTracker } from './streak';

const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);
const track = (userId: string) => renderHook(useStreakTracker, { initialProps: userId });

beforeEach(() => {
  vi.useFakeTimers({
    toFake: ['Date', 'setInterval', 'clearInterval'],
    now: new Date(2026, 4, 10, 23, 50),
  });
});
afterEach(() => void vi.useRealTimers());

test('only time in the foreground counts, on the day of its credit', async () => {
  const become = steerAppState();
  track('asha');
  await pass(19.4);
  become('background');
  await pass(100.6);
  become('active');
  expect(await getTodaySeconds()).toBe(19);

  // The next tick sees a gap of 300 seconds, above the limit of 120, and credits nothing.
  vi.setSystemTime(Date.now() + 280_000); // the phone sleeps
  await pass(20);
  expect(await getTodaySeconds()).toBe(19);

  // Nine ticks: eight add 160 to the 19 of the old day, the ninth counts for the new one.
  await pass(180); // the last credit falls on midnight
  expect(localStorage.getItem('streak:secs:2026-05-10')).toBe('179');
  expect(await getTodaySeconds()).toBe(20);
});

test('ten minutes mark the day once for each user of the phone, and a failure is made good', async () => {
  const backend = standInForBackend();
  localStorage.setItem('streak:secs:2026-05-10', '570');
  const phone = track('asha');
  await pass(20);
  expect(backend.calls).toEqual([]);

  backend.offline = true;
  // The count reaches 610 and is stored before the call fails, so only the mark is lacking.
  await pass(20);
  await expect.poll(() => backend.calls).toHaveLength(1);
  expect(await isMarkedToday('asha')).toBe(false);

  backend.offline = false;
  // The tick at 630 calls again and sets the mark; those at 650 and 670 find it and don't call.
  await pass(60);
  await expect.poll(getTodaySeconds).toBe(670);
  expect([await isMarkedToday('asha'), await isMarkedToday('bala')]).toEqual([true, false]);
  expect(backend.calls).toHaveLength(2);

  // The count goes on from 670, so the first credit already marks the day for the new user.
  phone.rerender('bala');
  await pass(20);
  await expect.poll(() => isMarkedToday('bala')).toBe(true);
});
