import { inTurn } from './inTurn';

// Local storage writes at once, even while the page closes, but ends at 5 MB. So documents and photos
// lie in IndexedDB, and their key there holds only this mark.
const ELSEWHERE = '\u0000large';
const LARGE = 50_000;

const answer = <T>(request: IDBRequest<T>) =>
  new Promise<T>((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });

async function large<T>(work: (values: IDBObjectStore) => IDBRequest<T>): Promise<T> {
  const opening = indexedDB.open('store');
  opening.onupgradeneeded = () => opening.result.createObjectStore('values');
  const database = await answer(opening);
  return new Promise<T>((resolve, reject) => {
    const transaction = database.transaction('values', 'readwrite');
    const request = work(transaction.objectStore('values'));
    transaction.oncomplete = () => resolve(request.result);
    transaction.onabort = () => reject(transaction.error);
  }).finally(() => database.close());
}

const write = (key: string, value: string | null) =>
  inTurn(`store:${key}`, async () => {
    const wasLarge = localStorage.getItem(key) === ELSEWHERE;
    if (value !== null && value.length > LARGE && globalThis.indexedDB) {
      await large((values) => values.put(value, key));
      return localStorage.setItem(key, ELSEWHERE);
    }
    if (value === null) localStorage.removeItem(key);
    else localStorage.setItem(key, value);
    if (wasLarge) await large((values) => values.delete(key));
  });

/** A browser's own store. It fails where the browser forbids it, or when it is full. */
export const store = {
  get: (key: string): Promise<string | null> =>
    inTurn(`store:${key}`, async () => {
      const value = localStorage.getItem(key);
      return value === ELSEWHERE ? ((await large((values) => values.get(key))) ?? null) : value;
    }),
  set: (key: string, value: string): Promise<void> => write(key, value),
  remove: (key: string): Promise<void> => write(key, null),
  keys: async (): Promise<readonly string[]> => Object.keys(localStorage),
};
