/*
 * Describes the schema `public` as plain data: tables and views, foreign keys, functions and
 * enums. The types give the shape of that description, and a single query on the system catalogs
 * builds it as JSON inside Postgres, so nothing is assembled here. The parts refer to each other
 * by name: a key or a function names its table, which a reader looks up in the list of tables.
 * Nothing is kept between calls, so a later change of the schema needs a new read.
 */
import type { Database } from './database.ts';
import { sql } from './sql.ts';

export type Column = {
  name: string;
  type: string;
  base: string;
  /**
   * A view's columns count as nullable, as Postgres keeps no not-null mark for them. For a
   * function's result this is a plain false, and `Func.nullable` holds the real answer.
   */
  nullable: boolean;
  /**
   * The SQL text of the default, or null without one. An identity column gets a `nextval('…')`
   * call on its sequence instead, and a computed column gets null.
   */
  default: string | null;
  /**
   * True for computed columns and `generated always as identity`. An identity `by default` accepts
   * a written value, so it is false there.
   */
  generated: boolean;
};
/**
 * Holds partitioned and foreign tables too; `isView` covers materialized views. `primaryKey` is
 * empty where there is none.
 */
export type Table = { name: string; isView: boolean; columns: Column[]; primaryKey: string[] };
/**
 * Both ends must be in `public`: a key to a table of another schema is left out. `isUnique` asks
 * for a unique index without a condition whose columns all lie within the key. An index on (a)
 * makes the key (a, b) unique, but an index on (a, b) doesn't do so for the key (a).
 */
export type ForeignKey = {
  name: string;
  table: string;
  columns: string[];
  target: string;
  /**
   * Pairs with `columns` by position, in the order the constraint lists them.
   */
  targetColumns: string[];
  isUnique: boolean;
};
export type Argument = {
  /**
   * Empty for an argument declared without a name.
   */
  name: string;
  type: string;
  base: string;
  /**
   * Defaults belong to the last arguments: of 3 with 1 default, the first two are required.
   */
  required: boolean;
  variadic: boolean;
};
/**
 * An overloaded function has one entry for each signature. Procedures, aggregates, window
 * functions and trigger functions are left out.
 */
export type Func = {
  name: string;
  arguments: Argument[];
  volatile: boolean;
  isSet: boolean;
  returns: 'void' | 'scalar' | 'row';
  type: string;
  base: string;
  /**
   * The table or view of `public` whose row type the function returns, else null.
   */
  table: string | null;
  /**
   * Filled from `returns table` and out parameters alone. A function that returns a table's row
   * type has none here, and its columns are found through `table`.
   */
  columns: Column[];
  /** The result's columns that may be null, from `comment on function … is 'nullable: a, b'`. */
  nullable: string[];
  /** Set where it takes one row of a table and answers rows of another: a computed relationship. */
  relates: { from: string; to: string; toMany: boolean } | null;
};
export type Catalog = {
  tables: Table[];
  foreignKeys: ForeignKey[];
  functions: Func[];
  enums: { name: string; values: string[] }[];
};

/** Reads what schema `public` holds. `type` is a full SQL type, `base` its short name (`_text` for `text[]`). */
export async function readCatalog(database: Database): Promise<Catalog> {
  // The names of the four result columns must equal the keys of `Catalog`; "foreignKeys" is quoted
  // because Postgres would fold it to lower case. `json_agg` over no rows gives null, hence
  // `coalesce` to an empty list.
  const [row] = await database.run(sql`
    with columns as (
      select a.attrelid, a.attnum, json_build_object(
        'name', a.attname, 'type', format_type(a.atttypid, a.atttypmod), 'base', t.typname,
        'nullable', not a.attnotnull, 'generated', a.attgenerated <> '' or a.attidentity = 'a',
        'default', case when a.attidentity <> '' then format('nextval(%L)', pg_get_serial_sequence(a.attrelid::regclass::text, a.attname))
                        when a.attgenerated = '' then pg_get_expr(d.adbin, d.adrelid) end) as info
      from pg_attribute a join pg_type t on t.oid = a.atttypid
      left join pg_attrdef d on d.adrelid = a.attrelid and d.adnum = a.attnum
      where a.attnum > 0 and not a.attisdropped
    ), tables as (
      select c.oid, c.relname as name, c.relkind, c.reltype from pg_class c
      where c.relnamespace = 'public'::regnamespace and c.relkind in ('r', 'v', 'm', 'p', 'f')
    ), names as (
      select conrelid, oid,
        (select json_agg(attname order by i) from unnest(conkey) with ordinality k(n, i) join pg_attribute on attrelid = conrelid and attnum = n) as columns,
        (select json_agg(attname order by i) from unnest(confkey) with ordinality k(n, i) join pg_attribute on attrelid = confrelid and attnum = n) as target_columns
      from pg_constraint where contype in ('p', 'f')
    )
    select
      (select coalesce(json_agg(json_build_object('name', t.name, 'isView', t.relkind in ('v', 'm'),
          'columns', (select coalesce(json_agg(info order by attnum), '[]') from columns where attrelid = t.oid),
          'primaryKey', coalesce((select n.columns from names n join pg_constraint p using (oid) where p.contype = 'p' and p.conrelid = t.oid), '[]')
        ) order by t.name), '[]') from tables t) as tables,
      (select coalesce(json_agg(json_build_object('name', k.conname, 'table', s.name, 'target', t.name,
          'columns', n.columns, 'targetColumns', n.target_columns,
          'isUnique', exists (select from pg_index i where i.indrelid = k.conrelid and i.indisunique and i.indpred is null
                              and i.indkey::int2[] <@ k.conkey)
        ) order by k.conname), '[]')
        from pg_constraint k join names n using (oid) join tables s on s.oid = k.conrelid join tables t on t.oid = k.confrelid
        where k.contype = 'f') as "foreignKeys",
      (select coalesce(json_agg(json_build_object('name', p.proname, 'volatile', p.provolatile = 'v', 'isSet', p.proretset,
          'arguments', (select coalesce(json_agg(json_build_object('name', coalesce(a.name, ''), 'type', format_type(a.type, null), 'base', t.typname,
              'required', a.i <= p.pronargs - p.pronargdefaults, 'variadic', a.mode = 'v') order by a.i), '[]')
            from unnest(p.proargtypes::oid[], p.proargnames[:p.pronargs], p.proargmodes[:p.pronargs]) with ordinality a(type, name, mode, i)
            join pg_type t on t.oid = a.type where a.type is not null),
          'returns', case when r.typname = 'void' then 'void' when r.typtype = 'c' or r.typname = 'record' then 'row' else 'scalar' end,
          'type', format_type(p.prorettype, null), 'base', r.typname,
          'table', (select name from tables where reltype = p.prorettype),
          'nullable', coalesce(regexp_split_to_array(substring(obj_description(p.oid, 'pg_proc') from 'nullable: *([a-z0-9_, ]*[a-z0-9_])'), ' *, *'), '{}'),
          'relates', (select json_build_object('from', s.name, 'to', t.name, 'toMany', p.proretset and p.prorows <> 1)
            from tables s, tables t where p.pronargs = 1 and s.reltype = p.proargtypes[0] and t.reltype = p.prorettype),
          'columns', (select coalesce(json_agg(json_build_object('name', o.name, 'type', format_type(o.type, null), 'base', t.typname, 'nullable', false) order by o.i), '[]')
            from unnest(p.proallargtypes, p.proargnames, p.proargmodes) with ordinality o(type, name, mode, i)
            join pg_type t on t.oid = o.type where o.mode in ('t', 'o', 'b'))
        ) order by p.proname, p.oid), '[]')
        from pg_proc p join pg_type r on r.oid = p.prorettype
        where p.pronamespace = 'public'::regnamespace and p.prokind = 'f' and r.typname not in ('trigger', 'event_trigger')) as functions,
      (select coalesce(json_agg(json_build_object('name', t.typname,
          'values', (select json_agg(enumlabel order by enumsortorder) from pg_enum where enumtypid = t.oid)) order by t.typname), '[]')
        from pg_type t where t.typnamespace = 'public'::regnamespace and t.typtype = 'e') as enums`);
  // The cast checks nothing when run: a field added to the types above must also be built in the
  // query.
  return row as Catalog;
}
