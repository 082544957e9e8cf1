/*
 * Lets a holder of the service role list, create, read, change and delete users over HTTP. A
 * middleware checks the role before any route runs. The routes then read the body through the
 * strict schema and leave storage to `users`, whose `json` is what goes back to the caller.
 */
import { type Context, Hono } from 'hono';
import { z } from 'zod';
import type { Access } from '../access.ts';
import { raw, sql } from '../sql.ts';
import { email, metadata, read } from './body.ts';
import { fail } from './fail.ts';
import type { Users } from './users.ts';

// Strict, so that nobody believes that a setting this backend doesn't know has worked.
const body = z.strictObject({
  id: z.uuid().optional(),
  email: email.optional(),
  password: z.string().optional(),
  email_confirm: z.boolean().optional(),
  user_metadata: metadata,
  app_metadata: metadata,
});

/** People as the operator manages them, with the service key. */
export function adminRoutes(users: Users, access: Access) {
  const app = new Hono();
  // An unknown id ends in the 404 that `users.get` throws, so the routes need no check of their
  // own.
  const byId = (c: Context) => users.get(c.req.param('id') ?? '');

  // Hono runs handlers in the order of registration, so this must stay above the routes it
  // protects.
  app.use(async (c, next) => {
    const { role } = await access.caller(c);
    if (role !== 'service_role') fail(403, 'not_admin', 'User not allowed');
    await next();
  });

  app.get('/users', async (c) => {
    const size = Number(c.req.query('per_page') || 50);
    // Pages count from 1: page 3 with 20 per page skips 20 * (3 - 1) = 40 users.
    const offset = size * (Number(c.req.query('page') || 1) - 1);
    // `list` puts this fragment after its `where`, hence the leading `true`. Sorting by id as well
    // keeps pages stable when users share a creation time.
    const found = await users.list(
      sql`true order by created_at desc, id limit ${size} offset ${offset}`,
    );
    return c.json({ users: found.map((user) => user.json), aud: 'authenticated' });
  });

  app.post('/users', async (c) => {
    const { email, password, ...wanted } = await read(c, body);
    if (!email)
      return fail(
        400,
        'validation_failed',
        'Cannot create a user without either an email or phone',
      );
    if (await users.find(sql`email = ${email}`))
      fail(422, 'email_exists', 'A user with this email address has already been registered');
    const hash = password ? await users.hashPassword(password) : null;
    const user = await users.create(email, hash, wanted.user_metadata, {
      id: wanted.id,
      confirmed: wanted.email_confirm,
      appMetadata: wanted.app_metadata,
    });
    return c.json(user.json);
  });

  app.get('/users/:id', async (c) => c.json((await byId(c)).json));

  app.put('/users/:id', async (c) => {
    const [user, wanted] = [await byId(c), await read(c, body)];
    // Metadata merges one level deep: { a: 1, b: 2 } with { b: 3 } becomes { a: 1, b: 3 }. The
    // falsy spreads below add no column, so `email_confirm: false` doesn't undo a confirmation.
    await users.update(user.id, {
      raw_user_meta_data: { ...user.raw_user_meta_data, ...wanted.user_metadata },
      raw_app_meta_data: { ...user.raw_app_meta_data, ...wanted.app_metadata },
      ...(wanted.email && { email: wanted.email }),
      ...(wanted.email_confirm && { email_confirmed_at: raw('now()') }),
      ...(wanted.password && { encrypted_password: await users.hashPassword(wanted.password) }),
    });
    return c.json((await byId(c)).json);
  });

  app.delete('/users/:id', async (c) => {
    // Looking the user up first turns an unknown id into a 404 instead of a delete that matches
    // nothing.
    await users.query(sql`delete from auth.users where id = ${(await byId(c)).id}`);
    return c.json({});
  });

  return app;
}
