/*
 * Pins down how site arithmetic is read: values with their dimension and both displayed units, the
 * error for each kind of bad text, and the parentheses that groupParts adds. The evaluator is
 * called directly here, so measures in several parts are not grouped beforehand.
 */
import { expect, test } from 'vitest';
import { evaluateConstruction, groupParts } from './construction';

// Parts of a measure are joined by an implied plus, so without parentheses × takes only the last:
// 5 ft + 6 in * 2 is 5 ft + 12 in, or 6 ft. A number ends at its second point, which makes 1.2.3 m
// 1.2 m.
test.each([
  ['3 ft 6 in + 5 ft 4 in', 1, '8 ft 10 in', '2.692 m'],
  ['2 m 30 cm', 1, '7 ft 6.6 in', '2.3 m'],
  ['5 ft 6 in * 2', 1, '6 ft 0 in', '1.829 m'],
  ['(5 ft 6 in) × 2', 1, '11 ft 0 in', '3.353 m'],
  ['10 m − 2 m − 3 m', 1, '16 ft 4.9 in', '5 m'],
  ['2.5 m * 3 m', 2, '7.5 m²', '80.73 ft²'],
  ['1 acre', 2, '4,046.856 m²', '43,560 ft²'],
  ['10 ft * 12 ft * 0.5 ft', 3, '1.699 m³', '60 ft³'],
  ['1000 L', 3, '1 m³', '35.31 ft³'],
  ['100 m * 100 m * 10 m', 3, '1,00,000 m³', '35,31,466.67 ft³'],
  ['6 m / 2 m', 0, '3', ''],
  ['6 m² ÷ 2 m', 1, '9 ft 10.1 in', '3 m'],
  ['1.2.3 m', 1, '3 ft 11.2 in', '1.2 m'],
  ['5 6', 0, '11', ''],
  ['  ', 0, '0', ''],
])('%s', (text, dim, primary, secondary) => {
  expect(evaluateConstruction(text)).toMatchObject({ dim, primary, secondary });
});

test.each([
  ['Cannot add/subtract different unit types', ['5 m + 2', '3 ft 6']],
  ['Result exceeds volume', ['1 m² * 1 m²']],
  ['Invalid unit division', ['1 m / 1 m²']],
  ['Math error', ['1 m / 0', '.']],
  ['Mismatched parentheses', ['(1 m', '1 m)', '(5 *']],
  ['Bad expression', ['5 *', '* 5', '-5', '2 (3)', '(2)(3)', '()', '1'.repeat(501)]],
  ['Unexpected character: x', ['5 x 3']],
  ['Unexpected character: s', ['5 sqft']],
  ['Unexpected character: ²', ['5 m ²']],
  ['Unexpected character: ,', ['1,000 m']],
  ['Unexpected character: ^', ['2 ^ 3']],
])('%s', (message, texts) => {
  // The text is passed along as well, so a failure names the expression that caused it.
  for (const text of texts) expect(() => evaluateConstruction(text), text).toThrow(message);
});

// Only a sign that would split the measure brings parentheses: × or ÷ on either side, or a minus
// before it. A plus changes nothing.
test.each([
  ['5 ft 6 in + 5 ft 4 in', '5 ft 6 in + 5 ft 4 in'],
  ['5 ft 6 in × 2', '(5 ft 6 in) × 2'],
  ['(5 ft 6 in) × 2', '(5 ft 6 in) × 2'],
  ['2 × 5 ft 6 in ', '2 × (5 ft 6 in) '],
  ['10 ft − 2 m 30 cm 5 mm', '10 ft − (2 m 30 cm 5 mm)'],
  ['-5 ft 6 in ', '-(5 ft 6 in) '],
  ['2 m³ 500 L ÷ 2', '(2 m³ 500 L) ÷ 2'],
])('the keypad reads %s as %s', (typed, read) => {
  expect(groupParts(typed)).toBe(read);
});

test('a minus at the very beginning negates the first value where that is allowed', () => {
  // The leading minus becomes -1 ×, which binds to the first value alone: -5 ft + 8 ft is 3 ft.
  const signed = (text: string) => evaluateConstruction(text, { signed: true }).primary;
  expect(signed('-5 ft + 8 ft')).toBe('3 ft 0 in');
  expect(signed('-(5 ft 6 in)')).toBe('-5 ft 6 in');
  expect(() => signed('5 × -2')).toThrow('Bad expression');
});
