/*
 * Checks that `linkOf` adds a scheme only where none was typed, takes a port for no scheme and
 * makes blank input null.
 */
import { expect, test } from 'vitest';
import { linkOf } from './drawings';

test.each([
  [' ', null],
  [' example.org/a.pdf ', 'https://example.org/a.pdf'],
  ['example.org:8080/a?from=http://b', 'https://example.org:8080/a?from=http://b'],
  ['HTTP://example.org', 'HTTP://example.org'],
  ['tel:100', 'tel:100'],
  ['com.other.app://pay', 'com.other.app://pay'],
])('the typed link "%s" is %s', (typed, link) => expect(linkOf(typed)).toBe(link));
