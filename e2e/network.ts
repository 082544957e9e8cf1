// What a bad network does to a page's calls. `page.unroute(address)` mends it.
import { expect, type Page, type Route } from '@playwright/test';
import { press, told } from './steps';

type Address = Parameters<Page['route']>[0];
type Times = Parameters<Page['route']>[2];

/** The page's calls don't reach the backend. */
export const cutOff = (page: Page, address: Address, times?: Times) =>
  page.route(address, (route) => route.abort(), times);

/**
 * The same, mended by the tap on "Try again" itself. A live screen reloads when its channel opens,
 * and on a network that came back earlier would take that button from under the finger.
 */
export async function cutOffUntilRetry(page: Page, address: Address) {
  await page.evaluate(() =>
    document.addEventListener('pointerdown', ({ target }) => {
      if (target instanceof Element && target.closest('[aria-label="Try again"]'))
        sessionStorage.retried = 'yes';
    }),
  );
  await page.route(address, async (route) =>
    (await page.evaluate(() => sessionStorage.retried)) ? route.continue() : route.abort(),
  );
}

/** The page's calls reach the backend, but their answers are lost on the way. */
export const loseAnswers = (page: Page, address: Address, times?: Times) =>
  page.route(
    address,
    async (route) => {
      const call = route.request();
      await fetch(call.url(), {
        method: call.method(),
        headers: call.headers(),
        body: call.postData(),
      });
      await route.abort();
    },
    times,
  );

/** The answer to the first tap is lost, which an alert tells as `failure`; the second tap succeeds. */
export async function pressTwice(page: Page, name: string, procedure: string, failure: string) {
  const address = `**/rpc/${procedure}`;
  await loseAnswers(page, address);
  await press(page, name);
  await told(page, failure);
  await page.unroute(address);
  const answer = page.waitForResponse(address);
  await press(page, name);
  expect((await answer).ok()).toBe(true);
}

/** The page's calls wait, until the function that this gives lets them go. */
export async function holdBack(page: Page, address: Address) {
  let release = () => {};
  const released = new Promise<void>((resolve) => {
    release = resolve;
  });
  await page.route(address, (route) => released.then(() => route.fallback()));
  return release;
}

/** The next call waits. The function that this gives hands it over, once it is made. */
export async function holdNext(page: Page, address: Address) {
  const held: Route[] = [];
  await page.route(address, (route) => void held.push(route), { times: 1 });
  return async () => {
    await expect.poll(() => held.length).toBe(1);
    return held[0] as Route;
  };
}
