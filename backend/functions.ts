import { existsSync, readFileSync } from 'node:fs';
import { join as path, resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { Hono } from 'hono';
import { WebSocket } from 'ws';
import type { Access } from './access.ts';
import { HttpError } from './http-error.ts';

type Handler = (request: Request, info?: unknown) => Response | Promise<Response>;

/** Runs `supabase/functions/<name>/index.ts` as it is: each file calls `Deno.serve(handler)` when loaded. */
export function functionRoutes(
  access: Access,
  project: string,
  environment: Record<string, string>,
) {
  let served: Handler | undefined;
  let loading: Promise<unknown> = Promise.resolve();
  const handlers = new Map<string, Promise<Handler>>();
  const variables = { ...process.env, ...environment };
  const provideDeno = () =>
    Object.assign(globalThis, {
      WebSocket: globalThis.WebSocket ?? WebSocket,
      EdgeRuntime: { waitUntil: (work: Promise<unknown>) => void work.catch(console.error) },
      Deno: {
        env: { get: (name: string) => variables[name], toObject: () => variables },
        serve: (...parts: unknown[]) => {
          served = parts.findLast((part) => typeof part === 'function') as Handler;
        },
      },
    });

  function load(name: string): Promise<Handler> {
    const file = resolve(project, 'functions', name, 'index.ts');
    if (!/^[\w-]+$/.test(name) || !existsSync(file))
      throw new HttpError(404, { code: 'NOT_FOUND', message: 'Requested function was not found' });
    // One at a time, so that each file's call of `Deno.serve` is known to be its own.
    const handler = loading
      .catch(() => {})
      .then(async () => {
        provideDeno();
        served = undefined;
        await import(pathToFileURL(file).href);
        return served ?? Promise.reject(new Error(`${file} does not call Deno.serve`));
      });
    loading = handler;
    return handler;
  }

  const configFile = path(project, 'config.toml');
  const config = existsSync(configFile) ? readFileSync(configFile, 'utf8') : '';
  const needsJwt = (name: string) =>
    !new RegExp(`^\\[functions\\.${name}\\][^[]*^verify_jwt\\s*=\\s*false`, 'm').test(config);

  return new Hono().all('/:name/:rest{.*}?', async (c) => {
    const name = c.req.param('name');
    if (!handlers.has(name)) handlers.set(name, load(name));
    const handler = await handlers.get(name)!;
    if (needsJwt(name) && c.req.method !== 'OPTIONS') {
      const token = c.req.header('authorization')?.replace(/^Bearer /i, '');
      if (!token) throw new HttpError(401, { code: 401, message: 'Missing authorization header' });
      await access.verify(token).catch(() => {
        throw new HttpError(401, { code: 401, message: 'Invalid JWT' });
      });
    }
    const url = new URL(c.req.url);
    url.pathname = url.pathname.replace('/functions/v1', '');
    return handler(new Request(url, c.req.raw));
  });
}
