import { FT, formatFeetInch, UNITS, type Unit } from '#/calc/kit/units';
import { fmt } from '#/i18n/numbers';
import { type Arithmetic, endsValue, evaluate, LONGEST, readSign, type Token } from './expression';

/** A value in metres, square metres or cubic metres; `dim` 0 is a plain number. */
type Quantity = { si: number; dim: number };

type ConstructionResult = Quantity & { primary: string; secondary: string };

const units: Unit[] = Object.values(UNITS);
const UNIT_WORDS = new Map(units.map((unit) => [unit.sym, unit]));
UNIT_WORDS.set('l', UNITS.liter).set('liter', UNITS.liter);

// A unit is the whole run of letters after a number. PIECES: a number with its unit, or without, or
// any other character.
const UNIT = ` *(${[...UNIT_WORDS.keys()].join('|')})(?![A-Za-z²³])`;
const PIECES = new RegExp(`([\\d.]+)(?:${UNIT})?|([^ ])`, 'gu');
const PARTS = new RegExp(`[\\d.]+${UNIT}(?: *[\\d.]+${UNIT})+`, 'g');

function tokenize(text: string): Token<Quantity>[] {
  const tokens: Token<Quantity>[] = [];
  for (const [, number, word = '', other = ''] of text.matchAll(PIECES)) {
    if (number) {
      if (endsValue(tokens)) tokens.push('+'); // 5 ft 6 in
      const unit = UNIT_WORDS.get(word);
      const value = Number.parseFloat(number);
      tokens.push({ value: { si: value * (unit?.toSI ?? 1), dim: unit?.dim ?? 0 } });
    } else {
      tokens.push(readSign(other));
    }
  }
  return tokens;
}

const arithmetic: Arithmetic<Quantity> = {
  apply(sign, left, right) {
    if (sign === '*') {
      const dim = left.dim + right.dim;
      if (dim > 3) throw new Error('Result exceeds volume');
      return { si: left.si * right.si, dim };
    }
    if (sign === '/') {
      const dim = left.dim - right.dim;
      if (dim < 0) throw new Error('Invalid unit division');
      return { si: left.si / right.si, dim };
    }
    if (left.dim !== right.dim) throw new Error('Cannot add/subtract different unit types');
    return { si: sign === '+' ? left.si + right.si : left.si - right.si, dim: left.dim };
  },
};

/**
 * Reads one line of site arithmetic, such as "3 ft 6 in + 5 ft 4 in" or "2.5 m * 3 m".
 * The parts of a measure add up like any sum: (5 ft 6 in) * 2 needs its parentheses, see `groupParts`.
 * `signed` lets a minus at the very beginning negate the first value.
 */
export function evaluateConstruction(text: string, options?: { signed: boolean }) {
  if (text.length > LONGEST) throw new Error('Bad expression');
  const tokens = tokenize(text);
  if (!tokens.length) return show({ si: 0, dim: 0 });
  if (options?.signed && tokens[0] === '-') tokens.splice(0, 1, { value: { si: -1, dim: 0 } }, '*');
  const result = evaluate(tokens, arithmetic);
  if (!Number.isFinite(result.si)) throw new Error('Math error');
  return show(result);
}

function show({ si, dim }: Quantity): ConstructionResult {
  const texts = (primary: string, secondary: string) => ({ si, dim, primary, secondary });
  if (dim === 1) return texts(formatFeetInch(si), `${fmt(si, 3)} m`);
  if (dim === 2) return texts(`${fmt(si, 3)} m²`, `${fmt(si / FT ** 2)} ft²`);
  if (dim === 3) return texts(`${fmt(si, 4)} m³`, `${fmt(si / FT ** 3)} ft³`);
  return texts(fmt(si, 4), '');
}

/**
 * Puts a measure typed in several parts in parentheses where a sign would tear it apart:
 * 10 ft − 5 ft 6 in becomes 10 ft − (5 ft 6 in), and 5 ft 6 in × 2 becomes (5 ft 6 in) × 2.
 */
export function groupParts(text: string): string {
  return text.replace(PARTS, (parts: string, ...rest) => {
    const at = Number(rest.at(-2));
    const torn =
      /[-−*×/÷] *$/.test(text.slice(0, at)) || /^ *[*×/÷]/.test(text.slice(at + parts.length));
    return torn ? `(${parts})` : parts;
  });
}
