import { evaluateScientific, tidy } from '#/calc/custom/formula';
import { UNITS } from '#/calc/kit/units';
import { evaluateConstruction, groupParts } from './construction';

/** The keypad calculator without its screen: the keys, what each does, and the result. */

export type Keypad = {
  tab: 'sci' | 'con';
  /** Both tabs edit the same text. */
  expression: string;
  memory: number;
};

export const NEW_KEYPAD: Keypad = { tab: 'sci', expression: '', memory: 0 };

export type Key = {
  label: string;
  kind: 'num' | 'op' | 'fn' | 'unit' | 'act';
  /** What the key types, where that differs from its label. */
  text?: string;
};

const keys = (kind: Key['kind'], labels: string, text?: (label: string) => string): Key[] =>
  labels.split(' ').map((label) => ({ label, kind, text: text?.(label) }));

const functions = (labels: string) => keys('fn', labels, (label) => `${label}(`);
const units = (labels: string) => keys('unit', labels, (label) => ` ${label} `);

const DIGITS: Key[][] = [
  [...keys('num', '7 8 9'), ...keys('op', '×')],
  [...keys('num', '4 5 6'), ...keys('op', '−')],
  [...keys('num', '1 2 3'), ...keys('op', '+')],
  [...keys('act', '+/-'), ...keys('num', '0 .'), ...keys('act', '=')],
];

/** Per tab the rows of its own keys, then the rows that every pocket calculator has. */
export const PADS: Record<Keypad['tab'], { special: Key[][]; common: Key[][] }> = {
  sci: {
    special: [
      [...functions('sin cos tan'), ...keys('num', 'π')],
      [...functions('log ln √'), ...keys('op', 'xʸ')],
      [...keys('act', 'M+ MR'), ...keys('op', '( )')],
    ],
    common: [[...keys('act', 'C ⌫'), ...keys('op', '% ÷')], ...DIGITS],
  },
  con: {
    special: [units('m cm mm ft in'), units('m² ft² in² mm² acre'), units('m³ ft³ in³ mm³ L')],
    common: [[...keys('act', 'C ⌫'), ...keys('op', '( ) ÷')], ...DIGITS],
  },
};

// What one ⌫ takes: a unit with the blanks before it, a whole function name, or one character.
const symbols = Object.values(UNITS).map((unit) => unit.sym);
const LAST_PIECE = new RegExp(` *(?:${symbols.join('|')})$|(?:sin|cos|tan|log|ln|√)\\($|.$`, 'u');

export function press(pad: Keypad, key: Key): Keypad {
  const { expression, memory, tab } = pad;
  const type = (text: string) => ({ ...pad, expression: text });

  switch (key.label) {
    case 'C':
      return type('');
    case '⌫':
      return type(expression.trimEnd().replace(LAST_PIECE, ''));
    case '+/-':
      return type(/^[-−]/.test(expression) ? expression.slice(1) : `-${expression}`);
    case '=': {
      const { main } = resultOf(pad);
      return tab === 'con' || !main || main === ERROR ? pad : type(main.replaceAll(',', ''));
    }
    case 'xʸ':
      // A result of -3 is one number: its square is 9, where -3^2 would be -9.
      return type(`${expression.replace(/(?<![\d.)π%])-[\d.]+$/, '($&)')}^`);
    case 'M+':
      return { ...pad, memory: tidy(memory + (scientificValue(expression) ?? 0)) };
    case 'MR':
      // 1.5e-7 is typed as (1.5×10^-7)
      return type(expression + String(memory).replace(/(.+)e\+?(.+)/, '($1×10^$2)'));
    default:
      return type(expression + (key.text ?? key.label));
  }
}

/** The expression as its tab reads it: (5 ft 6 in) × 2 where 5 ft 6 in ×2 was typed. */
export const shownExpression = ({ tab, expression }: Keypad): string =>
  tab === 'con' ? groupParts(expression).replace(/ *([×÷−+]) */g, ' $1 ') : expression;

/** The main text when an expression can be read but has no value. */
export const ERROR = 'Error';

/** Empty while the expression can't be read: it is still being typed. */
export function resultOf(pad: Keypad): { main: string; sub: string } {
  const text = shownExpression(pad);
  if (!text.trim()) return { main: '', sub: '' };
  try {
    if (pad.tab === 'sci') return { main: fmtNumber(evaluateScientific(text)), sub: '' };
    const { primary, secondary } = evaluateConstruction(text, { signed: true });
    return { main: primary, sub: secondary };
  } catch {
    return { main: '', sub: '' };
  }
}

function scientificValue(expression: string): number | undefined {
  try {
    const value = evaluateScientific(expression);
    return Number.isFinite(value) ? value : undefined;
  } catch {
    return undefined;
  }
}

const indian = new Intl.NumberFormat('en-IN', { maximumFractionDigits: 10 });

// Adding 0 takes the minus from a negative zero.
const fmtNumber = (value: number): string =>
  Number.isFinite(value) ? indian.format(Number(value.toFixed(10)) + 0) : ERROR;
