/*
 * Tests project changes against a stubbed `fetch`: what an update sends, and what happens when no
 * row comes back.
 */
import { expect, test, vi } from 'vitest';
import { deleteProject, updateProject } from './projects';

/** A backend that gives back these rows. */
function answerWith(rows: object[]) {
  // The answer is the same for every request; the mock also records the options, from which the
  // test reads the body.
  const fetch = vi.fn(async (_address: string, _options: RequestInit) => Response.json(rows));
  vi.stubGlobal('fetch', fetch);
  return fetch;
}

test('a change sends what is given, null included, and nothing else', async () => {
  const fetch = answerWith([{ id: 'p1' }]);
  await updateProject('p1', { clientName: 'Anand Mehta' });
  await updateProject('p1', { location: null });
  const sent = fetch.mock.calls.map(([, { body }]) => JSON.parse(String(body)));
  expect(sent).toEqual([
    { client_name: 'Anand Mehta', updated_at: expect.any(String) },
    { location: null, updated_at: expect.any(String) },
  ]);
});

// The request itself succeeds here; the empty list of ids alone causes the rejection.
test('a change that touched no row was refused', async () => {
  answerWith([]);
  await expect(updateProject('p1', { name: 'Villa' })).rejects.toThrow('permission denied');
  await expect(deleteProject('p1')).rejects.toThrow('permission denied');
});
