/*
 * Checks that saved take-offs survive a round trip, stay within their scope, and are kept when the
 * index is damaged or the store fails.
 */
import { expect, test, vi } from 'vitest';
import { store } from '#/platform/store';
import { exampleAccurateInput as input } from './example';
import {
  type AccEstimate,
  deleteAccEstimate,
  getAccEstimate,
  listAccEstimates,
  saveAccEstimate,
} from './saved';

const takeOff = (id: string, day: number): AccEstimate => ({
  id,
  name: id,
  total: 1,
  updatedAt: `2026-05-0${day}T00:00:00.000Z`,
  input,
  rates: { putty: 41 },
  unit: 'ft',
});
/**
 * Joined ids check order and membership in a single string.
 */
const listed = async (scope: string) =>
  (await listAccEstimates(scope)).map(({ id }) => id).join('');

test('take-offs come back whole, newest first, and outlive a damaged index', async () => {
  await saveAccEstimate('project:1', takeOff('b', 2));
  await saveAccEstimate('project:1', takeOff('a', 1));
  await store.set('accEst.project:1.index', '[{');
  await saveAccEstimate('project:1', takeOff('c', 3));
  expect(await listed('project:1')).toBe('cba');
  expect(await listed('project:11')).toBe('');
  expect(await getAccEstimate('project:1', 'a')).toEqual(takeOff('a', 1));
});

test.each(['get', 'set', 'remove'] as const)(
  'a store whose %s fails is told, and loses nothing',
  async (step) => {
    // The step doubles as the scope, so the cases don't see each other's take-offs.
    await saveAccEstimate(step, takeOff('a', 1));
    const failing = vi.spyOn(store, step).mockRejectedValue(new Error('disk'));
    const work =
      step === 'remove' ? deleteAccEstimate(step, 'a') : saveAccEstimate(step, takeOff('b', 2));
    expect(await work).toBe(false);
    // The real store must be back before listing, or the check itself would fail in the `get`
    // case.
    failing.mockRestore();
    expect(await listed(step)).toBe('a');
  },
);
