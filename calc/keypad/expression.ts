/**
 * What typed formulas and construction expressions share: the signs, and the order in which they
 * bind. Each language cuts its own text into tokens and says what a sign does to two values.
 */

type Sign = '+' | '-' | '*' | '/' | '^' | '%' | '(' | ')';

export type Token<V> = Sign | { value: V } | { prefix: (value: V) => V };

export type Arithmetic<V> = {
  apply: (sign: Sign, left: V, right: V) => V;
  /** What a minus before a value makes of it. Without this a value can have none. */
  negate?: (value: V) => V;
};

/** Longer texts are refused: a stored or an AI-made expression can't keep the app busy. */
export const LONGEST = 500;

const SIGNS = new Map<string, Sign>([
  ['+', '+'],
  ['-', '-'],
  ['−', '-'],
  ['*', '*'],
  ['×', '*'],
  ['/', '/'],
  ['÷', '/'],
  ['(', '('],
  [')', ')'],
]);

const BINDS: Partial<Record<Sign, number>> = { '+': 1, '-': 1, '*': 2, '/': 2, '^': 3, '%': 4 };

export function readSign(character: string): Sign {
  const sign = SIGNS.get(character);
  if (!sign) throw new Error(`Unexpected character: ${character}`);
  return sign;
}

/** Whether a value could end with the last token: then the next one needs a sign before it. */
export function endsValue<V>(tokens: Token<V>[]): boolean {
  const last = tokens.at(-1);
  return last === ')' || (typeof last === 'object' && 'value' in last);
}

/** How many parentheses are still open at the end. */
export function countOpen<V>(tokens: Token<V>[]): number {
  let open = 0;
  for (const token of tokens) {
    if (token === '(') open++;
    if (token === ')' && --open < 0) throw new Error('Mismatched parentheses');
  }
  return open;
}

export function evaluate<V>(tokens: Token<V>[], { apply, negate }: Arithmetic<V>): V {
  if (countOpen(tokens) > 0) throw new Error('Mismatched parentheses');
  let at = 0;

  function value(): V {
    const token = tokens[at++];
    if (token === '(') {
      const inside = chain(1);
      if (tokens[at++] !== ')') throw new Error('Bad expression');
      return inside;
    }
    if (token === '-' && negate) return negate(chain(3)); // −2² is −4
    if (typeof token !== 'object') throw new Error('Bad expression');
    return 'value' in token ? token.value : token.prefix(value());
  }

  /** A value and all that follows it with signs that bind at least as strongly as `weakest`. */
  function chain(weakest: number): V {
    let left = value();
    for (;;) {
      const sign = tokens[at];
      const binds = typeof sign === 'string' ? BINDS[sign] : undefined;
      if (typeof sign !== 'string' || !binds || binds < weakest) return left;
      at++;
      left = apply(sign, left, chain(sign === '^' ? binds : binds + 1));
    }
  }

  const result = chain(1);
  if (at < tokens.length) throw new Error('Bad expression');
  return result;
}
