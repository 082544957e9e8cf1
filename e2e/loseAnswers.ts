import type { Page } from '@playwright/test';

/** The page's calls reach the backend, but their answers are lost on the way. */
export const loseAnswers = (page: Page, address: string): Promise<unknown> =>
  page.route(address, async (route) => {
    const call = route.request();
    await fetch(call.url(), {
      method: call.method(),
      headers: call.headers(),
      body: call.postData(),
    });
    await route.abort();
  });
