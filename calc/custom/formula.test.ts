/*
 * Pins down the formula language through its three entry points, which meet bad input differently:
 * `evaluateScientific` throws, `evaluateFormula` gives null and `validateCalc` names the fault.
 */
import { expect, test } from 'vitest';
import { evaluateFormula, evaluateScientific, validateCalc } from './formula';

// Powers group from the right, so 2^3^2 is 2^9, and bind tighter than a leading minus, so -2^2 is
// -4. A percent sign binds tighter than ÷: 200÷50% is 200 ÷ 0.5.
test.each([
  ['2 + 3 × 4 − 6 ÷ 2', 11],
  ['10 − 2 − 3', 5],
  ['24 ÷ 4 ÷ 2', 3],
  ['2^3^2', 512],
  ['-2^2', -4],
  ['2 × -3', -6],
  ['2^-1', 0.5],
  ['50%', 0.5],
  ['200÷50%', 400],
  ['2π', 2 * Math.PI],
  ['2(3)(4)', 24],
  ['√(16)+√9', 7],
  ['sin(30', 0.5],
  ['sin(30)^2', 0.25],
  ['sin(180)', 0],
  ['cos(60)+tan(45)', 1.5],
  ['log(1000)+ln(1)', 3],
  ['0.1+0.2', 0.3],
  ['1,25,000 × 2', 250000],
  ['1÷0', Number.POSITIVE_INFINITY],
  ['tan(90)', Number.POSITIVE_INFINITY],
])('%s is %d', (text, value) => {
  expect(evaluateScientific(text)).toBeCloseTo(value, 12);
});

test('anything but arithmetic is refused', () => {
  const refused = ['', '5 6', '1.2.3', '2 +', '()', '1)', 'sin', '5 ft', 'x=1', 'constructor'];
  for (const text of [...refused, 'alert(1)', '[1]', '1'.repeat(501)]) {
    expect(() => evaluateScientific(text), text).toThrow();
  }
});

// Variables are looked up before functions, so `log` can be one here. A parenthesis left open
// gives null, though the scientific keypad's text may end that way. `toString` must not be found
// on the object's prototype.
test.each([
  ['L * W', { L: 4, W: 3 }, 12],
  ['L × W * D × 1.54', { L: 2, W: 3, D: 0.5 }, 4.62],
  ['2(L + W1)', { L: 4, W1: 3 }, 14],
  ['2L', { L: 4 }, 8],
  ['2e+3', { e: 5 }, 13], // no exponent
  ['e * log', { e: 5, log: 2 }, 10],
  ['L * W', { L: 4, W: 0 }, 0],
  ['L / W', { L: 4, W: 0 }, null],
  ['L * H', { L: 4 }, null],
  ['(L', { L: 4 }, null],
  ['toString', {}, null],
])('%s over %o gives %s', (formula, values, result) => {
  const got = evaluateFormula(formula, values);
  if (result === null) expect(got).toBeNull();
  else expect(got).toBeCloseTo(result, 12);
});

// The check puts 1 in for each variable, so L / (L - W) becomes 1 / 0: infinite, but nothing is
// thrown and the formula passes.
test.each([
  [['L', 'W'], 'L * W', undefined],
  [['L', 'W'], 'L / (L - W)', undefined], // its value for some entries is not the question
  [['L', 'L'], 'L', 'Two fields have the variable L.'],
  [['2L'], '2L', 'The variable 2L must begin with a letter.'],
  [['tan'], 'tan', 'tan is a function. Choose another variable.'],
  [[], '2 * 3', 'Add an input field with a variable.'],
  [['L'], ' ', 'Write a formula.'],
  [['L'], 'L * H', 'H is not a variable.'],
  [['L'], 'L *', 'A number, a variable or a sign is missing.'],
  [['L'], '(L', 'Mismatched parentheses'],
  [['L'], 'L; L', 'Unexpected character: ;'],
])('fields %j with the formula "%s": %s', (keys, formula, error) => {
  const fields = keys.map((key) => ({ key }));
  expect(validateCalc({ fields, formula })).toEqual(error ? { ok: false, error } : { ok: true });
});
