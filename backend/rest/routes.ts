import { type Context, Hono } from 'hono';
import { type Access, isBadToken, isExpired } from '../access.ts';
import type { Argument, Catalog, Func, Table } from '../catalog.ts';
import type { Claims, Database, Row } from '../database.ts';
import { HttpError } from '../http-error.ts';
import { ident, join, raw, type Sql, sql } from '../sql.ts';
import { Builder } from './build.ts';
import { describeError, RestError } from './errors.ts';
import { parseQuery, type Query } from './parse.ts';

type Shape = 'rows' | 'row' | 'values' | 'value' | 'nothing';
type Request = {
  c: Context;
  claims: Claims;
  parameters: [string, string][];
  prefer: Record<string, string>;
  wantsOne: boolean;
};

const bodies: Record<Shape, string> = {
  rows: `coalesce(json_agg(_rows), '[]')::text`,
  row: `coalesce((json_agg(_rows)->0)::text, 'null')`,
  values: `coalesce(json_agg(_rows.value), '[]')::text`,
  value: `coalesce((json_agg(_rows.value)->0)::text, 'null')`,
  nothing: `''`,
};

export function restRoutes(database: Database, access: Access, catalog: Catalog, maxRows = 1000) {
  const app = new Hono();

  const handle = (handler: (request: Request) => Promise<Response>) => async (c: Context) => {
    let claims: Claims = { role: 'anon' };
    try {
      const schema =
        c.req.header(/GET|HEAD/.test(c.req.method) ? 'accept-profile' : 'content-profile') ??
        'public';
      if (schema !== 'public')
        throw new RestError(
          406,
          'PGRST106',
          `Invalid schema: ${schema}`,
          null,
          'Only the following schemas are exposed: public',
        );
      claims = await access.caller(c);
      const prefer = Object.fromEntries(
        (c.req.header('prefer') ?? '').split(',').map((part) => part.trim().split('=')),
      );
      const parameters = [...new URL(c.req.url).searchParams].filter(([key]) => key !== 'apikey');
      return await handler({
        c,
        claims,
        parameters,
        prefer,
        wantsOne: (c.req.header('accept') ?? '').includes('vnd.pgrst.object'),
      });
    } catch (error) {
      if (error instanceof HttpError) throw error;
      const known = isExpired(error)
        ? new RestError(401, 'PGRST303', 'JWT expired')
        : isBadToken(error)
          ? new RestError(401, 'PGRST301', (error as Error).message)
          : error;
      const { status, body } = describeError(known, claims.role === 'anon');
      return c.json(body, status as 400);
    }
  };

  /** Sends one transaction: the rows as one JSON text, checked against what the client allows. */
  async function run(
    request: Request,
    readOnly: boolean,
    shape: Shape,
    parts: { with?: Sql; rows: Sql; count?: Sql },
  ): Promise<Row> {
    const { c, prefer, wantsOne } = request;
    const atMost =
      prefer.handling === 'strict' && prefer['max-affected']
        ? Number(prefer['max-affected'])
        : null;
    const [row] = await database.as(
      request.claims,
      sql`
      ${parts.with ? sql`with _source as (${parts.with})` : raw('')}
      select ${raw(bodies[wantsOne && shape === 'rows' ? 'row' : shape])} as body,
        local_rest.check_rows(count(*), ${wantsOne && shape === 'rows'}, ${readOnly ? null : atMost}) as found
        ${parts.count && prefer.count ? sql`, (${parts.count}) as total` : raw('')}
      from (${parts.rows}) _rows`,
      {
        'request.method': c.req.method,
        'request.path': c.req.path,
        'request.headers': JSON.stringify(c.req.header()),
        ...(readOnly && { transaction_read_only: 'on' }),
      },
    );
    return row;
  }

  function reply(
    { c, wantsOne }: Request,
    status: number,
    body: string,
    headers: Record<string, string> = {},
  ) {
    const type = wantsOne ? 'application/vnd.pgrst.object+json' : 'application/json';
    const empty = status === 204 || c.req.method === 'HEAD' || !body;
    return new Response(empty ? null : body, {
      status,
      headers: { ...headers, ...(!empty && { 'content-type': `${type}; charset=utf-8` }) },
    });
  }

  function replyPage(request: Request, query: Query, { body, found, total }: Row) {
    const offset = query.offset ?? 0;
    if (total !== undefined && offset > total) {
      throw new RestError(
        416,
        'PGRST103',
        'Requested range not satisfiable',
        `An offset of ${offset} was requested, but there are only ${total} rows.`,
      );
    }
    const range = found ? `${offset}-${offset + found - 1}` : '*';
    return reply(request, total !== undefined && found < total ? 206 : 200, body, {
      'content-range': `${range}/${total ?? '*'}`,
    });
  }

  const findTable = (name: string): Table =>
    catalog.tables.find((table) => table.name === name) ??
    fail(
      404,
      'PGRST205',
      `Could not find the table 'public.${name}' in the schema cache`,
      null,
      suggest(
        name,
        catalog.tables.map((table) => table.name),
        'the table',
      ),
    );

  app.on(
    ['GET', 'HEAD'],
    '/:table',
    handle(async (request) => {
      const table = findTable(request.c.req.param('table')!);
      const query = parseQuery(request.parameters, () => false);
      const { rows, count } = new Builder(catalog, maxRows).select(
        table,
        sql`public.${ident(table.name)} as t0`,
        't0',
        query,
      );
      return replyPage(request, query, await run(request, true, 'rows', { rows, count }));
    }),
  );

  app.on(
    ['POST', 'PATCH', 'DELETE'],
    '/:table',
    handle(async (request) => {
      const { c, prefer } = request;
      const table = findTable(c.req.param('table')!);
      const query = parseQuery(request.parameters, () => false);
      const builder = new Builder(catalog, maxRows);
      const wantsRows = prefer.return === 'representation';
      const returning = wantsRows ? builder.returning(table, 't0', query) : raw('1');
      const where = builder.where(
        query.conditions.map((condition) => builder.condition(condition, table, 't0')),
      );
      const target = sql`public.${ident(table.name)}`;
      if (c.req.method !== 'POST' && !query.conditions.length)
        fail(
          400,
          '21000',
          `${c.req.method === 'PATCH' ? 'UPDATE' : 'DELETE'} requires a WHERE clause`,
        );

      let change = sql`delete from ${target} as t0${where} returning ${returning}`;
      if (c.req.method !== 'DELETE') {
        const body = readBody(await c.req.text(), table, request.parameters);
        const isPost = c.req.method === 'POST';
        if (isPost ? !body.size : !body.columns.length)
          change = sql`select ${returning} from ${target} as t0 where false`;
        else if (isPost)
          change = sql`${insert(table, target, body, request)} returning ${returning}`;
        else {
          const set = join(body.columns.map((name) => sql`${ident(name)} = _body.${ident(name)}`));
          change = sql`update ${target} as t0 set ${set} from ${recordset(table, body)}${where} returning ${returning}`;
        }
      }
      const status = c.req.method === 'POST' ? 201 : wantsRows ? 200 : 204;
      const rows = wantsRows
        ? builder.select(table, raw('_source as t0'), 't0', { ...query, conditions: [] }, false)
            .rows
        : raw('select 1 from _source');
      const { body, found } = await run(request, false, wantsRows ? 'rows' : 'nothing', {
        with: change,
        rows,
      });
      return reply(request, status, body, { 'content-range': `*/${prefer.count ? found : '*'}` });
    }),
  );

  app.on(
    ['GET', 'HEAD', 'POST'],
    '/rpc/:name',
    handle(async (request) => {
      const { c, parameters } = request;
      const name = c.req.param('name')!;
      const isPost = c.req.method === 'POST';
      const overloads = catalog.functions.filter((item) => item.name === name);
      const isArgument = (key: string) =>
        !isPost &&
        overloads.some((item) => item.arguments.some((argument) => argument.name === key));
      const text = isPost
        ? (await c.req.text()) || '{}'
        : JSON.stringify(Object.fromEntries(parameters.filter(([key]) => isArgument(key))));
      const func = findFunction(name, overloads, Object.keys(parseJson(text)), isPost);
      const query = parseQuery(parameters, isArgument);

      const given = func.arguments.filter((argument) => argument.name in parseJson(text));
      const wholeBody = func.arguments.length === 1 && !func.arguments[0].name;
      const call = sql`public.${ident(name)}(${
        wholeBody
          ? text
          : join(
              given.map(
                (argument) =>
                  sql`${raw(argument.variadic ? 'variadic ' : '')}${ident(argument.name)} => ${isPost ? sql`_arguments.${ident(argument.name)}` : sql`${parseJson(text)[argument.name]}::${raw(argument.type)}`}`,
              ),
            )
      })`;
      const bindings =
        isPost && given.length
          ? sql`json_to_record(${text}) as _arguments(${columnList(given)}), lateral `
          : raw('');
      const isRow = func.returns === 'row';
      const invoke = isRow
        ? sql`select _result.* from ${bindings}${call} as _result`
        : sql`select _result.value from ${bindings}${call} as _result(value)`;
      const source = {
        name: func.table ?? name,
        columns: catalog.tables.find((table) => table.name === func.table)?.columns ?? func.columns,
      };
      const { rows, count } = isRow
        ? new Builder(catalog, maxRows).select(source, raw('_source as t0'), 't0', query)
        : { rows: raw('select value from _source'), count: raw('select count(*) from _source') };
      const shape: Shape =
        func.returns === 'void'
          ? 'nothing'
          : isRow
            ? func.isSet
              ? 'rows'
              : 'row'
            : func.isSet
              ? 'values'
              : 'value';
      const row = await run(request, !isPost || !func.volatile, shape, {
        with: invoke,
        rows,
        count,
      });
      return func.returns === 'void' ? reply(request, 204, '') : replyPage(request, query, row);
    }),
  );

  return app;
}

type Body = { text: string; columns: string[]; size: number };

function readBody(text: string, table: Table, parameters: [string, string][]): Body {
  const parsed = parseJson(text || '{}');
  const items: Row[] = Array.isArray(parsed) ? parsed : [parsed];
  const listed = parameters.find(([key]) => key === 'columns')?.[1];
  const columns = listed
    ? listed.split(',').map((name) => name.trim().replace(/^"|"$/g, ''))
    : Object.keys(items[0] ?? {});
  if (
    !listed &&
    items.some((item) => Object.keys(item).sort().join() !== [...columns].sort().join())
  )
    fail(400, 'PGRST102', 'All object keys must match');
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

const columnList = (columns: { name: string; type: string }[]) =>
  join(columns.map((column) => sql`${ident(column.name)} ${raw(column.type)}`));

function recordset(table: Table, body: Body, withDefaults = false): Sql {
  const columns = body.columns.map((name) => table.columns.find((column) => column.name === name)!);
  const defaults = columns
    .filter((column) => column.default)
    .map((column) => sql`${column.name}::text, ${raw(column.default!)}`);
  const rows =
    withDefaults && defaults.length
      ? sql`(select json_agg(jsonb_build_object(${join(defaults)}) || _item) from jsonb_array_elements(${body.text}) _item)`
      : sql`${body.text}`;
  return sql`json_to_recordset(${rows}) as _body(${columnList(columns)})`;
}

function insert(table: Table, target: Sql, body: Body, { prefer, parameters }: Request): Sql {
  if (!body.columns.length) return sql`insert into ${target} as t0 default values`;
  const names = join(body.columns.map((name) => ident(name)));
  const values = sql`select ${names} from ${recordset(table, body, prefer.missing === 'default')}`;
  const conflict =
    parameters.find(([key]) => key === 'on_conflict')?.[1].split(',') ?? table.primaryKey;
  const update = body.columns.map((name) => sql`${ident(name)} = excluded.${ident(name)}`);
  const action = {
    'merge-duplicates': sql`do update set ${join(update)}`,
    'ignore-duplicates': raw('do nothing'),
  }[prefer.resolution];
  const onConflict =
    action && conflict.length
      ? sql` on conflict (${join(conflict.map((name) => ident(name.trim())))}) ${action}`
      : raw('');
  return sql`insert into ${target} as t0 (${names}) ${values}${onConflict}`;
}

/** Overloads are told apart by the names of the arguments given. */
function findFunction(name: string, overloads: Func[], given: string[], isPost: boolean): Func {
  const accepts = (args: Argument[]) =>
    given.every((key) => args.some((item) => item.name === key)) &&
    args.every((item) => !item.required || given.includes(item.name));
  const found = overloads.filter((item) => accepts(item.arguments));
  if (found.length === 1) return found[0];
  const signature = (item: Func) =>
    `public.${name}(${item.arguments.map((argument) => `${argument.name} => ${argument.type}`).join(', ')})`;
  if (found.length) {
    fail(
      300,
      'PGRST203',
      `Could not choose the best candidate function between: ${found.map(signature).join(', ')}`,
      null,
      'Try renaming the parameters or the function itself in the database so function overloading can be resolved',
    );
  }
  const takesBody =
    isPost &&
    overloads.find(
      ({ arguments: args }) =>
        args.length === 1 && !args[0].name && /^(jsonb?|text)$/.test(args[0].base),
    );
  if (takesBody) return takesBody;
  const sorted = [...given].sort();
  const wanted = sorted.length
    ? `with parameter${sorted.length > 1 ? 's' : ''} ${sorted.join(', ')}`
    : 'without parameters';
  return fail(
    404,
    'PGRST202',
    `Could not find the function public.${name}${sorted.length ? `(${sorted.join(', ')})` : ' without parameters'} in the schema cache`,
    `Searched for the function public.${name} ${wanted}${isPost ? ' or with a single unnamed json/jsonb parameter' : ''}, but no matches were found in the schema cache.`,
    overloads.length
      ? `Perhaps you meant to call the function public.${name}(${overloads[0].arguments.map((item) => item.name).join(', ')})`
      : null,
  );
}

function suggest(name: string, known: string[], what: string): string | null {
  const close = known.find(
    (other) =>
      other.includes(name) || name.includes(other) || other.slice(0, 4) === name.slice(0, 4),
  );
  return close ? `Perhaps you meant ${what} 'public.${close}'` : null;
}

function parseJson(text: string) {
  try {
    return JSON.parse(text);
  } catch {
    return fail(400, 'PGRST102', 'Empty or invalid json');
  }
}

function fail(...details: ConstructorParameters<typeof RestError>): never {
  throw new RestError(...details);
}
