import { contains } from '#/i18n/words';
import { memberLabel, type ProjectMember } from '#/shell/session/projects';

/** Somebody picked from the suggestions, and the name that went into the text for them. */
export type PickedMention = { id: string; name: string };

const MOST_SUGGESTIONS = 6;

/** The part of a name that is being typed after an at sign; null where none is. */
export const mentionQueryAt = (text: string, cursor: number): string | null =>
  /@([^\s@]*)$/.exec(text.slice(0, Math.max(cursor, 0)))?.[1] ?? null;

/** Where an edit leaves the cursor. The field says so too, but on a busy phone a letter late. */
export function cursorAfterEdit(before: string, after: string): number {
  const shorter = Math.min(before.length, after.length);
  let [head, tail] = [0, 0];
  while (head < shorter && before[head] === after[head]) head++;
  while (head + tail < shorter && before.at(-1 - tail) === after.at(-1 - tail)) tail++;
  return after.length - tail;
}

/** Completes the name that is being typed, and puts the cursor behind it. */
export function insertMentionAt(text: string, cursor: number, name: string) {
  const typed = text.slice(0, Math.max(cursor, 0));
  const query = mentionQueryAt(text, cursor);
  const head = query === null ? typed : `${typed.slice(0, typed.length - query.length)}${name} `;
  return { text: head + text.slice(typed.length), cursor: head.length };
}

/** Those of the picked people whom the text still names. */
export const activeMentionIds = (text: string, picked: readonly PickedMention[]): string[] => [
  ...new Set(picked.filter(({ name }) => text.includes(`@${name}`)).map(({ id }) => id)),
];

export function suggestMembers(members: readonly ProjectMember[], query: string | null) {
  if (query === null) return [];
  return members
    .filter((member) => contains(memberLabel(member), query))
    .slice(0, MOST_SUGGESTIONS);
}
