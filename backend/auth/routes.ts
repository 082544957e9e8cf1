import { randomUUID } from 'node:crypto';
import bcrypt from 'bcryptjs';
import { type Context, Hono } from 'hono';
import { z } from 'zod';
import type { Access } from '../access.ts';
import type { Claims, Row } from '../database.ts';
import { sql } from '../sql.ts';
import { type CodeKind, fail, hashCode, type Users } from './users.ts';

const email = z
  .email('Unable to validate email address: invalid format')
  .transform((text) => text.toLowerCase());
const metadata = z
  .record(z.string(), z.unknown())
  .nullish()
  .transform((value) => value ?? {});
const codeKinds: Record<string, CodeKind[]> = {
  signup: ['confirmation'],
  email: ['confirmation', 'recovery'],
  recovery: ['recovery'],
  magiclink: ['recovery'],
  email_change: ['emailChange'],
  invite: ['confirmation'],
};

export function authRoutes(users: Users, access: Access) {
  const app = new Hono();
  const tries = new Map<string, number[]>();

  async function read<T extends z.ZodType>(c: Context, schema: T): Promise<z.infer<T>> {
    const result = schema.safeParse(
      await c.req.json().catch(() => fail(400, 'bad_json', 'Could not parse request body as JSON')),
    );
    return result.success
      ? result.data
      : fail(400, 'validation_failed', result.error.issues[0].message);
  }

  async function hashPassword(password: string): Promise<string> {
    const minimum = users.settings.minimumPasswordLength;
    if (password.length < minimum)
      fail(422, 'weak_password', `Password should be at least ${minimum} characters.`, {
        weak_password: { reasons: ['length'] },
      });
    if (Buffer.byteLength(password) > 72)
      fail(400, 'validation_failed', 'Password cannot be longer than 72 characters');
    return bcrypt.hash(password, 10);
  }

  async function caller(c: Context): Promise<Claims> {
    const claims = await access
      .verify(c.req.header('authorization')?.replace(/^Bearer /i, '') ?? '')
      .catch((error) =>
        fail(403, 'bad_jwt', `invalid JWT: unable to parse or verify signature, ${error.message}`),
      );
    return claims.sub ? claims : fail(403, 'bad_jwt', 'invalid claim: missing sub claim');
  }

  function limitTries(key: string) {
    const recent = (tries.get(key) ?? []).filter((time) => time > Date.now() - 300_000);
    if (recent.length >= users.settings.codeTriesPerFiveMinutes)
      fail(429, 'over_request_rate_limit', 'Request rate limit reached');
    tries.set(key, [...recent, Date.now()]);
  }

  app.get('/health', (c) => c.json({ name: 'GoTrue', version: 'local' }));
  app.get('/settings', (c) =>
    c.json({ external: { email: true }, disable_signup: false, mailer_autoconfirm: false }),
  );
  app.get('/.well-known/jwks.json', (c) => c.json({ keys: [] }));

  app.post('/signup', async (c) => {
    const body = await read(
      c,
      z.object({ email: email.optional(), password: z.string().optional(), data: metadata }),
    );
    if (!body.email) fail(422, 'anonymous_provider_disabled', 'Anonymous sign-ins are disabled');
    const passwordHash = await hashPassword(
      body.password || fail(400, 'validation_failed', 'Signup requires a valid password'),
    );
    const known = await users.find(sql`email = ${body.email}`);
    // Whoever asks must not learn that an address is taken.
    if (known?.email_confirmed_at)
      return c.json({
        ...known.json,
        id: randomUUID(),
        identities: [],
        user_metadata: body.data,
        last_sign_in_at: null,
      });
    const user = known ?? (await users.create(body.email, passwordHash, body.data));
    await users.sendCode(user, 'confirmation');
    return c.json(user.json);
  });

  app.post('/otp', async (c) => {
    const body = await read(
      c,
      z.object({ email, create_user: z.boolean().default(true), data: metadata }),
    );
    const user =
      (await users.find(sql`email = ${body.email}`)) ??
      (body.create_user
        ? await users.create(body.email, null, body.data)
        : fail(422, 'otp_disabled', 'Signups not allowed for otp'));
    await users.sendCode(user, user.email_confirmed_at ? 'recovery' : 'confirmation');
    return c.json({});
  });

  app.post('/recover', async (c) => {
    const user = await users.find(sql`email = ${(await read(c, z.object({ email }))).email}`);
    if (user) await users.sendCode(user, 'recovery');
    return c.json({});
  });

  app.post('/resend', async (c) => {
    const body = await read(c, z.object({ email, type: z.enum(['signup', 'email_change']) }));
    const user = await users.find(
      body.type === 'signup'
        ? sql`email = ${body.email} and email_confirmed_at is null`
        : sql`email_change = ${body.email}`,
    );
    if (user)
      await users.sendCode(
        user,
        body.type === 'signup' ? 'confirmation' : 'emailChange',
        body.email,
      );
    return c.json({});
  });

  app.post('/verify', async (c) => {
    const body = await read(
      c,
      z.object({
        type: z.string(),
        email: email.optional(),
        token: z.string().optional(),
        token_hash: z.string().optional(),
      }),
    );
    limitTries(body.email ?? 'token_hash');
    const hash = body.token_hash ?? hashCode(body.email ?? '', body.token ?? '');
    for (const kind of codeKinds[body.type] ??
      fail(400, 'validation_failed', 'Unsupported verification type')) {
      const user = await users.useCode(kind, hash);
      if (user) return c.json(await users.startSession(user, 'otp'));
    }
    return fail(403, 'otp_expired', 'Token has expired or is invalid');
  });

  app.post('/token', async (c) => {
    const grant = c.req.query('grant_type');
    if (grant === 'refresh_token')
      return c.json(
        await users.refresh((await read(c, z.object({ refresh_token: z.string() }))).refresh_token),
      );
    if (grant === 'id_token') {
      const { provider } = await read(c, z.object({ provider: z.string() }));
      fail(400, 'provider_disabled', `Provider (${provider}) is not enabled`);
    }
    if (grant !== 'password') fail(400, 'unsupported_grant_type', 'unsupported_grant_type');
    const body = await read(c, z.object({ email, password: z.string() }));
    const user = await users.find(sql`email = ${body.email}`);
    const matches = await bcrypt.compare(
      body.password,
      user?.encrypted_password || '$2b$10$'.padEnd(60, 'x'),
    );
    if (!user || !matches) fail(400, 'invalid_credentials', 'Invalid login credentials');
    if (!user.email_confirmed_at) fail(400, 'email_not_confirmed', 'Email not confirmed');
    if (user.banned_until > new Date()) fail(400, 'user_banned', 'User is banned');
    return c.json(await users.startSession(user, 'password'));
  });

  app.get('/authorize', (c) =>
    fail(
      400,
      'validation_failed',
      `Unsupported provider: ${c.req.query('provider')}: provider is not enabled`,
    ),
  );

  app.get('/user', async (c) => c.json((await users.signedIn(await caller(c))).json));

  app.put('/user', async (c) => {
    const claims = await caller(c);
    const user = await users.signedIn(claims);
    const body = await read(
      c,
      z.object({ email: email.optional(), password: z.string().optional(), data: metadata }),
    );
    const changes: Row = { raw_user_meta_data: { ...user.raw_user_meta_data, ...body.data } };
    if (body.password) {
      if (await bcrypt.compare(body.password, user.encrypted_password ?? ''))
        fail(422, 'same_password', 'New password should be different from the old password.');
      changes.encrypted_password = await hashPassword(body.password);
    }
    const movesTo = body.email !== user.email && body.email;
    if (movesTo) {
      if (await users.find(sql`email = ${movesTo}`))
        fail(422, 'email_exists', 'A user with this email address has already been registered');
      changes.email_change = movesTo;
    }
    await users.update(user.id, changes);
    if (movesTo) await users.sendCode(user, 'emailChange', movesTo);
    return c.json((await users.signedIn(claims)).json);
  });

  app.post('/logout', async (c) => {
    await users.endSessions(await caller(c), c.req.query('scope') ?? 'global');
    return c.body(null, 204);
  });

  app.use('/admin/*', async (c, next) => {
    const claims = await access.caller(c);
    if (claims.role !== 'service_role') fail(403, 'not_admin', 'User not allowed');
    await next();
  });
  const adminBody = z.object({
    id: z.uuid().optional(),
    email: email.optional(),
    password: z.string().optional(),
    email_confirm: z.boolean().optional(),
    user_metadata: metadata,
    app_metadata: metadata,
    ban_duration: z.string().optional(),
  });
  const byId = async (c: Context) =>
    (await users.find(sql`id = ${c.req.param('id')}`)) ??
    fail(404, 'user_not_found', 'User not found');

  app.post('/admin/users', async (c) => {
    const body = await read(c, adminBody);
    if (!body.email)
      fail(400, 'validation_failed', 'Cannot create a user without either an email or phone');
    if (await users.find(sql`email = ${body.email}`))
      fail(422, 'email_exists', 'A user with this email address has already been registered');
    const passwordHash = body.password ? await hashPassword(body.password) : null;
    const user = await users.create(body.email, passwordHash, body.user_metadata, {
      id: body.id,
      confirmed: body.email_confirm,
      appMetadata: body.app_metadata,
    });
    return c.json(user.json);
  });
  app.get('/admin/users', async (c) => {
    const size = Number(c.req.query('per_page') ?? 50);
    const found = await users.query(
      sql`select id from auth.users order by created_at desc limit ${size} offset ${size * (Number(c.req.query('page') || 1) - 1)}`,
    );
    return c.json({
      users: await Promise.all(
        found.map(async ({ id }) => (await users.find(sql`id = ${id}`))!.json),
      ),
      aud: 'authenticated',
    });
  });
  app.get('/admin/users/:id', async (c) => c.json((await byId(c)).json));
  app.put('/admin/users/:id', async (c) => {
    const [user, body] = [await byId(c), await read(c, adminBody)];
    await users.update(user.id, {
      raw_user_meta_data: { ...user.raw_user_meta_data, ...body.user_metadata },
      raw_app_meta_data: { ...user.raw_app_meta_data, ...body.app_metadata },
      ...(body.email && { email: body.email }),
      ...(body.email_confirm && { email_confirmed_at: new Date() }),
      ...(body.password && { encrypted_password: await hashPassword(body.password) }),
    });
    return c.json((await byId(c)).json);
  });
  app.delete('/admin/users/:id', async (c) => {
    await users.query(sql`delete from auth.users where id = ${(await byId(c)).id}`);
    return c.json({});
  });

  return app;
}
