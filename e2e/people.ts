import type { BrowserContext } from '@playwright/test';
import { localSettings } from '#/backend/settings';
import { backendUrl } from './stand';

/** Opens a browser context as a person of the demo data, as if signed in on an earlier day. */
export async function signInAs(
  context: BrowserContext,
  name: string,
  backend = backendUrl,
): Promise<void> {
  const { anonKey } = await localSettings();
  const answer = await fetch(`${backend}/auth/v1/token?grant_type=password`, {
    method: 'POST',
    headers: { apikey: anonKey, 'content-type': 'application/json' },
    body: JSON.stringify({ email: `${name}@demo.kolvane.app`, password: 'local-123456' }),
  });
  const session = await answer.text();
  if (!answer.ok) throw new Error(`${name} can't sign in: ${session}`);
  await context.addInitScript((value) => {
    // Only on the first page: a sign-out must last.
    if (sessionStorage.getItem('signed-in')) return;
    sessionStorage.setItem('signed-in', 'yes');
    localStorage.setItem('auth.session.v1', value);
  }, session);
}
