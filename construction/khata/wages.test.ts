/*
 * Checks the wage arithmetic and the wording of a balance. The lists also hold a row of a second
 * labourer, which would change the sums if it were counted.
 */
import { expect, test } from 'vitest';
import { standing, timeWorked, workerEarned, workerPaid } from './wages';

const raju = { id: 'raju', day_rate: 600, ot_rate: 80 };
const days = [
  { worker_id: 'raju', work_date: '2026-04-30', status: 'present', ot_hours: 2 },
  { worker_id: 'raju', work_date: '2026-05-01', status: 'half', ot_hours: 0 },
  { worker_id: 'raju', work_date: '2026-05-02', status: 'absent', ot_hours: 3 },
  { worker_id: 'salim', work_date: '2026-05-02', status: 'present', ot_hours: 1 },
];

test('days and overtime make the wage, also on an absent day', () => {
  // 1.5 days at 600 make 900 and 5 hours at 80 make 400.
  expect(workerEarned(raju, days)).toBe(1300);
  expect(timeWorked(raju, days, '2026-05')).toEqual({ days: 0.5, hours: 3 });
});

// The last case leaves 0.2, which rounds to 0 and so is settled.
test.each([
  [100, '₹1,200 baaki', 'error'],
  [1500, '₹200 advance', 'success'],
  [1300, 'Settled ✓', 'success'],
  [1299.8, 'Settled ✓', 'success'],
])('paid %d: %s', (amount, label, tone) => {
  const paid = workerPaid(raju, [
    { worker_id: 'raju', amount },
    { worker_id: 'salim', amount: 50 },
  ]);
  expect(standing(1300 - paid)).toEqual({ label, tone });
});
