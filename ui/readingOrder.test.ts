/*
 * Checks the text given to a right-to-left page, with its invisible direction marks swapped for
 * readable signs.
 */
import { expect, test } from 'vitest';
import { inReadingOrder } from './readingOrder';

const MARKS = { '\u200E': '(ltr)', '\u200F': '(rtl)', '\u2066': '[', '\u2069': ']' };
const visible = (text: string) =>
  Object.entries(MARKS).reduce((shown, [mark, sign]) => shown.replaceAll(mark, sign), text);

// One Urdu word among six leaves the mason's sentence untouched, while three Urdu words beside
// “Dec” make the whole line Urdu.
test.each([
  ['−₹ 1,200', '(ltr)−₹ 1,200'],
  ['Before → After, 3 / 10.', 'Before → After, 3 / 10.'],
  ['Next →', '(rtl)[Next] ←'],
  ['← Back', '(rtl)→ [Back]'],
  ['Open ›', '(rtl)[Open] ›'],
  ['📱 +91 98220 41001', '(rtl)📱 [+91 98220 41001]'],
  ['← واپس', '(rtl)→ واپس'],
  ['22 Dec · کھولنے کے لیے', '(rtl)[22 Dec] · کھولنے کے لیے'],
  ['پینٹ (≈11m² فی لیٹر)', '(rtl)پینٹ ([≈11m²] فی لیٹر)'],
  ['The mason calls it مسالہ here.', 'The mason calls it مسالہ here.'],
  ['', ''],
])('from right to left, "%s" is given as "%s"', (text, given) => {
  expect(visible(inReadingOrder(text))).toBe(given);
});
