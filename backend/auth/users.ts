import { createHash, randomBytes, randomInt, randomUUID } from 'node:crypto';
import type { Access } from '../access.ts';
import type { Claims, Database, Row } from '../database.ts';
import { HttpError } from '../http-error.ts';
import { ident, join, raw, type Sql, sql } from '../sql.ts';
import type { Mailbox } from './mailbox.ts';

export const defaultAuthSettings = {
  accessTokenSeconds: 3600,
  codeSeconds: 3600,
  secondsBetweenMails: 60,
  codeTriesPerFiveMinutes: 30,
  refreshReuseSeconds: 10,
  minimumPasswordLength: 6,
};
export type AuthSettings = typeof defaultAuthSettings;

export function fail(status: number, code: string, message: string, extra: object = {}): never {
  throw new HttpError(status, { code: status, error_code: code, msg: message, ...extra });
}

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
};
export type CodeKind = keyof typeof codes;

const userJson =
  raw(`jsonb_build_object('id', u.id, 'aud', u.aud, 'role', u.role, 'email', u.email, 'phone', coalesce(u.phone, ''),
  'email_confirmed_at', u.email_confirmed_at, 'confirmed_at', u.confirmed_at, 'confirmation_sent_at', u.confirmation_sent_at,
  'recovery_sent_at', u.recovery_sent_at, 'new_email', nullif(u.email_change, ''), 'last_sign_in_at', u.last_sign_in_at,
  'app_metadata', u.raw_app_meta_data, 'user_metadata', u.raw_user_meta_data, 'is_anonymous', u.is_anonymous,
  'created_at', u.created_at, 'updated_at', u.updated_at, 'identities', (select coalesce(jsonb_agg(
    to_jsonb(i) - 'id' - 'provider_id' || jsonb_build_object('identity_id', i.id, 'id', i.provider_id)), '[]') from auth.identities i where i.user_id = u.id))`);

export const hashCode = (email: string, code: string) =>
  createHash('sha224')
    .update(email + code)
    .digest('hex');

/** Everything the auth endpoints read and write. Runs with the rights the hosted auth service has. */
export class Users {
  constructor(
    private readonly database: Database,
    private readonly access: Access,
    private readonly mailbox: Mailbox,
    readonly settings: AuthSettings,
    private readonly issuer: string,
  ) {}

  query(query: Sql): Promise<Row[]> {
    return this.database.as({ role: 'supabase_auth_admin' }, query, { search_path: 'auth' });
  }

  async find(where: Sql): Promise<Row | undefined> {
    return (
      await this.query(sql`select u.*, ${userJson} as json from auth.users u where ${where}`)
    )[0];
  }

  /** Triggers on auth.users run here; when one fails the whole sign-up is undone. */
  async create(
    email: string,
    passwordHash: string | null,
    metadata: object,
    options: { confirmed?: boolean; id?: string; appMetadata?: object } = {},
  ): Promise<Row> {
    const id = options.id ?? randomUUID();
    const identity = { sub: id, email, email_verified: false, phone_verified: false };
    await this.query(
      sql`
      insert into auth.users (id, email, encrypted_password, raw_user_meta_data, raw_app_meta_data, email_confirmed_at)
      values (${id}, ${email}, ${passwordHash}, ${{ ...identity, ...metadata }},
        ${{ provider: 'email', providers: ['email'], ...options.appMetadata }}, ${options.confirmed ? raw('now()') : null});
      insert into auth.identities (provider_id, user_id, identity_data, provider) values (${id}, ${id}, ${identity}, 'email')`,
    ).catch((error) => {
      console.error('Sign-up failed in the database:', error.message);
      fail(500, 'unexpected_failure', 'Database error saving new user');
    });
    return (await this.find(sql`id = ${id}`))!;
  }

  update(id: string, values: Record<string, unknown>) {
    const set = Object.entries({ ...values, updated_at: raw('now()') }).map(
      ([name, value]) => sql`${ident(name)} = ${value}`,
    );
    return this.query(sql`update auth.users set ${join(set)} where id = ${id}`);
  }

  async sendCode(user: Row, kind: CodeKind, email: string = user.email) {
    const { token, sentAt, subject } = codes[kind];
    const wait = Math.ceil(
      this.settings.secondsBetweenMails - (Date.now() - (user[sentAt]?.getTime() ?? 0)) / 1000,
    );
    if (wait > 0)
      fail(
        429,
        'over_email_send_rate_limit',
        `For security purposes, you can only request this after ${wait} seconds.`,
      );
    const code = String(randomInt(1_000_000)).padStart(6, '0');
    await this.update(user.id, { [token]: hashCode(email, code), [sentAt]: raw('now()') });
    this.mailbox.deliver(email, subject, code);
  }

  /** A code works once, and for a limited time. */
  async useCode(kind: CodeKind, hash: string): Promise<Row | undefined> {
    const { token, sentAt } = codes[kind];
    const change =
      kind === 'emailChange' ? raw(`, email = email_change, email_change = ''`) : raw('');
    const [user] = await this.query(sql`
      update auth.users set ${ident(token)} = '', email_confirmed_at = coalesce(email_confirmed_at, now()), updated_at = now() ${change}
      where ${ident(token)} = ${hash} and ${ident(sentAt)} > now() - ${`${this.settings.codeSeconds} seconds`}::interval returning id`);
    return user && this.find(sql`id = ${user.id}`);
  }

  async startSession(user: Row, method: 'password' | 'otp') {
    const id = randomUUID();
    const amr = [{ method, timestamp: Math.floor(Date.now() / 1000) }];
    await this.query(sql`insert into auth.sessions (id, user_id, amr) values (${id}, ${user.id}, ${amr});
      update auth.users set last_sign_in_at = now() where id = ${user.id}`);
    return this.answerSession(user.id, id, null);
  }

  /** Each refresh token works once; using an old one again ends the session, since it may be stolen. */
  async refresh(token: string) {
    const [old] =
      await this.query(sql`select *, updated_at < now() - ${`${this.settings.refreshReuseSeconds} seconds`}::interval as is_stale
      from auth.refresh_tokens where token = ${token}`);
    if (!old)
      fail(400, 'refresh_token_not_found', 'Invalid Refresh Token: Refresh Token Not Found');
    if (old.revoked && old.is_stale) {
      await this.query(sql`delete from auth.sessions where id = ${old.session_id}`);
      fail(400, 'refresh_token_already_used', 'Invalid Refresh Token: Already Used');
    }
    await this.query(
      sql`update auth.refresh_tokens set revoked = true, updated_at = now() where id = ${old.id} and not revoked`,
    );
    return this.answerSession(old.user_id, old.session_id, token);
  }

  private async answerSession(userId: string, sessionId: string, parent: string | null) {
    const refreshToken = randomBytes(9).toString('base64url');
    const [session] = await this.query(sql`
      insert into auth.refresh_tokens (token, user_id, session_id, parent) values (${refreshToken}, ${userId}, ${sessionId}, ${parent});
      select s.amr, ${userJson} as json from auth.sessions s join auth.users u on u.id = s.user_id where s.id = ${sessionId}`);
    const user = session.json;
    const seconds = this.settings.accessTokenSeconds;
    const accessToken = await this.access.sign(
      {
        iss: this.issuer,
        sub: user.id,
        aud: 'authenticated',
        role: user.role,
        email: user.email,
        phone: user.phone,
        session_id: sessionId,
        app_metadata: user.app_metadata,
        user_metadata: user.user_metadata,
        aal: 'aal1',
        amr: session.amr,
        is_anonymous: user.is_anonymous,
      },
      seconds,
    );
    return {
      access_token: accessToken,
      token_type: 'bearer',
      expires_in: seconds,
      expires_at: Math.floor(Date.now() / 1000) + seconds,
      refresh_token: refreshToken,
      user,
    };
  }

  async signedIn(claims: Claims): Promise<Row> {
    const user = await this.find(
      sql`id = ${claims.sub} and exists (select from auth.sessions s where s.id = ${claims.session_id} and s.user_id = u.id)`,
    );
    return (
      user ?? fail(403, 'session_not_found', 'Session from session_id claim in JWT does not exist')
    );
  }

  endSessions(claims: Claims, scope: string) {
    const which =
      { local: sql` and id = ${claims.session_id}`, others: sql` and id <> ${claims.session_id}` }[
        scope
      ] ?? raw('');
    return this.query(sql`delete from auth.sessions where user_id = ${claims.sub}${which}`);
  }
}
