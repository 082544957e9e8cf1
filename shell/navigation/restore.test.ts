/*
 * Covers both halves of bringing screens back: turning navigation state into links, and keeping
 * these for a quick restart. The link tests work on plain data. The last test goes through the
 * store on fake time, and needs that store to read from `localStorage`.
 */
import { expect, test, vi } from 'vitest';
import {
  buildHref,
  hrefsFromNavState,
  routeToHref,
  saveRestoreStack,
  takeRestoreStack,
} from './restore';

// In the steel row `back` goes because '21' is already in the path, and `from` and `ids` because
// they are objects. In the files row `screen` goes by its name and `note` because it is empty.
test.each([
  ['project/[id]/index', { id: 'p1', tab: 'work' }, '/project/p1?tab=work'],
  ['(tabs)/index', undefined, '/'],
  ['steel/shape/[code]', { code: '21', back: '21', from: { a: 1 }, ids: ['a'] }, '/steel/shape/21'],
  ['files/[...path]', { path: ['a b', 'c'], screen: 'x', note: '' }, '/files/a%20b/c'],
])('routeToHref(%s)', (name, params, href) => {
  expect(routeToHref(name, params)).toBe(href);
});

test('buildHref leaves out what the path holds and joins lists', () => {
  const params = { id: 'p1', tab: 'work', days: ['mon', 'tue'], none: undefined };
  expect(buildHref('/project/p1', params)).toBe('/project/p1?tab=work&days=mon%2Ctue');
});

test('the visible stack becomes links that open the same screens', () => {
  const project = { name: 'project/[id]/index', params: { id: 'p1' } };
  const tabs = { type: 'tab', index: 2, routes: ['community', 'index', 'myprojects'] };
  const state = {
    type: 'stack',
    routes: [
      { name: '(tabs)', state: { ...tabs, routes: tabs.routes.map((name) => ({ name })) } },
      project,
      project,
      {
        name: 'admin',
        state: {
          type: 'stack',
          routes: [{ name: 'index' }, { name: 'batch/[id]', params: { id: '7' } }],
        },
      },
      { name: 'auth', state: { type: 'stack', routes: [{ name: 'login' }] } },
    ],
  };
  // Index 2 picks `myprojects`, equal neighbours merge into one, and the login link is dropped.
  // `admin` prefixes its inner screens, while the group `(tabs)` adds nothing.
  expect(hrefsFromNavState(state)).toEqual([
    '/myprojects',
    '/project/p1',
    '/admin',
    '/admin/batch/7',
  ]);
});

test('saved screens are replayed within 30 seconds, and once', async () => {
  vi.useFakeTimers();
  const stack = ['/myprojects', '/project/p1'];
  // The limit itself still counts. The second take is empty in both rounds, as the record is
  // removed before its age is checked.
  for (const [age, replayed] of [
    [30_000, stack],
    [30_001, []],
  ] as const) {
    await saveRestoreStack(stack);
    vi.advanceTimersByTime(age);
    expect(await takeRestoreStack()).toEqual(replayed);
    expect(await takeRestoreStack()).toEqual([]);
  }
  // A record with a single `href` and no `stack` must still be read, as a list of one.
  localStorage.setItem('restore.route.v1', JSON.stringify({ href: '/calculator', ts: Date.now() }));
  expect(await takeRestoreStack()).toEqual(['/calculator']);
  vi.useRealTimers();
});
