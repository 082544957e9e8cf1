import { createClient } from '@supabase/supabase-js';
import Constants from 'expo-constants';
import { AppState } from 'react-native';
import { secrets } from '#/platform/secrets';
import type { Database } from '#/supabase/types';
import { fetchWithTimeout } from './fetchWithTimeout';

function setting(name: string): string {
  const value: unknown = Constants.expoConfig?.extra?.[name];
  return typeof value === 'string' ? value : '';
}

const isSet = (value: string) => value !== '' && !value.startsWith('REPLACE_');

/** The settings of this installation, as they were built in. */
export const SUPABASE_URL = setting('supabaseUrl');
export const SUPABASE_ANON_KEY = setting('supabaseAnonKey');
export const GOOGLE_WEB_CLIENT_ID = setting('googleWebClientId');
export const GOOGLE_DRIVE_CLIENT_ID = setting('googleDriveClientId');
/** Stands before every 6-digit PIN; all installations that share a backend have the same one. */
export const PIN_PREFIX = setting('pinPrefix');

/** False: the app runs without any network work. */
export const backendConfigured =
  isSet(SUPABASE_URL) && isSet(SUPABASE_ANON_KEY) && /^https?:\/\/[^\s/]/i.test(SUPABASE_URL);
export const isGoogleConfigured = isSet(GOOGLE_WEB_CLIENT_ID);

/** Where the session lies in the secure store. */
export const SESSION_KEY = 'auth.session.v1';

/** The one way to the backend. Without settings it leads nowhere, and every call fails. */
export const backend = createClient<Database>(
  backendConfigured ? SUPABASE_URL : 'https://backend.invalid',
  backendConfigured ? SUPABASE_ANON_KEY : 'placeholder-key-not-set',
  {
    auth: {
      storage: { getItem: secrets.get, setItem: secrets.set, removeItem: secrets.remove },
      storageKey: SESSION_KEY,
      persistSession: true,
      autoRefreshToken: true,
      detectSessionInUrl: false,
    },
    global: { fetch: fetchWithTimeout },
  },
);

/** Asks the sign-in service what the client has no call for. */
export const askSignInService = (path: string): Promise<Response> =>
  fetchWithTimeout(`${SUPABASE_URL.replace(/\/+$/, '')}/auth/v1/${path}`, {
    headers: { apikey: SUPABASE_ANON_KEY },
  });

/**
 * Call with the ids that an update or delete gave back. The backend answers a change that the caller
 * may not make with no rows and no error.
 */
export function refuseIfUnchanged(changed: readonly unknown[]): void {
  if (changed.length === 0) throw new Error('permission denied');
}

// Tokens are renewed only while somebody looks at the app.
if (backendConfigured) {
  void backend.auth.startAutoRefresh();
  AppState.addEventListener('change', (state) => {
    void (state === 'active' ? backend.auth.startAutoRefresh() : backend.auth.stopAutoRefresh());
  });
}
