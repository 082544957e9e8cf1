/*
 * Pins the fallbacks of greeting and monogram for missing, blank or oddly spaced names.
 */
import { expect, test } from 'vitest';
import { greeting, monogram } from './home';

test.each([
  ['Ramesh Vitthal Patil', 'Ramesh'],
  [' Ramesh', 'there'],
  [null, 'there'],
])('%j is greeted as %s', (name, called) => {
  expect(greeting(name)).toBe(`Namaste, ${called} 👋`);
});

// The emoji is two UTF-16 units and must come out whole.
test.each([
  ['  élan Towers', 'É'],
  ['🏠 Villa', '🏠'],
  ['  ', 'P'],
])('the monogram of %j is %s', (name, letter) => {
  expect(monogram(name)).toBe(letter);
});
