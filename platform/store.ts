import AsyncStorage from '@react-native-async-storage/async-storage';
import { inTurn } from './inTurn';

// Android can't read back a value above 2 MB (about 700,000 letters of an Indian script). A longer
// one lies in pieces, and its own key holds only their names: the new pieces are written before that
// key changes and the old ones removed after, so a value is whole or the former one at any moment.
const PIECE = 500_000;
const MARK = 'pieces:';

const piecesOf = (head: string | null): string[] =>
  head?.startsWith(MARK) ? (JSON.parse(head.slice(MARK.length)) as string[]) : [];

/** Where the piece that begins `at` ends: an emoji takes two letters, and Android keeps no half of it. */
function endOf(value: string, at: number): number {
  const end = at + PIECE;
  return (value.codePointAt(end - 1) ?? 0) > 0xffff ? end - 1 : end;
}

async function write(key: string, value: string): Promise<void> {
  const old = piecesOf(await AsyncStorage.getItem(key));
  if (value.length <= PIECE && !value.startsWith(MARK)) {
    await AsyncStorage.setItem(key, value);
  } else {
    const side = old[0]?.startsWith(`${key}#a`) ? 'b' : 'a';
    const names: string[] = [];
    for (let at = 0; at < value.length; at = endOf(value, at)) {
      const name = `${key}#${side}${names.length}`;
      await AsyncStorage.setItem(name, value.slice(at, endOf(value, at)));
      names.push(name);
    }
    await AsyncStorage.setItem(key, MARK + JSON.stringify(names));
  }
  if (old.length) await AsyncStorage.multiRemove(old);
}

async function read(key: string): Promise<string | null> {
  const head = await AsyncStorage.getItem(key);
  if (!head?.startsWith(MARK)) return head;
  let value = '';
  for (const name of piecesOf(head)) {
    const piece = await AsyncStorage.getItem(name);
    if (piece === null) return null;
    value += piece;
  }
  return value;
}

/** The phone's key-value store, for values of any size. */
export const store = {
  get: (key: string): Promise<string | null> => inTurn(`store:${key}`, () => read(key)),
  set: (key: string, value: string): Promise<void> =>
    inTurn(`store:${key}`, () => write(key, value)),
  remove: (key: string): Promise<void> =>
    inTurn(`store:${key}`, async () => {
      await AsyncStorage.multiRemove([key, ...piecesOf(await AsyncStorage.getItem(key))]);
    }),
  keys: async (): Promise<readonly string[]> =>
    (await AsyncStorage.getAllKeys()).filter((key) => !/#[ab]\d+$/.test(key)),
};
