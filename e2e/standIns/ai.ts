import type { BrowserContext } from '@playwright/test';
import { AI_KEY, GEMINI, type Gemini, newGemini } from '#/tests/gemini';

/**
 * Lets a stand-in answer for the AI service in this browser, as a rule with the user's key stored.
 * Call it before the first page opens.
 */
export async function standInForAi(
  context: BrowserContext,
  { withKey = true } = {},
): Promise<Gemini> {
  const gemini = newGemini();
  await context.route(GEMINI, async (route) => {
    const request = route.request();
    const sent = { headers: request.headers(), body: request.postData() };
    const answer = await gemini.answer(request.url(), sent);
    const headers = { 'access-control-allow-origin': '*' };
    await answer.text().then(
      (body) => route.fulfill({ status: answer.status, headers, body }),
      () => route.abort(),
    );
  });
  if (withKey) {
    await context.addInitScript((key) => {
      // Only on the first page: a removal must last.
      if (localStorage.getItem('ai-key-given')) return;
      Object.assign(localStorage, { 'ai:key:gemini': key, 'ai-key-given': 'yes' });
    }, AI_KEY);
  }
  return gemini;
}
