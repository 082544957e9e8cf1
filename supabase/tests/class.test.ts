/*
 * Tests who may read and write the records of a class, and how wrong ones are refused. The setup
 * at the top writes one record of each kind for a single student and batch, and the tests share
 * these rows. They depend on their order: the counts by reader need the setup untouched, while the
 * last test moves the student to the other batch and deletes the lecture.
 */
import { expect, test } from 'vitest';
import { admin } from '#/backend/testing';
import { newBatch, newPerson, ok, refusal } from './people';

/**
 * The second batch serves twice: it holds the outsider, and it is where the last test moves Asha.
 */
const [batch, otherBatch] = [(await newBatch()).id, (await newBatch()).id];
const { client: teacher } = await newPerson('Teacher', { app_role: 'admin' });
const asha = await newPerson('Asha', { batch_id: batch });
const ravi = await newPerson('Ravi', { batch_id: batch });
const banned = await newPerson('Banned', { batch_id: batch, status: 'rejected' });
const outsider = await newPerson('Visitor', { batch_id: otherBatch });

const d = '2026-03-01';
const day = { batch, target: asha.id, d, status: 'present' };
/**
 * The spaces around the title are deliberate input: the last test reads it back as 'Beams'.
 */
const homework = { batch, title: ' Beams ', d };
const assignment = await ok(teacher.rpc('create_assignment', homework));
const mark = { assignment, target: asha.id, percent: 75 };
const video = { batch_id: batch, title: 'Beams', youtube_id: 'abcdefghijk', lecture_date: d };
const lecture = await ok(teacher.from('lectures').insert(video).select('id').single());
const notes = {
  batch_id: batch,
  title: 'Notes',
  file_url: 'HTTPS://x.test',
  file_type: 'pdf',
  doc_date: d,
};
/**
 * correct_index counts from 0, so 1 marks '25', and 2 is the first index past these two options.
 */
const quiz = {
  lecture_id: lecture.id,
  at_seconds: 5,
  type: 'mcq',
  question: 'Cover?',
  options: ['20', '25'],
  correct_index: 1,
};
await ok(teacher.rpc('mark_attendance', day));
await ok(teacher.rpc('mark_homework', { ...mark, remark: 'Units' }));
await ok(teacher.from('class_documents').insert(notes));
const activity = await ok(teacher.from('lecture_activities').insert(quiz).select().single());
const answer = { activity_id: activity.id, lecture_id: lecture.id, user_id: asha.id, selected: 1 };
// Written with the admin client, because a student's own insert is refused, as a test below
// checks.
await ok(admin.from('activity_responses').insert(answer));

// The numbers are rows seen by Asha and by Ravi of the same batch. Personal records give 1 and 0,
// shared material 1 and 1. A row of lecture_activities exists too, yet neither student can select
// it.
test.each([
  ['attendance', 1, 0],
  ['homework_marks', 1, 0],
  ['activity_responses', 1, 0],
  ['assignments', 1, 1],
  ['class_documents', 1, 1],
  ['lectures', 1, 1],
  ['lecture_activities', 0, 0],
] as const)('%s: its student reads %i, a classmate %i, others none', async (table, own, mate) => {
  const counts = [];
  // The order of the people must match the expected list. Rows that a policy hides are left out
  // without an error, so ok passes and the length tells the difference.
  for (const { client } of [asha, ravi, banned, outsider])
    counts.push((await ok(client.from(table).select())).length);
  expect(counts).toEqual([own, mate, 0, 0]);
});

test('students write nothing', async () => {
  const { client } = asha;
  for (const write of [
    client.rpc('mark_attendance', day),
    client.rpc('create_assignment', homework),
    client.rpc('mark_homework', mark),
    client.from('homework_marks').update({ percent: 100 }).eq('user_id', asha.id),
    client.from('activity_responses').insert(answer),
    client.from('class_documents').insert(notes),
    client.from('lectures').insert(video),
    client.from('lecture_activities').insert(quiz),
  ])
    expect(await refusal(write)).toMatch(/permission denied|row-level security/);
  // A delete that row level security filters is no error, it just touches nothing. The setup left
  // a row of this batch in both tables, so an empty result means that it was kept.
  for (const table of ['class_documents', 'lectures'] as const)
    expect(await ok(client.from(table).delete().eq('batch_id', batch).select())).toEqual([]);
});

test('wrong records are refused in words that a teacher can read', async () => {
  // Each helper below starts from arguments the setup has already used with success and changes
  // only the fields given, so the refusal comes from that change. Spreading 'abcdef' makes six
  // options, which are refused in the same words as a blank one.
  const [future, stranger] = [{ d: '2999-01-01' }, { target: outsider.id }];
  const attend = (change: object) => teacher.rpc('mark_attendance', { ...day, ...change });
  const set = (change: object) => teacher.rpc('create_assignment', { ...homework, ...change });
  const grade = (change: object) => teacher.rpc('mark_homework', { ...mark, ...change });
  const ask = (change: object) => teacher.from('lecture_activities').insert({ ...quiz, ...change });
  for (const [write, text] of [
    [attend(future), 'This date is in the future.'],
    [attend(stranger), 'This student is not in this batch.'],
    [attend({ status: 'away' }), 'Unknown status.'],
    [set(future), 'This date is in the future.'],
    [set({ title: ' ' }), 'Enter an assignment title.'],
    [grade(stranger), 'This student is not in this batch.'],
    [grade({ percent: 101 }), 'Enter a percent between 0 and 100.'],
    [grade({ percent: null }), 'Enter a percent between 0 and 100.'],
    [ask({ options: ['20', ' '] }), 'Add at least 2 options.'],
    [ask({ options: [...'abcdef'] }), 'Add at least 2 options.'],
    [ask({ correct_index: 2 }), 'Mark the correct answer.'],
    [ask({ correct_index: null }), 'Mark the correct answer.'],
    [ask({ type: 'truefalse' }), 'invalid input'],
    [ask({ type: 'poll' }), 'invalid input'],
    [ask({ type: 'note', correct_index: null }), 'invalid input'],
    [teacher.from('class_documents').insert({ ...notes, file_url: 'ftp://x' }), 'file_url'],
  ] as const)
    expect(await refusal(write)).toContain(text);
});

test('a later mark replaces the earlier, and records outlast a move and a deleted lecture', async () => {
  await ok(teacher.rpc('mark_attendance', { ...day, status: 'late' }));
  // Replaces 75 percent and 'Units'. The blank remark is stored as null, so the old remark does
  // not survive.
  await ok(teacher.rpc('mark_homework', { ...mark, percent: 100, remark: ' ' }));
  await ok(teacher.rpc('set_student_batch', { target: asha.id, batch: otherBatch }));
  await ok(teacher.from('lectures').delete().eq('id', lecture.id));

  const { client } = asha;
  // Asha now belongs to the other batch but still reads her attendance, her mark and the title of
  // the old assignment: access to these follows the person.
  expect(await ok(client.from('attendance').select('status'))).toEqual([{ status: 'late' }]);
  expect(
    await ok(client.from('homework_marks').select('percent, remark, assignments(title)')),
  ).toEqual([{ percent: 100, remark: null, assignments: { title: 'Beams' } }]);
  // The response outlives the lecture with its link emptied, so readers must accept a null
  // activity_id.
  expect(await ok(client.from('activity_responses').select('activity_id'))).toEqual([
    { activity_id: null },
  ]);
});
