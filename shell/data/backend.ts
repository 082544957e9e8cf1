import { createClient, type SupabaseClientOptions } from '@supabase/supabase-js';
import Constants from 'expo-constants';
import { AppState } from 'react-native';
import type { Database } from '#/supabase/types';
import { fetchWithTimeout } from './fetchWithTimeout';
import { SESSION_KEY, sessionStore } from './phoneClock';
import { failCallsWithoutRenewal, fetchWithPatience, renewAtOnce } from './sessionRenewal';

function setting(name: string): string {
  const value: unknown = Constants.expoConfig?.extra?.[name];
  return typeof value === 'string' ? value : '';
}

export const isSet = (value: string) => value !== '' && !value.startsWith('REPLACE_');

/** The settings of this installation, as they were built in. */
export const SUPABASE_URL = setting('supabaseUrl');
export const SUPABASE_ANON_KEY = setting('supabaseAnonKey');
export const GOOGLE_WEB_CLIENT_ID = setting('googleWebClientId');
export const GOOGLE_DRIVE_CLIENT_ID = setting('googleDriveClientId');
/** Stands before every 6-digit PIN; all installations that share a backend have the same one. */
export const PIN_PREFIX = setting('pinPrefix');

/** False: the app runs without any network work. */
export const isSupabaseConfigured =
  [SUPABASE_URL, SUPABASE_ANON_KEY, PIN_PREFIX].every(isSet) &&
  /^https?:\/\/[^\s/]/i.test(SUPABASE_URL);
export const isGoogleConfigured = isSet(GOOGLE_WEB_CLIENT_ID);

type AuthOptions = NonNullable<SupabaseClientOptions<'public'>['auth']>;

/** Without settings a client leads nowhere, and every call fails. */
const connect = (auth: AuthOptions) =>
  createClient<Database>(
    isSupabaseConfigured ? SUPABASE_URL : 'https://backend.invalid',
    isSupabaseConfigured ? SUPABASE_ANON_KEY : 'placeholder-key-not-set',
    { auth: { detectSessionInUrl: false, ...auth }, global: { fetch: fetchWithPatience } },
  );

/** The one way to the backend. */
export const backend = connect({
  storage: sessionStore,
  storageKey: SESSION_KEY,
  persistSession: true,
  autoRefreshToken: true,
});

/** A way in of its own, whose session the app neither sees nor keeps. */
export const openSideDoor = () =>
  connect({ storageKey: 'auth.side', persistSession: false, autoRefreshToken: false });

failCallsWithoutRenewal(backend.auth);

/** Call when the network is back: after a failure the client would wait a minute to renew the session. */
export const renewSession = (): void => renewAtOnce(backend.auth);

/** Asks the sign-in service what the client has no call for. */
export const askSignInService = (path: string): Promise<Response> =>
  fetchWithTimeout(`${SUPABASE_URL.replace(/\/+$/, '')}/auth/v1/${path}`, {
    headers: { apikey: SUPABASE_ANON_KEY },
  });

/** What a call to a table or procedure brings. A failure or refusal is thrown. */
export async function ask<T>(call: { throwOnError(): PromiseLike<{ data: T }> }): Promise<T> {
  const { data } = await call.throwOnError();
  return data;
}

/**
 * Call with the ids that an update or delete gave back. The backend answers a change that the caller
 * may not make with no rows and no error.
 */
export function refuseIfUnchanged(changed: readonly unknown[]): void {
  if (changed.length === 0) throw new Error('permission denied');
}

// Tokens are renewed only while somebody looks at the app.
if (isSupabaseConfigured) {
  void backend.auth.startAutoRefresh();
  AppState.addEventListener('change', (state) => {
    if (state === 'active') renewSession();
    else void backend.auth.stopAutoRefresh();
  });
}
