import { expect, test } from 'vitest';
import { feetInchToMeters, formatFeetInch } from './units';

test.each([
  [0, '0 ft 0 in'],
  [0.15, '0 ft 5.9 in'],
  [1, '3 ft 3.4 in'],
  [3, '9 ft 10.1 in'],
  [1.8288, '6 ft 0 in'],
  [0.3047, '1 ft 0 in'], // 11.996 inches round up to a foot
  [-1.0668, '-3 ft 6 in'],
  [-0.5, '-1 ft 7.7 in'],
  [-1e-17, '0 ft 0 in'], // what a subtraction of equal lengths may leave
])('%d m is %s', (meters, text) => {
  expect(formatFeetInch(meters)).toBe(text);
});

test('feet and inches add up to metres', () => {
  expect(feetInchToMeters(5, 6)).toBeCloseTo(1.6764, 12);
});
