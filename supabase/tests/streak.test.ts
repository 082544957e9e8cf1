/*
 * Checks how daily marks lengthen, keep or end a run, and who may write one. A test plants a row
 * with the admin client, lets the database function work on it, and reads the result as its owner.
 * Dates are counted from today, so the cases hold on whichever day they run.
 */
import { expect, test } from 'vitest';
import { raw } from '#/backend/sql';
import { admin, backend } from '#/backend/testing';
import { newPerson, ok, refusal } from './people';
import { day } from './project';

async function withStreak(current: number, best: number, daysAgo: number) {
  const person = await newPerson('Student');
  const last_date = day(-daysAgo);
  await ok(admin.from('streaks').insert({ user_id: person.id, current, best, last_date }));
  return { ...person, streaks: () => ok(person.client.from('streaks').select('current, best')) };
}

test.each([
  ['yesterday lengthens the run', 4, 4, 1, { current: 5, best: 5 }],
  ['today changes nothing', 4, 9, 0, { current: 4, best: 9 }],
  ['a missed day starts anew', 4, 9, 2, { current: 1, best: 9 }],
])('a last mark of %s', async (_, current, best, daysAgo, expected) => {
  // The second call falls on a day already marked and must change nothing: a run of 4 goes to 5
  // and stays there, not 6.
  const { client, streaks } = await withStreak(current, best, daysAgo);
  await ok(client.rpc('touch_streak'));
  await ok(client.rpc('touch_streak'));
  expect(await streaks()).toEqual([expected]);
});

test('the night ends only the runs that missed a day', async () => {
  // A last mark of yesterday can still be continued today, so that run lives. With one two days
  // old, yesterday is missing: current drops to 0, while best keeps its 3.
  const [alive, missed] = [await withStreak(3, 3, 1), await withStreak(3, 3, 2)];
  await backend.database.run(raw('select private.end_missed_streaks()'));
  expect(await alive.streaks()).toEqual([{ current: 3, best: 3 }]);
  expect(await missed.streaks()).toEqual([{ current: 0, best: 3 }]);
});

test('a streak begins at one, and nobody writes their own', async () => {
  const { client, id } = await newPerson('Student');
  await ok(client.rpc('touch_streak'));
  expect(await ok(client.from('streaks').select())).toEqual([
    { user_id: id, current: 1, best: 1, last_date: day() },
  ]);
  expect(await refusal(client.from('streaks').update({ best: 99 }).eq('user_id', id))).toMatch(
    /permission denied/,
  );
  const banned = await newPerson('Banned', { status: 'rejected' });
  expect(await refusal(banned.client.rpc('touch_streak'))).toMatch(/not active/);
});
