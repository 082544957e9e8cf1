/*
 * Covers missing and blank names, one word, several words and a non-Latin script.
 */
import { expect, test } from 'vitest';
import { initials } from './Avatar';

test.each([
  [undefined, '🙂'],
  ['  ', '🙂'],
  ['ramesh', 'RA'],
  [' Ramesh  Kumar patil ', 'RP'],
  ['दीपक यादव', 'दय'],
])('%s has the avatar %s', (name, letters) => {
  expect(initials(name)).toBe(letters);
});
