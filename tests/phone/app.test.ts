// The Android bundle at work, with the demo data behind it.
//
//   npm run phone                      every screen
//   npm run phone -- -t '/steel|/rate'   those whose address matches
import { execSync } from 'node:child_process';
import { readFileSync } from 'node:fs';
import { setTimeout as pause } from 'node:timers/promises';
import { Script } from 'node:vm';
import { afterAll, afterEach, expect, test } from 'vitest';
import app from '#/app.config.js';
import { startProcess } from '#/backend/process';
import { localSettings } from '#/backend/settings';
import { clientsOf } from '#/backend/tests/backend';
import { allScreens, demoId } from '#/e2e/screens';
import type { Database } from '#/supabase/types';
import { makers } from '#/tests/site';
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
/**
 * The export chooses the bundle's file name, so it is looked up in the metadata.
 */
const { fileMetadata } = JSON.parse(readFileSync('dist-android/metadata.json', 'utf8'));
const filename = `dist-android/${fileMetadata.android.bundle}`;
/**
 * Compiled once and handed to each phone, which saves parsing it again whenever one is started.
 * The file name makes stack traces point into the bundle.
 */
const bundle = new Script(readFileSync(filename, 'utf8'), { filename });
/**
 * Port 0 lets the system choose a free one, so the address is known only from `backend.url`.
 */
const backend = await startProcess({ PORT: '0', MEMORY: '1', SEED: '1' });
const keys = await localSettings();
const settings = { supabaseUrl: backend.url, supabaseAnonKey: keys.anonKey, pinPrefix: 'local-' };
const clients = clientsOf<Database>({ ...keys, url: backend.url });

/**
 * The one phone in use, shared by all tests. Whoever stops it outside `phoneOf` must also clear or
 * replace this, or the next test is given a stopped phone.
 */
let current: { name: string | null; phone: ReturnType<typeof startPhone> } | undefined;

/** The phone of a person of the demo data, who has signed in on it, or nobody's. */
async function phoneOf(name: string | null) {
  // With no phone at all the left side is undefined, which differs from null, so a phone for
  // nobody is still started.
  if (current?.name === name) return current.phone;
  current?.phone.stop();
  const phone = startPhone(bundle, settings);
  // Set before the login, so that `afterEach` finds the phone and stops it if signing in fails.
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
  // Both a failed test and a `back` that throws leave `current` undefined, and then the phone is
  // stopped below. The next test starts another one and signs in again.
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
    // An address that the app ignored would leave the previous texts in place, which is why they
    // are compared.
    if (!FIRST_SCREENS.includes(route)) expect(phone.texts()).not.toEqual(before);
    // The icons of a link that leads nowhere and of a load that failed.
    expect(phone.texts().filter((text) => /^(link|cloud)_off$/.test(text))).toEqual([]);
  });
}

test('a tab that one looks at comes to rest', async () => {
  const phone = await phoneOf('builder');
  for (const tab of ['/myprojects', '/community', '/', '/myprojects']) {
    await phone.open(tab);
    await pause(1_000); // React draws a covered screen later than the others
    // There is no expectation here: settling is itself the check, and a tab that keeps on working
    // would not let it finish.
    await phone.settle();
  }
});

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

test("a quotation's rate is typed on a keypad with a minus, for a deduction", async () => {
  const phone = await phoneOf('builder');
  await phone.open('/quotation/edit?tpl=blank');
  expect(phone.field('Rate').keyboardType).toBe('numeric');
  expect(phone.field('Valid (days)').keyboardType).toBe('number-pad');
});

test('the page scrolls to each field that gets the open keyboard, and a number is selected once', async () => {
  const phone = await phoneOf('builder');
  const scrolls = () => phone.commands.filter((command) => command === 'scrollTo').length;
  await phone.open('/quotation/edit?tpl=blank');
  // Typed before the keyboard is open, so nothing has scrolled yet. Opening it brings the first
  // scroll, and moving to the next field the second.
  await phone.type('Valid (days)', '15');
  expect(phone.field('Valid (days)').selectTextOnFocus).toBe(false);
  await phone.keyboard(300);
  await expect.poll(scrolls).toBe(1);
  await phone.type('Site address', 'Station Road');
  await expect.poll(scrolls).toBe(2);
  // The phone is used again by the next test, which should find the keyboard closed.
  await phone.keyboard(0);
});

test('a sheet comes back with its screen', async () => {
  const phone = await phoneOf('builder');
  await phone.open(`/project/${demoId('bungalow')}/ledger`);
  await phone.tap('Add manual entry');
  await phone.type('Amount', '450');
  await phone.open('/me/notifications');
  expect(phone.texts()).not.toContain('Add ledger entry');
  await phone.back();
  expect(phone.field('Amount').text).toBe('450');
});

test('a sheet that saves holds against the back key, and takes no text', async () => {
  const phone = await phoneOf('builder');
  await phone.open(`/project/${demoId('bungalow')}/ledger`);
  await phone.tap('Add manual entry');
  await phone.type('Amount', '450');
  const release = phone.holdBack();
  // Not awaited, because the test looks at the sheet while the save is still held back.
  const steps = [phone.tap('Save')];
  await expect.poll(() => phone.field('Amount').editable).toBe(false);
  steps.push(phone.back());
  // Gives the back key time to take effect. Without the pause the sheet would be found open simply
  // because nothing had happened yet.
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(phone.field('Amount').text).toBe('450');
  release();
  await Promise.all(steps);
  expect(phone.texts()).not.toContain('Add ledger entry');

  // The counterpart: with no save under way, the same key does close the sheet.
  await phone.tap('Add manual entry');
  await phone.back();
  expect(phone.texts()).not.toContain('Add ledger entry');
});

test('a photo is cut before it is kept, and opens on the whole screen', async () => {
  const phone = await phoneOf('builder');
  await phone.open(screens.find(({ route }) => route === '/quality2/check')?.path ?? '');
  // The answer to the dialog is arranged before the tap that brings it up.
  phone.agreeTo('📷 Camera');
  await phone.tap('📷 Photo');
  await phone.tap('Photo 1, not uploaded yet');
  await phone.tap('Photo 1, not uploaded yet');
  expect(phone.field('Photo').source).toEqual([{ uri: expect.stringMatching(/\.2560\.jpg$/) }]);
});

test('a pin on the map fills the address', async () => {
  const phone = await phoneOf('builder');
  await phone.open('/project/new');
  await phone.tap('🗺️ Pick location on map');
  await phone.tap('Done');
  expect(phone.field('Address (auto-filled from map — editable)').text).toBe('Hyderabad');
});

test('a site is fenced from a precise location only', async () => {
  const phone = await phoneOf('builder');
  await phone.open(`/project/${demoId('bungalow')}/attendance`);
  phone.held.location = 'coarse';
  await expect(phone.tap('Set to my location')).rejects.toThrow('"Precise" on karein');
  // This phone now has only a coarse location. It is thrown away, so that later tests of the
  // builder get one with the usual permissions.
  phone.stop();
  current = undefined;
});

test('a document of any length lies on the phone', async () => {
  const phone = await phoneOf('builder');
  await phone.open('/quotation/edit?tpl=blank');
  // The brick takes two UTF-16 units, so 600,000 of them have a length of 1,200,000. The duplicate
  // must show that same length, or something was cut on the way.
  await phone.type('Scope summary', '🧱'.repeat(600_000));
  await phone.tap('Save quotation');
  await phone.tap('Back to list');
  await phone.tap('Duplicate');
  expect(phone.field('Scope summary').text).toHaveLength(1_200_000);
});

test('overtime is saved when the phone is put away with the keyboard still open', async () => {
  const phone = await phoneOf('subcontractor');
  await phone.open('/labour-khata');
  await phone.type('Raju: OT hr', '3.5');
  // The field is never left, so going to the background is all that can trigger the save.
  await phone.become('background');
  const { data } = await clients.admin
    .from('sub_khata_attendance')
    .select('work_date')
    .eq('ot_hours', 3.5);
  expect(data).toHaveLength(1);
  await phone.become('active');
});

test('a calculator is saved, which closes its screen', async () => {
  const phone = await phoneOf('builder');
  await phone.open('/custom/edit');
  await phone.type('Calculator name', 'Septic tank');
  await phone.tap('💾 Save calculator');
  expect(phone.texts()).not.toContain('Calculator name');
});

test('the bubble opens each of its tools over the screen', async () => {
  const phone = await phoneOf('builder');
  // Each text belongs to the opened tool. Closing it again gives the next round the plain screen
  // with its bubble.
  for (const [tool, shown] of [
    ['AI Assistant', 'Save & start'],
    ['Calculator', '7'],
    ['Material Calculator', 'Brickwork'],
    ['Quick expense', 'Log expense'],
  ] as const) {
    await phone.tap('Toolbox');
    await phone.tap(tool);
    expect(phone.texts()).toContain(shown);
    await phone.tap('Close');
  }
});

test('pushes reach a phone until its user logs out, and the tap that starts the app opens its screen', async () => {
  const { id, session } = await makers(clients).newPerson('Asha');
  const tokens = async () =>
    (await clients.admin.from('push_tokens').select('token').eq('user_id', id)).data;
  current?.phone.stop();
  // The session is put into the phone's storage beforehand, so the app starts signed in and
  // `phoneOf` with its login form isn't needed.
  const secrets = new Map([['auth.session.v1', JSON.stringify(session)]]);
  const phone = startPhone(bundle, settings, { secrets, tapped: { url: '/me' } });
  current = { name: 'Asha', phone };

  // The token is registered in the background after the start, so the table is polled. The same
  // holds for its removal after the logout.
  await expect
    .poll(tokens, { timeout: 20_000 })
    .toEqual([{ token: 'push-token-of-the-test-phone' }]);
  await phone.settle();
  expect([...phone.held.channels.keys()]).toEqual([
    'default',
    ...[1, 2, 3, 4].map((n) => `kolvane_chime${n}`),
  ]);
  expect(phone.held.channels.get('kolvane_chime3')).toMatchObject({
    name: 'Kol Vane — Soft (halka)',
    sound: 'chime3.wav',
  });

  phone.agreeTo('Log out');
  await phone.tap('Log out');
  await expect.poll(tokens, { timeout: 20_000 }).toEqual([]);
});

test('the newest release is offered, unless it is the installed one', async () => {
  const { admin } = clients;
  const shownAfter = async (version_name: string) => {
    await admin
      .from('app_releases')
      .insert({ version_name, apk_url: 'https://files.test/app.apk' });
    // A phone already running would be handed out again by `phoneOf`. Dropping it makes the app
    // start afresh with the new release in the table.
    current?.phone.stop();
    current = undefined;
    return (await phoneOf(null)).texts().filter((text) => text.startsWith('Naya update'));
  };
  expect(await shownAfter('99.0')).toEqual(['Naya update 99.0 available']);
  // 99.0 is still in the table, yet nothing is offered: the release added last counts, not the
  // highest number, and that one is installed.
  expect(await shownAfter(app.version ?? '')).toEqual([]);
});
