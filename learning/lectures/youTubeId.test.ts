/*
 * Runs `parseYouTubeId` over bare ids, the known forms of link and texts that hold no id.
 */
import { expect, test } from 'vitest';
import { parseYouTubeId } from './youTubeId';

/**
 * Eleven characters, with both a hyphen and an underscore, which the patterns must accept
 * alongside letters and digits.
 */
const ID = 'a1B-c2D_e3F';

test.each([
  [` ${ID}\n`, ID],
  [`https://www.youtube.com/watch?feature=share&v=${ID}&t=30`, ID],
  [`https://youtu.be/${ID}?si=abc`, ID],
  [`https://www.youtube.com/embed/${ID}`, ID],
  [`https://www.youtube.com/shorts/${ID}more`, ID],
  [`https://www.youtube.com/live/${ID}`, ID],
  [`https://www.youtube.com/embed/videoseries?v=${ID}`, ID],
  [ID.slice(1), null],
  [`${ID}x`, null],
  ['https://www.youtube.com/watch?v=short', null],
  [undefined, null],
])('%j holds the id %s', (pasted, id) => {
  expect(parseYouTubeId(pasted)).toBe(id);
});
