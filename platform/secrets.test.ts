/*
 * Runs the phone's secrets against a mock keystore kept in `phone`, whose fields let a test switch
 * the store off or make its next writes fail. Each test imports the module afresh, so what it held
 * in memory is lost between runs, while `phone.secure` and localStorage last until the next test
 * begins.
 */
import { beforeEach, expect, test, vi } from 'vitest';

const phone = { secure: new Map<string, string>(), available: true, failures: 0 };

vi.mock('expo-secure-store', () => ({
  isAvailableAsync: async () => phone.available,
  getItemAsync: async (key: string) => phone.secure.get(key) ?? null,
  deleteItemAsync: async (key: string) => void phone.secure.delete(key),
  setItemAsync: async (key: string, value: string) => {
    // Each write lowers the count, so 1 fails only the first try; at zero or below, writes
    // succeed.
    if (phone.failures-- > 0) throw new Error('keystore is busy');
    phone.secure.set(key, value);
  },
}));

/** The phone's own module, as in a fresh run of the app. */
async function secretsOfNewRun() {
  // Without this the import would give the same module again, with its held values and its
  // remembered answer about availability.
  vi.resetModules();
  return (await import('./secrets.ts')).secrets;
}

beforeEach(() => {
  phone.secure.clear();
  phone.available = true;
  phone.failures = 0;
  localStorage.clear();
});

test('long values lie in pieces, which a shorter value clears away', async () => {
  const secrets = await secretsOfNewRun();
  await secrets.set('a: b', 'x'.repeat(1800));
  expect([...phone.secure.keys()]).toEqual(['a__b']);

  // 1801 characters need two pieces, of 1800 and 1; the colon and the space each become an
  // underscore in the names.
  await secrets.set('a: b', `${'x'.repeat(1800)}y`);
  expect(Object.fromEntries(phone.secure)).toEqual({
    'a__b.0': 'x'.repeat(1800),
    'a__b.1': 'y',
    a__b__n: '2',
  });
  expect(await secrets.get('a: b')).toBe(`${'x'.repeat(1800)}y`);

  await secrets.set('a: b', 'short');
  expect(Object.fromEntries(phone.secure)).toEqual({ a__b: 'short' });
});

test('a read waits for a running write', async () => {
  const secrets = await secretsOfNewRun();
  await secrets.set('session', 'old'.repeat(1000));
  // Not awaited, so that the read below queues behind a write still under way.
  void secrets.set('session', 'new'.repeat(1000));
  expect(await secrets.get('session')).toBe('new'.repeat(1000));
});

test('what the ordinary store still holds moves to the secure one', async () => {
  const secrets = await secretsOfNewRun();
  localStorage.setItem('session', 'left there');
  expect(await secrets.get('session')).toBe('left there');
  expect(phone.secure.get('session')).toBe('left there');
  expect(localStorage.length).toBe(0);
});

test.each([
  ['a store that fails once keeps the new value', { failures: 1 }, 'new'],
  ['a store that goes on failing forgets the old value', { failures: 9 }, null],
])('%s, and nothing reaches the ordinary store', async (_, trouble, nextRun) => {
  const secrets = await secretsOfNewRun();
  await secrets.set('session', 'old');
  Object.assign(phone, trouble);
  await secrets.set('session', 'new');
  expect(await secrets.get('session')).toBe('new');
  expect(localStorage.length).toBe(0);
  // A new run shows what the keystore itself kept: after one failure the second try stored the new
  // value, after two the old one was removed as well.
  expect(await (await secretsOfNewRun()).get('session')).toBe(nextRun);
});

test('without a secure store a secret lasts for one run', async () => {
  phone.available = false;
  const secrets = await secretsOfNewRun();
  await secrets.set('session', 'new');
  expect(await secrets.get('session')).toBe('new');
  expect([localStorage.length, phone.secure.size]).toEqual([0, 0]);
  await secrets.remove('session');
  expect(await secrets.get('session')).toBe(null);
});
