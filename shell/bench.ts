import type { Page } from '@playwright/test';
import { type Bench, median } from '#/e2e/measure';
import { appUrl, openEmptyApp } from '#/e2e/stand';

const WARM_UPS = 4; // until the browser keeps the compiled script
const ROUNDS = 15;

/** Lets every page note the moment at which it first holds this text. */
const watchFor = (page: Page, seen: string) =>
  page.addInitScript((text) => {
    new MutationObserver((_, observer) => {
      if (!document.body?.textContent?.includes(text)) return;
      document.body.getBoundingClientRect(); // laid out, too
      performance.mark('stands');
      observer.disconnect();
    }).observe(document, { childList: true, subtree: true });
  }, seen);

async function start(page: Page, url: string): Promise<number> {
  await page.goto(url, { waitUntil: 'networkidle' });
  const mark = await page.waitForFunction(
    () => performance.getEntriesByName('stands')[0]?.startTime,
  );
  return Number(await mark.jsonValue());
}

/** A warm start of the signed-in app, and in turns with it that of an empty one. */
export const bench: Bench = async (open) => {
  const empty = await openEmptyApp();
  const [appPage, emptyPage] = [await open('/'), await open('/')];
  await watchFor(appPage, 'Lectures');
  await watchFor(emptyPage, 'Nothing here');
  const rounds: [app: number, empty: number][] = [];
  for (let i = 0; i < WARM_UPS + ROUNDS; i++) {
    rounds.push([await start(appPage, appUrl), await start(emptyPage, empty.url)]);
  }
  await empty.close();
  const app = median(rounds.slice(WARM_UPS).map(([time]) => time));
  const least = median(rounds.slice(WARM_UPS).map(([, time]) => time));
  return [
    { name: 'An empty screen stands', figure: `${Math.round(least)} ms` },
    {
      name: 'The calculators stand',
      figure: `${Math.round(app)} ms, ${(app / least).toFixed(2)} times as long`,
    },
  ];
};
