/*
 * Serves tables and database functions over HTTP as JSON. `handle` wraps each route: it checks the
 * headers, finds out who is calling, and turns errors into JSON answers. A handler parses the
 * query, builds SQL for it and passes that to `run`, which has the database write the whole JSON
 * body and count the rows in one statement. `reply` and `replyPage` then choose the status and
 * headers. The handlers keep no state between requests; they share only the database, the access
 * rules and the catalog.
 */
import { type Context, Hono } from 'hono';
import { type Access, isBadToken, isExpired } from '../access.ts';
import type { Catalog, Func, Table } from '../catalog.ts';
import type { Claims, Database } from '../database.ts';
import { HttpError } from '../http-error.ts';
import { ident, join, raw, type Sql, sql } from '../sql.ts';
import { Builder } from './build.ts';
import { readCall } from './call.ts';
import { describeError, fail, RestError } from './errors.ts';
import { parseQuery, type Query } from './parse.ts';
import { insert, readBody, recordset } from './write.ts';

/**
 * What a result looks like in JSON: a list of objects, one object, a list of plain values, one
 * plain value, or no body.
 */
type Shape = 'rows' | 'row' | 'values' | 'value' | 'nothing';
/**
 * `found` counts the rows of this page; `total` is there only when the client asked for a count
 * and the route supplies one.
 */
type Answer = { body: string; found: number; total?: number };
type Request = {
  c: Context;
  claims: Claims;
  parameters: [string, string][];
  prefer: Record<string, string>;
  wantsOne: boolean;
};

/**
 * `json_agg` gives null when there are no rows, so `coalesce` turns that into an empty list or a
 * JSON `null`. The single forms take the first element of the list.
 */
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
    // Stays `anon` until the caller is known, so an error thrown before that is described as for
    // an anonymous client.
    let claims: Claims = { role: 'anon' };
    try {
      // Reads name their schema in one header and writes in another; without it `public` is meant.
      const schema =
        c.req.header(/GET|HEAD/.test(c.req.method) ? 'accept-profile' : 'content-profile') ??
        'public';
      if (schema !== 'public')
        fail(
          406,
          'PGRST106',
          `Invalid schema: ${schema}`,
          null,
          'Only the following schemas are exposed: public',
        );
      const accept = c.req.header('accept') ?? '*/*';
      if (!/\*\/\*|^application\/(json|vnd\.pgrst\.object\+json)/.test(accept))
        fail(406, 'PGRST107', `None of these media types are available: ${accept}`);
      claims = await access.caller(c);
      // `return=representation, count=exact` becomes `{ return: 'representation', count: 'exact'
      // }`. A part without `=` gets an undefined value.
      const prefer = Object.fromEntries(
        (c.req.header('prefer') ?? '').split(',').map((part) => part.trim().split('=')),
      );
      // The key may come in the address, where it would otherwise be parsed as a filter on a
      // column.
      const parameters = [...new URL(c.req.url).searchParams].filter(([key]) => key !== 'apikey');
      return await handler({
        c,
        claims,
        parameters,
        prefer,
        wantsOne: accept.includes('vnd.pgrst.object'),
      });
    } catch (error) {
      // These pass through unchanged, to be handled outside this wrapper.
      if (error instanceof HttpError) throw error;
      const known = isExpired(error)
        ? new RestError(401, 'PGRST303', 'JWT expired')
        : isBadToken(error)
          ? new RestError(401, 'PGRST301', error.message)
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
  ): Promise<Answer> {
    const { c, prefer, wantsOne } = request;
    // The limit counts only together with `handling=strict`, and is passed on only for requests
    // that may write.
    const atMost =
      prefer.handling === 'strict' && prefer['max-affected']
        ? Number(prefer['max-affected'])
        : null;
    // A change or a function call runs as `_source`, and `rows` reads its result. As the rows are
    // checked in the same statement, an error raised by the check undoes the change too. The total
    // costs a further query, so it is added only on request. When one object is wanted from a
    // list, the body holds the first row and the check is told that one was asked for.
    const [row] = await database.asRepeated(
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
    status: 200 | 201 | 204 | 206,
    body: string,
    headers: Record<string, string> = {},
  ) {
    // An empty body is sent as none at all, without a content type. A HEAD request still ran its
    // query, so its headers are the real ones.
    if (status === 204 || c.req.method === 'HEAD' || !body) return c.body(null, status, headers);
    const type = wantsOne ? 'application/vnd.pgrst.object+json' : 'application/json';
    return c.body(body, status, { ...headers, 'content-type': `${type}; charset=utf-8` });
  }

  function replyPage(request: Request, query: Query, { body, found, total }: Answer) {
    const offset = query.offset ?? 0;
    // An offset equal to the total is allowed and gives an empty page: with 10 rows, 10 passes and
    // 11 is refused. Without a count this cannot be checked.
    if (total !== undefined && offset > total) {
      throw new RestError(
        416,
        'PGRST103',
        'Requested range not satisfiable',
        `An offset of ${offset} was requested, but there are only ${total} rows.`,
      );
    }
    // An offset of 20 with 10 rows found gives `20-29`. If the total is 35 the header reads
    // `20-29/35` and the status is 206.
    const range = found ? `${offset}-${offset + found - 1}` : '*';
    return reply(request, total !== undefined && found < total ? 206 : 200, body, {
      'content-range': `${range}/${total ?? '*'}`,
    });
  }

  // Only names in the catalog get past this point, and the SQL is written with the catalog's name.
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
      const table = findTable(request.c.req.param('table') ?? '');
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
      const table = findTable(c.req.param('table') ?? '');
      const query = parseQuery(request.parameters, () => false);
      const builder = new Builder(catalog, maxRows);
      const wantsRows = prefer.return === 'representation';
      // Even when no rows are wanted, each changed row has to return something, or `run` could not
      // count them.
      const returning = wantsRows ? builder.returning(table, 't0', query) : raw('1');
      const where = builder.where(
        query.conditions.map((condition) => builder.condition(condition, table, 't0')),
      );
      const target = sql`public.${ident(table.name)}`;
      // Only filters on the table itself count here; a limit or a filter on an embedded table does
      // not.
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
        // With nothing to write, a query that finds no rows stands in for the change. It returns
        // the same columns, so the outer query works as usual.
        if (isPost ? !body.size : !body.columns.length)
          change = sql`select ${returning} from ${target} as t0 where false`;
        else if (isPost)
          change = sql`${insert(table, target, body, request.prefer, request.parameters)} returning ${returning}`;
        else {
          const set = join(body.columns.map((name) => sql`${ident(name)} = _body.${ident(name)}`));
          change = sql`update ${target} as t0 set ${set} from ${recordset(table, body)}${where} returning ${returning}`;
        }
      }
      const status = c.req.method === 'POST' ? 201 : wantsRows ? 200 : 204;
      // The filters have already chosen the rows and must not run again: after setting `status` to
      // `done` where it was `new`, the changed rows would no longer match.
      const rows = wantsRows
        ? builder.select(table, raw('_source as t0'), 't0', { ...query, conditions: [] }, false)
            .rows
        : raw('select 1 from _source');
      const { body, found } = await run(request, false, wantsRows ? 'rows' : 'nothing', {
        with: change,
        rows,
      });
      // The count after the slash is of the rows changed, and appears only when a count was asked
      // for.
      return reply(request, status, body, { 'content-range': `*/${prefer.count ? found : '*'}` });
    }),
  );

  app.on(
    ['GET', 'HEAD', 'POST'],
    '/rpc/:name',
    handle(async (request) => {
      const { c, parameters } = request;
      const name = c.req.param('name') ?? '';
      // An undefined body is what marks a GET or HEAD for `readCall`, so an empty POST has to
      // become `{}`.
      const body = c.req.method === 'POST' ? (await c.req.text()) || '{}' : undefined;
      const { func, invoke, isArgument } = readCall(catalog, name, parameters, body);
      // A GET's arguments are skipped, since they would fail to parse as filters or be taken for
      // them.
      const query = parseQuery(parameters, isArgument);
      const isRow = func.returns === 'row';
      // When the result is a row of a known table, that table's columns are used; otherwise those
      // declared by the function.
      const source = {
        name: func.table ?? name,
        columns: catalog.tables.find((table) => table.name === func.table)?.columns ?? func.columns,
      };
      // Plain values have no named columns to select or embed, so they are read straight from
      // `_source`.
      const { rows, count } = isRow
        ? new Builder(catalog, maxRows).select(source, raw('_source as t0'), 't0', query)
        : { rows: raw('select value from _source'), count: raw('select count(*) from _source') };
      // A GET or HEAD is always read-only, even for a volatile function, whose writes the database
      // then refuses. A POST may write only if the function is volatile.
      const readOnly = body === undefined || !func.volatile;
      const row = await run(request, readOnly, shapeOf(func), {
        with: invoke,
        rows,
        count,
      });
      // The function has run by now, whatever it returns.
      return func.returns === 'void' ? reply(request, 204, '') : replyPage(request, query, row);
    }),
  );

  return app;
}

/**
 * Takes the first close name, not the closest. Close means that one name contains the other, as
 * with `user` and `users`, or that the first four characters agree.
 */
function suggest(name: string, known: string[], what: string): string | null {
  const close = known.find(
    (other) =>
      other.includes(name) || name.includes(other) || other.slice(0, 4) === name.slice(0, 4),
  );
  return close ? `Perhaps you meant ${what} 'public.${close}'` : null;
}

function shapeOf({ returns, isSet }: Func): Shape {
  if (returns === 'void') return 'nothing';
  if (returns === 'row') return isSet ? 'rows' : 'row';
  return isSet ? 'values' : 'value';
}
