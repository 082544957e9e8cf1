/*
 * Checks activities, XP, badges, the ranking and the lecture library against the real backend,
 * signed in as the people concerned. The batch, the lecture and its three activities are made
 * once, before the tests, and shared by them. Tests that count XP or badges make their own people,
 * so that each sum starts from zero. Badges and levels are compared with the tables that the app
 * itself uses, so the two sides can't drift apart unnoticed.
 */
import { expect, test } from 'vitest';
import { admin } from '#/backend/testing';
import { shiftYMD } from '#/i18n/days';
import { BADGES } from '#/learning/progress/badges';
import { TIERS } from '#/learning/progress/levels';
import { newBatch, newPerson, ok, refusal } from './people';

type Person = Awaited<ReturnType<typeof newPerson>>;

const batch = (await newBatch()).id;
const teacher = await newPerson('Teacher', { app_role: 'admin' });
/**
 * The outsider is an active student of another batch. The banned one is in the right batch but
 * rejected, so the two show that neither the status nor the batch is enough alone.
 */
const outsider = await newPerson('Visitor', { batch_id: (await newBatch()).id });
const banned = await newPerson('Banned', { batch_id: batch, status: 'rejected' });

const d = '2026-03-01';
const video = { title: 'Beams', youtube_id: 'abcdefghijk' };
const lecture = await ok(
  admin
    .from('lectures')
    .insert({ ...video, batch_id: batch, lecture_date: d })
    .select()
    .single(),
);
async function newActivity(
  at_seconds: number,
  type: string,
  options: string[],
  correct_index: number | null,
) {
  // `correct_index` is null for a poll and a note, which have no right answer.
  const row = { lecture_id: lecture.id, question: '?', at_seconds, type, options, correct_index };
  return (await ok(admin.from('lecture_activities').insert(row).select().single())).id;
}
/**
 * The quiz is made first but comes later in the lecture than the poll, so the expected order can't
 * be that of creation. Quiz and note share second 30.
 */
const quiz = await newActivity(30, 'mcq', ['a', 'b'], 1);
const poll = await newActivity(10, 'poll', ['a', 'b'], null);
const note = await newActivity(30, 'note', [], null);

/**
 * Returns the request itself, so that the caller can expect either success through `ok` or a
 * message through `refusal`.
 */
const answer = ({ client }: Person, p_activity: string, p_selected: number) =>
  client.rpc('submit_activity_response', { p_activity, p_selected });
const game = ({ client }: Person) => ok(client.rpc('recompute_game'));
const post = ({ client }: Person) => ok(client.rpc('create_community_post', { p_body: 'Hello' }));

async function record(
  { id: user_id }: Person,
  batch_id: string,
  statuses: string,
  marks: number[],
) {
  // Each letter is one day, counted from `d`: `PPPPL` is present on 1 to 4 March and late on the
  // 5th. A letter other than P and L means absent.
  const days = [...statuses].map((letter, day) => {
    const status = { P: 'present', L: 'late' }[letter] ?? 'absent';
    return { batch_id, user_id, status, date: shiftYMD(d, day) };
  });
  await ok(admin.from('attendance').insert(days));
  for (const percent of marks) {
    // Each mark gets an assignment of its own, so a later mark doesn't replace an earlier one.
    const assignment = await ok(
      teacher.client.rpc('create_assignment', { batch: batch_id, title: 'Work', d }),
    );
    await ok(teacher.client.rpc('mark_homework', { assignment, target: user_id, percent }));
  }
}

test('the class gets the activities in order and without their answers, others get none', async () => {
  const list = ({ client }: Person) =>
    client.rpc('get_lecture_activities', { p_lecture: lecture.id });
  const activities = await ok(list(await newPerson('Asha', { batch_id: batch })));
  expect(activities.map(({ id }) => id)).toEqual([poll, quiz, note]);
  // Index 1 is the quiz, the one activity here that has a right answer to give away.
  expect(activities[1]).not.toHaveProperty('correct_index');
  // Someone from another batch gets an empty list, while a rejected member of this batch gets an
  // error.
  expect(await ok(list(outsider))).toEqual([]);
  expect(await refusal(list(banned))).toMatch(/not active/);
});

test('only a first answer is kept and rewarded', async () => {
  const asha = await newPerson('Asha', { batch_id: batch });
  // A wrong first answer earns 15 XP all the same. The second is told to be right but earns
  // nothing, and the kept row stays wrong.
  expect(await ok(answer(asha, quiz, 0))).toEqual({ correct_index: 1, is_correct: false, xp: 15 });
  expect(await ok(answer(asha, quiz, 1))).toEqual({ correct_index: 1, is_correct: true, xp: 0 });
  expect(await ok(answer(asha, poll, 1))).toEqual({
    correct_index: null,
    is_correct: null,
    xp: 15,
  });
  expect(await ok(answer(teacher, quiz, 1))).toMatchObject({ is_correct: true, xp: 0 });
  const kept = await ok(
    admin.from('activity_responses').select('user_id, is_correct').eq('activity_id', quiz),
  );
  // The teacher's answer was judged but isn't stored, so one row remains.
  expect(kept).toEqual([{ user_id: asha.id, is_correct: false }]);
  // 15 XP for the quiz and 15 for the poll; the second try at the quiz added none.
  expect(await game(asha)).toEqual({ xp: 30, coins: 3, level: 1, newly: [] });

  // The quiz has two options, so index 2 is just past the last.
  expect(await refusal(answer(asha, quiz, 2))).toBe('Pick one of the options.');
  expect(await refusal(answer(asha, note, 0))).toBe('This needs no answer.');
  expect(await refusal(answer(outsider, quiz, 1))).toMatch(/permission denied/);
});

test('a day of writing earns 5 XP, which outlive the posts; a badge is announced once', async () => {
  const ravi = await newPerson('Ravi');
  const p_post = await post(ravi);
  await ok(ravi.client.rpc('reply_to_post', { p_post, p_body: 'And more' }));
  // A post and a reply on the same day earn 5 XP together, not each.
  expect(await game(ravi)).toMatchObject({ xp: 5, coins: 20, newly: ['first_post'] });
  await ok(ravi.client.from('posts').delete().eq('id', p_post));
  expect(await game(ravi)).toMatchObject({ xp: 5, coins: 20, newly: [] });

  expect(await ok(outsider.client.from('earned_badges').select())).toEqual([]);
  const own = { user_id: ravi.id, badge_key: 'level_5' };
  // Even a row in one's own name is refused: a client can't award itself a badge.
  expect(await refusal(ravi.client.from('earned_badges').insert(own))).toMatch(/permission denied/);
});

// The columns are attendance, homework marks, best streak, right answers, posts, XP from earlier
// and the badges expected. The first case stays just below the limits, for example with four
// perfect days where `att_90` needs a fifth. In the second a late day counts half, so 4.5 of 5
// days is exactly 90 percent, while homework averages only 89.3. In the last, 995 XP and the 5 for
// a day of posts make 1000.
test.each([
  ['short of each rule', 'PPPP', [100, 100], 2, 4, 0, 999, []],
  [
    'with one late day',
    'PPPPL',
    [90, 89, 89],
    7,
    5,
    1,
    0,
    ['att_90', 'first_post', 'quiz_perfect', 'streak_3', 'streak_7'],
  ],
  ['who has done it all', 'PPPPP', [90, 90, 90], 30, 10, 10, 995, BADGES.map(({ key }) => key)],
])('the badges of a student %s', async (_, days, marks, best, right, posts, xp, badges) => {
  const student = await newPerson('Student', { batch_id: batch });
  const user_id = student.id;
  await record(student, batch, days, marks);
  await ok(admin.from('streaks').insert({ user_id, best }));
  await ok(
    admin
      .from('activity_responses')
      .insert(Array(right).fill({ user_id, selected: 0, is_correct: true })),
  );
  await ok(admin.from('xp_events').insert({ user_id, kind: 'quiz', ref: 'earlier', xp }));
  for (let n = 0; n < posts; n++) await post(student);
  await game(student);
  const earned = await ok(student.client.from('earned_badges').select('badge_key'));
  // Compared as sets, because the order of the rows isn't asked for.
  expect(new Set(earned.map(({ badge_key }) => badge_key))).toEqual(new Set(badges));
});

test('the backend counts levels as the phone does', async () => {
  const student = await newPerson('Student');
  // The lowest tier is skipped, as no level lies below it. For the others the index equals the
  // level beneath: at index 1, one XP short of `minXp` is level 1, and `minXp` itself is level 2.
  for (const [below, { minXp }] of [...TIERS.entries()].slice(1))
    for (const [xp, level] of [
      [minXp - 1, below],
      [minXp, below + 1],
    ] as const) {
      await ok(
        admin.from('xp_events').upsert({ user_id: student.id, kind: 'quiz', ref: 'all', xp }),
      );
      expect(await game(student)).toMatchObject({ level });
    }
});

test('the ranking rounds as the phone does, and is for the batch alone', async () => {
  const batch_id = (await newBatch()).id;
  const zoya = await newPerson('Zoya', { batch_id });
  // Both end with 0 points and are made in reverse order, so that the list must sort equals by
  // name.
  for (const name of ['Deepak', 'Aditya']) await newPerson(name, { batch_id });
  await newPerson('Waiting', { batch_id, status: 'pending' });
  await newPerson('Tutor', { batch_id, app_role: 'admin' });
  // 11 days present and one late of 20 make 11.5 / 20. Times 100 that is 57.49999999999999 in
  // floating point, which rounds to 57 where exact arithmetic gives 58. The homework average of
  // 77.5 becomes 78, and with a streak of 1 the points are 136.
  await record(zoya, batch_id, `${'P'.repeat(11)}L${'A'.repeat(8)}`, [70, 85]);
  await ok(zoya.client.rpc('touch_streak'));

  // The match includes the length, so the pending student and the tutor must be absent.
  expect(await ok(zoya.client.rpc('get_leaderboard', { batch: batch_id }))).toMatchObject([
    { name: 'Zoya', attendance_pct: 57, homework_pct: 78, streak: 1, points: 136 },
    { name: 'Aditya', points: 0 },
    { name: 'Deepak', points: 0 },
  ]);
  expect(await ok(outsider.client.rpc('get_leaderboard', { batch: batch_id }))).toEqual([]);
});

test('administrators fill the library in their own name, and every active user reads it', async () => {
  // The row names the outsider as its author. The teacher sends the same row, and the backend puts
  // the teacher's id in its place.
  const row = { ...video, topic: 'Steel', created_by: outsider.id };
  expect(await refusal(outsider.client.from('topic_lectures').insert(row))).toMatch(/row-level/);
  const { id } = await ok(teacher.client.from('topic_lectures').insert(row).select().single());
  // The result is ignored on purpose: row-level rules make such a delete match nothing rather than
  // fail. The read that follows shows that the row is still there.
  await outsider.client.from('topic_lectures').delete().eq('id', id);
  expect(
    await ok(outsider.client.from('topic_lectures').select('created_by').eq('id', id)),
  ).toEqual([{ created_by: teacher.id }]);
  expect(await ok(banned.client.from('topic_lectures').select())).toEqual([]);
});
