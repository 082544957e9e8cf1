/*
 * Issues and checks HMAC-signed JWTs and works out from a request who is calling. One secret
 * yields the signing key and two long-lived project keys, made once at creation. A request must
 * bring a key that verifies, and a bearer token then takes its place as the caller's claims.
 * Checked tokens stay in a map that these paths share, so a repeated token costs a lookup.
 */
import type { Context, Next } from 'hono';
import { sign, verify } from 'hono/jwt';
import type { Claims } from './database.ts';
import { HttpError } from './http-error.ts';

/**
 * In seconds since 1970, as a JWT's exp is, not the milliseconds of Date.now().
 */
const endOf2099 = 4102444800;

/** Signs and checks the tokens that say who a caller is. */
export class Access {
  /** Checking a signature takes longer than a small query. */
  private verified = new Map<string, Claims>();

  /**
   * Private because importing the key is asynchronous: `create` waits for it first.
   */
  private constructor(
    private readonly key: CryptoKey,
    readonly anonKey: string,
    readonly serviceKey: string,
  ) {}

  static async create(secret: string): Promise<Access> {
    const key = await crypto.subtle.importKey(
      'raw',
      new TextEncoder().encode(secret),
      { name: 'HMAC', hash: 'SHA-256' },
      false,
      ['sign', 'verify'],
    );
    const keyFor = (role: string) => sign({ iss: 'supabase-local', role, exp: endOf2099 }, key);
    return new Access(key, await keyFor('anon'), await keyFor('service_role'));
  }

  sign(claims: Record<string, unknown>, seconds: number): Promise<string> {
    const now = Math.floor(Date.now() / 1000);
    // `iat` and `exp` come last, so they replace any in `claims`.
    return sign({ ...claims, iat: now, exp: now + seconds }, this.key);
  }

  async verify(token: string): Promise<Claims> {
    const known = this.verified.get(token);
    // A known token skips the library's expiry check, so `exp` is compared here. Without `exp`
    // this is NaN, which fails the comparison, and the token is verified again.
    if (known && Number(known.exp) > Date.now() / 1000) return known;
    const payload = await verify(token, this.key, 'HS256');
    const claims = { ...payload, role: String(payload.role ?? 'anon') };
    // Bounds the memory; a forgotten token is simply verified again.
    if (this.verified.size > 1000) this.verified.clear();
    this.verified.set(token, claims);
    return claims;
  }

  /** Every request carries a project key. */
  private keyOf(c: Context): Promise<Claims> {
    const key = c.req.header('apikey') ?? c.req.query('apikey');
    if (!key) throw new HttpError(401, { message: 'No API key found in request' });
    return this.verify(key).catch(() => {
      throw new HttpError(401, { message: 'Invalid API key' });
    });
  }

  /** Lets nobody in without a project key. */
  gate = async (c: Context, next: Next): Promise<void> => {
    await this.keyOf(c);
    await next();
  };

  /** Who calls: a signed-in user's token overrides the key's role. */
  async caller(c: Context): Promise<Claims> {
    const key = await this.keyOf(c);
    const token = bearer(c);
    return token ? this.verify(token) : key;
  }
}

export const bearer = (c: Context) => c.req.header('authorization')?.replace(/^Bearer /i, '');
export const isExpired = (error: unknown) =>
  error instanceof Error && error.name === 'JwtTokenExpired';
export const isBadToken = (error: unknown): error is Error =>
  error instanceof Error && /^Jwt/.test(error.name);
