import { test as plain } from '@playwright/test';

/** A journey. At its end the phones that it opened are put away: left open they slow all later ones. */
export const test = plain.extend<{ phonesPutAway: undefined }>({
  phonesPutAway: [
    async ({ browser }, journey) => {
      await journey(undefined);
      await Promise.all(browser.contexts().map((context) => context.close()));
    },
    { auto: true },
  ],
});
