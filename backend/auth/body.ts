/*
 * Turns a request body into checked data for the auth routes: text is parsed, then validated, and
 * either failure becomes a 400 through `fail`.
 */
import type { Context } from 'hono';
import { z } from 'zod';
import { parseShallowJson } from '../limits.ts';
import { fail } from './fail.ts';

/**
 * Lower case here lets the routes find users by plain equality.
 */
export const email = z
  .email('Unable to validate email address: invalid format')
  .transform((text) => text.toLowerCase());
export const metadata = z
  .record(z.string(), z.unknown())
  .nullish()
  .transform((value) => value ?? {});

/** The request's body, in the form that the schema asks for. */
export async function read<T extends z.ZodType>(c: Context, schema: T): Promise<z.infer<T>> {
  const body = await c.req
    .text()
    .then(parseShallowJson)
    .catch(() => fail(400, 'bad_json', 'Could not parse request body as JSON'));
  const result = schema.safeParse(body);
  // Only the first problem is reported.
  return result.success
    ? result.data
    : fail(400, 'validation_failed', result.error.issues[0]?.message ?? 'Invalid request');
}
