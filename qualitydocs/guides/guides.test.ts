/*
 * Fixes how a wording turns into a guide's key and which part of a link counts as a video id.
 */
import { expect, test } from 'vitest';
import { guideKey, youtubeId } from './guides';

test('a guide is shared by the same words, and only by them', () => {
  expect(guideKey(' Cover: 40 MM (min.) ')).toBe('cover-40-mm-min');
  // The Latin form is cut to 80 characters, so wordings that differ only after that share one key.
  expect(guideKey(`${'a'.repeat(80)} one`)).toBe(guideKey(`${'a'.repeat(80)} two`));
  expect(guideKey('  ')).toBe('');
  expect(guideKey(' दीवार सीधी है ')).toBe(guideKey('दीवार सीधी है'));
  const keys = ['दीवार सीधी है', 'ईंट गीली है', 'دیوار سیدھی ہے', 'గోడ నిటారుగా ఉంది'].map(guideKey);
  expect(new Set(keys).size).toBe(4);
  for (const key of keys) expect(key).toMatch(/^u-[a-z0-9]+$/);
});

// Exactly 11 id characters are taken: `v=short` has too few, and `more` is cut off.
test.each([
  ['https://youtu.be/abcDEF123_-?t=4', 'abcDEF123_-'],
  ['youtube.com/watch?v=short&v=abcDEF123_-more', 'abcDEF123_-'],
  ['https://youtube.com/shorts/abcDEF123_-', 'abcDEF123_-'],
  ['https://example.com/abcDEF123_-', null],
])('the video of %s is %s', (link, id) => expect(youtubeId(link)).toBe(id));
