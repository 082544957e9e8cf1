/*
 * Parses the query string of a request into a `Query` tree, which describes columns, filters,
 * order and limits without touching the database. `parseQuery` sends each parameter to a small
 * recursive reader, and these share a `Reader`, a cursor that moves forward as patterns match.
 * Dotted prefixes such as `items.` lead to nested queries held in `embedded`. Syntax errors and
 * requests that are too complex are thrown as `RestError`. `parseList` is separate, for splitting
 * the text of a list that a `Test` keeps whole.
 */
import { RestError } from './errors.ts';

export type Field = {
  kind: 'field';
  name: string;
  path: JsonStep[];
  alias?: string;
  cast?: string;
};
export type Embed = {
  kind: 'embed';
  target: string;
  alias?: string;
  /**
   * What followed a `!`, except `inner` and `left`: `items!fk!inner(id)` gives `['fk']` here and
   * sets `inner`.
   */
  hints: string[];
  inner: boolean;
  spread: boolean;
  select: Item[];
};
export type Item = Field | Embed;
export type JsonStep = { arrow: '->' | '->>'; key: string };
export type Test = {
  kind: 'test';
  name: string;
  path: JsonStep[];
  negated: boolean;
  operator: string;
  modifier?: string;
  /**
   * Still text, with quotes removed only inside `and` and `or` groups. An `in` list keeps its
   * brackets.
   */
  value: string;
};
export type Condition = Test | { kind: 'and' | 'or'; negated: boolean; parts: Condition[] };
export type Order = {
  relation?: string;
  name: string;
  path: JsonStep[];
  descending: boolean;
  nulls?: 'first' | 'last';
};

/** What a request says about one table, and about the tables embedded in it by name. */
export type Query = {
  select: Item[];
  conditions: Condition[];
  order: Order[];
  limit?: number;
  offset?: number;
  /**
   * Keyed by the prefix in the parameter's name. Nothing here checks that `select` embeds the same
   * name.
   */
  embedded: Map<string, Query>;
};

// The database has one connection and no clock that stops a query: what would hold it up or overflow
// its stack is refused here.
const deepestEmbed = 4;
const mostEmbeds = 20;
/** Whatever can nest: conditions, JSON and its paths, patterns, text searches. */
const nesting = /[([{!%*]|->/g;
/**
 * Counts opening marks in one parameter, key and value together, not true depth. Marks side by
 * side count too, so the real depth can never exceed this number.
 */
const mostNesting = 200;
/**
 * Matches a counted repeat such as `a{2}`, a back reference such as `\1`, or a text of 101
 * characters or more. The `s` flag lets line breaks count towards the length.
 */
const costlyPattern = /\{\s*\d|\\\d|.{101}/s;
/** Others, such as `jsonb`, would parse a stored text of any depth. */
const plainType =
  /(text|varchar|(big|small)?int(eger|[248])?|numeric|float[48]?|bool(ean)?|date|time(stamp(tz)?)?|uuid)\b(\[\])?/;

function tooComplex(reason: string): never {
  throw new RestError(400, 'PGRST100', reason);
}

/**
 * A cursor over one text. Reading methods must be called in the order of the syntax, since each
 * one starts where the last match ended.
 */
class Reader {
  position = 0;
  constructor(readonly text: string) {}

  get done() {
    return this.position >= this.text.length;
  }

  take(pattern: RegExp): string | undefined {
    // Sticky matching succeeds only exactly at `position`, never further on, so no text can be
    // skipped unnoticed. On a miss the position stays put and the caller can try another pattern.
    const sticky = new RegExp(pattern, 'y');
    sticky.lastIndex = this.position;
    const match = sticky.exec(this.text);
    if (!match) return undefined;
    this.position = sticky.lastIndex;
    return match[0];
  }

  expect(pattern: RegExp, what: string): string {
    return this.take(pattern) ?? this.fail(what);
  }

  fail(what: string): never {
    const found = this.done ? 'end of input' : `"${this.text[this.position]}"`;
    throw new RestError(
      400,
      'PGRST100',
      `"failed to parse (${this.text})" (line 1, column ${this.position + 1})`,
      `unexpected ${found} expecting ${what}`,
    );
  }

  /**
   * An unquoted name may hold spaces and hyphens, but a hyphen before `>` starts a JSON arrow:
   * `first-name->a` gives `first-name`. Names with dots, commas or brackets must be quoted.
   */
  name(): string {
    const quoted = this.take(/"(?:[^"\\]|\\.)*"/);
    return quoted
      ? unquote(quoted)
      : this.expect(/(?:[^\s,.:()"!>-]|-(?!>)| )+/, 'field name').trim();
  }

  /**
   * `->a->>b` gives two steps, and text without an arrow gives an empty list.
   */
  path(): JsonStep[] {
    const steps: JsonStep[] = [];
    for (;;) {
      const arrow = this.take(/->>?/);
      if (!arrow) return steps;
      steps.push({ arrow: arrow === '->' ? '->' : '->>', key: this.name() });
    }
  }
}

const unquote = (text: string) => text.slice(1, -1).replace(/\\(.)/g, '$1');

function parseSelect(text: string): Item[] {
  const reader = new Reader(text);
  const items = readItems(reader);
  // `readItems` stops at the first thing that is not a comma, so a stray `)` would otherwise be
  // dropped silently.
  if (!reader.done) reader.fail('end of input');
  if (countEmbeds(items) > mostEmbeds)
    tooComplex(`At most ${mostEmbeds} resources can be embedded`);
  return items;
}

/**
 * Returns the total over all levels while checking the depth: `a(b(c(id)))` counts 3, and an embed
 * at level 5 throws.
 */
function countEmbeds(items: Item[], depth = 1): number {
  const embeds = items.filter((item) => item.kind === 'embed');
  if (embeds.length && depth > deepestEmbed)
    tooComplex(`Resources can be embedded at most ${deepestEmbed} levels deep`);
  return embeds.reduce((sum, embed) => sum + 1 + countEmbeds(embed.select, depth + 1), 0);
}

function readItems(reader: Reader): Item[] {
  const items: Item[] = [];
  // Allows an empty list, as in `items()`. After a comma an item is required.
  if (reader.done || reader.text[reader.position] === ')') return items;
  do items.push(readItem(reader));
  while (reader.take(/\s*,\s*/));
  return items;
}

function readItem(reader: Reader): Item {
  const spread = !!reader.take(/\.\.\./);
  if (reader.take(/\*/)) return { kind: 'field', name: '*', path: [] };
  let name = reader.name();
  // A single colon ends an alias, while a double one starts a cast: `total:price::text` has the
  // alias `total`, the name `price` and the cast `text`.
  const alias = reader.take(/:(?!:)/) && name;
  if (alias) name = reader.name();
  const hints: string[] = [];
  while (reader.take(/!/)) hints.push(reader.name());
  // A bracket after the name is what makes an embed. Its items are read by recursion, which stops
  // at the matching `)`.
  if (reader.take(/\(/)) {
    if (
      reader.text[reader.position] === ')' &&
      ['count', 'sum', 'avg', 'min', 'max'].includes(name)
    ) {
      throw new RestError(400, 'PGRST123', 'Use of aggregate functions is not allowed');
    }
    const select = readItems(reader);
    reader.expect(/\)/, '")"');
    const inner = hints.includes('inner');
    return {
      kind: 'embed',
      target: name,
      alias: alias || undefined,
      spread,
      inner,
      select,
      hints: hints.filter((hint) => !['inner', 'left'].includes(hint)),
    };
  }
  const path = reader.path();
  const cast = reader.take(/::/) && reader.expect(plainType, 'the name of a plain type');
  if (reader.take(/\.(count|sum|avg|min|max)\(\)/))
    throw new RestError(400, 'PGRST123', 'Use of aggregate functions is not allowed');
  return { kind: 'field', name, path, alias: alias || undefined, cast: cast || undefined };
}

/** `eq.5`, `not.in.(1,2)`, `like(any).{a*,b*}` */
function readTest(
  reader: Reader,
  field: { name: string; path: JsonStep[] },
  value: (reader: Reader) => string,
): Test {
  // `not.in.(1,2)` gives `negated`, the operator `in` and the value `(1,2)`.
  const negated = !!reader.take(/not\./);
  const operator = reader.expect(/[a-z]+/, 'operator');
  const modifier = reader.take(/\([a-z_]+\)/i)?.slice(1, -1);
  reader.expect(/\./, 'operator (eq, gt, ...)');
  // The caller decides where a value ends: at the end of the text for a plain parameter, at a
  // comma or bracket inside a group.
  const text = value(reader);
  if (operator.endsWith('match') && costlyPattern.test(text))
    tooComplex('A pattern has at most 100 characters, no counted repeats and no back references');
  return { kind: 'test', ...field, negated, operator, modifier, value: text };
}

/**
 * A list in round or curly brackets is taken whole, so that in `(a.in.(1,2),b.eq.3)` the comma
 * between 1 and 2 does not end the test. Other values end at a comma or `)` unless quoted.
 */
const valueInTree = (reader: Reader): string => {
  const quoted = reader.take(/"(?:[^"\\]|\\.)*"/);
  if (quoted) return unquote(quoted);
  return reader.take(/\((?:"(?:[^"\\]|\\.)*"|[^()"])*\)|\{[^{}]*\}/) ?? reader.take(/[^,)]*/) ?? '';
};

function readTree(reader: Reader): Condition[] {
  reader.expect(/\(/, '"("');
  const parts: Condition[] = [];
  do {
    // The word must be followed directly by a bracket, so a column named `or` still reads as a
    // field in `or.eq.1`. The bracket itself is left for the recursive call, which expects it.
    const group = reader.take(/\s*(not\.)?(and|or)(?=\()/)?.trim();
    if (group)
      parts.push({
        kind: group.endsWith('and') ? 'and' : 'or',
        negated: group.startsWith('not'),
        parts: readTree(reader),
      });
    else {
      // The name has to be read before the path, as both move the same reader.
      const field = { name: reader.name(), path: reader.path() };
      reader.expect(/\./, '"."');
      parts.push(readTest(reader, field, valueInTree));
    }
  } while (reader.take(/\s*,/));
  reader.expect(/\)/, '")"');
  return parts;
}

/**
 * `items(price).desc.nullslast` orders by `price` of the relation `items`, descending, with nulls
 * last. Direction comes before nulls, and without one the order is ascending.
 */
function parseOrder(text: string): Order[] {
  const reader = new Reader(text);
  const orders: Order[] = [];
  do {
    let name = reader.name();
    const relation = reader.take(/\(/) && name;
    if (relation) name = reader.name();
    const path = reader.path();
    if (relation) reader.expect(/\)/, '")"');
    const descending = reader.take(/\.(asc|desc)(?![a-z])/) === '.desc';
    // Stays undefined when the request says nothing about nulls.
    const nulls = reader.take(/\.nulls(first|last)/)?.slice('.nulls'.length) as Order['nulls'];
    orders.push({ relation: relation || undefined, name, path, descending, nulls });
  } while (reader.take(/,/));
  return reader.done ? orders : reader.fail('end of input');
}

/** `in` lists are written `(1,"two, three")`. */
export function parseList(text: string): string[] {
  const reader = new Reader(text);
  const values: string[] = [];
  reader.expect(/\(/, '"("');
  // `()` must be caught here, because the loop would read it as a list of one empty text.
  if (reader.take(/\)$/)) return values;
  do {
    const quoted = reader.take(/"(?:[^"\\]|\\.)*"/);
    values.push(quoted ? unquote(quoted) : (reader.take(/[^,)]*/) ?? ''));
  } while (reader.take(/,/));
  // The closing bracket has to be the last character, so text after the list is an error.
  reader.expect(/\)$/, '")"');
  return values;
}

/**
 * Refuses signs, fractions and an empty text, which `Number` alone would accept.
 */
const toCount = (text: string) => {
  if (!/^\d+$/.test(text))
    throw new RestError(400, 'PGRST100', `"failed to parse (${text})"`, 'expecting a whole number');
  return Number(text);
};

const emptyQuery = (select: Item[]): Query => ({
  select,
  conditions: [],
  order: [],
  embedded: new Map(),
});

/** Reads the query string; `ignored` names parameters that mean something else, such as a function's arguments. */
export function parseQuery(
  parameters: [key: string, value: string][],
  ignored: (key: string) => boolean,
): Query {
  // Has to come before any parsing, because the readers call themselves once per level.
  if (parameters.some((pair) => (pair.join().match(nesting)?.length ?? 0) > mostNesting))
    tooComplex('A parameter is nested too deeply');
  // The first `select` counts, and a missing or empty one means all columns.
  const select = parameters.find(([key]) => key === 'select')?.[1];
  const root = emptyQuery(parseSelect(select || '*'));
  for (const [key, value] of parameters) {
    if (['select', 'columns', 'on_conflict'].includes(key) || ignored(key)) continue;
    // `items.order` belongs to the embedded `items`; `not.or` and `data->>a.b` have dots of their own.
    const [, prefix = '', last = key] =
      /^((?:(?!not\.(?:and|or)$)[^.>"]+\.)*)(.+)$/.exec(key) ?? [];
    let query = root;
    for (const name of prefix.split('.').slice(0, -1)) {
      // Parameters with the same prefix share one nested query, whichever comes first. Its
      // `select` stays empty, as embedded columns are listed in the root's `select`.
      const embedded = query.embedded.get(name) ?? emptyQuery([]);
      query.embedded.set(name, embedded);
      query = embedded;
    }
    if (last === 'order') query.order = parseOrder(value);
    else if (last === 'limit') query.limit = toCount(value);
    else if (last === 'offset') query.offset = toCount(value);
    else if (/^(not\.)?(and|or)$/.test(last)) {
      const reader = new Reader(value);
      // Conditions add up over repeated parameters, whereas a later `order`, `limit` or `offset`
      // replaces the earlier one.
      query.conditions.push({
        kind: last.endsWith('and') ? 'and' : 'or',
        negated: last.startsWith('not'),
        parts: readTree(reader),
      });
      if (!reader.done) reader.fail('end of input');
    } else {
      const field = new Reader(last);
      // The value is the whole rest of the text, so `name=eq.a,b` compares with `a,b` and needs no
      // quotes.
      const test = readTest(
        new Reader(value),
        { name: field.name(), path: field.path() },
        (reader) => reader.text.slice(reader.position),
      );
      query.conditions.push(test);
    }
  }
  return root;
}
