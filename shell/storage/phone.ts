// What lives on this phone only: settings, and whole stores of documents. All of it is parsed on
// reading, since an older version of the app may have written it, and changed one work after the other.
import * as v from '@badrap/valita';
import { inTurn } from '#/platform/inTurn';
import { store } from '#/platform/store';
import { query, reload } from '#/shell/data/queries';

/** Null where nothing of that shape is stored. A store that can't be read throws. */
async function read<T>(key: string, shape: v.Type<T>): Promise<T | null> {
  const text = await store.get(key);
  try {
    return shape.parse(JSON.parse(text ?? ''), { mode: 'strip' });
  } catch {
    return null;
  }
}

/** One value under one key. A write that fails throws. */
export function phoneValue<T>(key: string, shape: v.Type<T>, fallback: T) {
  const stored = async () => (await read(key, shape)) ?? fallback;
  const get = () => inTurn(key, stored).catch(() => fallback);
  const update = (change: (value: T) => T): Promise<T> =>
    inTurn(key, async () => {
      const value = change(await stored());
      await store.set(key, JSON.stringify(value));
      void reload(key);
      return value;
    });
  /** Back to the fallback, whatever a later version of the app makes that. */
  const reset = () =>
    inTurn(key, async () => {
      await store.remove(key);
      void reload(key);
    });
  return { get, update, reset, set: (value: T) => update(() => value), query: query(key, get) };
}

type Identified = { id: string };

/** Records under keys of their own, and an index of their summaries, the last saved first. */
export function phoneTable<T extends Identified, S extends Identified>(table: {
  index: string;
  /** A prefix that no other key has, and the id. */
  keyOf: (id: string) => string;
  shape: v.Type<T>;
  summary: (record: T) => S;
  summaryShape: v.Type<S>;
}) {
  const { index, keyOf, shape, summary, summaryShape } = table;

  /** The records are the truth: an index that is damaged, or missed a save, is made good from them. */
  async function summaries(): Promise<S[]> {
    const keys = (await store.keys()).filter((key) => key.startsWith(keyOf('')) && key !== index);
    const unlisted = new Set(keys);
    const indexed = await read(index, v.array(summaryShape)).catch(() => null);
    const listed = (indexed ?? []).filter(({ id }) => unlisted.delete(keyOf(id)));
    const found = await Promise.all([...unlisted].map((key) => read(key, shape)));
    return [...found.flatMap((record) => (record ? [summary(record)] : [])), ...listed];
  }

  const change = (id: string, record?: T) =>
    inTurn(index, async () => {
      const others = (await summaries()).filter((one) => one.id !== id);
      await (record ? store.set(keyOf(id), JSON.stringify(record)) : store.remove(keyOf(id)));
      await store.set(index, JSON.stringify(record ? [summary(record), ...others] : others));
      void reload(index);
    });

  const list = () => inTurn(index, summaries);
  return {
    list,
    get: (id: string) => inTurn(index, () => read(keyOf(id), shape)),
    save: (record: T) => change(record.id, record),
    remove: (id: string) => change(id),
    /** The list, for `useData`. */
    query: query(index, list),
  };
}

type Dated = { updatedAt: string };

/** Sorts records by their last change. */
export const latestFirst = (a: Dated, b: Dated) => b.updatedAt.localeCompare(a.updatedAt);
