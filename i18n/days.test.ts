/*
 * Checks that days and months move correctly over month ends, year ends and a leap day, and how
 * dates print.
 */
import { expect, test } from 'vitest';
import { monthBounds, prettyDate, prettyMoment, shiftMonth, shiftYMD } from './days';

// The moment is built from local parts, so its row holds in any time zone.
test.each([
  [shiftYMD('2026-03-01', -1), '2026-02-28'],
  [shiftYMD('2026-12-31', 1), '2027-01-01'],
  [shiftMonth('2026-01', -1), '2025-12'],
  [monthBounds('2024-02').to, '2024-02-29'],
  [prettyDate('2026-05-10'), '10 May 2026'],
  [prettyMoment(new Date(2026, 4, 10, 0, 5).toISOString()), '10 May 2026, 12:05 am'],
  [prettyDate('soon'), 'soon'],
  [prettyDate(null), ''],
])('%s', (got, expected) => expect(got).toBe(expected));
