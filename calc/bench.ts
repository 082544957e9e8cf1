/*
 * Measures the calculators in two ways: the time of the bare formulas, run in a loop in the
 * bench's own process, and the time from a key to its result on the opened concrete screen. The
 * formulas take typed text, as a field would give it, and their results are formatted too, so
 * parsing and printing are part of the figure. The screen is measured before the loops start.
 */
import { evaluateFormula } from '#/calc/custom/formula';
import { convertArea } from '#/calc/formulas/area';
import { calcBrick } from '#/calc/formulas/brick';
import { boxVolume, calcConcrete, MIX_PRESETS } from '#/calc/formulas/concrete';
import { calcExcavation, trenchVolume } from '#/calc/formulas/earthwork';
import { calcElectrical } from '#/calc/formulas/electrical';
import { calcFlooringPieces } from '#/calc/formulas/flooring';
import { calcPaintQty } from '#/calc/formulas/painting';
import { calcPlasterFinish, MORTAR_RATIOS_PLASTER } from '#/calc/formulas/plaster';
import { calcPlumbing } from '#/calc/formulas/plumbing';
import { calcRailing } from '#/calc/formulas/railing';
import { NEW_KEYPAD, resultOf } from '#/calc/keypad/keypad';
import { calcLabourRate } from '#/calc/labour/labour';
import { type Bench, benchScreen } from '#/e2e/measure';
import { fmt, num } from '#/i18n/numbers';

// What one keystroke costs: reading the typed text, the formula, and printing its figures.
const KEYSTROKES: Record<string, (typed: string) => object> = {
  // The typed text stands for one field, and the others are fixed. `num` reads it here, while the
  // entries for the own calculator and the keypads put the raw text, comma included, into an
  // expression.
  concrete: (typed) => calcConcrete(boxVolume(num(typed), 1.5, 0.45, 4), MIX_PRESETS.M20),
  brick: (typed) => calcBrick(num(typed) * 3 * 0.19),
  earthwork: (typed) => calcExcavation(trenchVolume(num(typed), 0.6, 1.2), 'clay'),
  plaster: (typed) => calcPlasterFinish(num(typed), 12, MORTAR_RATIOS_PLASTER['1:4'], 'grit'),
  plumbing: (typed) => calcPlumbing({ kitchen: num(typed), bathToilet: 3 }),
  electrical: (typed) => calcElectrical({ light: num(typed), fan: 8, ac: 2 }),
  flooring: (typed) => calcFlooringPieces(num(typed), 600, 600, 10),
  painting: (typed) => ({ litres: calcPaintQty(num(typed), 11, 2) }),
  railing: (typed) => calcRailing(num(typed), 1, 'ms', 12),
  labour: (typed) => calcLabourRate([{ type: 'mason', count: 2, dailyWage: num(typed) }], 1.25),
  conversion: (typed) => ({ area: convertArea(num(typed), 'sqft', 'sqm') }),
  'own calculator': (typed) => ({ result: evaluateFormula(`${typed} * (L + 2) * 1.54`, { L: 4 }) }),
  'scientific keypad': (typed) => resultOf({ ...NEW_KEYPAD, expression: `sin(30)×${typed}÷7` }),
  'construction keypad': (typed) =>
    resultOf({ ...NEW_KEYPAD, tab: 'con', expression: `${typed} ft 6 in × 2 + 3 m` }),
};

/** Microseconds per keystroke of each formula. */
function benchFormulas(rounds = 20_000): Record<string, number> {
  const times: Record<string, number> = {};
  for (const [name, keystroke] of Object.entries(KEYSTROKES)) {
    const start = performance.now();
    // The text runs from 1,100.5 to 1,999.5 and starts again after 900 rounds, so that
    // neighbouring rounds differ and the comma has to be read.
    for (let i = 0; i < rounds; i++) {
      for (const figure of Object.values(keystroke(`1,${100 + (i % 900)}.5`))) fmt(figure, 3);
    }
    // Milliseconds over all rounds become microseconds for one: 100 ms in 20,000 rounds is 0.005
    // ms, or 5 µs.
    times[name] = ((performance.now() - start) / rounds) * 1000;
  }
  return times;
}

/**
 * Breadth and depth are filled first, so that a key typed into Length has a complete box to
 * calculate.
 */
export const bench: Bench = async (open) => {
  const concrete = await open('/concrete');
  await concrete.getByLabel('Breadth / Width', { exact: true }).fill('1.5');
  await concrete.getByLabel('Depth / Height', { exact: true }).fill('0.45');
  const key = await benchScreen(concrete, 'Length');
  return [
    ...Object.entries(benchFormulas()).map(([name, time]) => ({
      name: `Formula, ${name}`,
      figure: `${time.toFixed(0)} µs`,
    })),
    { name: 'Key to result, 6 times slowed', figure: `${key.toFixed(0)} ms` },
  ];
};
