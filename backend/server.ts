import { randomBytes } from 'node:crypto';
import { once } from 'node:events';
import { mkdtempSync } from 'node:fs';
import {
  createServer,
  type IncomingMessage,
  type RequestListener,
  type ServerResponse,
} from 'node:http';
import { tmpdir } from 'node:os';
import { join as path } from 'node:path';
import { getRequestListener } from '@hono/node-server';
import { Hono } from 'hono';
import { Access, isBadToken } from './access.ts';
import { Mailbox } from './auth/mailbox.ts';
import { authRoutes } from './auth/routes.ts';
import { Users } from './auth/users.ts';
import { readCatalog } from './catalog.ts';
import { readConfig } from './config.ts';
import { Database } from './database.ts';
import { functionRoutes } from './functions.ts';
import { HttpError } from './http-error.ts';
import { limitBody, megabyte } from './limits.ts';
import { realEngine, realRest } from './real-server.ts';
import { Realtime } from './realtime.ts';
import { restRoutes } from './rest/routes.ts';
import { localSecret } from './settings.ts';
import { isPgError, sql } from './sql.ts';
import { largestFile, storageRoutes } from './storage.ts';

type BackendOptions = {
  /** Any free one by default. */
  port?: number;
  /** Where rows and files are kept. Without it, both are gone when the backend stops. */
  folder?: string;
  /** The folder with `migrations`, `functions`, `seeds` and `config.toml`. */
  project?: string;
  /** Signs the tokens. Without it, one is made for this run. */
  secret?: string;
  /** Whether new data begins with the project's `seeds`. */
  seed?: boolean;
  /** How long an address waits for its next code; `config.toml` says it otherwise. */
  secondsBetweenMails?: number;
  /** The folder of a real server with the project's migrations (`real-server.sh`), in place of the embedded one. */
  realServer?: string;
};

export async function startBackend({
  port = 0,
  folder,
  project = 'supabase',
  realServer = process.env.REAL_SERVER,
  secret = realServer ? localSecret(realServer) : randomBytes(32).toString('hex'),
  seed = false,
  secondsBetweenMails,
}: BackendOptions = {}) {
  // A call that comes while the database opens waits for its answer.
  let open = (_app: RequestListener) => {};
  const opened = new Promise<RequestListener>((resolve) => {
    open = resolve;
  });
  const server = createServer(async (request, response) => {
    const answer = await opened;
    if (!answerBrowser(request, response)) answer(request, response);
  });
  // With Node's 5 s, a long query lets the time run out under a call that is already on its way.
  server.keepAliveTimeout = 120_000;
  await once(server.listen(port), 'listening');
  const address = server.address();
  const url = `http://localhost:${typeof address === 'object' ? address?.port : port}`;

  const database = realServer
    ? Database.on(realEngine(realServer))
    : await Database.open(folder && path(folder, 'database'));
  if (!realServer) {
    await database.migrate(path(project, 'migrations'));
    if (seed) await database.seed(path(project, 'seeds'));
  }
  const config = readConfig(project);
  if (secondsBetweenMails !== undefined) config.auth.email.max_frequency = secondsBetweenMails;
  const catalog = await readCatalog(database);
  const access = await Access.create(secret);
  const mailbox = new Mailbox();
  const users = new Users(database, access, mailbox, config.auth, `${url}/auth/v1`);
  await users.findGuard();

  const app = new Hono();
  app.use('/rest/*', limitBody(24 * megabyte)); // a quality document may hold 20
  app.use('/storage/*', limitBody(largestFile + megabyte));
  app.use('/auth/*', limitBody(megabyte / 128)); // what people say of themselves travels in their token
  app.use('/functions/*', limitBody(megabyte));
  app.route(
    '/rest/v1',
    realServer ? realRest(realServer) : restRoutes(database, access, catalog, config.api.max_rows),
  );
  app.route('/auth/v1', authRoutes(users, access));
  app.route(
    '/storage/v1',
    storageRoutes(
      database,
      access,
      folder ? path(folder, 'files') : mkdtempSync(path(tmpdir(), 'local-supabase-')),
    ),
  );
  app.route(
    '/functions/v1',
    functionRoutes(access, project, config.functions, {
      SUPABASE_URL: url,
      SUPABASE_ANON_KEY: access.anonKey,
      SUPABASE_SERVICE_ROLE_KEY: access.serviceKey,
      MAIL_URL: `${url}/mailbox`,
      MAIL_FROM: 'Kol Vane',
    }),
  );
  app.route('/', mailbox.routes());
  app.get('/local/settings.json', (c) => c.json({ url, anonKey: access.anonKey }));
  app.notFound((c) =>
    c.json({ message: `The local backend has no ${c.req.method} ${c.req.path}` }, 404),
  );
  app.onError((error, c) => {
    if (error instanceof HttpError) return c.json(error.body, error.status as 400);
    // The database can't take a value that the client sent: wrong in kind, against a rule, or too large.
    if (isPgError(error) && /^(22|23|54)/.test(error.code))
      return c.json({ message: error.message }, 400);
    if (isBadToken(error)) return c.json({ message: `Invalid JWT: ${error.message}` }, 401);
    console.error(error);
    return c.json({ message: 'Internal server error' }, 500);
  });

  await new Realtime(database, access, catalog).start(server);
  await database.listen('local_calls', () => sendCalls(database).catch(console.error));
  open(getRequestListener(app.fetch));
  const close = async () => {
    server.close();
    server.closeAllConnections();
    await database.close();
  };
  return { url, anonKey: access.anonKey, serviceKey: access.serviceKey, database, catalog, close };
}

/** Sends what SQL has posted. As on the platform, nobody hears of a refusal. */
async function sendCalls(database: Database) {
  const calls = await database.run<{ url: string; headers: HeadersInit; body: unknown }>(
    sql`delete from net.http_request_queue returning *`,
  );
  for (const { url, headers, body } of calls)
    fetch(url, { method: 'POST', headers, body: JSON.stringify(body) }).catch(() => {});
}

/**
 * Lets pages of any address call, and answers a browser that asks whether it may. Server functions say
 * so themselves.
 */
function answerBrowser({ method, url, headers }: IncomingMessage, response: ServerResponse) {
  if (url?.startsWith('/functions/')) return false;
  response.setHeader('access-control-allow-origin', '*');
  response.setHeader('access-control-expose-headers', 'content-range');
  if (method !== 'OPTIONS') return false;
  response.writeHead(204, {
    'access-control-allow-methods': 'GET,HEAD,POST,PUT,PATCH,DELETE',
    'access-control-allow-headers': headers['access-control-request-headers'] ?? '',
    'access-control-max-age': '86400',
  });
  response.end();
  return true;
}
