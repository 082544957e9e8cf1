import type { BrowserContext } from '@playwright/test';

const backendUrl = process.env.SUPABASE_URL ?? 'http://localhost:54321';

/** Opens a browser context as a person of the demo data, as if signed in on an earlier day. */
export async function signInAs(context: BrowserContext, name: string): Promise<void> {
  const settings = await (await fetch(`${backendUrl}/local/settings.json`)).json();
  const answer = await fetch(`${backendUrl}/auth/v1/token?grant_type=password`, {
    method: 'POST',
    headers: { apikey: settings.anonKey, 'content-type': 'application/json' },
    body: JSON.stringify({ email: `${name}@demo.kolvane.app`, password: 'local-123456' }),
  });
  if (!answer.ok) throw new Error(`${name} can't sign in: ${await answer.text()}`);
  const key = `sb-${new URL(backendUrl).hostname.split('.')[0]}-auth-token`;
  await context.addInitScript(([k = '', v = '']) => localStorage.setItem(k, v), [
    key,
    await answer.text(),
  ]);
}
