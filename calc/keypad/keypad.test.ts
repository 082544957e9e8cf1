/*
 * Drives the keypad as a user would, by pressing labelled keys one after another, and checks the
 * text and the result they lead to. Each case starts from an empty keypad in one tab, and `type`
 * passes the state from press to press.
 */
import { expect, test } from 'vitest';
import { type Keypad, NEW_KEYPAD, PADS, press, resultOf, shownExpression } from './keypad';

/** Presses keys by their labels, separated by blanks. */
function type(labels: string, pad: Keypad): Keypad {
  // Flattening by two levels turns the special and common rows of the tab into one list of keys.
  const keys = Object.values(PADS[pad.tab]).flat(2);
  return labels.split(' ').reduce((now, label) => {
    const key = keys.find((one) => one.label === label);
    if (!key) throw new Error(`no key ${label}`);
    return press(now, key);
  }, pad);
}
const sci = (labels: string) => type(labels, NEW_KEYPAD);
const con = (labels: string) => type(labels, { ...NEW_KEYPAD, tab: 'con' });

// The last case stores 1e-8, which MR types in parentheses. Without them 6÷1×10^-8 would divide by
// 1 and then multiply, giving 0.00000006 instead of 600,000,000.
test.each([
  ['2 × 3', '2×3', '6'],
  ['2 × 3 =', '6', '6'],
  ['1 0 xʸ 7', '10^7', '1,00,00,000'],
  ['1 0 xʸ 7 =', '10000000', '1,00,00,000'],
  ['. 1 + . 2', '.1+.2', '0.3'],
  ['1 2 3 4 5 6 7 . 8 9', '1234567.89', '12,34,567.89'],
  ['sin 1 8 0 ) × +/-', '-sin(180)×', ''],
  ['1 ÷ 0', '1÷0', 'Error'],
  ['1 ÷ 0 =', '1÷0', 'Error'],
  ['5 + sin ⌫', '5+', ''],
  ['5 + √ ⌫ ⌫ ⌫ ⌫', '', ''],
  ['5 +/- +/-', '5', '5'],
  ['2 − 5 = xʸ 2', '(-3)^2', '9'],
  ['3 +/- M+ C 5 MR xʸ 2', '5-3^2', '-4'],
  ['M+ 5 M+ M+ C MR', '10', '10'],
  ['3 ÷ 0 M+ C MR', '0', '0'],
  ['1 ÷ 1 0 xʸ 8 M+ C 6 ÷ MR', '6÷(1×10^-8)', '60,00,00,000'],
])('scientific: %s', (labels, expression, main) => {
  const pad = sci(labels);
  expect([pad.expression, resultOf(pad).main]).toEqual([expression, main]);
});

// After one ⌫ the text 5 ft 6 adds a length to a plain number, which can't be read, so the result
// is empty rather than an error.
test.each([
  ['5 ft 6 in', '5 ft 6 in ', '5 ft 6 in', '1.676 m'],
  ['5 ft 6 in ⌫', '5 ft 6', '', ''],
  ['5 ft 6 in ⌫ ⌫ ⌫', '5', '5', ''],
  ['5 cm ⌫', '5', '5', ''],
  ['5 ft 6 in =', '5 ft 6 in ', '5 ft 6 in', '1.676 m'],
  ['5 ft 6 in × 2', '(5 ft 6 in) × 2', '11 ft 0 in', '3.353 m'],
  ['5 ft 6 in × ⌫', '5 ft 6 in ', '5 ft 6 in', '1.676 m'],
  ['1 0 ft − 5 ft 6 in', '10 ft − (5 ft 6 in) ', '4 ft 6 in', '1.372 m'],
  ['5 ft 6 in +/-', '-(5 ft 6 in) ', '-5 ft 6 in', '-1.676 m'],
  ['− 5 ft +/-', '5 ft ', '5 ft 0 in', '1.524 m'],
  ['3 m +', '3 m + ', '', ''],
])('construction: %s', (labels, shown, main, sub) => {
  const pad = con(labels);
  expect([shownExpression(pad), resultOf(pad)]).toEqual([shown, { main, sub }]);
});

// Only the tab differs between the two readings; the expression 3 m is the same.
test('the tabs share one expression', () => {
  const pad = con('3 m');
  expect(resultOf({ ...pad, tab: 'sci' }).main).toBe('');
  expect(resultOf({ ...pad, tab: 'con' }).main).toBe('9 ft 10.1 in');
});
