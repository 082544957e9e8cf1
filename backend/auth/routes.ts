/*
 * Serves sign-up, one-time codes, sessions and the user's own data over HTTP. Each request passes
 * the project-key gate, then a route validates its body and calls `users`, which does the storage,
 * hashing and mailing. Refusals are thrown by `fail`, so a route's later steps run only if the
 * earlier ones succeeded. Several routes depend on that order, above all those that send a code
 * before they overwrite an unconfirmed sign-up.
 */
import { randomUUID } from 'node:crypto';
import { type Context, Hono } from 'hono';
import { z } from 'zod';
import { type Access, bearer } from '../access.ts';
import type { Claims } from '../database.ts';
import { sql } from '../sql.ts';
import { adminRoutes } from './admin.ts';
import { email, metadata, read } from './body.ts';
import { fail } from './fail.ts';
import type { CodeKind, Users } from './users.ts';

const codeType = z.enum(
  ['signup', 'email', 'recovery', 'magiclink', 'email_change', 'invite'],
  'Unsupported verification type',
);
/**
 * Which stored codes a verification type may match, in the order they are tried. `email` needs
 * two, because /otp stores a recovery code for a confirmed user and a confirmation code for any
 * other.
 */
const codeKinds: Record<z.infer<typeof codeType>, CodeKind[]> = {
  signup: ['confirmation'],
  email: ['confirmation', 'recovery'],
  recovery: ['recovery'],
  magiclink: ['recovery'],
  email_change: ['emailChange'],
  invite: ['confirmation'],
};

export function authRoutes(users: Users, access: Access) {
  const app = new Hono();
  // Registered first, so it also covers the admin routes mounted at the end.
  app.use(access.gate);

  // The claims of a signed-in user, for routes that act on that user. A missing token is verified
  // as an empty string and so ends in the same 403. A project key sent as the bearer token has a
  // role but no `sub`, and is refused below.
  async function caller(c: Context): Promise<Claims> {
    const claims = await access
      .verify(bearer(c) ?? '')
      .catch((error) =>
        fail(403, 'bad_jwt', `invalid JWT: unable to parse or verify signature, ${error.message}`),
      );
    return claims.sub ? claims : fail(403, 'bad_jwt', 'invalid claim: missing sub claim');
  }

  app.get('/health', (c) => c.json({ name: 'GoTrue', version: 'local' }));
  app.get('/settings', (c) =>
    c.json({ external: { email: true }, disable_signup: false, mailer_autoconfirm: false }),
  );
  // Tokens are signed with a shared secret, so there is no public key to publish.
  app.get('/.well-known/jwks.json', (c) => c.json({ keys: [] }));

  app.post('/signup', async (c) => {
    const body = await read(
      c,
      z.object({ email: email.optional(), password: z.string().optional(), data: metadata }),
    );
    if (!body.email) fail(422, 'anonymous_provider_disabled', 'Anonymous sign-ins are disabled');
    // Hashing comes before the lookup, so a password that breaks the rules is refused alike for
    // known and new addresses.
    const passwordHash = await users.hashPassword(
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
    // Must come before `signUpAnew`: if the wait between mails isn't over, this throws and the
    // earlier password and data stay, matching the code already sent.
    await users.sendCode(user, 'confirmation');
    if (known) await users.signUpAnew(known, passwordHash, body.data);
    // Read again, since `user` dates from before the code and the changes.
    return c.json((await users.get(user.id)).json);
  });

  app.post('/otp', async (c) => {
    const body = await read(
      c,
      z.object({ email, create_user: z.boolean().default(true), data: metadata }),
    );
    const known = await users.find(sql`email = ${body.email}`);
    const user =
      known ??
      (body.create_user
        ? await users.create(body.email, null, body.data)
        : fail(422, 'otp_disabled', 'Signups not allowed for otp'));
    await users.sendCode(user, user.email_confirmed_at ? 'recovery' : 'confirmation');
    // The null removes a password that an unconfirmed sign-up had set. A confirmed user isn't
    // touched, because the update asks for an unconfirmed address.
    if (known) await users.signUpAnew(known, null, body.data);
    return c.json({});
  });

  app.post('/recover', async (c) => {
    const user = await users.find(sql`email = ${(await read(c, z.object({ email }))).email}`);
    // The answer is the same for an unknown address, so it doesn't tell who has an account.
    if (user) {
      await users.sendCode(user, 'recovery');
      await users.signUpAnew(user, null, {});
    }
    return c.json({});
  });

  app.post('/resend', async (c) => {
    const body = await read(c, z.object({ email, type: z.enum(['signup', 'email_change']) }));
    // A change of address is looked up by the new address, which waits in `email_change` until its
    // code comes back.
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
        token_hash: z.never('Only codes are verified here, no links').optional(),
        type: codeType,
        email,
        token: z.string(),
      }),
    );
    // Only type `signup` claims the sign-up as the caller's own, which lets an unconfirmed user's
    // password and metadata survive.
    const user = await users.redeemCode(
      codeKinds[body.type],
      body.email,
      body.token,
      body.type === 'signup',
    );
    if (!user) return fail(403, 'otp_expired', 'Token has expired or is invalid');
    return c.json(await users.startSession(user, 'otp'));
  });

  app.post('/token', async (c) => {
    const grant = c.req.query('grant_type');
    // The grant type comes from the query string, and each grant reads its own form of the body.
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
    if (!user) return fail(400, 'invalid_credentials', 'Invalid login credentials');
    const matches = await users.hasPassword(user, body.password);
    // Before the refusal below, so that the guard hears of wrong passwords as well as right ones.
    // It may also refuse a right one by throwing.
    await users.checkAttempt(user, matches);
    if (!matches) fail(400, 'invalid_credentials', 'Invalid login credentials');
    // This and the ban are told only to someone who gave the right password; an unknown address
    // gets the same answer as a wrong password.
    if (!user.email_confirmed_at) fail(400, 'email_not_confirmed', 'Email not confirmed');
    if (user.banned_until && user.banned_until > new Date())
      fail(400, 'user_banned', 'User is banned');
    return c.json(await users.startSession(user, 'password'));
  });

  app.get('/authorize', (c) =>
    fail(
      400,
      'validation_failed',
      `Unsupported provider: ${c.req.query('provider')} is not enabled on the local backend`,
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
    const changes: Record<string, unknown> = {
      raw_user_meta_data: { ...user.raw_user_meta_data, ...body.data },
    };
    if (body.password) {
      if (await users.hasPassword(user, body.password))
        fail(422, 'same_password', 'New password should be different from the old password.');
      changes.encrypted_password = await users.hashPassword(body.password);
    }
    // False or undefined when no address was sent or it is the current one, so nothing moves.
    const movesTo = body.email !== user.email && body.email;
    if (movesTo) {
      if (await users.find(sql`email = ${movesTo}`))
        fail(422, 'email_exists', 'A user with this email address has already been registered');
      // `email` itself stays as it is until the code sent to the new address is redeemed.
      changes.email_change = movesTo;
    }
    await users.update(user.id, changes);
    // A new password signs out the user's other sessions and keeps this one.
    if (body.password) await users.endSessions(claims, 'others');
    // The new address is passed on because `user` still holds the old one.
    if (movesTo) await users.sendCode(user, 'emailChange', movesTo);
    return c.json((await users.signedIn(claims)).json);
  });

  app.post('/logout', async (c) => {
    await users.endSessions(await caller(c), c.req.query('scope') ?? 'global');
    return c.body(null, 204);
  });

  app.route('/admin', adminRoutes(users, access));

  return app;
}
