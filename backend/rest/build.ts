/*
 * Composes SQL from a parsed REST query. `select` first builds a lateral join for each embedded
 * resource, then the conditions, columns and order, which refer to those joins by alias. `lateral`
 * calls `joins` again for resources embedded deeper, so the SQL nests as the request does. `link`
 * searches the catalog for what connects two tables, and `linkedRows` turns that into a `from` and
 * a condition. Conditions also mark the joins that the count needs, so the count must be put
 * together after them. A request that can't be met throws a `RestError`.
 */
import type { Catalog, Column, ForeignKey, Table } from '../catalog.ts';
import { ident, join, raw, type Sql, sql } from '../sql.ts';
import { RestError } from './errors.ts';
import {
  type Condition,
  type Embed,
  type Field,
  type JsonStep,
  parseList,
  type Query,
  type Test,
} from './parse.ts';

/** Where columns come from: a table, or the result of a function whose columns may be unknown. */
type Source = { name: string; columns: Column[] };

/**
 * `outward` means that the table embedding the other holds the key. With a `junction`, `key` leads
 * from the table in between to the embedding table, and `junction` from there to the target.
 */
type KeyLink = {
  key: ForeignKey;
  target: Table;
  toMany: boolean;
  outward: boolean;
  junction?: ForeignKey;
};
/** `computedBy` names a function that takes a row and answers the rows that belong to it. */
type Link = KeyLink | { computedBy: string; from: string; target: Table; toMany: boolean };
/**
 * An embed with its finished join. `names` are those by which the request may refer to it, `alias`
 * the one it has in the SQL.
 */
type Joined = {
  embed: Embed;
  names: string[];
  alias: string;
  link: Link;
  sql: Sql;
  isNeededToCount: boolean;
};

const operators: Record<string, string> = {
  eq: '=',
  neq: '<>',
  gt: '>',
  gte: '>=',
  lt: '<',
  lte: '<=',
  like: 'like',
  ilike: 'ilike',
  match: '~',
  imatch: '~*',
  cs: '@>',
  cd: '<@',
  ov: '&&',
  sl: '<<',
  sr: '>>',
  nxr: '&<',
  nxl: '&>',
  adj: '-|-',
  isdistinct: 'is distinct from',
};
const textSearch: Record<string, string> = {
  fts: 'to_tsquery',
  plfts: 'plainto_tsquery',
  phfts: 'phraseto_tsquery',
  wfts: 'websearch_to_tsquery',
};

/** Turns a parsed query into SQL. One instance serves one request, so that every alias is unique. */
export class Builder {
  private aliases = 0;
  constructor(
    private readonly catalog: Catalog,
    private readonly maxRows: number,
  ) {}

  /** `from` must be visible under the name `alias`. */
  select(source: Source, from: Sql, alias: string, query: Query, limitRows = true) {
    const joins = this.joins(source, alias, query);
    // This must come before the count is built: `condition` sets `isNeededToCount` on a join whose
    // absence is tested.
    const where = query.conditions.map((condition) =>
      this.condition(condition, source, alias, joins),
    );
    // The rows and the count share source and conditions. The count has no limit, so it tells how
    // many rows there are beyond the page.
    const clauses = (list: Joined[]) =>
      sql`from ${from} ${join(
        list.map((item) => item.sql),
        ' ',
      )}${this.where(where)}`;
    // The request can lower the limit but not raise it: with `maxRows` at 1000, a limit of 5000
    // gives 1000 and one of 20 gives 20.
    const limit = limitRows ? Math.min(query.limit ?? Infinity, this.maxRows) : query.limit;
    return {
      rows: sql`select ${this.columns(source, alias, query, joins)} ${clauses(joins)}${this.order(query, source, alias, joins)}${this.page(limit, query.offset)}`,
      count: sql`select count(*) ${clauses(joins.filter((item) => item.isNeededToCount))}`,
    };
  }

  where(conditions: Sql[]): Sql {
    return conditions.length ? sql` where ${join(conditions, ' and ')}` : raw('');
  }

  /** The columns a statement must return so that `query` can be answered from them. */
  returning(table: Table, alias: string, query: Query): Sql {
    // Besides the chosen fields, the joins need their key columns. If posts are returned with
    // `title` and an embedded user, the result is `title, user_id`. A computed relation takes the
    // whole row, hence `*`. The set below drops columns that are named twice.
    const names = query.select
      .flatMap((item) => {
        if (item.kind === 'field') return item.name;
        const link = this.link(table.name, item);
        if ('computedBy' in link) return '*';
        return link.outward ? link.key.columns : link.key.targetColumns;
      })
      .concat(query.order.filter((order) => !order.relation).map((order) => order.name));
    if (names.includes('*')) return sql`${ident(alias)}.*`;
    return join([...new Set(names)].map((name) => ident(alias, name)));
  }

  condition(condition: Condition, source: Source, alias: string, joins: Joined[] = []): Sql {
    const negation = raw(condition.negated ? 'not ' : '');
    // The parentheses keep a group together: without them, an `or` inside an `and` would be read
    // in the wrong order, and `not` would apply to the first part alone.
    if (condition.kind !== 'test') {
      return sql`${negation}(${join(
        condition.parts.map((part) => this.condition(part, source, alias, joins)),
        ` ${condition.kind} `,
      )})`;
    }
    // On an embedded resource, `is.null` asks whether it has no rows. `value` is then null for
    // both kinds of join, as `json_agg` over no rows gives null too.
    const joined = joins.find((item) => item.names.includes(condition.name));
    if (joined && condition.operator === 'is' && condition.value === 'null') {
      joined.isNeededToCount = true;
      return sql`${negation}(${ident(joined.alias, 'value')} is null)`;
    }
    return sql`${negation}(${this.test(condition, this.field(source, alias, condition))})`;
  }

  private test({ operator, modifier, value }: Test, field: Sql): Sql {
    // The list becomes one array literal such as `{"1","2"}`, so a single operand holds any number
    // of values.
    if (operator === 'in') return sql`${field} = any(${arrayText(parseList(value))})`;
    if (operator === 'is') {
      // `is` needs a keyword, not a value, so the text is looked up and inserted raw: `Not_Null`
      // becomes `not null`.
      const word = {
        null: 'null',
        not_null: 'not null',
        true: 'true',
        false: 'false',
        unknown: 'unknown',
      }[value.toLowerCase()];
      if (!word)
        throw new RestError(
          400,
          'PGRST100',
          `"failed to parse filter (is.${value})" (line 1, column 4)`,
          `unexpected "${value[0]}" expecting null, not_null, true, false or unknown`,
        );
      return sql`${field} is ${raw(word)}`;
    }
    // For text search the modifier is the language: `fts` with `english` and `cat` gives
    // `to_tsquery('english', 'cat')`. For the operators further down it is `all` or `any`.
    if (textSearch[operator]) {
      const language = modifier ? sql`${modifier}, ` : raw('');
      return sql`${field} @@ ${raw(textSearch[operator])}(${language}${value})`;
    }
    const symbol = Object.hasOwn(operators, operator) && operators[operator];
    if (!symbol)
      throw new RestError(
        400,
        'PGRST100',
        `"failed to parse filter (${operator}.${value})" (line 1, column 1)`,
        `unexpected "${operator[0]}" expecting operator (eq, gt, ...)`,
      );
    // `*` can stand for `%` in both `like` and `ilike`: `jo*` becomes `jo%`.
    const operand = operator.endsWith('like') ? value.replaceAll('*', '%') : value;
    // With a modifier the operand is an array literal: `eq` with `any` and `{1,2}` asks whether
    // the field equals 1 or 2.
    return modifier
      ? sql`${field} ${raw(symbol)} ${raw(modifier === 'all' ? 'all' : 'any')}(${operand})`
      : sql`${field} ${raw(symbol)} ${operand}`;
  }

  private field(
    source: Source,
    alias: string,
    { name, path }: { name: string; path: JsonStep[] },
  ): Sql {
    const column = ident(alias, name);
    if (!path.length) return column;
    // Other types are turned into JSON first, so that a path can also lead into arrays and
    // composite values. A column missing from the list, as with a function whose columns are
    // unknown, is taken to be JSON already.
    const isJson = /^jsonb?$/.test(
      source.columns.find((item) => item.name === name)?.base ?? 'jsonb',
    );
    // A whole number is passed as a number, because `->0` takes an array's first element while
    // `->'0'` looks for a key of that name.
    const steps = path.map(
      ({ arrow, key }) => sql`${raw(arrow)}${/^-?\d+$/.test(key) ? Number(key) : key}`,
    );
    return sql`(${isJson ? column : sql`to_jsonb(${column})`}${join(steps, '')})`;
  }

  private columns(source: Source, alias: string, query: Query, joins: Joined[]): Sql {
    const items = query.select.flatMap((item): Sql[] => {
      if (item.kind === 'field') return [this.column(source, alias, item)];
      // Compares the objects themselves, not their names: `joins` keeps the embeds of this same
      // query, so two embeds of one table stay apart.
      const joined = joins.find(({ embed }) => embed === item) ?? notEmbedded(item.target);
      const { toMany, target } = joined.link;
      const value = ident(joined.alias, 'value');
      if (!item.spread) {
        // A list without rows comes out of `json_agg` as null, but is answered as `[]`.
        const json = toMany ? sql`coalesce(${value}, '[]')` : value;
        // An embed without columns serves only to filter or order, so it is left out of the
        // answer.
        return item.select.length ? [sql`${json} as ${ident(item.alias ?? item.target)}`] : [];
      }
      if (toMany) notToOne('PGRST119', 'spread operation', source.name, item.target);
      // A spread takes its columns out of the embedded JSON, so they arrive as JSON, and as null
      // where no row was found.
      return this.names(target, item).map((name) => sql`${value}->${name} as ${ident(name)}`);
    });
    return items.length ? join(items) : raw('');
  }

  /** What the columns of an embedded row are called. */
  private names(table: Table, { select }: Embed): string[] {
    // These must equal the names that `columns` gives inside the embedded row, since a spread
    // looks its values up by them.
    return select.flatMap((item) => {
      if (item.kind === 'embed')
        return item.spread
          ? this.names(this.link(table.name, item).target, item)
          : [item.alias ?? item.target];
      if (item.name === '*') return table.columns.map((column) => column.name);
      // The order is alias, last step of the path, column: `data->address->city` is called `city`.
      // `column` follows the same order.
      return [item.alias ?? item.path.at(-1)?.key ?? item.name];
    });
  }

  private column(source: Source, alias: string, item: Field): Sql {
    if (item.name === '*') return sql`${ident(alias)}.*`;
    // `count` is the aggregate unless the source has a column of that name.
    if (item.name === 'count' && !source.columns.some((column) => column.name === 'count'))
      return sql`count(*) as ${ident(item.alias ?? 'count')}`;
    const value = this.field(source, alias, item);
    return sql`${item.cast ? sql`${value}::${raw(item.cast)}` : value} as ${ident(item.alias ?? item.path.at(-1)?.key ?? item.name)}`;
  }

  private order(query: Query, source: Source, alias: string, joins: Joined[]): Sql {
    if (!query.order.length) return raw('');
    const terms = query.order.map((order) => {
      const direction = raw(
        `${order.descending ? ' desc' : ' asc'}${order.nulls ? ` nulls ${order.nulls}` : ''}`,
      );
      const { relation } = order;
      if (!relation) return sql`${this.field(source, alias, order)}${direction}`;
      const joined = joins.find((item) => item.names.includes(relation)) ?? notEmbedded(relation);
      if (joined.link.toMany) notToOne('PGRST118', 'related order', source.name, relation);
      // `lateral` adds this column beside `value`, because the outer query can't reach columns
      // inside the join.
      return sql`${ident(joined.alias, `order_${order.name}`)}${direction}`;
    });
    return sql` order by ${join(terms)}`;
  }

  private page(limit?: number, offset?: number): Sql {
    // A limit of 0 is kept and gives no rows, while an offset of 0 is left out. `Infinity` means
    // that neither the request nor `maxRows` set a limit.
    return raw(
      `${limit === undefined || limit === Infinity ? '' : ` limit ${limit}`}${offset ? ` offset ${offset}` : ''}`,
    );
  }

  private joins(source: Source, alias: string, query: Query): Joined[] {
    const embeds = query.select.filter((item): item is Embed => item.kind === 'embed');
    // Filters, order or limits for a resource that isn't selected are refused instead of ignored.
    for (const name of query.embedded.keys()) {
      if (!embeds.some((embed) => embed.alias === name || embed.target === name)) notEmbedded(name);
    }
    return embeds.map((embed) => {
      const names = [embed.alias, embed.target].filter((name) => name !== undefined);
      // Settings may be given under the alias or the target; if both exist, those of the alias
      // win.
      const settings = names.map((name) => query.embedded.get(name)).find(Boolean);
      // The embed becomes a query of its own. Its columns come last, so they replace those that
      // the settings may hold.
      const inner: Query = {
        conditions: [],
        order: [],
        embedded: new Map(),
        ...settings,
        select: embed.select,
      };
      const link = this.link(source.name, embed);
      // The columns of this resource by which the outer query sorts; `lateral` has to expose them.
      const orderNames = query.order
        .filter((order) => order.relation && names.includes(order.relation))
        .map((order) => order.name);
      return {
        embed,
        names,
        link,
        ...this.lateral(alias, link, embed, inner, orderNames),
        isNeededToCount: embed.inner,
      };
    });
  }

  /** A lateral join whose column `value` is the embedded JSON. */
  private lateral(parent: string, link: Link, embed: Embed, query: Query, orderNames: string[]) {
    // Both names use the same number, `e1` and `t1`, so they must be taken before the nested call
    // of `joins` counts on.
    const [alias, inside] = [`e${++this.aliases}`, `t${this.aliases}`];
    const { from, on } = linkedRows(link, parent, inside);
    const joins = this.joins(link.target, inside, query);
    const conditions = [
      on,
      ...query.conditions.map((condition) => this.condition(condition, link.target, inside, joins)),
    ];
    const body = sql`from ${from} ${join(
      joins.map((item) => item.sql),
      ' ',
    )}${this.where(conditions)}`;
    // An embed without columns still gets a constant, so that each row found has content and
    // `value` can be tested for null.
    const columns = embed.select.length
      ? this.columns(link.target, inside, query, joins)
      : sql`1 as present`;
    const kind = raw(embed.inner ? 'inner' : 'left');
    // To one row: the subquery returns the row or nothing, so an inner join with `on true` already
    // drops parents without a match.
    if (!link.toMany) {
      const orderColumns = orderNames.map(
        (name) => sql`, ${ident(inside, name)} as ${ident(`order_${name}`)}`,
      );
      return {
        alias,
        sql: sql`${kind} join lateral (select (select row_to_json(_row) from (select ${columns}) _row) as value${join(orderColumns, '')} ${body} limit 1) as ${ident(alias)} on true`,
      };
    }
    // The limit holds for each parent by itself: a limit of 5 gives up to five rows under each of
    // them.
    const page = this.page(Math.min(query.limit ?? Infinity, this.maxRows), query.offset);
    const rows = sql`select ${columns} ${body}${this.order(query, link.target, inside, joins)}${page}`;
    // An aggregate returns one row even when it has nothing to collect. An inner join must
    // therefore test `value`, or parents without rows would stay.
    return {
      alias,
      sql: sql`${kind} join lateral (select json_agg(_row) as value from (${rows}) _row) as ${ident(alias)} on ${raw(embed.inner ? `${alias}.value is not null` : 'true')}`,
    };
  }

  /** Finds the function, or else the one foreign key, that joins `from` and the embedded name, which may be a table, key or column. */
  private link(from: string, embed: Embed): Link {
    const { tables, foreignKeys, functions } = this.catalog;
    const table = (name: string) => tables.find((item) => item.name === name) ?? notEmbedded(name);
    // A function that fits is taken before foreign keys are looked at, so it can't be ambiguous
    // with them.
    const computed = functions.find(
      ({ name, relates }) => name === embed.target && relates?.from === from,
    )?.relates;
    if (computed)
      return {
        computedBy: embed.target,
        from,
        target: table(computed.to),
        toMany: computed.toMany,
      };
    // A hint may be the key's name, the other table or the single column on either side. For a
    // link through a junction, the other table is the junction.
    const fits = (key: ForeignKey, hint: string, other: string) =>
      hint === key.name ||
      hint === other ||
      (key.columns.length === 1 && hint === key.columns[0]) ||
      (key.targetColumns.length === 1 && hint === key.targetColumns[0]);
    const links: KeyLink[] = [];
    for (const key of foreignKeys) {
      // The key lies in `from`: posts can embed their user as `users`, as the key's name or as
      // `user_id`.
      if (
        key.table === from &&
        (embed.target === key.target ||
          embed.target === key.name ||
          (key.columns.length === 1 && embed.target === key.columns[0]))
      ) {
        links.push({ key, target: table(key.target), toMany: false, outward: true });
      }
      // The key points to `from`: a user has many posts, unless the key is unique, which leaves at
      // most one.
      if (key.target === from && (embed.target === key.table || embed.target === key.name)) {
        links.push({ key, target: table(key.table), toMany: !key.isUnique, outward: false });
      }
      if (key.target !== from) continue;
      for (const other of foreignKeys) {
        const bridge = table(key.table);
        // A table counts as a junction only if its primary key includes the columns of both keys,
        // as in `film_actor` with the key `film_id, actor_id`. One with just an `id` as its key
        // doesn't connect the two.
        const joinsBoth =
          other !== key &&
          other.table === key.table &&
          other.target === embed.target &&
          [...key.columns, ...other.columns].every((column) => bridge.primaryKey.includes(column));
        if (joinsBoth)
          links.push({
            key,
            junction: other,
            target: table(other.target),
            toMany: true,
            outward: false,
          });
      }
    }
    // Without hints all links remain; with several, a link must fit each of them.
    let found = links.filter(({ key, target, junction }) =>
      embed.hints.every((hint) => fits(key, hint, junction ? key.table : target.name)),
    );
    // A table that refers to itself: its own name means the children, the column or key name the parent.
    const [first, second] = found;
    if (found.length === 2 && first?.key === second?.key)
      found = found.filter((link) => link.outward === (embed.target !== from));
    const [only, other] = found;
    if (only && !other) return only;
    // More than one link is left, so the answer lists them with the hints that would tell them
    // apart.
    if (only) {
      throw new RestError(
        300,
        'PGRST201',
        `Could not embed because more than one relationship was found for '${from}' and '${embed.target}'`,
        found.map(({ key, toMany }) => ({
          cardinality: toMany ? 'one-to-many' : 'many-to-one',
          embedding: `${from} with ${embed.target}`,
          relationship: `${key.name} using ${key.table}(${key.columns}) and ${key.target}(${key.targetColumns})`,
        })),
        `Try changing '${embed.target}' to one of the following: ${found.map(({ key }) => `'${embed.target}!${key.name}'`).join(', ')}. Find the desired relationship in the 'details' key.`,
      );
    }
    throw new RestError(
      400,
      'PGRST200',
      `Could not find a relationship between '${from}' and '${embed.target}' in the schema cache`,
      `Searched for a foreign key relationship between '${from}' and '${embed.target}'${embed.hints.length ? ` using the hint '${embed.hints[0]}'` : ''} in the schema 'public', but no matches were found.`,
    );
  }
}

/** The rows, called `inside`, that belong to the row called `parent`. */
function linkedRows(link: Link, parent: string, inside: string): { from: Sql; on: Sql } {
  if ('computedBy' in link) {
    // The cast gives the function the table's row type, even if the parent is the result of a
    // statement. That is why `returning` asks for all columns here.
    const row = sql`${ident(parent)}::public.${ident(link.from)}`;
    return {
      from: sql`public.${ident(link.computedBy)}(${row}) as ${ident(inside)}`,
      on: raw('true'),
    };
  }
  // Columns are paired by position: a key `(a, b)` to `(x, y)` gives `owner.a = target.x and
  // owner.b = target.y`.
  const match = (key: ForeignKey, owner: string, target: string) =>
    join(
      key.columns.map(
        (column, i) => sql`${ident(owner, column)} = ${ident(target, key.targetColumns[i] ?? '')}`,
      ),
      ' and ',
    );
  const from = sql`public.${ident(link.target.name)} as ${ident(inside)}`;
  // The side that holds the key differs: from posts to users it is `posts.user_id = t1.id`, from
  // users to posts `t1.user_id = users.id`.
  if (!link.junction)
    return {
      from,
      on: link.outward ? match(link.key, parent, inside) : match(link.key, inside, parent),
    };
  // Derived from `inside`, which is unique, so nested junctions don't clash.
  const junction = `${inside}_junction`;
  return {
    from: sql`public.${ident(link.key.table)} as ${ident(junction)} join ${from} on ${match(link.junction, junction, inside)}`,
    on: match(link.key, junction, parent),
  };
}

function notToOne(code: string, wish: string, from: string, to: string): never {
  throw new RestError(
    400,
    code,
    `A ${wish} on '${to}' is not possible`,
    `'${from}' and '${to}' do not form a many-to-one or one-to-one relationship`,
  );
}

/**
 * The type `never` lets a call stand after `??`, where what is found keeps its type without
 * undefined.
 */
function notEmbedded(name: string): never {
  throw new RestError(
    400,
    'PGRST108',
    `'${name}' is not an embedded resource in this request`,
    null,
    `Verify that '${name}' is included in the 'select' query parameter.`,
  );
}

/**
 * Quotes keep a comma, a brace or the word `NULL` inside a value as plain text. Quotes and
 * backslashes are escaped: `a"b` becomes `"a\"b"`.
 */
const arrayText = (values: string[]) =>
  `{${values.map((value) => `"${value.replace(/["\\]/g, '\\$&')}"`).join(',')}}`;
