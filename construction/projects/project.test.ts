/*
 * Checks the rules behind a project's home: the areas of each role, the overall progress and the
 * timing of the Drive prompt.
 */
import { expect, test, vi } from 'vitest';
import type { ProjectRole } from '#/shell/session/projects';
import { areasFor } from './areas';
import { isDrivePromptDue, snoozeDrivePrompt } from './drivePrompt';
import { overallPct, stagesOf } from './progress';

test.each<[ProjectRole, number]>([
  ['builder', 18],
  ['supervisor', 11],
  ['engineer', 10],
  ['client', 9],
  ['subcontractor', 4],
  ['consultant', 2],
  ['supplier', 2],
])('the %s has %i areas', (role, count) => expect(areasFor(role)).toHaveLength(count));

/**
 * `more` comes last, so a case can override any field, even `parent_id`.
 */
const stage = (total_qty: number, progress_pct: number, more = {}) => ({
  parent_id: null,
  name: 'Stage',
  status: 'in_progress',
  qty_done: 0,
  total_qty,
  progress_pct,
  ...more,
});

// The last number is the expected one. In the first case (0 × 100 + 10 × 20) / 10 gives 20; in the
// fifth, 150 is cut to 100 and the mean with 0 is 50.
test.each([
  ['quantities weigh', [stage(0, 100), stage(10, 20)], 0, 20],
  ['without quantities all weigh alike', [stage(0, 100), stage(0, 20)], 0, 60],
  ["the backend's figure wins", [stage(0, 100), stage(10, 20)], 35, 35],
  ['completed is whole', [stage(10, 10, { status: 'completed' })], 0, 100],
  ['no stage is more than whole', [stage(1, 150), stage(1, 0)], 0, 50],
  ['from the quantity done', [stage(8, 0, { qty_done: 2 })], 0, 25],
  ['only stages count', [stage(1, 40), stage(9, 100, { parent_id: 'a' })], 0, 40],
  ['no plan', [], 0, 0],
])('overall progress: %s', (_, plan, reported, expected) => {
  expect(overallPct(stagesOf(plan), reported)).toBe(expected);
});

test('the Drive prompt is for site staff, and is put off for one project and one day', async () => {
  // Months count from 0: this is 7 March, 23:00.
  const clock = vi.spyOn(Date, 'now').mockReturnValue(new Date(2025, 2, 7, 23).getTime());
  expect(await isDrivePromptDue('villa', 'client')).toBe(false);
  await snoozeDrivePrompt('villa');
  expect(await isDrivePromptDue('villa', 'engineer')).toBe(false);
  expect(await isDrivePromptDue('shop', 'engineer')).toBe(true);
  // Only two hours later, but a new date: the snooze ends with the day, not after 24 hours.
  clock.mockReturnValue(new Date(2025, 2, 8, 1).getTime());
  expect(await isDrivePromptDue('villa', 'engineer')).toBe(true);
});
