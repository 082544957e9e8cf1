import * as v from '@badrap/valita';
import { now } from '#/platform/clock';
import { secrets } from '#/platform/secrets';
import { returnAddress, signInInBrowser } from '#/platform/signInWindow';
import { GOOGLE_DRIVE_CLIENT_ID, GOOGLE_WEB_CLIENT_ID, isSet } from '#/shell/data/backend';
import { fetchWithTimeout } from '#/shell/data/fetchWithTimeout';
import { query, reload } from '#/shell/data/queries';
import { makePkce } from './pkce';

export const DRIVE_CLIENT_ID = GOOGLE_DRIVE_CLIENT_ID || GOOGLE_WEB_CLIENT_ID;
export const isDriveConfigured = isSet(DRIVE_CLIENT_ID);

const REFRESH = 'quality2.drive.refresh';
const ACCESS = 'quality2.drive.access';
const EXPIRY = 'quality2.drive.exp';
const MARGIN = 60_000;

/** Only the files that the app itself has made. */
const SCOPE = 'https://www.googleapis.com/auth/drive.file';

/** Google returns to an installed app through its client id, reversed. */
export const redirectUriOf = (clientId: string): string =>
  `com.googleusercontent.apps.${clientId.replace(/\.apps\.googleusercontent\.com$/, '')}:/oauth2redirect`;

const TokenAnswer = v.object({
  access_token: v.string().optional(),
  refresh_token: v.string().optional(),
  expires_in: v.number().optional(),
  error: v.string().optional(),
});
type Tokens = v.Infer<typeof TokenAnswer>;

async function askForTokens(fields: Record<string, string>) {
  const answer = await fetchWithTimeout('https://oauth2.googleapis.com/token', {
    method: 'POST',
    headers: { 'Content-Type': 'application/x-www-form-urlencoded' },
    body: String(new URLSearchParams({ client_id: DRIVE_CLIENT_ID, ...fields })),
  });
  const read = TokenAnswer.try(await answer.json().catch(() => null), { mode: 'strip' });
  const tokens: Tokens = read.ok ? read.value : {};
  return { ok: answer.ok, status: answer.status, tokens };
}

async function keepAccess({ access_token, expires_in = 3000 }: Tokens): Promise<void> {
  if (!access_token) return;
  await Promise.all([
    secrets.set(ACCESS, access_token),
    secrets.set(EXPIRY, String(now() + expires_in * 1000)),
  ]);
}

export async function driveConnected(): Promise<boolean> {
  return isDriveConfigured && Boolean(await secrets.get(REFRESH).catch(() => null));
}

/** `driveConnected` for screens: it follows whoever connects or disconnects. */
export const driveConnection = query('drive connected', driveConnected);
const tellScreens = () => void reload('drive connected');

/** Signs in to Google in the browser. Never throws. */
export async function connectDrive(): Promise<{ error?: string }> {
  if (!isDriveConfigured) return { error: 'Drive client not configured.' };
  try {
    await signIn();
    tellScreens();
    return {};
  } catch (error) {
    return { error: (error instanceof Error && error.message) || 'Drive connect failed.' };
  }
}

async function signIn(): Promise<void> {
  const { verifier, challenge } = await makePkce();
  const redirect_uri = returnAddress(redirectUriOf(DRIVE_CLIENT_ID));
  const request = new URLSearchParams({
    client_id: DRIVE_CLIENT_ID,
    redirect_uri,
    response_type: 'code',
    scope: SCOPE,
    code_challenge: challenge,
    code_challenge_method: 'S256',
    access_type: 'offline',
    prompt: 'consent',
  });
  const page = `https://accounts.google.com/o/oauth2/v2/auth?${request}`;
  const end = await signInInBrowser(page, redirect_uri);
  if (!end) throw new Error('Cancelled.');
  const code = new URLSearchParams(/\?([^#]*)/.exec(end)?.[1]).get('code');
  if (!code) throw new Error('No authorization code returned.');

  const { ok, status, tokens } = await askForTokens({
    code,
    code_verifier: verifier,
    grant_type: 'authorization_code',
    redirect_uri,
  });
  if (!ok) throw new Error(`Token exchange failed (${status}).`);
  if (!tokens.refresh_token && !tokens.access_token) throw new Error('No token returned.');
  if (tokens.refresh_token) await secrets.set(REFRESH, tokens.refresh_token);
  await keepAccess(tokens);
}

/** Forgets the Drive on this phone; nothing is revoked at Google. Never fails. */
export async function disconnectDrive(): Promise<void> {
  await Promise.all([REFRESH, ACCESS, EXPIRY].map((key) => secrets.remove(key).catch(() => {})));
  tellScreens();
}

/** An access token that lasts another minute at least, or null. Throws without a network. */
export async function getDriveToken(): Promise<string | null> {
  if (!isDriveConfigured) return null;
  const [access, expiry, refresh_token] = await Promise.all(
    [ACCESS, EXPIRY, REFRESH].map(secrets.get),
  );
  if (access && now() < Number(expiry) - MARGIN) return access;
  if (!refresh_token) return null;

  const { ok, tokens } = await askForTokens({ refresh_token, grant_type: 'refresh_token' });
  // Signed out meanwhile: the answer must not stay for the next user of this phone.
  if ((await secrets.get(REFRESH)) !== refresh_token) return null;
  if (tokens.error === 'invalid_grant') await disconnectDrive();
  if (!ok) return null;
  await keepAccess(tokens);
  return tokens.access_token || null;
}

/** Google has refused the token before its time: the next operation asks for a new one. */
export const distrustDriveToken = (): Promise<void> => secrets.remove(EXPIRY);
