import type { Browser, BrowserContext, Page } from '@playwright/test';
import { localSettings } from '#/backend/settings';
import { clientsOf } from '#/backend/tests/backend';
import type { Database } from '#/supabase/types';
import { makers } from '#/tests/site';
import { tapsPassTheBubble } from './bubble';
import { backendUrl } from './stand';

const keys = await localSettings();
const clients = clientsOf<Database>({ ...keys, url: backendUrl });

/** Skips every row rule. */
export const { admin } = clients;
export const { newPerson, newSite, newBatch } = makers(clients);

/** A name of the demo data, or somebody that `newPerson` or `newSite` made. */
type Who = string | Awaited<ReturnType<typeof newPerson>>;

async function demoSession(name: string, url: string) {
  const { data, error } = await clientsOf({ ...keys, url })
    .newClient()
    .auth.signInWithPassword({ email: `${name}@demo.kolvane.app`, password: 'local-123456' });
  if (error) throw new Error(`${name} can't sign in: ${error.message}`);
  return data.session;
}

/** Opens a browser context as if signed in on an earlier day. */
export async function signInAs(context: BrowserContext, who: Who, backend = backendUrl) {
  const session = typeof who === 'string' ? await demoSession(who, backend) : who.session;
  await context.addInitScript((value) => {
    // Only on the first page: a sign-out must last.
    if (sessionStorage.getItem('signed-in')) return;
    sessionStorage.setItem('signed-in', 'yes');
    localStorage.setItem('auth.session.v1', value);
  }, JSON.stringify(session));
  await tapsPassTheBubble(context);
}

/** Somebody's own phone, with the app open at `path`. */
export async function phoneOf(browser: Browser, who: Who, path = '/'): Promise<Page> {
  const context = await browser.newContext();
  await signInAs(context, who);
  const page = await context.newPage();
  await page.goto(path);
  return page;
}

/** Passes the question that asks for a sum, with the button of this name. */
export async function solveSum(page: Page, button = 'Confirm'): Promise<void> {
  const question = await page.getByText(/^Solve: /).innerText();
  const [, first, sign, second] = /(\d+) ([+-]) (\d+)/.exec(question) ?? [];
  const dialog = page.getByRole('dialog').filter({ hasText: question });
  await dialog.getByPlaceholder('Answer').fill(String(Number(first) + Number(`${sign}${second}`)));
  await dialog.getByRole('button', { name: button, exact: true }).click();
}
