/*
 * Feeds `humanError` the shapes in which errors arrive, such as null, strings, plain objects and
 * Errors, and compares the sentence it gives.
 */
import { expect, test } from 'vitest';
import { GENERAL_ERROR, humanError } from './humanError';

/**
 * Written out here and not imported, so a changed sentence in the rules fails the test.
 */
const PERMISSION = 'Aapke paas is kaam ki permission nahi hai.';
const INTERNET = 'Internet slow ya band hai — connection check karke dobara try karein.';
const CHANGED = 'Ye ab nahi ho sakta — is beech kuch badal gaya hai. Naya haal dekh lein.';
const OUTDATED = 'App ka database update pending hai — admin se latest SQL file chalwayein.';

// A bare "PGRST202" stays general, as it counts only in a `code` field. An empty `message` hides
// the `error_description` beside it, while a null one lets `msg` speak. Where two rules fit, as
// with row-level security and a unique constraint, the earlier wins. In "otp_code" the underscore
// is a word character, so `\botp\b` does not match.
test.each([
  [null, GENERAL_ERROR],
  [{}, GENERAL_ERROR],
  ['PGRST202', GENERAL_ERROR],
  [{ code: 'PGRST202' }, OUTDATED],
  [{ message: 'Could not find the function public.log_work' }, OUTDATED],
  [{ code: '23505', message: '' }, GENERAL_ERROR],
  [{ message: '', error_description: 'invalid login credentials' }, GENERAL_ERROR],
  [{ message: null, msg: 'Invalid login credentials' }, 'PIN galat hai.'],
  [{ message: 'violates unique constraint' }, 'Ye entry pehle se maujood hai.'],
  ['row-level security … unique constraint', PERMISSION],
  ['Invalid Refresh Token: not found', 'Aapka session khatam ho gaya — dobara login karein.'],
  ['Token has expired or is invalid', 'Code galat ya expire ho gaya — naya code mangwaayein.'],
  ['your otp_code', GENERAL_ERROR],
  ['invalid input: name', 'Kuch zaroori jaankari missing ya galat hai.'],
  [new DOMException('The operation was aborted'), INTERNET],
  [new Error('Network request timed out'), INTERNET],
  [
    new Error('Only the approximate location is allowed'),
    'Sahi (precise) location chahiye — phone ki Settings me Kol Vane ke liye "Precise" on karein.',
  ],
  ['account is not active', 'Aapka access active nahi hai.'],
  ['not possible now: already decided', CHANGED],
])('%j reads %s', (error, sentence) => {
  expect(humanError(error)).toBe(sentence);
});
