/**
 * Turns whatever was thrown into one sentence for the user. `textOf` draws a text out of the
 * value; `humanError` looks for signs of an outdated backend, then goes through `RULES` in order,
 * and uses the fallback when nothing fits. `explainer` makes a variant that tries an area's own
 * phrases first and leaves the rest to `humanError`.
 */
export const GENERAL_ERROR = 'Kuch galat ho gaya. Thodi der baad dobara try karein.';

const OUTDATED_BACKEND =
  'App ka database update pending hai — admin se latest SQL file chalwayein.';

// The first rule whose pattern the error's text holds gives the sentence.
const RULES: [RegExp, string][] = [
  [
    /network request failed|failed to fetch|fetch failed|timeout|timed out|abort|econn|network error|offline/,
    'Internet slow ya band hai — connection check karke dobara try karein.',
  ],
  [/invalid login credentials|invalid.*pin|invalid.*password/, 'PIN galat hai.'],
  [
    /rate ?limit|too many|429|for security purposes/,
    'Bahut zyada koshishein — thodi der baad try karein.',
  ],
  [
    /jwt|unauthenticated|not authenticated|refresh token|invalid.*session|session.*(expired|missing)/,
    'Aapka session khatam ho gaya — dobara login karein.',
  ],
  [
    /\botp\b|token has expired|confirmation code|expired.*code|invalid.*code|invalid.*token/,
    'Code galat ya expire ho gaya — naya code mangwaayein.',
  ],
  [
    /row-level security|permission denied|not authorized|insufficient_privilege|42501|violates.*policy/,
    'Aapke paas is kaam ki permission nahi hai.',
  ],
  [/no longer exists/, 'Ye ab maujood nahi hai — shayad kisi ne delete kar diya.'],
  [/duplicate key|already exists|unique constraint|23505/, 'Ye entry pehle se maujood hai.'],
  [/foreign key|23503/, 'Ye kisi aur record se juda hai — pehle wo hataayein.'],
  [
    /null value|not-null|23502|violates check|invalid input|invalid text representation/,
    'Kuch zaroori jaankari missing ya galat hai.',
  ],
  [/not approved|not active|account.*inactive/, 'Aapka access active nahi hai.'],
  [
    /approximate location/,
    'Sahi (precise) location chahiye — phone ki Settings me Kol Vane ke liye "Precise" on karein.',
  ],
  [/payload too large|exceeded the maximum|file size|too large/, 'File bahut badi hai.'],
  [
    /changed since it was opened/,
    'Is beech kisi aur ne ise badla hai. Aapka likha hua yahin hai — naya haal dekh kar dobara save karein.',
  ],
  [/not possible now/, 'Ye ab nahi ho sakta — is beech kuch badal gaya hai. Naya haal dekh lein.'],
];

/**
 * In order of preference: the first field that is neither undefined nor null is taken.
 */
const MESSAGE_FIELDS = ['message', 'error_description', 'msg', 'hint'] as const;

/**
 * Errors pass too, so their `message` is read like a field of a plain object.
 */
const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null;

/** What an error says of itself, whatever was thrown. */
export function textOf(error: unknown): string {
  if (!error) return '';
  if (!isRecord(error)) return String(error);
  for (const field of MESSAGE_FIELDS) {
    const value = error[field];
    // An empty string also ends the search: `{ message: '', msg: 'x' }` gives ''.
    if (value !== undefined && value !== null) return String(value);
  }
  return '';
}

/**
 * The words must match in upper and lower case as well, unlike `RULES`, which sees a lowered text.
 */
type Refusal = readonly [words: string, sentence: string | ((rest: string) => string)];

/**
 * `humanError` for an area with sentences of its own for what its procedures refuse, by their words. A
 * function gets what stands after those.
 */
export const explainer =
  (refusals: readonly Refusal[]) =>
  (error: unknown): string => {
    const text = textOf(error);
    // The first entry found wins, so a longer phrase must stand before a shorter one that it
    // contains.
    const [words = '', sentence] = refusals.find(([words]) => text.includes(words)) ?? [];
    // With the words "limit is", the text "limit is 5 km" hands " 5 km" to the function, space
    // included. Should the words occur twice, it gets only what stands between them.
    if (typeof sentence === 'function') return sentence(text.split(words)[1] ?? '');
    return sentence ?? humanError(error);
  };

/** Turns anything a screen caught into one short sentence that a user understands. */
export function humanError(error: unknown, fallback: string = GENERAL_ERROR): string {
  const text = textOf(error).toLowerCase();
  const code = isRecord(error) ? error.code : undefined;
  // Comes before the rules because an error with just a code has an empty text, which would end in
  // the fallback. The text is tested too, for errors that carry no code.
  if (
    code === 'PGRST202' ||
    code === 'PGRST203' ||
    /schema cache|could not find the function/.test(text)
  ) {
    return OUTDATED_BACKEND;
  }
  // The order of `RULES` decides: "invalid refresh token" fits the session rule and also
  // `invalid.*token` further down, and the session sentence is given. New patterns must be in
  // lower case, like the text.
  return RULES.find(([pattern]) => pattern.test(text))?.[1] ?? fallback;
}
