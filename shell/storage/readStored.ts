import { store } from '#/platform/store';

/** The JSON under a key of the phone's store; undefined where there is none that can be read. */
export async function readStored(key: string): Promise<unknown> {
  try {
    return JSON.parse((await store.get(key)) ?? '');
  } catch {
    return undefined;
  }
}
