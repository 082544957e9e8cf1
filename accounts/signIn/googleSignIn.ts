import { createURL } from 'expo-linking';
import { Platform } from 'react-native';
import { signInInBrowser } from '#/platform/signInWindow';
import { askSignInService, backend } from '#/shell/data/backend';
import { humanError } from '#/shell/errors/humanError';

type Outcome = { error?: string };

/** Signs in through the system browser. Never throws. */
export async function signInWithGoogle(): Promise<Outcome> {
  try {
    return await run();
  } catch (error) {
    return { error: (error instanceof Error && error.message) || 'Google sign-in failed.' };
  }
}

async function run(): Promise<Outcome> {
  const offered = await isOffered().catch(humanError);
  if (typeof offered === 'string') return { error: offered };
  if (!offered) return { error: 'Google sign-in is not set up on this server yet.' };
  // A browser opens this very screen again, so that it can hand the address over.
  const redirectTo = createURL(Platform.OS === 'web' ? 'auth/login' : 'auth/callback');
  const { data, error } = await backend.auth.signInWithOAuth({
    provider: 'google',
    options: { redirectTo, skipBrowserRedirect: true },
  });
  if (error || !data.url) return { error: error?.message || 'Could not start Google sign-in.' };

  const end = await signInInBrowser(data.url, redirectTo);
  return end ? openSession(end) : { error: 'Sign-in cancelled.' };
}

/** The service would otherwise show its refusal as bare text in the browser. */
async function isOffered(): Promise<boolean> {
  const settings = await (await askSignInService('settings')).json();
  return settings.external?.google === true;
}

/** Takes the tokens, or the code for them, from the address at which the browser ended. */
async function openSession(address: string): Promise<Outcome> {
  const start = address.includes('#') ? address.indexOf('#') : address.indexOf('?');
  const params = new URLSearchParams(start < 0 ? '' : address.slice(start + 1));
  const [access_token, refresh_token] = [params.get('access_token'), params.get('refresh_token')];
  const code = params.get('code');
  if (access_token && refresh_token) {
    // Not by `setSession`: it would measure the token's life by another clock than this phone's.
    const { error } = await backend.auth.refreshSession({ refresh_token });
    return error ? { error: error.message } : {};
  }
  if (code) {
    const { error } = await backend.auth.exchangeCodeForSession(code);
    return error ? { error: error.message } : {};
  }
  return { error: 'No session returned from Google.' };
}
