/*
 * Runs `reportError` against a fake backend whose insert only collects rows in memory. The
 * reporter keeps its seen keys in module state, so a fresh copy is imported before each test.
 * Without that, the second test would start with the quota that the first one used up.
 */
import { afterAll, beforeEach, expect, test, vi } from 'vitest';

const rows: { scope: string; message: string; stack: string | null; user_id?: string }[] = [];
let report: typeof import('./reportError');

beforeEach(async () => {
  rows.length = 0;
  vi.resetModules();
  vi.doMock('#/shell/data/backend', () => ({
    isSupabaseConfigured: true,
    backend: {
      auth: { getUser: async () => ({ data: { user: { id: 'u1' } } }) },
      from: () => ({ insert: async (row: (typeof rows)[0]) => void rows.push(row) }),
    },
  }));
  report = await import('./reportError');
});

afterAll(() => {
  vi.doUnmock('#/shell/data/backend');
  vi.resetModules();
});

test('each error makes one row, and a run at most 25', async () => {
  for (let i = 0; i < 26; i++) report.reportError('global', new Error(`number ${i}`));
  // Numbers 0 to 24 fill the quota, number 25 meets a full set, and this repeat is a known key
  // besides.
  report.reportError('global', new Error('number 0'));
  await vi.waitFor(() => expect(rows).toHaveLength(25));
});

test('the same message counts anew in another scope, not behind its first 120 letters', async () => {
  const long = 'x'.repeat(120);
  // The prefix takes up all 120 letters of the key, so "one" and "two" collide.
  report.reportError('global', `${long} one`);
  report.reportError('global', `${long} two`);
  report.reportError('global:fatal', `${long} one`);
  await vi.waitFor(() => expect(rows).toHaveLength(2));
  expect(rows[0]).toMatchObject({ message: `${long} one`, stack: null, user_id: 'u1' });
});
