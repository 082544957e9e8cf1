import type { Browser, Page } from '@playwright/test';
import type { signInAs } from './people';

/** What an area's `bench.ts` exports as `bench`. `open` begins to load a screen of the web build. */
export type Bench = (
  open: (path: string, who?: Parameters<typeof signInAs>[1]) => Promise<Page>,
  browser: Browser,
) => Promise<{ name: string; figure: string }[]>;

export const median = (times: number[]) =>
  times.sort((a, b) => a - b)[times.length >> 1] ?? Number.NaN;

/** Milliseconds from the start of a page until it shows this text. */
export async function timeUntil(page: Page, seen: string): Promise<number> {
  await page.waitForFunction((text) => document.body?.textContent?.includes(text), seen);
  return page.evaluate(() => performance.now());
}

/**
 * The median milliseconds from a key in the field `label` until the open screen shows the result.
 * `slowdown` makes the browser as much slower as a cheap phone is.
 */
export async function benchScreen(page: Page, label: string, slowdown = 6): Promise<number> {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: slowdown });
  const times = await page.getByLabel(label, { exact: true }).evaluate((field) => {
    const taken: number[] = [];
    for (let i = 0; i < 60; i++) {
      const before = document.body.textContent;
      (field as HTMLInputElement).select();
      const start = performance.now();
      document.execCommand('insertText', false, String(i + 2));
      document.body.getBoundingClientRect(); // the browser lays the new figures out
      taken.push(performance.now() - start);
      if (document.body.textContent === before) throw new Error('A key changed no result');
    }
    return taken.sort((a, b) => a - b);
  });
  await devtools.detach();
  return times[30] ?? Number.NaN;
}
