/*
 * Checks that invitation links pass through unchanged, while both sign-in callbacks give null and
 * so lead to no screen.
 */
import { expect, test } from 'vitest';
import { redirectSystemPath } from '#/routes/+native-intent';

test.each([
  ['tarnwick://invite/abc', 'tarnwick://invite/abc'],
  ['tarnwick://auth/callback#access_token=a', null],
  ['com.googleusercontent.apps.1-a:/oauth2redirect?code=a', null],
])('the link %s leads to %s', (path, target) => {
  expect(redirectSystemPath({ path, initial: false })).toBe(target);
});
