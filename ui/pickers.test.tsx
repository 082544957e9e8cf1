/*
 * Checks the date picker and the searchable list as a user meets them, by pressing buttons and
 * reading their labels; only the month grid is called directly. The date tests run on a small
 * stateful wrapper, the list tests on a helper that opens the list, types and hands back the rows.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import * as clock from '#/platform/clock';
import { DatePickerField, monthGrid } from './DatePickerField';
import { SearchableSelect } from './SearchableSelect';

/**
 * `getByRole` throws unless exactly one button has this name, so every press is also a check.
 */
const press = (name: string) => userEvent.click(screen.getByRole('button', { name }));

/**
 * Feeds each chosen date back as the value; with a fixed value the field's label could not change
 * between presses.
 */
function Dated({ start }: { start: string }) {
  const [date, setDate] = useState(start);
  return <DatePickerField inline value={date} onChange={setDate} />;
}

// Weeks start on Sunday: 1 February 2024 is a Thursday, hence 4 blanks.
test.each([
  ['2024-02', 4, 29],
  ['2023-02', 3, 28],
  ['2026-03', 0, 31],
  ['2025-11', 6, 30],
])('%s begins after %i blank cells and has %i days', (month, blanks, days) => {
  const [year = 0, number = 0] = month.split('-').map(Number);
  const grid = monthGrid(new Date(year, number - 1));
  expect(grid.indexOf(grid.find((day) => day !== null) ?? null)).toBe(blanks);
  // No blanks follow the last day: February 2024 gives 4 + 29 = 33 cells.
  expect(grid.length).toBe(blanks + days);
});

test('a date opens on its month, months roll over the year, and a day is taken', async () => {
  render(<Dated start="2024-01-10" />);
  await press('10 Jan 2024');
  expect(screen.getAllByRole('button', { pressed: true }).map((day) => day.textContent)).toEqual([
    '10',
  ]);
  await press('Previous month');
  screen.getByText('Dec 2023');
  await press('5 Dec 2023');
  await press('5 Dec 2023');
  await press('Clear');
  await press('Select date');
});

test('today is the day on the phone, also where it is still yesterday in UTC', async () => {
  // Five past midnight, local time, on 1 March; in a zone ahead of UTC by more than that, the UTC
  // date is still 28 February.
  vi.spyOn(clock, 'now').mockReturnValue(new Date(2026, 2, 1, 0, 5).getTime());
  render(<Dated start="next week" />);
  await press('next week');
  screen.getByText('Mar 2026');
  await press('Today');
  screen.getByText('1 Mar 2026');
});

const options = Array.from({ length: 200 }, (_, i) => `District ${i + 1}`);

async function search(text: string, free = true) {
  const onChange = vi.fn();
  const props = { label: 'City', value: '', onChange, options, allowFreeEntry: free };
  render(<SearchableSelect inline {...props} />);
  await press('City, Select City');
  if (text) await userEvent.type(screen.getByPlaceholderText('Type to search city…'), text);
  // The first button is not a row of the list, so it is dropped.
  const [, ...rows] = screen.getAllByRole('button');
  return { onChange, rows: rows.map((row) => row.textContent) };
}

test('a long list shows its first 60, a search what holds the text anywhere', async () => {
  expect((await search('')).rows).toEqual(options.slice(0, 60));
});

// Case and outer blanks do not count. “ICT 19” finds District 19 and 190 to 199; a text equal to
// an option gets no “Use” row.
test.each([
  ['ICT 19', ['Use “ICT 19”', 'District 19', ...options.slice(189, 199)]],
  [' district 7 ', ['District 7', 'District 70']],
  ['  Nashik ', ['Use “Nashik”']],
])('searching for "%s"', async (text, rows) => {
  // Only the leading rows are compared, as District 71 and others also match “district 7”.
  expect((await search(text)).rows.slice(0, rows.length)).toEqual(rows);
});

test('a text of the user’s own is passed without its blanks, where that is allowed', async () => {
  const { onChange } = await search('  Nashik ');
  await press('Use “Nashik”');
  expect(onChange.mock.calls).toEqual([['Nashik']]);
});

test('without free entry nothing but the list can be chosen', async () => {
  expect((await search('Nashik', false)).rows).toEqual([]);
  screen.getByText('Koi match nahi');
});
