/*
 * Pins how typed text becomes a number and how quantities, money and rates are printed with Indian
 * digit grouping. The rows sit mostly at the edges: odd commas, halves, the steps to lakh and
 * crore, and input that is no number.
 */
import { expect, test } from 'vitest';
import {
  fmt,
  formatCurrency,
  formatMoney,
  formatMoneyCompact,
  formatRate,
  inr,
  inrRate,
  num,
} from './numbers';

// A comma goes only where groups of digits follow: "1,250" becomes 1250, while "2,5" keeps its
// comma and parsing stops at 2. "0,125" keeps it too, because a grouped number can't begin with 0.
test.each([
  ['', 0],
  ['  ', 0],
  ['.', 0],
  ['abc', 0],
  ['12abc', 12],
  ['2,5', 2],
  ['1,250', 1250],
  ['0,125', 0],
  ['1,250.50', 1250.5],
  ['25,000', 25000],
  ['1,25,000', 125000],
  ['12,345,678', 12345678],
  ['25,0000', 250000], // a digit added to "25,000"
  [' .5', 0.5],
  ['5.', 5],
  ['1e3', 1000],
  ['0', 0],
  ['-4', 0],
  ['1e999', 0],
  [7, 7],
  [null, 0],
])('num reads %j as %d', (typed, read) => {
  expect(num(typed)).toBe(read);
});

test.each([
  [1234567.891, 2, '12,34,567.89'],
  [2.5, 2, '2.5'],
  [3, 2, '3'],
  [1.125, 2, '1.13'],
  [1.005, 2, '1'],
  [12.34567, 4, '12.346'],
  [1.0005, 4, '1.001'],
  [99999999999999, 4, '9,99,99,99,99,99,999'],
  [-1234.5, 0, '-1,235'],
  [-0.2, 0, '0'],
  [2.5, 0, '3'],
  [0.0004, 3, '0'],
  [999.999, 2, '1,000'],
  [1e21, 2, '1,00,00,00,00,00,00,00,00,00,000'],
  [Number.NaN, 2, '0'],
  [Number.POSITIVE_INFINITY, 2, '0'],
])('fmt prints %d with %d decimals as %s', (value, decimals, text) => {
  expect(fmt(value, decimals)).toBe(text);
});

// The unit is chosen after rounding to whole rupees but before shortening: 99999.5 becomes 100000
// and prints as ₹1 L, while 9999999 is still below a crore and prints as ₹100 L. Math.round takes
// halves upwards, so -2.5 gives −₹2.
test.each([
  [1234567.5, '₹12,34,568', '₹12.35 L'],
  [99999.5, '₹1,00,000', '₹1 L'],
  [99999, '₹99,999', '₹99,999'],
  [105000, '₹1,05,000', '₹1.05 L'],
  [9999999, '₹99,99,999', '₹100 L'],
  [12500000, '₹1,25,00,000', '₹1.25 Cr'],
  [123456789012, '₹1,23,45,67,89,012', '₹12345.68 Cr'],
  [-2500000, '−₹25,00,000', '−₹25 L'],
  [-2.5, '−₹2', '−₹2'],
  [-0.4, '₹0', '₹0'],
  [null, '₹0', '₹0'],
  ['', '₹0', '₹0'],
  ['12abc', '₹0', '₹0'],
  [' 250 ', '₹250', '₹250'],
  ['25,000', '₹25,000', '₹25,000'],
])('money: %j is %s, in short %s', (amount, full, compact) => {
  expect(formatMoney(amount)).toBe(full);
  expect(formatMoneyCompact(amount)).toBe(compact);
});

// A single decimal is padded to two, 8.5 to 8.50, but a whole rate gets none. KWD keeps three
// decimals.
test.each([
  [8.5, 'INR', '₹8.50'],
  [0.4, null, '₹0.40'],
  [2250, 'INR', '₹2,250'],
  [1234.567, 'INR', '₹1,234.57'],
  [0.9999, 'INR', '₹1'],
  [-30.1, 'INR', '−₹30.10'],
  [0.125, 'KWD', 'KWD 0.125'],
  [12500.5, 'AED', 'AED 12,500.50'],
])('a rate of %d %s reads %s', (rate, currency, text) => {
  expect(formatRate(rate, currency)).toBe(text);
});

// formatCurrency leaves 500.5 unpadded, where inrRate pads 8.5 to 8.50.
test('the minus stands before the currency, wherever an amount is printed', () => {
  const printed = [
    formatCurrency(-500.5, 'AED'),
    formatCurrency(-250_000, 'AED', 'compact'),
    inr(-53_125),
    inrRate(-8.5),
    inrRate(-8.5, 'AED'),
  ];
  expect(printed).toEqual(['−AED 500.5', '−AED 2.5 L', '− ₹ 53,125', '− ₹ 8.50', '− AED 8.50']);
});
