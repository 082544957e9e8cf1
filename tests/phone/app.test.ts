// The Android bundle at work, with the demo data behind it.
//
//   npm run phone                      every screen
//   npm run phone -- -t '/steel|/rate'   those whose address matches
import { execSync } from 'node:child_process';
import { readFileSync } from 'node:fs';
import { Script } from 'node:vm';
import { afterAll, afterEach, expect, test } from 'vitest';
import { startProcess } from '#/backend/process';
import { localSettings } from '#/backend/settings';
import { allScreens } from '#/e2e/screens';
import { startPhone } from './phone';

// One person's screens follow each other, so that each signs in once.
const screens = (await allScreens()).sort((a, b) => `${a.as}`.localeCompare(`${b.as}`));

/** Where the app may start: opening one of these needn't change what is shown. */
const FIRST_SCREENS = [
  '/',
  '/home',
  '/console',
  '/auth/login',
  '/auth/onboarding',
  '/auth/pending',
];

// A development bundle, because only there React warns of what is wrong.
execSync(
  'npx expo export --platform android --dev --no-bytecode --no-minify --output-dir dist-android',
  {
    env: { ...process.env, NODE_ENV: 'development', EXPO_NO_TELEMETRY: '1' },
  },
);
const { fileMetadata } = JSON.parse(readFileSync('dist-android/metadata.json', 'utf8'));
const filename = `dist-android/${fileMetadata.android.bundle}`;
const bundle = new Script(readFileSync(filename, 'utf8'), { filename });
const backend = await startProcess({ PORT: '0', MEMORY: '1', SEED: '1' });
const { anonKey } = await localSettings();

let current: { name: string | null; phone: ReturnType<typeof startPhone> } | undefined;

/** The phone of a person of the demo data, who has signed in on it, or nobody's. */
async function phoneOf(name: string | null) {
  if (current?.name === name) return current.phone;
  current?.phone.stop();
  const settings = { supabaseUrl: backend.url, supabaseAnonKey: anonKey, pinPrefix: 'local-' };
  const phone = startPhone(bundle, settings);
  current = { name, phone };
  await phone.settle();
  if (name === null) return phone;
  await phone.type('Email', `${name}@demo.kolvane.app`);
  await phone.type('6-digit PIN', '123456');
  await phone.tap('Log in');
  expect(phone.texts()).not.toContain('6-digit PIN');
  return phone;
}

afterEach(async ({ task }) => {
  const left = current;
  // A broken screen must not take the next ones with it: only a sound phone is used again.
  current = undefined;
  try {
    if (task.result?.state === 'fail') return;
    await left?.phone.back();
    current = left;
  } finally {
    if (!current) left?.phone.stop();
  }
});

afterAll(() => {
  current?.phone.stop();
  return backend.stop();
});

for (const { route, path, as } of screens) {
  test(`${route} opens`, async () => {
    const phone = await phoneOf(as);
    const before = phone.texts();
    await phone.open(path);
    if (!FIRST_SCREENS.includes(route)) expect(phone.texts()).not.toEqual(before);
    // The icons of a link that leads nowhere and of a load that failed.
    expect(phone.texts().filter((text) => /^(link|cloud)_off$/.test(text))).toEqual([]);
  });
}

test('a closed account gets no further than the notice', async () => {
  expect((await phoneOf('banned')).texts()).toContain('🚫');
});

test('a report is in its file by the time it is shared', async () => {
  const phone = await phoneOf('builder');
  await phone.open('/labour');
  await phone.tap('Share CSV');
  await phone.tap('Share PDF');
  expect(phone.shared).toEqual([
    { uri: expect.stringMatching(/\.csv$/), content: expect.stringContaining('Mason') },
    { uri: expect.stringMatching(/\.pdf$/), content: expect.stringContaining('Mason') },
  ]);
});
