import type { BrowserContext } from '@playwright/test';
import { GOOGLE, type Google, newGoogle } from '#/tests/google';

/**
 * Lets a stand-in answer for Google in this browser, as a rule with the user's Drive connected.
 * Call it before the first page opens.
 */
export async function standInForGoogle(
  context: BrowserContext,
  { connected = true } = {},
): Promise<Google> {
  const google = newGoogle();
  await context.route(GOOGLE, async (route) => {
    const request = route.request();
    const body = request.postDataBuffer();
    const answer = await google.answer(request.url(), {
      method: request.method(),
      headers: request.headers(),
      body: body && new Uint8Array(body),
    });
    await route.fulfill({
      status: answer.status,
      headers: { ...Object.fromEntries(answer.headers), 'access-control-allow-origin': '*' },
      body: Buffer.from(await answer.arrayBuffer()),
    });
  });
  if (connected) {
    await context.addInitScript((held) => {
      // Only on the first page: a disconnection must last.
      if (localStorage.getItem('drive-granted')) return;
      Object.assign(localStorage, held, { 'drive-granted': 'yes' });
    }, google.grant());
  }
  return google;
}
