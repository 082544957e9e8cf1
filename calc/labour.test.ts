/*
 * Checks the labour sums for a crew of two costing 1,400 a day, then the two reports made from
 * titled sections of rows. The sums run in two steps, since the totals take the rate worked out
 * first.
 */
import { expect, test } from 'vitest';
import { calcLabourRate, calcLabourTotals, type Worker } from './labour';
import { labourToCsv, labourToHtml } from './labourReport';

const crew: Worker[] = [
  { type: 'mason', count: 1, dailyWage: 800 },
  { type: 'helperMale', count: 1, dailyWage: 600 },
];

// At 1.25 m³ a day, 1,400 / 1.25 = 1,120 per m³, and 10 m³ take 8 days or 16 man-days. Days are
// whole and rounded up, yet 4.2 / 0.7, which floating point puts just above 6, must stay 6. No
// output gives zeros, not infinity.
test.each([
  { output: 1.25, quantity: 10, rate: 1120, cost: 11200, manDays: 16, days: 8 },
  { output: 3, quantity: 10, rate: 466.67, cost: 4666.67, manDays: 6.67, days: 4 },
  { output: 0.7, quantity: 4.2, rate: 2000, cost: 8400, manDays: 12, days: 6 },
  { output: 0, quantity: 10, rate: 0, cost: 0, manDays: 0, days: 0 },
])('$quantity m³ at $output a day', ({ output, quantity, rate, cost, manDays, days }) => {
  const perUnit = calcLabourRate(crew, output);
  const totals = calcLabourTotals(perUnit, output, quantity);
  expect(perUnit.ratePerUnit).toBeCloseTo(rate);
  expect(totals.totalCost).toBeCloseTo(cost);
  expect(totals.totalManDays).toBeCloseTo(manDays);
  expect(totals.days).toBe(days);
});

const header = { name: 'Labour', subtitle: 'Check the "wages", please' };
const sections = [
  { title: 'Sand & lime <old>', rows: [{ label: 'Mason × 1', value: '₹ 800' }] },
  { title: 'Rate', rows: [{ label: 'Crew cost / day', value: '₹ 1,400' }] },
];

test('the CSV report quotes what holds a comma or a quote', () => {
  expect(labourToCsv(header, sections)).toBe(
    [
      'Labour',
      '"Check the ""wages"", please"',
      '',
      'Sand & lime <old>',
      'Mason × 1,₹ 800',
      '',
      'Rate',
      'Crew cost / day,"₹ 1,400"',
    ].join('\n'),
  );
});

test('the PDF report shows typed text as it is, never as markup', () => {
  // Parsed as a browser would: unescaped, `<old>` would become an element and vanish from the
  // text.
  const page = new DOMParser().parseFromString(labourToHtml(header, sections), 'text/html');
  expect([...page.querySelectorAll('tr')].map((row) => row.textContent)).toEqual([
    'ItemValue',
    'Sand & lime <old>',
    'Mason × 1₹ 800',
    'Rate',
    'Crew cost / day₹ 1,400',
  ]);
  expect(page.querySelector('p')?.textContent).toBe(header.subtitle);
});
