import { renderHook } from '@testing-library/react';
import { router } from 'expo-router';
import { expect, test, vi } from 'vitest';
import * as push from '#/platform/push';
import * as sound from '#/platform/sound';
import { standInForBackend, steerAppState } from '#/tests/standIns';
import { badgeOf, isFor, relativeTime } from './notification';
import { forgetPushToken, usePushRegistration, usePushTaps } from './push';
import { loadSoundConfig, playEvent, pushChannelId } from './sounds';

test('the badge counts to nine', () => {
  expect([0, 9, 10].map(badgeOf)).toEqual(['', '9', '9+']);
});

// Parts of a unit are dropped: 47 hours are one day, and 59.9 minutes are 59. A time ahead of the
// clock, as -5, counts as just now.
test.each([
  [-5, 'justNow', 0],
  [59.9, 'minsAgo', 59],
  [60, 'hrsAgo', 1],
  [47 * 60, 'daysAgo', 1],
])('%d minutes read as %s', (minutes, key, count) => {
  expect(relativeTime(minutes * 60_000)).toEqual({ key: `notifications.${key}`, count });
});

// A `user_id` decides alone, so a notice to somebody else misses the administrator too. Only a
// broadcast looks at the batch, which an administrator passes in any case.
test.each([
  [null, 'another', false, true],
  [null, 'mine', true, true],
  [null, null, true, true],
  ['me', null, true, true],
  ['somebody', null, false, false],
])('to user %s, batch %s: a student %s, an administrator %s', (user_id, batch_id, ...reached) => {
  const readers = [false, true].map((isAdmin) => ({ id: 'me', batch_id: 'mine', isAdmin }));
  expect(readers.map((reader) => isFor({ user_id, batch_id }, reader))).toEqual(reached);
});

// No chime is called 'gong', so the acceptance falls back on chime4 and the push channel on
// chime1. An empty url counts as no file.
test('events play what the administrators chose, one in 1500 ms', async () => {
  const file = '/storage/v1/object/public/app-sounds/sounds/own.mp3';
  const backend = standInForBackend([
    { event: 'notification', url: `https://evil.test${file}`, bundled: 'chime2' },
    { event: 'submission', url: null, bundled: 'chime3' },
    { event: 'acceptance', url: '', bundled: 'gong' },
    { event: 'push_channel', url: null, bundled: 'gong' },
  ]);
  await loadSoundConfig();
  // The second load fails and must leave the choices of the first in force.
  backend.offline = true;
  await loadSoundConfig();

  const played = vi.spyOn(sound, 'playSound').mockImplementation(() => {});
  const clock = vi.spyOn(Date, 'now');
  // At 1499 the issue is dropped without restarting the quiet time, so the submission at 1500 is
  // heard.
  const events = [
    [0, 'notification'],
    [1499, 'issue'],
    [1500, 'submission'],
    [3000, 'acceptance'],
  ] as const;
  for (const [time, event] of events) {
    clock.mockReturnValue(time);
    playEvent(event);
  }
  expect(played).toHaveBeenCalledWith(file); // of this backend
  const names = played.mock.calls.map(([source]) => String(source).split('/').at(-1));
  expect(names).toEqual(['own.mp3', 'chime3.wav', 'chime4.wav']);
  expect(pushChannelId()).toBe('kolvane_chime1');
});

test('a failed registration is repeated on return to the app, a done one only after a sign-out', async () => {
  vi.spyOn(push, 'receivesPush').mockReturnValue(true);
  vi.spyOn(push, 'devicePushToken').mockResolvedValue('phone');
  const asked = vi.spyOn(push, 'allowPush').mockResolvedValue(true);
  const become = steerAppState();
  const backend = standInForBackend();
  const sent = () => backend.calls.map(({ body }) => body);
  const row = expect.objectContaining({ user_id: 'asha', token: 'phone', platform: 'android' });

  backend.offline = true;
  const first = renderHook(() => usePushRegistration('asha'));
  await expect.poll(sent).toEqual([row]);
  backend.offline = false;
  // The two attempts run in turn. The first records the token as registered; the second finds it
  // there and sends nothing.
  become('active');
  become('active');
  await expect.poll(sent).toEqual([row, row]);
  expect(asked).toHaveBeenCalledOnce();

  first.unmount();
  // Without an access token no delete is sent; only the record of the registration is cleared,
  // which lets the same user and token be sent again.
  await forgetPushToken();
  renderHook(() => usePushRegistration('asha'));
  await expect.poll(sent).toEqual([row, row, row]);
});

test.each([
  ['/project/1/payments', '/project/1/payments'],
  ['', '/me/notifications'],
  [7, '/me/notifications'],
  ['https://elsewhere.test', '/me/notifications'],
])('a tap with the url %j opens %s once, when the user is known', (url, route) => {
  const opened = vi.spyOn(router, 'push').mockImplementation(() => {});
  vi.spyOn(push, 'onPushTap').mockImplementation((listener) => {
    listener(url);
    return () => {};
  });
  // The tap arrives on mount, while `settled` is still false, and has to wait.
  const app = renderHook(usePushTaps, { initialProps: false });
  expect(opened).not.toHaveBeenCalled();
  // The first true opens the route. The second runs the effect again, but that tap is already
  // marked as opened.
  for (const settled of [true, false, true]) app.rerender(settled);
  expect(opened.mock.calls).toEqual([[route]]);
});
