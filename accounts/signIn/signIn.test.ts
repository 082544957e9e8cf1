/*
 * Checks the pure functions of signing in: which PINs and addresses pass, and how the service's
 * messages are read.
 */
import { expect, test } from 'vitest';
import i18n from '#/i18n';
import { isValidEmail, isValidPin, mapAuthError, saysNoAccount } from './signIn';

test('a PIN is six digits and nothing else', () => {
  // The last sample is six Devanagari digits, which `[0-9]` doesn't match.
  expect(['123456', '12345', '12 456', '12345a', ' 123456', '१२३४५६'].filter(isValidPin)).toEqual([
    '123456',
  ]);
});

test('an address has a dot after its one at sign', () => {
  const typed = ['a@b.in', 'a.b@c.d.in', 'a@b', '@b.in', 'a@b@c.in', 'a b@c.in'];
  expect(typed.filter(isValidEmail)).toEqual(['a@b.in', 'a.b@c.d.in']);
});

// The first row also proves that case is ignored; the last matches neither pattern and gets its
// text from `humanError`.
test.each([
  ['INVALID login credentials', "Wrong PIN. Try again or use 'Forgot PIN'."],
  ['email rate limit exceeded', 'Too many attempts. Please try again in a little while.'],
  ['Token has expired or is invalid', 'Code galat ya expire ho gaya — naya code mangwaayein.'],
])('%s', (message, text) => {
  expect(mapAuthError(message, i18n.t)).toBe(text);
});

test('the service has two ways to say that it knows no such account', () => {
  const messages = ['Signups not allowed for otp', 'User NOT found', 'Network request failed'];
  expect(messages.filter(saysNoAccount)).toEqual(messages.slice(0, 2));
});
