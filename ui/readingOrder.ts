// Left alone, a text takes its direction from its first letter, and its arrows never turn.

const [LEFT_TO_RIGHT, RIGHT_TO_LEFT] = ['\u200E', '\u200F'];
const apart = (latin: string) => `\u2066${latin}\u2069`;

export const hasUrdu = (text: string) => /[\u0600-\u06FF]/.test(text);
const hasLatin = (text: string) => /[A-Za-z]/.test(text);

/** A name, a date, a number with its sign and unit. Brackets and separators belong to the sentence. */
const LATIN_RUN = /[+−≈₹#@]*[A-Za-z\d](?:[ -'*-Z_a-z²³°×₹]*[A-Za-z\d%²³°])?/g;

// "‹" and "›" are not here: they turn with the direction of their text.
const TURNED: Record<string, string> = { '←': '→', '→': '←', '▸': '◂', '↗': '↖', '↳': '↲' };
const turned = (text: string) => text.replace(/[←→▸↗↳]/g, (arrow) => TURNED[arrow] ?? arrow);

/**
 * A symbol before a label and an arrow after it belong to the page, as an icon does. An arrow between
 * two English words belongs to their line.
 */
const LABEL = /^((?:[←‹↳•]|[\u2300-\uFFFF]+)\s+)?(.+?)( [→›▸])?$/;

function isUrduSentence(text: string): boolean {
  const words = text.split(/\s/).filter((word) => hasUrdu(word) || hasLatin(word));
  return hasUrdu(words[0] ?? '') || 2 * words.filter(hasUrdu).length >= words.length;
}

/** A text as a page that runs from right to left must be given it. */
export function inReadingOrder(text: string): string {
  if (hasUrdu(text))
    return isUrduSentence(text) ? RIGHT_TO_LEFT + turned(text).replace(LATIN_RUN, apart) : text;
  if (text === '›') return RIGHT_TO_LEFT + text;
  const [, before = '', words = '', after = ''] = LABEL.exec(text) ?? [];
  if (before || after) return RIGHT_TO_LEFT + turned(before) + apart(words) + turned(after);
  // A phone would make "10 / 3" of "3 / 10", and put "₹" and "−" behind their amount.
  return /\d/.test(text) && !hasLatin(text) ? LEFT_TO_RIGHT + text : text;
}
