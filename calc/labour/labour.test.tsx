/*
 * Checks the labour calculator at three levels: the rate and total formulas, the whole screen as a
 * user works it, and the text of the exported reports. The formula cases share one crew, which
 * costs ₹ 1,400 a day and has 2 workers. The screen test runs in order: it shares the untouched
 * opening crew first, then types values and reads the results.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import Labour from '#/routes/labour';
import { calcLabourRate, calcLabourTotals, type Worker } from './labour';
import { labourToCsv, labourToHtml } from './labourReport';

const crew: Worker[] = [
  { type: 'mason', count: 1, dailyWage: 800 },
  { type: 'helperMale', count: 1, dailyWage: 600 },
];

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
  // Days are whole numbers and compared exactly, while the other expected values are rounded to
  // two decimals.
  expect(totals.days).toBe(days);
});

test('the opening crew is shared as a table, and the results follow what is typed', async () => {
  const files: Blob[] = [];
  // Catches the file on its way to the browser, so its text can be read below. This has to be in
  // place before the button is clicked.
  vi.spyOn(URL, 'createObjectURL').mockImplementation((file) => {
    if (file instanceof Blob) files.push(file);
    return 'blob:';
  });
  render(<Labour />);
  fireEvent.click(screen.getByRole('button', { name: 'Share CSV' }));
  // No daily output has been typed yet, so the rate and man-days are 0. "₹ 1,400" is quoted
  // because it contains a comma.
  expect(await files[0]?.text()).toBe(
    [
      'Labour Calculator',
      'Review-needed wage placeholders — adjust to your area.',
      '',
      'Brickwork — Crew (gang)',
      'Mason × 1 @ ₹ 800,₹ 800',
      'Male helper × 1 @ ₹ 600,₹ 600',
      '',
      'Labour rate / unit',
      'Crew cost / day,"₹ 1,400"',
      'Total workers,2',
      'Labour rate / unit (₹/m³),₹ 0',
      'Man-days / unit,0 / m³',
    ].join('\n'),
  );

  // Changing the work changes the unit to quintal but leaves the crew as it was, so the figures
  // match the first formula case.
  fireEvent.click(screen.getByRole('button', { name: 'Steel (bar bending)' }));
  fireEvent.change(screen.getByLabelText('Daily output of this crew'), {
    target: { value: '1.25' },
  });
  fireEvent.change(screen.getByLabelText('Total quantity (optional)'), { target: { value: '10' } });
  // The heading's parent holds the whole result block. Its textContent joins labels and values
  // with nothing between them, hence the run-together string expected here.
  const results = screen.getByRole('heading', { name: 'Labour rate / unit' }).parentElement;
  expect(results?.textContent).toContain(
    'Labour rate / unit (₹/quintal)₹ 1,120Man-days / unit1.6 / quintal' +
      'Total labour cost₹ 11,200Total man-days16Days8',
  );
});

test('a report shows typed text as it is: quoted in CSV, never as markup in the PDF', () => {
  const header = { name: 'Labour', subtitle: 'Check the "wages", please' };
  const sections = [{ title: 'Sand & lime <old>', rows: [{ label: 'Mason', value: '₹ 800' }] }];
  expect(labourToCsv(header, sections)).toBe(
    'Labour\n"Check the ""wages"", please"\n\nSand & lime <old>\nMason,₹ 800',
  );
  // Parsing the page and reading its text proves the escaping: an unescaped <old> would become an
  // element and be missing from textContent.
  const page = new DOMParser().parseFromString(labourToHtml(header, sections), 'text/html');
  expect(page.body.textContent).toMatch(
    /Labour\s*Check the "wages", please\s*ItemValue\s*Sand & lime <old>\s*Mason\s*₹ 800/,
  );
});
