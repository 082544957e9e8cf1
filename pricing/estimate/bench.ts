/*
 * Times the estimate by itself, then a change of rate on the wizard's screen.
 */
import { type Bench, benchScreen } from '#/e2e/measure';
import { computeEstimation } from './bill';
import { DEFAULT_INPUT } from './input';
import { buildSeedRates } from './rates';

const ROUNDS = 5_000;

export const bench: Bench = async (open) => {
  const start = performance.now();
  for (let i = 0; i < ROUNDS; i++) {
    // Plot lengths run from 10 to 59.99 m, so no two rounds have the same input.
    const input = { ...DEFAULT_INPUT, plotLengthM: 10 + i / 100 };
    computeEstimation(input, buildSeedRates(input));
  }
  // Milliseconds per round, times 1000: 500 ms in all would be 100 µs each.
  const bill = ((performance.now() - start) / ROUNDS) * 1000;

  const wizard = await open('/estimation/wizard');
  await wizard.getByLabel('Step 7: Rates').click();
  const key = await benchScreen(wizard, 'Cement');
  return [
    { name: 'Estimate, the whole bill', figure: `${bill.toFixed(0)} µs` },
    { name: 'Rate to total, 6 times slowed', figure: `${key.toFixed(0)} ms` },
  ];
};
