/*
 * Runs the language choice against the real i18n instance, store and page, which the tests share.
 * Each test switches through applyLanguage or loadSavedLanguage, then reads back what is shown and
 * stored.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { store } from '#/platform/store';
import i18n, { applyLanguage, loadSavedLanguage } from '.';

// Puts the shared instance and the layout back to English; `false` keeps this from being stored as
// a choice.
afterEach(() => applyLanguage('en', false));

test.each([
  { phone: 'hi-IN', saved: null, shown: 'hi' },
  { phone: 'fr-FR', saved: null, shown: 'en' },
  { phone: 'hi-IN', saved: 'te', shown: 'te' },
  { phone: 'hi-IN', saved: 'xx', shown: 'en' },
])('a $phone phone with $saved saved starts in $shown', async ({ phone, saved, shown }) => {
  // In a browser expo-localization takes the phone's languages from here.
  vi.spyOn(navigator, 'languages', 'get').mockReturnValue([phone]);
  if (saved) await store.set('app.language', saved);
  await loadSavedLanguage();
  expect(i18n.language).toBe(shown);
  // A start passes `persist` as false, so even the unknown 'xx' stays stored while English is
  // shown.
  expect(await store.get('app.language')).toBe(saved);
});

test('a chosen language is kept and turns the layout', async () => {
  await applyLanguage('ur');
  expect(await store.get('app.language')).toBe('ur');
  expect(document.documentElement).toMatchObject({ dir: 'rtl', lang: 'ur' });
  // The Urdu table lacks this key, so the text comes from the fallback language.
  expect(i18n.t('menu.projects')).toBe('Projects');
  await applyLanguage('en');
  expect(document.documentElement.dir).toBe('ltr');
});

test('the last of two quick choices holds', async () => {
  // Both calls set `wanted` before a table has loaded, so the 'ur' call finds 'te' there and
  // returns before it shows or stores anything.
  await Promise.all([applyLanguage('ur'), applyLanguage('te')]);
  expect([i18n.language, document.documentElement.dir]).toEqual(['te', 'ltr']);
  expect(await store.get('app.language')).toBe('te');
});

test('a value is shown as it is passed, in each of its slots', () => {
  expect(i18n.t('streak.progress', { mins: 4, goal: '<10>' })).toBe(
    '4 / <10> min · spend <10> min in the app to count today',
  );
});
