/*
 * Measures the take-off twice over: first the bare calculation of a ten-floor bill, then the
 * screen with as many floors. On the screen it times typing a dimension, typing a rate and
 * scrolling, in that order on one page.
 */
import type { Page } from '@playwright/test';
import { type Bench, benchScreen } from '#/e2e/measure';
import { computeAccurate } from './engine';
import { blankAccurateInput, blankFloor } from './input';
import { DEFAULT_ACCURATE_RATES, priceBoq } from './rates';

const ROUNDS = 1_000;
const FLOORS = 10;

/** The times between frames while the page scrolls 40 points in each, shortest first. */
const scrollFrames = (page: Page) =>
  page.getByText('Bill of Quantities').evaluate(async (heading) => {
    // Climbs from the heading to the nearest ancestor that scrolls, or to the root element if none
    // does. This runs in the browser, so it can't use the constants above.
    let list: Element = heading;
    while (list.parentElement && getComputedStyle(list).overflowY !== 'auto')
      list = list.parentElement;
    const frames: number[] = [];
    // The promise resolves with the frame's own timestamp.
    let last = await new Promise<number>(requestAnimationFrame);
    while (frames.length < 400) {
      list.scrollTop += 40;
      const time = await new Promise<number>(requestAnimationFrame);
      frames.push(time - last);
      last = time;
    }
    // Sorted as numbers, so that of 400 frames index 200 is the median and index 380 the 95th
    // percentile.
    return frames.sort((a, b) => a - b);
  });

export const bench: Bench = async (open) => {
  const input = { ...blankAccurateInput(), floors: Array.from({ length: FLOORS }, blankFloor) };
  const start = performance.now();
  for (let i = 0; i < ROUNDS; i++) priceBoq(computeAccurate(input).lines, DEFAULT_ACCURATE_RATES);
  const bill = (performance.now() - start) / ROUNDS;

  const page = await open('/estimation/accurate');
  // Nine clicks, counting on the screen to open with one floor.
  for (let i = 1; i < FLOORS; i++) await page.getByRole('button', { name: 'Add floor' }).click();
  const key = await benchScreen(page, 'Height (m)', 1);
  const slowKey = await benchScreen(page, 'Height (m)');
  await page.getByLabel('Rate of Site Cleaning').click();
  const rate = await benchScreen(page, 'Rate of Site Cleaning', 1);
  const frames = await scrollFrames(page);
  // A missing figure prints as NaN ms.
  const ms = (time = Number.NaN) => `${time.toFixed(1)} ms`;
  return [
    { name: 'Take-off of ten floors, the whole bill', figure: ms(bill) },
    { name: 'Take-off, dimension to bill', figure: ms(key) },
    { name: 'Take-off, dimension to bill, 6 times slowed', figure: ms(slowKey) },
    { name: 'Take-off, rate to bill', figure: ms(rate) },
    {
      name: 'Take-off, scrolling: median frame, 95th of 100',
      figure: `${ms(frames[200])}, ${ms(frames[380])}`,
    },
  ];
};
