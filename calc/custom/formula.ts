import {
  type Arithmetic,
  countOpen,
  endsValue,
  evaluate,
  LONGEST,
  readSign,
  type Token,
} from '#/calc/keypad/expression';
import { ungroup } from '#/i18n/numbers';

type Values = Record<string, number>;

/** Without the noise that binary fractions leave behind: 0.1 + 0.2 is 0.3. */
export const tidy = (value: number): number =>
  Number.isInteger(value) ? value : Number(value.toPrecision(15));

// Angles are in degrees. cos 90° is rounded to a true 0, so tan 90° has no value.
const ofDegrees = (wave: (radians: number) => number) => (degrees: number) =>
  Number(wave(((degrees % 360) * Math.PI) / 180).toFixed(15));
const sin = ofDegrees(Math.sin);
const cos = ofDegrees(Math.cos);

const FUNCTIONS = new Map<string, (value: number) => number>([
  ['sin', sin],
  ['cos', cos],
  ['tan', (degrees) => sin(degrees) / cos(degrees)],
  ['log', Math.log10],
  ['ln', Math.log],
  ['√', Math.sqrt],
]);

const arithmetic: Arithmetic<number> = {
  apply(sign, left, right) {
    if (sign === '+') return left + right;
    if (sign === '-') return left - right;
    if (sign === '*') return left * right;
    if (sign === '^') return left ** right;
    return left / right;
  },
  negate: (value) => -value,
};

// A number, a name, or any other character.
const PIECES = /(\d+\.?\d*|\.\d+)|([A-Za-z_]\w*|π|√)|(\S)/gu;

function read(text: string, values: Values): Token<number>[] {
  if (text.length > LONGEST) throw new Error(`Longer than ${LONGEST} characters`);
  const tokens: Token<number>[] = [];
  for (const [, number, name, other = ''] of ungroup(text).matchAll(PIECES)) {
    // 2π and 2(L + W) are products; two numbers side by side are a mistake.
    if ((name || other === '(') && endsValue(tokens)) tokens.push('*');

    if (number) tokens.push({ value: Number(number) });
    else if (name) tokens.push(meaning(name, values));
    else if (other === '%') tokens.push('%', { value: 100 });
    else tokens.push(other === '^' ? '^' : readSign(other));
  }
  return tokens;
}

function meaning(name: string, values: Values): Token<number> {
  const value = Object.hasOwn(values, name) ? values[name] : undefined;
  if (value !== undefined) return { value };
  if (name === 'π') return { value: Math.PI };
  const prefix = FUNCTIONS.get(name);
  if (!prefix) throw new Error(`${name} is not a variable.`);
  return { prefix };
}

/**
 * The value of what the scientific keypad types: numbers, + − × ÷ ^ %, parentheses, π, sin, cos,
 * tan, log, ln and √. Parentheses may stay open. Throws on anything else; the value may be infinite.
 */
export function evaluateScientific(text: string): number {
  const tokens = read(text, {});
  const closing = Array<')'>(countOpen(tokens)).fill(')');
  return tidy(evaluate([...tokens, ...closing], arithmetic));
}

/** The result of a user's formula over its variables, or null where it has none. */
export function evaluateFormula(formula: string, values: Values): number | null {
  try {
    const result = evaluate(read(formula, values), arithmetic);
    return Number.isFinite(result) ? result : null;
  } catch {
    return null;
  }
}

/** Whether a formula over these fields can be saved, and if not, why. */
export function validateCalc(calc: {
  fields: { key: string }[];
  formula: string;
}): { ok: true } | { ok: false; error: string } {
  const keys = calc.fields.map((field) => field.key);
  const fault = faultOf(keys, calc.formula);
  return fault ? { ok: false, error: fault } : { ok: true };
}

function faultOf(keys: string[], formula: string): string | undefined {
  if (!keys.length) return 'Add an input field with a variable.';
  for (const [at, key] of keys.entries()) {
    if (keys.indexOf(key) < at) return `Two fields have the variable ${key}.`;
    if (FUNCTIONS.has(key)) return `${key} is a function. Choose another variable.`;
    if (/^\d/.test(key)) return `The variable ${key} must begin with a letter.`;
  }
  if (!formula.trim()) return 'Write a formula.';
  try {
    evaluate(read(formula, Object.fromEntries(keys.map((key) => [key, 1]))), arithmetic);
  } catch (error) {
    const message = error instanceof Error ? error.message : 'Invalid formula.';
    return message === 'Bad expression' ? 'A number, a variable or a sign is missing.' : message;
  }
}
