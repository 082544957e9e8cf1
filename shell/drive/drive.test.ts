/*
 * Runs the connection and the file operations against a simulated Google that records requests and
 * files and can fail, fall silent or revoke the grant. Several tests follow the token through its
 * life: sign-in, renewal near expiry, refusal, and an answer that comes too late. The others check
 * what arrives in the Drive and how long a stalled transfer may last. A failed operation is
 * expected to give null, not to throw.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { secrets } from '#/platform/secrets';
import * as browser from '#/platform/signInWindow';
import { whileMoving } from '#/platform/whileMoving';
import { standInForGoogle } from '#/tests/drive';
import type { Google } from '#/tests/google';
import { connectDrive, disconnectDrive, driveConnected, redirectUriOf } from './connection';
import {
  createDriveFolder,
  downloadDriveFileBase64,
  uploadPdfToDrive,
  uploadTextToDrive,
  uploadToDrive,
} from './drive';

/**
 * A zero byte and bytes that are not valid UTF-8: a transfer that took them for text would spoil
 * them.
 */
const BYTES = Buffer.from([0xff, 0xd8, 0, 0x80]);
const FILE = `data:image/jpeg;base64,${BYTES.toString('base64')}`;

/**
 * The token endpoint serves the first exchange of a code as well as later renewals, so both are
 * counted.
 */
const refreshes = (google: Google) =>
  google.requests.filter((line) => line === 'POST /token').length;

// A faked clock would otherwise carry over into the next test.
afterEach(() => void vi.useRealTimers());

test('Google returns to the reversed client id', () => {
  for (const id of ['12-ab.apps.googleusercontent.com', '12-ab']) {
    expect(redirectUriOf(id)).toBe('com.googleusercontent.apps.12-ab:/oauth2redirect');
  }
});

// Each row gives what the browser comes back with and the error expected from it. Only the first
// and the last get as far as the token endpoint; the other two end for want of a code.
test.each([
  ['the user agrees', (end: string) => end, undefined],
  ['the page is closed', () => null, 'Cancelled.'],
  ['access is denied', () => 'app:/?error=access_denied', 'No authorization code returned.'],
  ['the code is foreign', () => 'app:/?code=other', 'Token exchange failed (400).'],
])('connecting when %s', async (_, ending, error) => {
  const google = await standInForGoogle({ connected: false });
  // Takes the browser's place: the simulated Google answers the sign-in page with a redirect, and
  // `ending` passes its address on or puts another in its place.
  vi.spyOn(browser, 'signInInBrowser').mockImplementation(async (page) =>
    ending((await google.answer(page)).headers.get('location') ?? ''),
  );
  expect(await connectDrive()).toEqual({ error });
  expect(await driveConnected()).toBe(!error);
  expect(await uploadToDrive(FILE, 'a.jpg')).toEqual(error ? null : expect.anything());
  // One request at most, for the code: the upload after a sign-in uses the access token kept from
  // it.
  expect(refreshes(google)).toBeLessThan(2);
});

test('photos, drawings and backups arrive whole, and only drawings are public', async () => {
  const google = await standInForGoogle();
  const folder = await createDriveFolder('Drawings');
  const photo = await uploadToDrive(FILE, 'slab.jpg');
  await uploadPdfToDrive(FILE, 'plan.pdf', folder);
  expect(await uploadTextToDrive('site.json', '"नींव"')).toMatchObject({ link: null });

  expect(google.files).toMatchObject([
    { name: 'Drawings', mimeType: 'application/vnd.google-apps.folder' },
    { name: 'slab.jpg', mimeType: 'image/jpeg', public: false, bytes: BYTES },
    { name: 'plan.pdf', mimeType: 'application/pdf', public: true, parents: [folder] },
    { name: 'site.json', public: false, bytes: Buffer.from('"नींव"') },
  ]);
  expect(photo?.link).toContain(photo?.fileId);
  expect(await downloadDriveFileBase64(photo?.fileId ?? '', 'a')).toBe(BYTES.toString('base64'));
  expect(await downloadDriveFileBase64('unknown', 'a')).toBeNull();
});

// A token of 3600 s is renewed once no more than a minute is left. With 61 s it still serves, so
// the one request is the first; with 59 s a second follows.
test.each([
  [61, 1],
  [59, 2],
])('with %i s left of the token, Google has been asked for %i', async (left, asked) => {
  // Only the date is faked, so timers that the requests rely on keep running.
  vi.useFakeTimers({ toFake: ['Date'] });
  const google = await standInForGoogle();
  await createDriveFolder('first');
  vi.setSystemTime(Date.now() + (3600 - left) * 1000);
  expect(await createDriveFolder('second')).not.toBeNull();
  expect(refreshes(google)).toBe(asked);
});

// Without a token or the bytes there is no file, hence null. Once the bytes are up, a failure in
// sharing, naming or asking for the link costs just that step.
test.each([
  [/token/, null],
  [/upload/, null],
  [/PATCH|permissions/, { link: expect.any(String) }],
  [/GET/, { link: null }],
])('a failure at %s leaves the Drive connected', async (at, result) => {
  const google = await standInForGoogle();
  google.trouble = { at, answer: 503 };
  expect(await uploadPdfToDrive(FILE, 'plan.pdf')).toEqual(
    result && expect.objectContaining(result),
  );
  // Only `invalid_grant` makes a renewal disconnect; a 503 leaves the refresh token in place.
  expect(await driveConnected()).toBe(true);
});

test('a revoked grant disconnects, without waiting for the token to run out', async () => {
  const google = await standInForGoogle();
  await createDriveFolder('first');
  google.revoke();
  // It takes two uploads: the access token has time left, so the first is sent with it, refused,
  // and drops the expiry. The second must therefore renew, gets `invalid_grant` and disconnects.
  expect([await uploadToDrive(FILE, 'a'), await uploadToDrive(FILE, 'a')]).toEqual([null, null]);
  expect(await driveConnected()).toBe(false);
  expect(await secrets.get('quality2.drive.access')).toBeNull();
});

test('a token that arrives after disconnecting is not kept', async () => {
  const google = await standInForGoogle();
  const { answer } = google;
  // Disconnects before each answer. `getDriveToken` then finds another refresh token stored than
  // the one it sent, and drops the new access token.
  google.answer = (url, init) => disconnectDrive().then(() => answer(url, init));
  expect(await uploadToDrive(FILE, 'a.jpg')).toBeNull();
  expect(await secrets.get('quality2.drive.access')).toBeNull();
});

test.each([
  [/token/, 20],
  [/upload/, 90],
])('silence at %s ends after %i s', async (at, seconds) => {
  const google = await standInForGoogle();
  google.trouble = { at, answer: 'silence' };
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const ended = vi.fn();
  void uploadToDrive(FILE, 'a.jpg').then(ended);
  // With faked timers `vi.waitFor` moves the clock by `interval` at each check, so a small one
  // uses up little of the limit.
  await vi.waitFor(() => expect(google.requests.at(-1)).toMatch(at), { interval: 5 });
  // Looks two seconds before the limit and again at it: 18 and 20 s for the token, 88 and 90 s for
  // the upload.
  await vi.advanceTimersByTimeAsync((seconds - 2) * 1000);
  expect(ended).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(2000);
  expect(ended).toHaveBeenCalledWith(null);
});

test('a slow transfer goes on while something moves', async () => {
  vi.useFakeTimers();
  const slow = whileMoving(async ({ onProgress }) => {
    // Three parts of 80 s make 240 s, well over the 90 s a silent upload gets, but no single pause
    // is that long.
    for (let part = 0; part < 3; part++) {
      await new Promise((resolve) => setTimeout(resolve, 80_000));
      onProgress();
    }
    return 'sent';
  });
  await vi.advanceTimersByTimeAsync(240_000);
  expect(await slow).toBe('sent');
});
