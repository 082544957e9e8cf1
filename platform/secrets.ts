import { deleteItemAsync, getItemAsync, isAvailableAsync, setItemAsync } from 'expo-secure-store';
import { inTurn } from './inTurn';
import { store } from './store';

// The secure store takes values up to about 2 kB: a longer one lies in pieces `<name>.0`, `<name>.1`,
// ... and their number under `<name>__n`.
const PIECE = 1800;

// What the secure store refused, for this run only: a secret never reaches the ordinary store.
const held = new Map<string, string>();

let available: Promise<boolean> | undefined;
const isAvailable = () => {
  available ??= isAvailableAsync().catch(() => false);
  return available;
};

const safe = (key: string) => key.replace(/[^A-Za-z0-9._-]/g, '_');

const namesOf = (name: string, count: number) =>
  Array.from({ length: count }, (_, i) => `${name}.${i}`);

async function read(name: string): Promise<string | null> {
  const count = await getItemAsync(`${name}__n`);
  if (!count) return getItemAsync(name);
  const pieces: string[] = [];
  for (const piece of namesOf(name, Number(count) || 0)) {
    const text = await getItemAsync(piece);
    if (text === null) return null;
    pieces.push(text);
  }
  return pieces.join('');
}

async function write(name: string, value: string): Promise<void> {
  await remove(name);
  if (value.length <= PIECE) return setItemAsync(name, value);
  const names = namesOf(name, Math.ceil(value.length / PIECE));
  for (const [i, piece] of names.entries()) {
    await setItemAsync(piece, value.slice(i * PIECE, (i + 1) * PIECE));
  }
  await setItemAsync(`${name}__n`, String(names.length));
}

async function remove(name: string): Promise<void> {
  const count = await getItemAsync(`${name}__n`).catch(() => null);
  const pieces = count ? [...namesOf(name, Number(count) || 0), `${name}__n`] : [];
  for (const part of [...pieces, name]) await deleteItemAsync(part).catch(() => {});
}

async function get(key: string): Promise<string | null> {
  const kept = held.get(key);
  if (kept !== undefined) return kept;
  const usable = await isAvailable();
  const secret = usable ? await read(safe(key)).catch(() => null) : null;
  if (secret !== null) return secret;

  // Earlier versions of the app fell back to the ordinary store: what they left there moves over.
  const plain = await store.get(key).catch(() => null);
  if (plain !== null && usable) {
    await write(safe(key), plain).then(
      () => store.remove(key),
      () => remove(safe(key)),
    );
  }
  return plain;
}

async function set(key: string, value: string): Promise<void> {
  const again = () => write(safe(key), value);
  const stored =
    (await isAvailable()) &&
    (await again()
      .catch(again)
      .then(
        () => true,
        () => false,
      ));
  if (stored) {
    held.delete(key);
  } else {
    held.set(key, value);
    await remove(safe(key));
  }
  await store.remove(key).catch(() => {});
}

async function forget(key: string): Promise<void> {
  held.delete(key);
  if (await isAvailable()) await remove(safe(key));
  await store.remove(key);
}

/**
 * Session tokens and other secrets, encrypted on the phone. The calls for one key run one after the
 * other, so a read never falls between the steps of a write.
 */
export const secrets = {
  get: (key: string): Promise<string | null> => inTurn(`secret:${key}`, () => get(key)),
  set: (key: string, value: string): Promise<void> =>
    inTurn(`secret:${key}`, () => set(key, value)),
  remove: (key: string): Promise<void> => inTurn(`secret:${key}`, () => forget(key)),
};
