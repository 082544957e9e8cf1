import { randomUUID } from 'node:crypto';
import { type Browser, expect, type Page } from '@playwright/test';
import { cutOff } from '#/e2e/network';
import { admin, newBatch, newPerson, phoneOf } from '#/e2e/people';
import { standInForVideo, videoOf } from '#/e2e/standIns/video';
import { button, openLink, seeOne, shown } from '#/e2e/steps';
import { test } from '#/e2e/test';
import { todayStr } from '#/i18n/days';

/**
 * Six random characters keep a title apart from those left by other runs, since it is looked up by
 * its text.
 */
const tag = () => randomUUID().slice(0, 6);

/** A student whose lecture asks two questions at 1:05 and has a note at 2:00. */
async function newStudent(browser: Browser) {
  const batch = await newBatch();
  const batch_id = batch.id;
  const video = { batch_id, title: 'Beams', youtube_id: 'abcdefghijk', lecture_date: '2026-03-01' };
  const { data: lecture } = await admin
    .from('lectures')
    .insert(video)
    .select()
    .single()
    .throwOnError();
  // Two questions share second 65, so both must be asked in turn at one stop. The index counts
  // from zero, so the right answers are '25 mm' and 'False'.
  for (const activity of [
    {
      at_seconds: 65,
      type: 'mcq',
      question: 'Cover?',
      options: ['15 mm', '25 mm'],
      correct_index: 1,
    },
    {
      at_seconds: 65,
      type: 'truefalse',
      question: 'Lap at mid-span?',
      options: ['True', 'False'],
      correct_index: 1,
    },
    { at_seconds: 120, type: 'note', question: 'Cure for a week.' },
  ])
    await admin
      .from('lecture_activities')
      .insert({ lecture_id: lecture.id, ...activity })
      .throwOnError();
  const asha = await newPerson('Asha', { batch_id });
  const page = await phoneOf(browser, asha, '/me');
  await standInForVideo(page.context());
  return { asha, batch_id, page, lecture: `/lecture/${lecture.id}` };
}

/**
 * The feedback has to match in full, so 'Correct! ✓' also proves that no points were announced.
 */
async function answer(page: Page, option: string, feedback: string) {
  await button(page, option).click();
  await button(page, 'Submit answer').click();
  await expect(page.getByRole('dialog').getByRole('status')).toHaveText(feedback);
  await button(page, 'Continue ▸').click();
}

test('a student watches and answers, and sees XP, badge, report, rank and streak change', async ({
  browser,
}) => {
  test.slow();
  const { asha, batch_id, page, lecture } = await newStudent(browser);
  // A second member of the batch, so that the rank has somewhere to move: from 2 of 2 to 1 of 2.
  await newPerson('Aarav', { batch_id });
  await openLink(page, 'My Progress');
  for (const text of ['0/100 XP to Helper', 'Rank #2 of 2', 'BADGES (0/11)'])
    await seeOne(page, text);

  await page.goto(lecture);
  const video = videoOf(page);
  await button(page, '1.5×').click();
  await video.playAt(65);
  await seeOne(page, 'Quiz · 1:05');
  // The question pauses the video but must keep the chosen speed.
  await expect.poll(video.now).toMatchObject({ playing: false, rate: 1.5 });
  await answer(page, '25 mm', 'Correct! ✓  +15 XP');
  await answer(page, 'True', 'Not quite ✗');
  // Going back and passing 1:05 again must not repeat the questions already answered; only the
  // note at 2:00 comes up.
  await video.playAt(10);
  await video.playAt(130); // passes the questions again
  await seeOne(page, 'Cure for a week.');
  await button(page, 'Continue ▸').click();
  await expect.poll(video.now).toMatchObject({ playing: true });
  await video.end();
  await seeOne(page, 'You scored 1/2');

  await page.reload();
  // After a reload the round starts afresh. Jumping from 5 seconds to the end skips everything, so
  // both questions and the note come before the score. Right answers in this second round earn no
  // more points.
  await video.playAt(5);
  await video.end(); // what was not asked yet comes before the score
  await answer(page, '25 mm', 'Correct! ✓');
  await answer(page, 'False', 'Correct! ✓');
  await button(page, 'Continue ▸').click();
  await seeOne(page, 'You scored 2/2');

  // One day present, one late and one absent. The 50% below fits a late day counting half: 1.5 of
  // 3.
  const days = ['present', 'late', 'absent'].map((status, day) => ({
    batch_id,
    user_id: asha.id,
    status,
    date: `2026-03-0${day + 1}`,
  }));
  await admin.from('attendance').insert(days).throwOnError();
  await asha.client.rpc('create_community_post', { p_body: 'Good lecture' }).throwOnError();
  await page.goto('/me/progress');
  await expect(page.getByTestId('confetti')).toBeAttached();
  for (const text of ['35/100 XP to Helper', 'BADGES (1/11)', '🪙 23']) await seeOne(page, text);
  await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(2);
  // The 50 matches the first round, 1 of 2, and not the repeat with 2 of 2.
  await expect(page.getByRole('progressbar', { name: 'Quiz' })).toHaveAttribute(
    'aria-valuenow',
    '50',
  );
  await openLink(page, 'Attendance');
  for (const text of ['50%', '3 days marked', 'No homework marked yet.']) await seeOne(page, text);
  await page.goBack();
  await openLink(page, 'Rank #1 of 2');
  await seeOne(page, 'Asha (You)');
  await page.goBack();

  await page.clock.install();
  await page.reload();
  await openLink(page, 'Streak');
  await seeOne(page, '0 days streak');
  // The paused time must lie ahead of the page's own clock, which cannot be turned back, so ten
  // seconds are left as room.
  await page.clock.pauseAt(Date.now() + 10_000);
  // Starts three seconds short of ten minutes. Whole minutes still read 9 while the rounded share
  // is already 100: 597 of 600 is 99.5%. The streak must wait for the full time, which the next
  // jump brings.
  await page.evaluate(`localStorage.setItem('streak:secs:${todayStr()}', '597')`);
  await page.clock.runFor(3_000);
  await seeOne(page, '9 / 10 min');
  await expect(page.getByRole('progressbar', { name: "Today's goal" })).toHaveAttribute(
    'aria-valuenow',
    '100',
  );
  await page.clock.fastForward(20_000);
  await page.clock.resume();
  await seeOne(page, "Today's streak done!");
  await seeOne(page, '1 day streak');
});

test('without a network no answer is lost and no achievement shows as zero', async ({
  browser,
}) => {
  const { page, lecture } = await newStudent(browser);
  await page.goto(lecture);
  await videoOf(page).playAt(65);
  // The student is not stuck when sending fails: the way on is open, and the chosen option is
  // still there to be submitted again.
  await cutOff(page, /submit_activity_response/);
  await button(page, '25 mm').click();
  await button(page, 'Submit answer').click();
  await seeOne(page, 'Could not submit');
  await button(page, 'OK').click();
  await expect(button(page, 'Continue ▸')).toBeVisible();
  await page.unrouteAll();
  await button(page, 'Submit answer').click();
  await seeOne(page, '+15 XP');

  await cutOff(page, /recompute_game/);
  await page.goto('/me/progress');
  await seeOne(page, 'Could not load');
  // A failed load must not pass for a beginner's level.
  await expect(shown(page, 'Trainee')).toBeHidden();
  await page.unrouteAll();
  await button(page, 'Try again').click();
  await seeOne(page, '15/100 XP');
  // This time there is a loaded result to fall back on, so the error appears and the 15 points
  // stay on screen.
  await cutOff(page, /recompute_game/);
  await button(page, 'Refresh').click();
  await seeOne(page, 'Could not load');
  await seeOne(page, '15/100 XP');
});

test('an administrator adds to the library, and anybody watches', async ({ browser }) => {
  test.slow();
  const title = `Curing ${tag()}`;
  const page = await phoneOf(
    browser,
    await newPerson('Teacher', { app_role: 'admin' }),
    '/lectures',
  );
  await button(page, '+ Add a lecture').click();
  await page.getByPlaceholder('Topic').fill(' Concrete ');
  await page.getByPlaceholder('Lecture title').fill(title);
  await page.getByPlaceholder('YouTube link').fill('no link');
  await button(page, 'Add lecture').click();
  await seeOne(page, 'Could not read a YouTube video id');
  await button(page, 'OK').click();
  await page.getByPlaceholder('YouTube link').fill('https://youtu.be/abcdefghijk');
  await button(page, 'Add lecture').click();
  await seeOne(page, title);

  // This person is given no batch and no admin role, yet finds the lecture, without the button to
  // add one.
  const visitor = await phoneOf(browser, await newPerson('Visitor'), '/lectures');
  await standInForVideo(visitor.context());
  await button(visitor, title).click();
  await expect(button(visitor, '+ Add a lecture')).toBeHidden();
  expect(await videoOf(visitor).now()).toMatchObject({ id: 'abcdefghijk', playing: false });
  // When the player fails, a way to watch elsewhere is offered.
  await videoOf(visitor).fail();
  await seeOne(visitor, 'Watch on YouTube');
});
