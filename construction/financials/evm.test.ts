/*
 * Checks the earned-value figures, the choice of budget, the planned value and the forecast
 * finish, using round numbers that can be worked out by hand. The cases share one dashboard and
 * one project and override what they are about.
 */
import { expect, test } from 'vitest';
import { buildPlannedValue, computeEvm, predictFinish } from './evm';

/**
 * The four possible budgets all differ, so the resulting `bac` tells which field it came from.
 */
const dash = { payable_total: 1000, total_cost: 900, scheduled_total: 800, earned_value: 0 };
const project = { total_cost: 700, start_date: null, created_at: '', target_completion: null };

// The budget is 1000. With 0 earned and 100 spent, cpi is 0 and eac becomes 100 + 1000 = 1100.
// With 1000 spent nothing is left to divide by, so tcpi is null.
test.each([
  [95, 100, 'Slightly over', { cv: -5, cpi: 0.95 }],
  [100, 100, 'On / under budget', { eac: 1000, etc: 900, vac: 0, tcpi: 1 }],
  [0, 100, 'Over budget', { eac: 1100, etc: 1000, vac: -100 }],
  [100, 0, 'No cost data', { cpi: null, eac: 900, vac: 100, tcpi: 0.9 }],
  [100, null, 'No cost data', { cv: null, eac: null, etc: null, tcpi: null, pctSpent: null }],
  [500, 1000, 'Over budget', { eac: 2000, tcpi: null }],
])('%s earned and %s spent: %s', (earned_value, expense, label, figures) => {
  const pl = expense === null ? null : { expense };
  const evm = computeEvm({ dash: { ...dash, earned_value }, pl, milestones: [], project });
  expect(evm).toMatchObject({ ...figures, cost: { label }, pvMode: 'none' });
});

test.each([
  [{ ...dash, payable_total: 0 }, 900],
  [{ ...dash, payable_total: 0, total_cost: 0 }, 800],
  [null, 700],
])('the budget of %o is %i', (dash, bac) => {
  expect(computeEvm({ dash, pl: null, milestones: [], project }).bac).toBe(bac);
});

// Today is 10 days into a span of 20, hence 500 of 1000. A milestone due today counts already.
test.each([
  [['2026-01-11', '2026-01-12', null], '2026-01-21', 30, 'milestone'],
  [['some day'], '2026-01-21', 0, 'milestone'],
  [[null], '2026-01-21', 500, 'linear'],
  [[], '2026-01-05', 1000, 'linear'],
  [[], '2026-01-01', null, 'none'],
])('milestones due %o and the target %s plan %s', (days, end, pv, mode) => {
  const milestones = days.map((due_on) => ({ due_on, amount: 30 }));
  expect(buildPlannedValue(milestones, 1000, '2026-01-01', end, Date.parse('2026-01-11'))).toEqual({
    pv,
    mode,
  });
});

test('the finish is whole days away, and unknown without a rate', () => {
  // 100 left at 40 a day is 2.5 days, rounded up to 3.
  expect(predictFinish(100, 0, 40, 5)).toBe(5 + 3 * 86_400_000);
  expect(predictFinish(100, 120, 40, 5)).toBe(5);
  expect(predictFinish(100, 120, 0, 5)).toBeNull();
});
