/*
 * Checks that a token's life follows the phone's clock: a stored session is read back after the
 * clock has moved, and an answer's `expires_at` is dropped.
 */
import { expect, test, vi } from 'vitest';
import { fetchByPhoneClock, SESSION_KEY, sessionStore } from './phoneClock';

const HOUR = 3600;

// Put back 26 hours, a one-hour token seems to have 27 left, more than its life plus 60 seconds,
// so `expires_at` reads as 1.
test.each([
  ['a clock that goes right keeps the token', 0, HOUR],
  ['a clock put forward ends it', 26, HOUR - 26 * HOUR],
  ['a clock put back by a day ends it too', -26, 1],
])('%s', async (_, hoursOn, timeLeft) => {
  const signIn = Math.round(Date.now() / 1000);
  const session = { expires_in: HOUR, expires_at: signIn + HOUR };
  await sessionStore.setItem(SESSION_KEY, JSON.stringify(session));
  const later = signIn + hoursOn * HOUR;
  vi.spyOn(Date, 'now').mockReturnValue(later * 1000);
  const { expires_at } = JSON.parse((await sessionStore.getItem(SESSION_KEY)) ?? '');
  expect(expires_at === 1 ? 1 : expires_at - later).toBe(timeLeft);
});

test("the service's own time never reaches the client", async () => {
  vi.stubGlobal('fetch', async () => Response.json({ expires_in: HOUR, expires_at: 1 }));
  const answer = await fetchByPhoneClock('https://backend.test/auth/v1/token');
  // `toEqual` passes over keys that are undefined, as `expires_at` is here.
  expect(await answer.json()).toEqual({ expires_in: HOUR });
});
