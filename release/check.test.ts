/*
 * Runs the release check as a process of its own, as a build would, and compares its message and
 * exit code. Each case changes a sound set of settings in one respect.
 */
import { spawnSync } from 'node:child_process';
import { expect, test } from 'vitest';

/**
 * The check only asks whether the key file exists, so any file of the repository will do.
 */
const sound = {
  SUPABASE_URL: 'https://example.org',
  PIN_PREFIX: 'aZ3-x9',
  ANDROID_KEYSTORE: 'package.json',
  ANDROID_KEYSTORE_PASSWORD: 'secret',
};

test.each([
  ['sound settings', {}, /^$/],
  ['no backend, for the calculators alone', { SUPABASE_URL: '', PIN_PREFIX: '' }, /^$/],
  ['no prefix for the PINs', { PIN_PREFIX: '' }, /PIN_PREFIX/],
  ['a short prefix', { PIN_PREFIX: 'aZ3-x' }, /PIN_PREFIX/],
  ['a backend without TLS', { SUPABASE_URL: 'http://192.168.1.5:54321' }, /https:\/\//],
  ['a key that is not there', { ANDROID_KEYSTORE: 'lost.keystore' }, /own key/],
  ['a key without its password', { ANDROID_KEYSTORE_PASSWORD: '' }, /own key/],
])('a release with %s', (_, change, refusal) => {
  // The later ones win, so settings of the machine can't alter a case.
  const env = { ...process.env, ...sound, ...change };
  const { status, stderr } = spawnSync('node', ['release/check.mjs'], { env, encoding: 'utf8' });
  expect(stderr).toMatch(refusal);
  expect(status).toBe(stderr ? 1 : 0);
});
