/*
 * Times a whole rate sheet in a loop, then typing on the screen of one work.
 */
import { type Bench, benchScreen } from '#/e2e/measure';
import { areaToRateSheet } from './analysis';
import { defaultArea } from './area';

const ROUNDS = 5_000;

export const bench: Bench = async (open) => {
  const start = performance.now();
  // The profit differs from round to round, from 0 to 49.99%.
  for (let i = 0; i < ROUNDS; i++) areaToRateSheet(defaultArea(i / 100));
  // Milliseconds to microseconds: 500 ms for 5,000 rounds would be 100 µs.
  const sheet = ((performance.now() - start) / ROUNDS) * 1000;

  const key = await benchScreen(await open('/rate/work/rcc_m20'), 'Material wastage');
  return [
    { name: 'Rate area, all its rates', figure: `${sheet.toFixed(0)} µs` },
    { name: "Key to a work's rate, 6 times slowed", figure: `${key.toFixed(0)} ms` },
  ];
};
