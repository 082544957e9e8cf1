/*
 * Checks the pure helpers behind mentions and failed posts, without a screen or a backend. Most
 * cases are tables of input and expected result.
 */
import { expect, test } from 'vitest';
import { GENERAL_ERROR } from '#/shell/errors/humanError';
import { isFnShapeError, postFailure } from './feeds';
import {
  activeMentionIds,
  cursorAfterEdit,
  insertMentionAt,
  mentionQueryAt,
  suggestMembers,
} from './mentions';

// "|" is the cursor.
const at = (typed: string) => [typed.replace('|', ''), typed.indexOf('|')] as const;

// The name contains `$&`, which a string replacement would expand, so these rows also prove that
// it goes in literally. A blank or line break after the at sign ends the mention, and then nothing
// is completed.
test.each([
  ['@ra|', 'ra', '@Ravi $& K |'],
  ['hi @|', '', 'hi @Ravi $& K |'],
  ['@a@b|', 'b', '@a@Ravi $& K |'],
  ['@ra|vi ok', 'ra', '@Ravi $& K |vi ok'],
  ['@ |', null, '@ |'],
  ['@ra\n|', null, '@ra\n|'],
  ['|@ra', null, '|@ra'],
])('%j asks for %j and is completed to %j', (typed, query, completed) => {
  expect(mentionQueryAt(...at(typed))).toBe(query);
  const [text, cursor] = at(completed);
  expect(insertMentionAt(...at(typed), 'Ravi $& K')).toEqual({ text, cursor });
});

test('a cursor below 0 stands at the start', () => {
  expect(mentionQueryAt('@ra', -1)).toBeNull();
  expect(insertMentionAt('@ra', -1, 'Ravi')).toEqual({ text: '@ra', cursor: 0 });
});

test('only people whom the text still names are sent, each once', () => {
  const picked = ['Asha Rao', 'Ravi', 'Meera', 'Ravi'].map((name) => ({ id: name, name }));
  expect(activeMentionIds('@Ravindra @meera @Asha Rao', picked)).toEqual(['Asha Rao', 'Ravi']);
});

test('the first six members that match are suggested, a nameless one by address', () => {
  const members = ['Zara', 'Om', '', 'Ravi', 'Rahul', 'Meera', 'Kiran', 'Tara'].map(
    (full_name, i) => ({
      user_id: String(i),
      full_name,
      email: 'raj@site.test',
      project_role: 'client',
    }),
  );
  expect(
    suggestMembers(members, 'RA')
      .map(({ user_id }) => user_id)
      .join(''),
  ).toBe('023456');
  expect(suggestMembers(members, null)).toEqual([]);
});

// Without a telling code, the message must both name the function and speak of a failed lookup. A
// bare string is refused whatever it says.
test.each([
  [{ code: 'PGRST203' }, true],
  [{ message: 'Could not find public.create_project_post' }, true],
  [{ message: 'Could not find the table in the schema cache' }, false],
  [{ code: '42501', message: 'permission denied for create_project_post' }, false],
  ['create_project_post is not in the schema cache', false],
])('%j means an older backend: %s', (error, older) => {
  expect(isFnShapeError(error)).toBe(older);
});

// The error's own words are cut at 200 characters, and left out when empty or equal to the general
// text.
test.each([
  [new Error('x'.repeat(300)), `${GENERAL_ERROR}\n\n(${'x'.repeat(200)})`],
  [{}, GENERAL_ERROR],
  [GENERAL_ERROR, GENERAL_ERROR],
])("a failed post adds the error's own words where they say more (%#)", (error, text) => {
  expect(postFailure(error)).toBe(text);
});

test.each([
  ['@al', '@all', 4],
  ['Ask @r today', 'Ask @ra today', 7],
  ['Ask @ra today', 'Ask @r today', 6],
  ['@ra', '', 0],
])('from "%s" to "%s" the cursor goes to %i', (before, after, cursor) => {
  expect(cursorAfterEdit(before, after)).toBe(cursor);
});
