/*
 * Checks the path from a typed draft to a saved row: which drafts `faultOf` lets through, and
 * where `correct_index` ends up after blanks are dropped or options removed.
 */
import { expect, test } from 'vitest';
import { type ActivityDraft, faultOf, newDraft, toActivity, withoutOption } from './activityDraft';

const quiz = (options: string[], tick: number): ActivityDraft => ({
  type: 'mcq',
  question: ' Cover? ',
  options,
  tick,
});

// In the first case the tick is at 3, but only 'a' survives among the three options before it, so
// the saved index is 1.
test.each([
  ['blanks before the tick', quiz(['', ' a ', ' ', 'b'], 3), ['a', 'b'], 1],
  ['an earlier option removed', withoutOption(quiz(['a', 'b', 'c'], 1), 0), ['b', 'c'], 0],
  ['a later option removed', withoutOption(quiz(['a', 'b', 'c'], 1), 2), ['a', 'b'], 1],
  ['the ticked option removed', withoutOption(quiz(['a', 'b', 'c', 'd'], 2), 2), [...'abd'], 0],
  ['a poll', { ...quiz(['a', '', 'b'], 1), type: 'poll' as const }, ['a', 'b'], null],
  ['a note', newDraft('note', 'Cover?'), [], null],
])('what is saved with %s', (_, draft, options, correct_index) => {
  expect(faultOf(draft)).toBeNull();
  expect(toActivity(draft)).toMatchObject({ question: 'Cover?', options, correct_index });
});

// The last draft has two filled options and so passes the count, but its tick is on the blank one.
test.each([
  [newDraft('truefalse', ' '), 'enterQuestion'],
  [quiz(['a', ' '], 1), 'needOptions'],
  [quiz(['a', ' ', 'b'], 1), 'markCorrect'],
])('%j is refused', (draft, fault) => {
  expect(faultOf(draft)).toBe(fault);
});
