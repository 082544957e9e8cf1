/*
 * Checks the printed table by its parsed rows, and the isolation of right-to-left text by its
 * exact markup.
 */
import { expect, test } from 'vitest';
import { html, serial, table } from './html';

test('rows are counted through their groups, and a band ends in its figures', () => {
  // With two columns and one figure the band's title spans one cell. The `false` total must leave
  // no row behind.
  const { markup } = table(
    [serial('Sr'), { title: 'Work', cell: (work: string) => work }],
    [{ rows: ['Dig'] }, { title: 'Walls', figures: ['₹ 5'], rows: ['Brick', 'Plaster'] }],
    [false, ['Total', '₹ 9']],
  );
  const page = new DOMParser().parseFromString(markup, 'text/html');
  const rows = [...page.querySelectorAll('tr')].map(({ children }) =>
    [...children].map((cell) => cell.textContent).join('|'),
  );
  expect(rows).toEqual(['Sr|Work', '1|Dig', 'Walls|₹ 5', '2|Brick', '3|Plaster', 'Total|₹ 9']);
  // In one body, which no page break tears.
  expect(page.querySelector('.totals')?.textContent).toMatch(/Plaster.*Total/s);
});

test('a name in Urdu is kept apart from the date beside it', () => {
  // Only the Urdu value gets the isolating marks.
  expect(html`${'اقبال'} · ${'5 Dec'}`.markup).toBe('\u2068اقبال\u2069 · 5 Dec');
});
