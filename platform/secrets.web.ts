import { store } from './store';

// What a browser refuses to keep, for this run only.
const held = new Map<string, string>();

/** A browser has no secure store: it keeps secrets as every web app does. */
export const secrets = {
  get: async (key: string): Promise<string | null> =>
    held.get(key) ?? (await store.get(key).catch(() => null)),
  set: (key: string, value: string): Promise<void> =>
    store.set(key, value).then(
      () => void held.delete(key),
      () => void held.set(key, value),
    ),
  remove: async (key: string): Promise<void> => {
    held.delete(key);
    await store.remove(key).catch(() => {});
  },
};
