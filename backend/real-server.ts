/*
 * Connects the backend to a PostgreSQL and a PostgREST that run as separate processes and listen
 * on sockets in a folder. `realEngine` wraps a pool of connections as an `Engine`, while
 * `realRest` pipes request and answer through as streams, without holding either in memory.
 */
import { request } from 'node:http';
import { join } from 'node:path';
import type { HttpBindings } from '@hono/node-server';
import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response';
import { Hono } from 'hono';
import postgres, { type RowList } from 'postgres';
import type { Engine } from './database.ts';

/** The PostgreSQL whose socket lies in `folder`. */
export function realEngine(folder: string): Engine {
  const server = postgres({
    host: folder,
    username: 'supabase_admin',
    database: 'postgres',
    max: 20,
    connection: { search_path: '"$user", public, extensions' },
    types: { bigint: { to: 20, from: [20], parse: Number, serialize: String } },
    onnotice: () => {},
  });
  return {
    async exec(text) {
      // The simple protocol lets one text hold several statements; the extended one takes a single
      // statement.
      const results = await server.unsafe<RowList<unknown[]>[]>(text).simple();
      return results.map((rows) => ({ fields: rows.columns, rows }));
    },
    listen: (channel, callback) => server.listen(channel, callback),
    close: () => server.end({ timeout: 0 }),
  };
}

/** Hands each call on to the PostgREST whose socket lies in `folder`, as the platform's gateway does. */
export const realRest = (folder: string) =>
  new Hono().all('*', ({ env, req }) => {
    const { incoming, outgoing } = env as HttpBindings;
    // The caller's headers are spread last, so an `authorization` of its own replaces the one made
    // from `apikey`.
    const call = request({
      socketPath: join(folder, 'rest'),
      method: incoming.method,
      path: incoming.url?.replace('/rest/v1', ''),
      headers: { authorization: `Bearer ${req.header('apikey')}`, ...incoming.headers },
    });
    call.on('response', (answer) => {
      outgoing.writeHead(answer.statusCode ?? 502, answer.headers);
      answer.pipe(outgoing);
    });
    // The status may already be sent, so an error can only cut the connection.
    call.on('error', (error) => outgoing.destroy(error));
    incoming.pipe(call);
    return RESPONSE_ALREADY_SENT;
  });
