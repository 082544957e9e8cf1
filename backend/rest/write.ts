/*
 * Turns the JSON body of a write request into SQL. `readBody` checks the text against the table
 * and keeps it with its column names and row count; `recordset` has Postgres unpack that text into
 * typed rows; `insert` selects from those rows and adds the conflict clause that the client
 * prefers.
 */
import type { Table } from '../catalog.ts';
import { ident, join, raw, type Sql, sql } from '../sql.ts';
import { asObject, fail, parseJson } from './errors.ts';

/** Rows as the client sent them, and the columns they fill. */
type Body = { text: string; columns: string[]; size: number };

export function readBody(text: string, table: Table, parameters: [string, string][]): Body {
  const parsed = parseJson(text || '{}');
  const items = (Array.isArray(parsed) ? parsed : [parsed]).map(asObject);
  const listed = parameters.find(([key]) => key === 'columns')?.[1];
  // A list such as `a,"b"` gives `a` and `b`. With it, objects may differ in their keys, and keys
  // outside the list are not written.
  const columns = listed
    ? listed.split(',').map((name) => name.trim().replace(/^"|"$/g, ''))
    : Object.keys(items[0] ?? {});
  if (
    !listed &&
    items.some((item) => Object.keys(item).sort().join() !== [...columns].sort().join())
  )
    fail(400, 'PGRST102', 'All object keys must match');
  // `recordset` silently drops names that the table lacks, so an unknown one must stop here,
  // before `insert` selects it.
  for (const name of columns) {
    if (!table.columns.some((column) => column.name === name))
      fail(
        400,
        'PGRST204',
        `Could not find the '${name}' column of '${table.name}' in the schema cache`,
      );
  }
  // The client's own text is kept, since parsing it here would round large numbers.
  return { text: Array.isArray(parsed) ? text : `[${text || '{}'}]`, columns, size: items.length };
}

export const columnList = (columns: { name: string; type: string }[]) =>
  join(columns.map((column) => sql`${ident(column.name)} ${raw(column.type)}`));

export function recordset(table: Table, body: Body, withDefaults = false): Sql {
  const columns = table.columns.filter((column) => body.columns.includes(column.name));
  const defaults = columns.flatMap((column) =>
    column.default ? [sql`${column.name}::text, ${raw(column.default)}`] : [],
  );
  // The right side of `||` wins, so a default fills only a key that the item lacks; an explicit
  // null stays null.
  const rows =
    withDefaults && defaults.length
      ? sql`(select json_agg(jsonb_build_object(${join(defaults)}) || _item) from jsonb_array_elements(${body.text}) _item)`
      : sql`${body.text}`;
  return sql`json_to_recordset(${rows}) as _body(${columnList(columns)})`;
}

export function insert(
  table: Table,
  target: Sql,
  body: Body,
  prefer: Record<string, string>,
  parameters: [string, string][],
): Sql {
  // Postgres takes no empty column list, so a body of `{}` needs this form.
  if (!body.columns.length) return sql`insert into ${target} as t0 default values`;
  const names = join(body.columns.map((name) => ident(name)));
  const values = sql`select ${names} from ${recordset(table, body, prefer.missing === 'default')}`;
  const conflict =
    parameters.find(([key]) => key === 'on_conflict')?.[1].split(',') ?? table.primaryKey;
  const update = body.columns.map((name) => sql`${ident(name)} = excluded.${ident(name)}`);
  // Any other resolution finds no action, which leaves a plain insert that fails on a duplicate.
  const action = new Map([
    ['merge-duplicates', sql`do update set ${join(update)}`],
    ['ignore-duplicates', raw('do nothing')],
  ]).get(prefer.resolution ?? '');
  const onConflict =
    action && conflict.length
      ? sql` on conflict (${join(conflict.map((name) => ident(name.trim())))}) ${action}`
      : raw('');
  return sql`insert into ${target} as t0 (${names}) ${values}${onConflict}`;
}
