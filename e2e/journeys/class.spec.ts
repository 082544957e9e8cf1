/*
 * Follows a class from both sides: a teacher's browser manages batches, attendance, homework,
 * documents and lectures, and the student's own client or phone shows what arrived. newClass
 * prepares a batch with its students and a signed-in teacher. Network helpers hold, cut or lose
 * single calls, so that a test decides when an answer comes, and the screen is checked in between.
 * The order of these steps matters, because a hold or a cut has to be in place before the tap it
 * is meant for.
 */
import { randomUUID } from 'node:crypto';
import { type Browser, expect, type Page } from '@playwright/test';
import { cutOff, holdNext, loseAnswers } from '#/e2e/network';
import { admin, newBatch, newPerson, phoneOf } from '#/e2e/people';
import { standInForVideo, videoOf } from '#/e2e/standIns/video';
import { button, openTab, seeOne } from '#/e2e/steps';
import { test } from '#/e2e/test';

/**
 * Six random characters keep names and batch codes apart from those of other tests, so searches
 * and counts such as "Approved (1)" find a single person.
 */
const tag = () => randomUUID().slice(0, 6);
/**
 * The marks now set on the screen, in page order. An unmarked student adds nothing to the list, so
 * its length can be smaller than the class.
 */
const marked = (page: Page) => page.getByRole('button', { pressed: true });

/** The answer to the first tap is lost, so the teacher taps again. */
async function addTwice(page: Page, label: string, address: string) {
  await loseAnswers(page, address);
  await button(page, label).click();
  await seeOne(page, 'Internet slow ya band hai');
  // The interception has to end before the second tap, or that answer would be lost too. The
  // emptied title then shows that the repeat was taken as a success.
  await page.unroute(address);
  await button(page, label).click();
  await expect(page.getByPlaceholder('Title')).toHaveValue('');
}

async function newClass(browser: Browser, names: string[]) {
  const batch = await newBatch();
  const students = [];
  // Created one after another, which fixes the order in which they join. Checks such as P for Asha
  // before A for Ravi compare by position. An empty list of names gives an empty batch.
  for (const name of names) students.push(await newPerson(name, { batch_id: batch.id }));
  const teacher = await newPerson('Teacher', { app_role: 'admin' });
  const page = await phoneOf(browser, teacher, `/admin/batch/${batch.id}`);
  return { batch, students, page };
}

test('a student is let into a batch, marked, given homework and a lecture, and hears of it', async ({
  browser,
}) => {
  // Triples the time limit, as this one test walks through the whole portal.
  test.slow();
  const [name, code] = [`Asha ${tag()}`, `jun${tag()}`];
  const page = await phoneOf(browser, await newPerson('Teacher', { app_role: 'admin' }), '/admin');
  await standInForVideo(page.context());
  await button(page, '📚 Manage Batches →').click();
  await button(page, 'Create batch').click();
  await seeOne(page, 'Enter both name and code.');
  // Typed with spaces around it and in small letters. The saved code must be trimmed and in
  // capitals, so " jun1a2b3c " becomes "JUN1A2B3C".
  await page.getByPlaceholder('Batch name').fill(` June ${code} `);
  await page.getByPlaceholder('Short code').fill(` ${code} `);
  await button(page, 'Create batch').click();
  await seeOne(page, `Code: ${code.toUpperCase()}`);
  await page.goBack();

  // The request comes in while the portal is open.
  await page.getByPlaceholder('Search by name').fill(name);
  await seeOne(page, 'No pending requests 🎉');
  const asha = await newPerson(name, { status: 'pending' });
  await button(page, 'Approve').click();
  await button(page, `June ${code} · ${code.toUpperCase()}`).click();
  // Looked up inside the dialog, because the request in the list has an Approve button of its own.
  await page.getByRole('dialog').getByRole('button', { name: 'Approve' }).click();
  await seeOne(page, 'Approved (1)');
  await button(page, '📚 Manage Batches →').click();
  await page.getByRole('link', { name: `June ${code}` }).click();

  await seeOne(page, `${code.toUpperCase()}-001`);
  // The screen opens on today, and attendance cannot be taken for a day to come.
  await expect(button(page, 'Next day')).toBeDisabled();
  await button(page, `${name}: present`).click();
  // A second mark replaces the first: late rises to 1 and present falls back to 0, instead of both
  // being counted.
  await button(page, `${name}: late`).click();
  await seeOne(page, '● L 1');
  await seeOne(page, '● P 0');

  await openTab(page, 'Homework');
  await button(page, 'Open this day ▸').click();
  await page.getByPlaceholder('Title').fill(' Beam design ');
  await addTwice(page, 'Create assignment', '**/rpc/create_assignment');
  await page.getByRole('link', { name: 'Beam design' }).click();
  // Nothing typed and a number just above the range are both refused. An empty field must not be
  // saved as 0.
  for (const wrong of ['', '101']) {
    await page.getByPlaceholder('%').fill(wrong);
    await button(page, 'Save').click();
    await seeOne(page, 'Enter a percent between 0 and 100.');
  }
  // The leading zero is dropped: the student later reads the number 75.
  await page.getByPlaceholder('%').fill('075');
  await button(page, 'Save').click();
  await seeOne(page, '✓ saved');
  await page.goBack();

  await openTab(page, 'Documents');
  await button(page, 'Open this day ▸').click();
  await page.getByPlaceholder('Title').fill('Beam notes');
  await page.getByPlaceholder('Paste link').fill('ftp://notes.test/a');
  await button(page, 'Add document').click();
  await seeOne(page, 'Enter a valid link (https://…).');
  await page.getByPlaceholder('Paste link').fill(' HTTPS://notes.test/a ');
  // This tap has to turn notifying off: the student's phone is later checked for having no "New
  // study material".
  await page.getByRole('checkbox', { name: 'Notify students' }).click();
  await button(page, 'Add document').click();
  await expect(button(page, 'Delete Beam notes')).toBeVisible();

  await openTab(page, 'Lectures');
  await button(page, 'Open this day ▸').click();
  await page.getByPlaceholder('Title').fill('RCC beam');
  await page.getByPlaceholder('Paste YouTube link').fill('https://youtu.be/abcdefghijk?t=3');
  // Saving the lecture and telling the students are two calls. The second one fails once here, so
  // the lecture stands while the notice is missing, and the button that follows must send just the
  // notice.
  await cutOff(page, '**/rpc/post_notification', { times: 1 });
  await addTwice(page, 'Add lecture', '**/v1/lectures');
  await seeOne(page, 'Saved, but the students have not been told');
  await button(page, 'Notify students').click();
  await expect(button(page, 'Add lecture')).toBeVisible();
  await page.getByRole('link', { name: 'RCC beam' }).click();
  const video = videoOf(page);
  await video.playAt(3);
  // The clock shows whole seconds passed, so 65.6 reads 1:05. The question takes the rounded
  // value, 66, and is listed at 1:06.
  await video.playAt(65.6);
  await seeOne(page, '⏱ 1:05');
  expect(await video.now()).toMatchObject({ id: 'abcdefghijk' });
  await button(page, 'Use current time').click();
  await page.getByPlaceholder('Type the question…').fill('Cover of a beam?');
  await page.getByRole('button', { name: 'Add option' }).click();
  // Option 1 stays blank on purpose. Blank options are dropped on saving, so the correct one moves
  // from index 2 to index 1, and the stored index must follow it.
  await page.getByPlaceholder('Option 2').fill('15 mm');
  await page.getByPlaceholder('Option 3').fill('25 mm');
  await button(page, 'Add activity').click();
  await seeOne(page, 'Mark the correct answer.');
  await button(page, 'Mark Option 3 correct').click();
  await button(page, 'Add activity').click();
  await seeOne(page, '1:06 · MCQ');

  const { data: quiz } = await admin
    .from('lecture_activities')
    .select()
    .eq('lecture_id', page.url().split('/').at(-1) ?? '')
    .single()
    .throwOnError();
  expect(quiz).toMatchObject({ at_seconds: 66, options: ['15 mm', '25 mm'], correct_index: 1 });
  // Two right answers out of three make 66.7 percent, which the page rounds to 67.
  for (const is_correct of [true, true, false]) {
    const { id: user_id } = await newPerson('Viewer');
    const answer = { activity_id: quiz.id, lecture_id: quiz.lecture_id, selected: 1 };
    await admin.from('activity_responses').insert({ ...answer, user_id, is_correct });
  }
  await page.reload();
  await seeOne(page, '3 responses · 67% ✓');

  await page.goto('/admin/notify');
  await button(page, `June ${code}`).click();
  await page.getByLabel('Title').fill('Class at ten');
  // Just the first answer is lost, so the second tap goes through normally. The student must end
  // up with one notice of this title, not two.
  await loseAnswers(page, '**/rpc/post_notification', { times: 1 });
  await button(page, 'Send notification').click();
  await seeOne(page, 'Internet slow ya band hai');
  await button(page, 'Send notification').click();
  await seeOne(page, 'Notification sent ✓');

  // Reads as the student, not as the administrator, so the rows must exist and also be visible to
  // her. A remark that was never typed is expected as null.
  const read = async (table: 'attendance' | 'homework_marks' | 'class_documents') =>
    (await asha.client.from(table).select()).data;
  expect(await read('attendance')).toMatchObject([{ status: 'late' }]);
  expect(await read('homework_marks')).toMatchObject([{ percent: 75, remark: null }]);
  expect(await read('class_documents')).toMatchObject([{ file_url: 'HTTPS://notes.test/a' }]);
  const notices = await asha.client.from('notifications').select().eq('title', 'Class at ten');
  expect(notices.data).toHaveLength(1);
  const phone = await phoneOf(browser, asha, '/me/notifications');
  await seeOne(phone, 'Class at ten');
  // The title is followed by a short weekday, the day and the month, as in "Beam design · Sun, 1
  // Mar".
  await seeOne(phone, /^Beam design · \w{3}, \d+ \w+$/);
  await expect(phone.getByText('New study material')).toHaveCount(0);
  await phone.getByText('🎬 New lecture added').click();
  await expect(phone).toHaveURL(`/lecture/${quiz.lecture_id}`);
});

test('attendance on a bad network: every mark and every answer keeps to its day', async ({
  browser,
}) => {
  const { page } = await newClass(browser, ['Asha', 'Ravi']);
  // The hold is set before the tap. Awaiting slowMark afterwards gives the caught call, which
  // stays open until the test answers it.
  const slowMark = await holdNext(page, /rpc\/mark_attendance/);
  await button(page, 'Asha: present').click();
  const ashasCall = await slowMark();
  await button(page, 'Ravi: absent').click();
  await expect(button(page, 'Ravi: late')).toBeEnabled();
  // While Asha's call is open only her buttons are blocked, and both marks already show before her
  // answer has come. Ravi's buttons being free again means that his own call is finished.
  await expect(button(page, 'Asha: late')).toBeDisabled();
  await expect(marked(page)).toHaveText(['P', 'A']);

  await button(page, 'Previous day').click();
  await seeOne(page, '● — 2');
  // The refusal for today arrives while yesterday is on the screen. It must be reported, yet must
  // not touch yesterday's row, which the next tap proves. The header is there because the browser
  // hides an answer from another origin that lacks it.
  await ashasCall.fulfill({
    status: 400,
    headers: { 'access-control-allow-origin': '*' },
    json: { code: 'P0001', message: 'Not today.' },
  });
  await seeOne(page, 'Not today.');
  await button(page, 'Asha: late').click();
  await expect(button(page, 'Asha: late')).toBeEnabled();

  // Today's answer comes when yesterday is on the screen again.
  const slowDay = await holdNext(page, /v1\/attendance/);
  await button(page, 'Go to today').click();
  const todaysRead = await slowDay();
  // Today is shown from what is already known while its read is held. Asha's refused mark is gone
  // and Ravi's A remains.
  await expect(marked(page)).toHaveText(['A']);
  await button(page, 'Previous day').click();
  // The wait is set up before the call is let go, so that its response cannot be missed. The late
  // answer for today must then leave yesterday's L alone.
  await Promise.all([page.waitForResponse(todaysRead.request().url()), todaysRead.continue()]);
  await expect(marked(page)).toHaveText(['L']);

  await cutOff(page, /attendance/);
  for (const name of ['Asha', 'Ravi']) await button(page, `${name}: absent`).click();
  await seeOne(page, 'Internet slow ya band hai');
  await seeOne(page, /^Asha \(.+\), Asha, Ravi$/); // today's mark, which was refused, and both of yesterday
  // Both failed marks are taken back: Asha returns to the late that was saved earlier, and Ravi to
  // no mark.
  await expect(marked(page)).toHaveText(['L']);
  // This day has never been read and cannot be now. Showing it as unmarked would invite marks over
  // existing ones, so no mark buttons may appear.
  await button(page, 'Previous day').click();
  await expect(button(page, 'Try again')).toBeVisible();
  await expect(button(page, 'Asha: late')).toHaveCount(0);
});

test('marks that could not be read are not shown empty, and only what was sent is "saved"', async ({
  browser,
}) => {
  const { batch, students, page } = await newClass(browser, ['Asha']);
  const assignment_id = randomUUID();
  const homework = { id: assignment_id, batch_id: batch.id, title: 'Slabs', date: '2026-03-01' };
  await admin.from('assignments').insert(homework).throwOnError();
  const marks = students.map(({ id }) => ({
    assignment_id,
    user_id: id,
    percent: 60,
    remark: 'Units',
  }));
  await admin.from('homework_marks').insert(marks).throwOnError();

  // Cut before the page opens, so that its first read of the marks is the one that fails.
  await cutOff(page, /homework_marks/);
  await page.goto(`/admin/assignment/${assignment_id}`);
  await expect(button(page, 'Try again')).toBeVisible();
  await page.unrouteAll();
  await button(page, 'Try again').click();
  await expect(page.getByPlaceholder('Remark')).toHaveValue('Units');
  await seeOne(page, '✓ saved');

  const slowSave = await holdNext(page, /rpc\/mark_homework/);
  await page.getByPlaceholder('%').fill('100');
  await button(page, 'Save').click();
  // The remark is typed while the save of 100 is still on its way. When that answer comes, the
  // remark is unsent, so the form must not call itself saved.
  await page.getByPlaceholder('Remark').fill('Good');
  await (await slowSave()).continue();
  // Waiting for the button first makes the next check meaningful, as "saved" is missing during the
  // save in any case.
  await expect(button(page, 'Save')).toBeEnabled();
  await expect(page.getByText('✓ saved')).toHaveCount(0);
  await button(page, 'Save').click();
  await seeOne(page, '✓ saved');

  // A remark leaves the percent that a colleague has corrected meanwhile.
  await admin
    .from('homework_marks')
    .update({ percent: 90 })
    .match({ assignment_id })
    .throwOnError();
  await page.getByPlaceholder('Remark').fill('Better');
  await button(page, 'Save').click();
  await seeOne(page, '✓ saved');
  // The form still held 100 when the remark was saved. Finding 90 shows that the save left the
  // percent alone and that the form took over the stored value.
  await expect(page.getByPlaceholder('%')).toHaveValue('90');
});

test('a student is moved to another batch, and taken out of it', async ({ browser }) => {
  const { batch, page: other } = await newClass(browser, []);
  const { page } = await newClass(browser, ['Asha']);
  await openTab(page, 'Students');
  // A second tab of the same teacher, loaded before the move. It goes on listing Asha in the batch
  // she has left.
  const late = await page.context().newPage();
  await late.goto(page.url());
  await openTab(late, 'Students');
  await seeOne(late, 'Asha');
  await button(page, 'Move').click();
  await page.getByRole('button', { name: batch.name }).click();
  await seeOne(page, 'No students in this batch yet.');
  // Removal from the outdated tab must apply to the old batch only. If it simply cleared her
  // batch, she would be missing from the new one, which is checked next.
  await button(late, 'Remove').click();
  await late.getByRole('dialog').getByRole('button', { name: 'Remove' }).click();
  await seeOne(late, 'No students in this batch yet.');

  await other.reload();
  await openTab(other, 'Students');
  await button(other, 'Remove').click();
  await seeOne(other, 'Remove Asha from this batch?');
  await other.getByRole('dialog').getByRole('button', { name: 'Remove' }).click();
  await seeOne(other, 'No students in this batch yet.');
});

test('the portal is for administrators, and none of them can be locked out', async ({
  browser,
}) => {
  await expect(await phoneOf(browser, 'student', '/admin')).toHaveURL('/');
  const name = `Meera ${tag()}`;
  await newPerson(name);
  const page = await phoneOf(browser, 'super', '/admin');
  // Opens one list and searches it again for the same person, since she moves to another list with
  // each step.
  const find = async (list: string) => {
    await openTab(page, list);
    await page.getByPlaceholder('Search').fill(name);
  };
  await find('Approved');
  await button(page, 'Revoke access').click();
  await seeOne(page, 'Revoked (1)');
  await find('Revoked');
  await button(page, 'Grant access').click();
  // Granting access again opens the choice that a new request gets, and this confirms it.
  await button(page, 'Approve').click();
  await find('Admin');
  await button(page, 'Make admin').click();
  await seeOne(page, 'Admin (1)');
  await find('Approved');
  // She is an administrator by now and still stands among the approved, but her access can no
  // longer be revoked there.
  await expect(button(page, 'Revoke access')).toBeDisabled();
});
