/*
 * Guards the table of states and districts against lost, reordered or tidied entries.
 */
import { expect, test } from 'vitest';
import { districtsOf, INDIA_LOCATIONS, INDIA_STATES } from './indiaLocations';

test('the table is whole, in order, and keeps its odd names', () => {
  expect(INDIA_STATES).toHaveLength(35);
  expect(INDIA_LOCATIONS.flatMap(({ districts }) => districts)).toHaveLength(722);
  // Sorts a copy, because sort works in place and would otherwise compare the list with itself.
  expect(INDIA_STATES).toEqual([...INDIA_STATES].sort());
  for (const { districts } of INDIA_LOCATIONS) expect(districts).toEqual([...districts].sort());

  expect(districtsOf('Uttar Pradesh')).toHaveLength(75);
  expect(districtsOf('Delhi (NCT)')).toHaveLength(11);
  // An unknown or missing state gives an empty list, not an error.
  expect([districtsOf('Delhi'), districtsOf(undefined)]).toEqual([[], []]);
  // The trailing spaces here and below are part of the expected names.
  expect(districtsOf('Chhattisgarh')).toContain('Surajpur  ');
  expect(districtsOf('Meghalaya')).toContain('South West Garo Hills ');
  expect(districtsOf('Himachal Pradesh')).toContain('Lahaul &amp; Spiti');
});
