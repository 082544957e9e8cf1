import AsyncStorage from '@react-native-async-storage/async-storage';
import { beforeEach, expect, test, vi } from 'vitest';
// The phone's twin: the full file name passes over store.web.ts.
import { store } from '#/platform/store.ts';

beforeEach(() => {
  const { setItem } = AsyncStorage;
  // Android keeps a text up to its first NUL, and no half of an emoji.
  vi.spyOn(AsyncStorage, 'setItem').mockImplementation((key, value) =>
    setItem(key, value.replace(/\0.*/s, '').toWellFormed()),
  );
});

const keys = async () => [...(await AsyncStorage.getAllKeys())].sort();

test('a value of any size comes back whole, and leaves nothing behind', async () => {
  const long = `दीवार${'🧱'.repeat(600_000)}`;
  await store.set('plan', long);
  expect(await store.get('plan')).toBe(long);
  const longer = `${long}छत`;
  // A read that starts during a write waits for it.
  const [, seen] = await Promise.all([store.set('plan', longer), store.get('plan')]);
  expect(seen).toBe(longer);
  await store.set('plan', 'short');
  expect(await keys()).toEqual(['plan']);
  await store.set('plan', long);
  await store.remove('plan');
  expect(await keys()).toEqual([]);
});

test("a short value that looks like another's pieces is still a value", async () => {
  await store.set('note', 'pieces:["plan#a0"]');
  expect(await store.get('note')).toBe('pieces:["plan#a0"]');
});

test('a write that breaks off leaves the former value', async () => {
  const long = 'a'.repeat(600_000);
  await store.set('plan', long);
  const write = vi.spyOn(AsyncStorage, 'setItem');
  write.mockResolvedValueOnce(undefined).mockRejectedValueOnce(new Error('disk full'));
  await expect(store.set('plan', 'b'.repeat(600_000))).rejects.toThrow('disk full');
  expect(await store.get('plan')).toBe(long);
});
