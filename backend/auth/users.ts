/*
 * Stores users, codes, sessions and refresh tokens in the auth schema and issues access tokens for
 * them. A code is hashed into the user's row and its plain text goes to the mailbox; redeeming it
 * returns the user, for whom a session can then be started. A session has a chain of refresh
 * tokens, each naming the one it replaced, and every answer reads session and user afresh.
 * Counters for wrong codes and refreshes live in this process's memory, so a restart clears them.
 * `findGuard` must run before password sign-ins, or the database's guard is not asked.
 */
import { createHash, randomBytes, randomInt, randomUUID } from 'node:crypto';
import type { Access } from '../access.ts';
import type { Config } from '../config.ts';
import type { Claims, Database } from '../database.ts';
import { ident, join, raw, type Sql, sql } from '../sql.ts';
import { fail } from './fail.ts';
import type { Mailbox } from './mailbox.ts';

/**
 * The sixth try for an address fails even with the right code, until a new code is sent.
 */
const wrongCodesAllowed = 5;
/**
 * For this long after its use, an old refresh token still gets an answer instead of ending the
 * session.
 */
const refreshReuseSeconds = 10;
/** In 5 minutes, for one address. Here all callers have the same. */
const refreshesAllowed = 150;
const guard = 'private.check_password_attempt';

/** A user as the client library knows it. */
type UserJson = {
  id: string;
  role: string;
  email: string;
  phone: string;
  app_metadata: object;
  user_metadata: object;
  is_anonymous: boolean;
};
/**
 * A row of auth.users with `json` beside it, the form that clients receive. The password hash and
 * the code hashes are not in `json`.
 */
type User = {
  id: string;
  email: string;
  /**
   * Null for someone who has no password and signs in by code.
   */
  encrypted_password: string | null;
  /**
   * Null until a code was redeemed or the operator confirmed the address. Until then a new sign-up
   * may overwrite the user's data.
   */
  email_confirmed_at: Date | null;
  confirmation_sent_at: Date | null;
  recovery_sent_at: Date | null;
  email_change_sent_at: Date | null;
  banned_until: Date | null;
  raw_user_meta_data: object;
  raw_app_meta_data: object;
  json: UserJson;
};

/** The three places on a user that can hold a code, with the mail that brings it. */
const codes = {
  confirmation: {
    token: 'confirmation_token',
    sentAt: 'confirmation_sent_at',
    subject: 'Confirm your e-mail address',
  },
  recovery: { token: 'recovery_token', sentAt: 'recovery_sent_at', subject: 'Your sign-in code' },
  emailChange: {
    token: 'email_change_token_new',
    sentAt: 'email_change_sent_at',
    subject: 'Confirm your new e-mail address',
  },
} as const;
export type CodeKind = keyof typeof codes;

/**
 * Refers to the alias `u`, so every query that uses it must name auth.users that way. In each
 * identity the row's own id becomes `identity_id` and `provider_id` becomes `id`; a user without
 * identities gets [] instead of null.
 */
const userJson =
  raw(`jsonb_build_object('id', u.id, 'aud', u.aud, 'role', u.role, 'email', u.email, 'phone', coalesce(u.phone, ''),
  'email_confirmed_at', u.email_confirmed_at, 'confirmed_at', u.confirmed_at, 'confirmation_sent_at', u.confirmation_sent_at,
  'recovery_sent_at', u.recovery_sent_at, 'new_email', nullif(u.email_change, ''), 'last_sign_in_at', u.last_sign_in_at,
  'app_metadata', u.raw_app_meta_data, 'user_metadata', u.raw_user_meta_data, 'is_anonymous', u.is_anonymous,
  'created_at', u.created_at, 'updated_at', u.updated_at, 'identities', (select coalesce(jsonb_agg(
    to_jsonb(i) - 'id' - 'provider_id' || jsonb_build_object('identity_id', i.id, 'id', i.provider_id)), '[]') from auth.identities i where i.user_id = u.id))`);

/**
 * The address is part of the hash, so a code mailed to one address doesn't match when it is sent
 * back with another.
 */
const hashCode = (email: string, code: string) =>
  createHash('sha224')
    .update(email + code)
    .digest('hex');

/** Everything the auth endpoints read and write. Runs with the rights the hosted auth service has. */
export class Users {
  private wrongCodes = new Map<string, number>();
  private refreshes: number[] = [];
  /**
   * While this is false, `checkAttempt` lets every attempt pass.
   */
  private isGuarded = false;

  constructor(
    private readonly database: Database,
    private readonly access: Access,
    private readonly mailbox: Mailbox,
    private readonly settings: Config['auth'],
    private readonly issuer: string,
  ) {}

  query<Row>(query: Sql): Promise<Row[]> {
    return this.database.as({ role: 'supabase_auth_admin' }, query, { search_path: 'auth' });
  }

  /**
   * The fragment may go on after its condition with an order and a limit, as the admin list does.
   */
  list(where: Sql): Promise<User[]> {
    return this.query(sql`select u.*, ${userJson} as json from auth.users u where ${where}`);
  }

  async find(where: Sql): Promise<User | undefined> {
    return (await this.list(where))[0];
  }

  /** Triggers on auth.users run here; when one fails the whole sign-up is undone. */
  async create(
    email: string,
    passwordHash: string | null,
    metadata: object,
    options: { confirmed?: boolean; id?: string; appMetadata?: object } = {},
  ): Promise<User> {
    const id = options.id ?? randomUUID();
    // Spread before the caller's metadata below, so on equal keys the caller's value is the one
    // stored on the user, while the identity row keeps these.
    const identity = { sub: id, email, email_verified: false, phone_verified: false };
    await this.query(
      sql`insert into auth.users (id, email, encrypted_password, email_confirmed_at, raw_user_meta_data, raw_app_meta_data)
        values (${id}, ${email}, ${passwordHash}, ${options.confirmed ? raw('now()') : null}, ${{ ...identity, ...metadata }},
          ${{ provider: 'email', providers: ['email'], ...options.appMetadata }});
        insert into auth.identities (provider_id, user_id, identity_data, provider, last_sign_in_at)
        values (${id}, ${id}, ${identity}, 'email', now())`,
    ).catch((error) => {
      // 23505 is PostgreSQL's code for a unique violation. Codes that begin with 22 mean malformed
      // data, which is the caller's mistake and so a 400; anything else is logged and answered
      // with a general 500.
      if (error.code === '23505' && error.table === 'users')
        // the same sign-up, twice at once
        fail(422, 'email_exists', 'A user with this email address has already been registered');
      if (/^22/.test(error.code)) fail(400, 'validation_failed', error.message);
      console.error('Sign-up failed in the database:', error.message);
      fail(500, 'unexpected_failure', 'Database error saving new user');
    });
    // Read back, because defaults and triggers may have filled in more than was inserted.
    return this.get(id);
  }

  /** Anybody can sign up with any address. Until it is confirmed, what came with the latest code counts. */
  signUpAnew({ id }: User, passwordHash: string | null, metadata: object) {
    // The last condition makes this do nothing for a confirmed user, so routes can call it without
    // checking first.
    return this.query(sql`update auth.users
      set encrypted_password = ${passwordHash}, raw_user_meta_data = ${metadata}, updated_at = now()
      where id = ${id} and email_confirmed_at is null`);
  }

  async get(id: string): Promise<User> {
    // Unlike `find`, this never returns undefined: a missing user is a 404.
    return (await this.find(sql`id = ${id}`)) ?? fail(404, 'user_not_found', 'User not found');
  }

  update(id: string, values: Record<string, unknown>) {
    // Keys become column names, so callers pass fixed names and not a request's own keys.
    // `updated_at` is added even when nothing else changes.
    const set = Object.entries({ ...values, updated_at: raw('now()') }).map(
      ([name, value]) => sql`${ident(name)} = ${value}`,
    );
    return this.query(sql`update auth.users set ${join(set)} where id = ${id}`);
  }

  async hashPassword(password: string): Promise<string> {
    const minimum = this.settings.minimum_password_length;
    if (password.length < minimum)
      fail(422, 'weak_password', `Password should be at least ${minimum} characters.`, {
        weak_password: { reasons: ['length'] },
      });
    // bcrypt reads only the first 72 bytes, so a longer password would match on its beginning
    // alone. Bytes count here, not characters: 40 times "é" is 80 bytes and is refused.
    if (Buffer.byteLength(password) > 72)
      fail(400, 'validation_failed', 'Password cannot be longer than 72 characters');
    const [row] = await this.database.run<{ hash: string }>(
      sql`select extensions.crypt(${password}, extensions.gen_salt('bf')) as hash`,
    );
    return row?.hash ?? '';
  }

  async hasPassword(user: User, password: string): Promise<boolean> {
    const hash = user.encrypted_password;
    if (!hash) return false;
    // The stored hash contains its salt and cost, so giving it to `crypt` as the salt repeats the
    // same computation. Hashing anew with `hashPassword` would take another salt and never match.
    const [row] = await this.database.run<{ fits: boolean }>(
      sql`select extensions.crypt(${password}, ${hash}) = ${hash} as fits`,
    );
    return row?.fits ?? false;
  }

  /** The project's guard against guessed passwords works here on every plan: `config.toml` can't say so. */
  async findGuard() {
    // `to_regproc` gives null for a missing function, where a cast to regproc would raise an
    // error.
    const [row] = await this.database.run<{ exists: boolean }>(
      sql`select to_regproc(${guard}) is not null as exists`,
    );
    this.isGuarded = row?.exists ?? false;
  }

  /** Asks that guard whether a sign-in with a right or wrong password may go on. */
  async checkAttempt(user: User, valid: boolean) {
    if (!this.isGuarded) return;
    const [row] = await this.query<{ answer: HookAnswer }>(
      sql`select ${raw(guard)}(${{ user_id: user.id, valid }}) as answer`,
    ).catch((error) => {
      console.error('The password verification hook failed:', error.message);
      return fail(500, 'unexpected_failure', `Error running hook URI: ${guard}`);
    });
    // Only an explicit `continue` lets the sign-in go on. An empty answer leaves `decision`
    // undefined and ends in the 500 below.
    const { decision, message, should_logout_user, error } = row?.answer ?? {};
    if (error) fail(error.http_code ?? 500, 'unexpected_failure', error.message ?? 'Hook failed');
    if (decision === 'continue') return;
    if (decision !== 'reject') fail(500, 'unexpected_failure', 'Invalid payload from the hook');
    // A global sign-out looks only at `sub`, so the role can stay empty.
    if (should_logout_user) await this.endSessions({ role: '', sub: user.id }, 'global');
    fail(
      400,
      'invalid_credentials',
      message || 'Further password verification attempts will be rejected.',
    );
  }

  async sendCode(user: User, kind: CodeKind, email = user.email) {
    const { token, sentAt, subject } = codes[kind];
    // A code never sent counts as sent in 1970, so there is no wait. With `max_frequency` 60 and a
    // code sent 45.5 seconds ago, 14.5 rounds up to 15 seconds. Each kind of code has its own
    // time.
    const sinceLast = (Date.now() - (user[sentAt]?.getTime() ?? 0)) / 1000;
    const wait = Math.ceil(this.settings.email.max_frequency - sinceLast);
    if (wait > 0)
      fail(
        429,
        'over_email_send_rate_limit',
        `For security purposes, you can only request this after ${wait} seconds.`,
      );
    // Padding keeps small numbers at six digits: 4217 becomes 004217.
    const code = String(randomInt(1_000_000)).padStart(6, '0');
    // Overwrites the earlier code of this kind, so only the latest one works.
    await this.update(user.id, { [token]: hashCode(email, code), [sentAt]: raw('now()') });
    // A new code brings a new set of tries.
    this.wrongCodes.delete(email);
    this.mailbox.deliver({ to: email, subject, code });
  }

  /**
   * A code works once, for a limited time, and until too many wrong ones were tried. A sign-up with a
   * password ends at the first code, with all that it said, unless the caller says that it was theirs.
   */
  async redeemCode(kinds: CodeKind[], email: string, code: string, ownsSignUp: boolean) {
    // Matches the current address or the one the user is moving to, since a code may have gone to
    // either.
    const addressee = sql`${email} in (email, email_change)`;
    // Unknown addresses stop here, so they add nothing to the map of tries.
    if (!(await this.find(addressee))) return undefined;
    // Counted before the code is looked at, so that guesses sent at once count too.
    const tries = (this.wrongCodes.get(email) ?? 0) + 1;
    // No `await` stands between reading and writing the count, so two requests can't both see the
    // same number.
    this.wrongCodes.set(email, tries);
    if (tries > wrongCodesAllowed) return undefined;
    // Whether the password and metadata survive. An UPDATE computes its new values from the old
    // row, so `email_confirmed_at` here is still the value from before this statement sets it. An
    // unconfirmed user with a password loses both unless `ownsSignUp` is true.
    const stands = sql`${ownsSignUp} or email_confirmed_at is not null or encrypted_password is null`;
    for (const kind of kinds) {
      const { token, sentAt } = codes[kind];
      const change = raw(kind === 'emailChange' ? `, email = email_change, email_change = ''` : '');
      // One statement checks the code and clears it, so of two requests with the same code only
      // one gets a row back.
      const [user] = await this.query<{ id: string }>(sql`
        update auth.users set ${ident(token)} = '', email_confirmed_at = coalesce(email_confirmed_at, now()),
          encrypted_password = case when ${stands} then encrypted_password end,
          raw_user_meta_data = case when ${stands} then raw_user_meta_data else '{}' end,
          updated_at = now() ${change}
        where ${addressee} and ${ident(token)} = ${hashCode(email, code)}
          and ${ident(sentAt)} > now() - ${`${this.settings.email.otp_expiry} seconds`}::interval returning id`);
      if (!user) continue;
      this.wrongCodes.delete(email);
      return this.get(user.id);
    }
    return undefined;
  }

  async startSession(user: User, method: 'password' | 'otp') {
    const id = randomUUID();
    const amr = [{ method, timestamp: Math.floor(Date.now() / 1000) }];
    // The session has to exist before `answerSession` looks for it. Its first refresh token has no
    // parent.
    await this.query(sql`insert into auth.sessions (id, user_id, amr) values (${id}, ${user.id}, ${amr});
      update auth.users set last_sign_in_at = now() where id = ${user.id}`);
    return this.answerSession(id, await this.addToken(user.id, id, null));
  }

  /**
   * Each refresh token works once; using an old one again ends the session, since it may be stolen. But
   * the last one may come again: then the answer to it was lost on the way.
   */
  async refresh(token: string) {
    this.refreshes = this.refreshes.filter((time) => time > Date.now() - 300_000);
    // `push` returns the new length, so the 151st refresh within 300,000 ms is refused. Refused
    // ones are counted too.
    if (this.refreshes.push(Date.now()) > refreshesAllowed)
      fail(429, 'over_request_rate_limit', 'Request rate limit reached');
    // `updated_at` is set when a token is revoked, so for a used token `is_stale` tells whether
    // that was more than 10 seconds ago.
    const [old] = await this.query<RefreshToken>(
      sql`select *, updated_at < now() - ${`${refreshReuseSeconds} seconds`}::interval as is_stale
        from auth.refresh_tokens where token = ${token}`,
    );
    if (!old)
      fail(400, 'refresh_token_not_found', 'Invalid Refresh Token: Refresh Token Not Found');
    const [active] = await this.query<RefreshToken>(
      sql`select * from auth.refresh_tokens where session_id = ${old.session_id} and not revoked order by id desc limit 1`,
    );
    // Say token A was exchanged for B. If A comes again while B is unused, B is returned once
    // more, however late. Once B has become C, A no longer matches: within 10 seconds of its use
    // it gets a new token below, later it ends the session.
    if (active?.parent === token) {
      return this.answerSession(old.session_id, active.token);
    }
    if (old.revoked && old.is_stale) {
      await this.query(sql`delete from auth.sessions where id = ${old.session_id}`);
      fail(400, 'refresh_token_already_used', 'Invalid Refresh Token: Already Used');
    }
    // `and not revoked` keeps the time of first use; otherwise each repeat would restart the 10
    // seconds.
    await this.query(
      sql`update auth.refresh_tokens set revoked = true, updated_at = now() where id = ${old.id} and not revoked`,
    );
    const next = await this.addToken(old.user_id, old.session_id, token);
    return this.answerSession(old.session_id, next);
  }

  private async addToken(userId: string, sessionId: string, parent: string | null) {
    // 9 random bytes make exactly 12 base64url characters.
    const token = randomBytes(9).toString('base64url');
    await this.query(
      sql`insert into auth.refresh_tokens (token, user_id, session_id, parent) values (${token}, ${userId}, ${sessionId}, ${parent})`,
    );
    return token;
  }

  private async answerSession(sessionId: string, refreshToken: string) {
    // Read anew at each refresh, so a changed role or changed metadata reaches the next access
    // token.
    const [session] = await this.query<{ amr: object[]; json: UserJson }>(sql`
      select s.amr, ${userJson} as json from auth.sessions s join auth.users u on u.id = s.user_id where s.id = ${sessionId}`);
    // The session may have been ended elsewhere, which leaves no row to answer with.
    if (!session) return fail(403, 'session_not_found', 'The session has ended');
    const { id, role, email, phone, app_metadata, user_metadata, is_anonymous } = session.json;
    const seconds = this.settings.jwt_expiry;
    const accessToken = await this.access.sign(
      {
        iss: this.issuer,
        sub: id,
        aud: 'authenticated',
        role,
        email,
        phone,
        session_id: sessionId,
        app_metadata,
        user_metadata,
        aal: 'aal1',
        amr: session.amr,
        is_anonymous,
      },
      seconds,
    );
    return {
      access_token: accessToken,
      token_type: 'bearer',
      expires_in: seconds,
      expires_at: Math.floor(Date.now() / 1000) + seconds,
      refresh_token: refreshToken,
      user: session.json,
    };
  }

  /**
   * A valid signature isn't enough: the session named in the token must still exist. That is how a
   * sign-out takes effect here before the access token expires.
   */
  async signedIn(claims: Claims): Promise<User> {
    const user = await this.find(
      sql`id = ${claims.sub} and exists (select from auth.sessions s where s.id = ${claims.session_id} and s.user_id = u.id)`,
    );
    return (
      user ?? fail(403, 'session_not_found', 'Session from session_id claim in JWT does not exist')
    );
  }

  endSessions(claims: Claims, scope: string) {
    // Any scope other than `local` and `others` adds no condition and ends all of the user's
    // sessions.
    const which =
      new Map([
        ['local', sql` and id = ${claims.session_id}`],
        ['others', sql` and id <> ${claims.session_id}`],
      ]).get(scope) ?? raw('');
    return this.query(sql`delete from auth.sessions where user_id = ${claims.sub}${which}`);
  }
}

/**
 * All optional, because the answer comes from a database function and `checkAttempt` has to cope
 * with whatever is absent.
 */
type HookAnswer = {
  decision?: string;
  message?: string;
  should_logout_user?: boolean;
  error?: { http_code?: number; message?: string };
};
/**
 * `is_stale` is not a column: only the lookup by token in `refresh` computes it.
 */
type RefreshToken = {
  id: number;
  token: string;
  parent: string | null;
  user_id: string;
  session_id: string;
  revoked: boolean;
  is_stale: boolean;
};
