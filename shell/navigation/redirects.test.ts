/*
 * Checks `redirectFor` as a table: each row describes a visitor and maps paths to the expected
 * target, where null means that they may stay.
 */
import { expect, test } from 'vitest';
import { redirectFor } from './redirects';

/**
 * 'builder' counts as a chosen role, so onboarding sends such a member to '/'; only 'student' may
 * stay there.
 */
const person = (status: string, app_role = 'user', role = 'builder') => ({
  signedIn: true,
  profile: { status, app_role, role },
  openCalculators: false,
});
const nobody = { signedIn: false, profile: null, openCalculators: false };

// `/concrete` is not among the tools written out beside `redirectFor`, so its null rests on
// `MATERIAL_ITEMS`. `/(tabs)/community` stays closed because only the first tab, without a second
// segment, counts as a tool.
test.each([
  ['nobody', nobody, { '/me': '/auth/login', '/': '/auth/login', '/concrete': '/auth/login' }],
  ['nobody', nobody, { '/invite/abc': null, '/auth/login': null, '/auth/pending': null }],
  [
    'nobody, while the backend does not answer',
    { ...nobody, openCalculators: true },
    { '/': null, '/concrete': null, '/me': '/auth/login', '/(tabs)/community': '/auth/login' },
  ],
  [
    "nobody, where another's work lies",
    { ...nobody, openCalculators: true },
    Object.fromEntries(
      ['/quotation', '/projects', '/quality2', '/estimation', '/rate'].map((path) => [
        path,
        '/auth/login',
      ]),
    ),
  ],
  ['a member', person('pending'), { '/auth/login': '/', '/auth/pending': '/', '/me': null }],
  ['a member', person('approved'), { '/auth/onboarding': '/' }],
  ['who has chosen no role', person('pending', 'user', 'student'), { '/auth/onboarding': null }],
  ['whose profile is loading', { ...person(''), profile: null }, { '/auth/login': '/', '/': null }],
  ['the banned', person('rejected'), { '/': '/auth/pending', '/auth/pending': null }],
  ['a banned administrator', person('rejected', 'admin'), { '/': null, '/auth/login': '/' }],
])('%s', (_, who, places) => {
  for (const [path, target] of Object.entries(places)) {
    // '/' splits into an empty list, which gives the area ''. The path stands in both arrays so
    // that a failure names it.
    expect([path, redirectFor(path.split('/').filter(Boolean), who)]).toEqual([path, target]);
  }
});
