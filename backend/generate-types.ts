/*
 * Turns the catalog of a migrated database into the TypeScript type of its schema. Run as a
 * script, it applies a project's migrations to a new database in memory, reads the catalog and
 * writes `types.ts` into the project's folder; when imported, it only offers `generateTypes`. The
 * text is built from the inside out: the type of a column, then objects of fields, then tables,
 * views and functions. Its layout is left to the formatter, which runs last and fails on text that
 * isn't valid TypeScript.
 */
import { execFileSync } from 'node:child_process';
import { writeFileSync } from 'node:fs';
import { join as path } from 'node:path';
import { pathToFileURL } from 'node:url';
import {
  type Catalog,
  type Column,
  type ForeignKey,
  type Func,
  readCatalog,
  type Table,
} from './catalog.ts';
import { Database } from './database.ts';

/**
 * Keyed by the short names of Postgres, such as `int4` for `integer`. What isn't listed, such as
 * `uuid` or `timestamptz`, becomes `string`.
 */
const scalars: Record<string, string> = {
  bool: 'boolean',
  int2: 'number',
  int4: 'number',
  int8: 'number',
  float4: 'number',
  float8: 'number',
  numeric: 'number',
  json: 'Json',
  jsonb: 'Json',
  void: 'undefined',
  record: 'Record<string, unknown>',
};

/**
 * A name such as `first name` needs quotes to be a key.
 */
const property = (name: string) => (/^\w+$/.test(name) ? name : JSON.stringify(name));

/**
 * The path is relative, so this works only from the folder that holds `node_modules`.
 */
const format = (code: string) =>
  execFileSync('node_modules/.bin/biome', ['format', '--stdin-file-path=types.ts'], {
    input: code,
    encoding: 'utf8',
  });

/** Postgres doesn't know which columns of a result may be null, so the function's comment says it. */
function resultColumns({ name, columns, nullable }: Func): Column[] {
  // A misspelt name in the comment stops the run; otherwise the column meant would silently be
  // typed as never null.
  const unknown = nullable.find((wanted) => !columns.some((column) => column.name === wanted));
  if (unknown)
    throw new Error(`The comment on ${name} names "${unknown}", which it doesn't return.`);
  return columns.map((column) => ({ ...column, nullable: nullable.includes(column.name) }));
}

/** Writes the `Database` type that `createClient<Database>()` takes. */
export function generateTypes({ tables, foreignKeys, functions, enums }: Catalog): string {
  const typeOf = (base: string): string => {
    // Postgres puts an underscore before the name of an array type: `_int4` becomes `number[]`.
    if (base.startsWith('_')) return `${typeOf(base.slice(1))}[]`;
    // Enums and tables are looked up before the scalars, so one of that name in `public` wins.
    if (enums.some((item) => item.name === base)) return `Database['public']['Enums']['${base}']`;
    const table = tables.find((item) => item.name === base);
    if (table)
      return `Database['public']['${table.isView ? 'Views' : 'Tables'}']['${base}']['Row']`;
    return scalars[base] ?? 'string';
  };
  const object = (fields: string[]) =>
    fields.length ? `{ ${fields.join('; ')} }` : 'Record<never, never>';
  const columns = (list: Column[], isOptional: (column: Column) => boolean) =>
    object(
      list.map(
        (column) =>
          `${property(column.name)}${isOptional(column) ? '?' : ''}: ${typeOf(column.base)}${column.nullable ? ' | null' : ''}`,
      ),
    );
  const relation = ({ name, columns, isUnique, target, targetColumns }: ForeignKey) =>
    `{ foreignKeyName: '${name}'; columns: ${JSON.stringify(columns)}; isOneToOne: ${isUnique}; referencedRelation: '${target}'; referencedColumns: ${JSON.stringify(targetColumns)} }`;
  // A computed relationship takes the place of the key of its name, which the client library would find first.
  const isInForce = (key: ForeignKey) =>
    !functions.some(({ name, relates }) => name === key.target && relates?.from === key.table);
  // `Insert` may omit a column that is nullable or has a default, and `Update` may omit every
  // column.
  const tableType = ({ name, columns: all }: Table) => {
    // Generated columns can be read but not written, so they appear in `Row` alone.
    const writable = all.filter((column) => !column.generated);
    return `${property(name)}: {
      Row: ${columns(all, () => false)}
      Insert: ${columns(writable, (column) => column.nullable || column.default !== null)}
      Update: ${columns(writable, () => true)}
      Relationships: [${foreignKeys.filter((key) => key.table === name && isInForce(key)).map(relation)}]
    }`;
  };
  // An argument with a default may be left out, and also accepts null.
  const argument = ({ name, base, required }: Func['arguments'][number]) =>
    `${property(name)}${required ? '' : '?'}: ${typeOf(base)}${required ? '' : ' | null'}`;
  const functionType = (item: Func) => {
    // A function without result columns of its own goes by its base type: a table's name leads to
    // that table's `Row`, and a bare `record` to `Record<string, unknown>`.
    const result =
      item.returns === 'row' && item.columns.length
        ? columns(resultColumns(item), () => false)
        : typeOf(item.base);
    // The two flags differ for a `setof` function declared with `rows 1`: it relates to one row,
    // yet still returns a set.
    const relates = item.relates
      ? `; SetofOptions: { from: '${item.relates.from}'; to: '${item.relates.to}'; isOneToOne: ${!item.relates.toMany}; isSetofReturn: ${item.isSet} }`
      : '';
    return `{ Args: ${object(item.arguments.map(argument))}; Returns: ${result}${item.isSet ? '[]' : ''}${relates} }`;
  };
  const viewType = ({ name, columns: all }: Table) =>
    `${property(name)}: { Row: ${columns(all, () => false)}; Relationships: [] }`;
  const overloads = (name: string) =>
    functions.filter((item) => item.name === name).map(functionType);
  // Each name once, as overloads become a union under a single key.
  const names = [...new Set(functions.map((item) => item.name))];

  return format(`// Written by \`npm run types\` from the migrations.
export type Json = string | number | boolean | null | { [key: string]: Json | undefined } | Json[]

export type Database = {
  __InternalSupabase: { PostgrestVersion: '13' }
  public: {
    Tables: ${object(tables.filter((table) => !table.isView).map(tableType))}
    Views: ${object(tables.filter((table) => table.isView).map(viewType))}
    Functions: ${object(names.map((name) => `${name}: ${overloads(name).join(' | ')}`))}
    Enums: ${object(enums.map(({ name, values }) => `${name}: '${values.join("' | '")}'`))}
    CompositeTypes: Record<never, never>
  }
}`);
}

// True only when this module is the script that was started, so an import opens no database.
if (import.meta.url === pathToFileURL(process.argv[1] ?? '').href) {
  const [project = 'supabase'] = process.argv.slice(2);
  const database = await Database.open();
  await database.migrate(path(project, 'migrations'));
  writeFileSync(path(project, 'types.ts'), generateTypes(await readCatalog(database)));
  await database.close();
}
