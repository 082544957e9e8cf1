/*
 * Serves a project's functions over HTTP inside the backend's own process. The name in the path
 * picks a handler, which is loaded at its first request by running the file and catching what it
 * gives to `Deno.serve`. Loads share the variable `served` and so wait for each other, while
 * handlers already loaded run freely. The token is checked after the handler is found, so an
 * unknown name answers 404 even without one.
 */
import { existsSync } from 'node:fs';
import { resolve } from 'node:path';
import { Hono } from 'hono';
import { WebSocket } from 'ws';
import { type Access, bearer } from './access.ts';
import type { Config } from './config.ts';
import { HttpError } from './http-error.ts';
import { run } from './run.mjs';

type Handler = (request: Request, info?: unknown) => Response | Promise<Response>;

const methods = ['GET', 'POST', 'PUT', 'PATCH', 'DELETE', 'OPTIONS'];

/** Runs `supabase/functions/<name>/index.ts` as it is: each file calls `Deno.serve(handler)` when loaded. */
export function functionRoutes(
  access: Access,
  project: string,
  config: Config['functions'],
  environment: Record<string, string>,
) {
  let served: Handler | undefined;
  let loading: Promise<unknown> = Promise.resolve();
  const handlers = new Map<string, Promise<Handler>>();
  // On a clash the project's `environment` wins over the variables of the process.
  const variables = { ...process.env, ...environment };
  const provideDeno = () =>
    Object.assign(globalThis, {
      WebSocket: globalThis.WebSocket ?? WebSocket,
      EdgeRuntime: { waitUntil: (work: Promise<unknown>) => void work.catch(console.error) },
      Deno: {
        env: { get: (name: string) => variables[name], toObject: () => variables },
        serve: (...parts: unknown[]) => {
          // Options may come before the handler, so the last function among the arguments is
          // taken.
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
        // Without this, a file that never calls `Deno.serve` would get the handler of the file
        // before it.
        served = undefined;
        await run(file);
        return served ?? Promise.reject(new Error(`${file} does not call Deno.serve`));
      });
    loading = handler;
    // The promise is stored at once, so requests that arrive during a load share it.
    handlers.set(name, handler);
    // A failed load is forgotten, and the next request tries again.
    handler.catch(() => handlers.delete(name));
    return handler;
  }

  const needsJwt = (name: string) => config[name]?.verify_jwt ?? true;

  return new Hono().on(methods, '/:name/:rest{.*}?', async (c) => {
    const name = c.req.param('name');
    const handler = await (handlers.get(name) ?? load(name));
    // Browsers send their preflight request without the authorization header.
    if (needsJwt(name) && c.req.method !== 'OPTIONS') {
      const token = bearer(c);
      if (!token) throw new HttpError(401, { code: 401, message: 'Missing authorization header' });
      await access.verify(token).catch(() => {
        throw new HttpError(401, { code: 401, message: 'Invalid JWT' });
      });
    }
    const url = new URL(c.req.url);
    // The function sees `/functions/v1/hello/a` as `/hello/a`.
    url.pathname = url.pathname.replace('/functions/v1', '');
    return handler(new Request(url, c.req.raw));
  });
}
