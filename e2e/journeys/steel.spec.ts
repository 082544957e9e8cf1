/*
 * Takes saved bar bending schedules and the steel calculators through the browser, with the
 * network or the browser's storage failing at chosen moments. The first two tests save to an
 * account: one follows a single schedule from first save to deletion, the other checks that a
 * failed load is never passed off as an empty list or a blank form. The last test has neither
 * backend nor account and watches a stored setting reach a calculator. Each test is one continuous
 * session, so a step relies on the page where the step before ended.
 */
import { readFile } from 'node:fs/promises';
import { expect } from '@playwright/test';
import { cutOff, loseAnswers } from '#/e2e/network';
import { admin, newPerson, phoneOf } from '#/e2e/people';
import { backendUrl } from '#/e2e/stand';
import { box, button, openLink, printedBy, see, shown, told } from '#/e2e/steps';
import { test } from '#/e2e/test';

/**
 * The trailing star also covers the query string. `page.unroute` must be given the same pattern to
 * lift the failure again.
 */
const ROWS = '**/bbs_schedules*';
/**
 * True only of a list that was loaded and is empty. While the load fails, this text must stay
 * hidden.
 */
const NONE_YET = 'Abhi koi saved BBS nahi hai.';

test('a beam is filled in, saved, found again, changed, exported and deleted', async ({
  browser,
}) => {
  const person = await newPerson('Engineer');
  const page = await phoneOf(browser, person, '/steel');
  await openLink(page, 'Simple beam');
  await see(page, '42.14 kg');
  await box(page, 'Clear span').fill('5');
  await box(page, 'Schedule name').fill('Plinth beam B1');

  // The first answer is lost: the second try must not make a second schedule.
  await loseAnswers(page, ROWS);
  await button(page, '💾 Save').click();
  await told(page, 'Could not save');
  await page.unroute(ROWS);
  await button(page, '💾 Save').click();
  await told(page, 'BBS saved to your account.');

  await page.goBack();
  await page.getByRole('button', { name: 'Saved BBS' }).click();
  await see(page, '52.13 kg');
  await page.getByRole('button', { name: /^Plinth beam B1/ }).click();
  await expect(box(page, 'Clear span')).toHaveValue('5');
  await box(page, 'No. of beams').fill('2');

  // A detour to another page and back, with the 2 not yet saved. The input must survive it, as the
  // save that follows is checked for `n: '2'`.
  await page
    .getByLabel(/^Notifications/)
    .filter({ visible: true })
    .click();
  await expect(page).toHaveURL(/notifications/);
  await page.goBack();
  await expect(box(page, 'No. of beams')).toHaveValue('2');
  await button(page, '💾 Save').click();
  await told(page, 'BBS saved to your account.');
  const { data: rows } = await admin.from('bbs_schedules').select().eq('user_id', person.id);
  // Matching against an array also checks its length. A single row shows that neither the retry
  // after the lost answer nor the later change has made another schedule.
  expect(rows).toMatchObject([
    {
      element_type: 'beam-simple',
      snapshot: { version: 1, kind: 'element', inputs: { clearSpan: '5', n: '2' } },
    },
  ]);

  // The wait for the download is set up together with the click, so that a fast export can't
  // finish before anyone listens.
  const [file] = await Promise.all([page.waitForEvent('download'), button(page, '📊 CSV').click()]);
  expect(file.suggestedFilename()).toBe('plinth-beam-b1.csv');
  // The length is written as 5410 in the CSV, where a comma would split the column, and as 5,410
  // on the printed page.
  expect(await readFile(await file.path(), 'utf8')).toContain(
    'B-bot,Bottom straight bars,00,16,6,5410,',
  );
  expect(await printedBy(page, '📄 PDF')).toContain('5,410');

  // Replaced inside the running page, so it lasts until the next full load. After the failed
  // export the button must be enabled again rather than stay locked as busy.
  await page.evaluate(() => {
    URL.createObjectURL = () => {
      throw new Error('The phone is full');
    };
  });
  await button(page, '📊 CSV').click();
  await told(page, 'Could not share');
  await expect(button(page, '📊 CSV')).toBeEnabled();

  await page.goBack();
  await button(page, 'Delete Plinth beam B1').click();
  await told(page, 'This cannot be undone.', 'Delete');
  await see(page, NONE_YET);
});

test('a saved shape that cannot be loaded says so, and so does the list', async ({ browser }) => {
  const page = await phoneOf(browser, await newPerson('Fixer'), '/steel/shapes');
  await openLink(page, 'Shape 51');
  await box(page, 'A (mm)').fill('200');
  await box(page, 'B (mm)').fill('400');
  await button(page, '8 mm').click();
  // Half a bar can't be cut, so 9.5 counts as 10. The weight in the list agrees: 10 × 1.278 m of 8
  // mm bar at about 0.3946 kg/m gives 5.04 kg, where 9.5 bars would give 4.79 kg.
  await box(page, 'Number of bars').fill('9.5');
  await see(page, '1,278 mm');
  await button(page, '💾 Save').click();
  await told(page, 'BBS saved to your account.');

  await cutOff(page, ROWS);
  // A full load drops what the app held in memory, so the list has to ask the backend again and
  // meets the failure.
  await page.goto('/steel/saved');
  await expect(button(page, 'Try again')).toBeVisible();
  await expect(page.getByText(NONE_YET)).toBeHidden();
  await page.unroute(ROWS);
  await button(page, 'Try again').click();
  await see(page, '5.04 kg');

  // Cut off a second time for the opening of one schedule. An empty form here would look like the
  // saved shape with its numbers gone, so the fields must not appear at all.
  await cutOff(page, ROWS);
  await page.getByRole('button', { name: /^Shape 51/ }).click();
  await expect(button(page, 'Try again')).toBeVisible();
  await expect(box(page, 'A (mm)')).toBeHidden();
  await page.unroute(ROWS);
  await button(page, 'Try again').click();
  await expect(box(page, 'Number of bars')).toHaveValue('10');
  await see(page, '1,278 mm');
});

test('without backend and account, schedules follow the design settings that could be saved', async ({
  page,
}) => {
  // Set before the first page is opened, so that no request reaches the backend.
  await cutOff(page, `${backendUrl}/**`);
  // Opened at /steel, a busy machine may need more than the second that the backend gets to fail.
  await page.goto('/auth/login');
  await button(page, 'Open the calculators').click();
  await shown(page, 'Steel Calculator').first().click();
  const saveCover = async (cover: string, answer: string) => {
    await box(page, 'Beam').fill(cover);
    await button(page, 'Save settings').click();
    await told(page, answer);
  };
  // Has to be called on the design settings page and ends there again, so calls can follow each
  // other. It moves through links and history without a reload, which also keeps the replaced
  // storage function below in force.
  const expectStirrup = async (length: string) => {
    await page.goBack();
    await openLink(page, 'Beam stirrup / ring');
    await see(page, length);
    await page.goBack();
    await openLink(page, 'Design settings');
  };

  await openLink(page, 'Design settings');
  await saveCover('30', 'Design settings updated.');
  // Cover is taken off both ends of both sides, so the ring changes by eight times the difference:
  // 5 mm less cover, from 30 to the default 25, makes it 8 × 5 = 40 mm longer, 1,222 to 1,262.
  await expectStirrup('1,222');
  await button(page, 'Reset defaults').click();
  await told(page, 'defaults restore ho gaye');
  await expect(box(page, 'Beam')).toHaveValue('25');

  await page.evaluate(() => {
    Storage.prototype.setItem = () => {
      throw new Error('The phone is full');
    };
  });
  await saveCover('40', 'Could not save');
  // The refused 40 must not be used either. The ring keeps the length for 25; with 40 it would be
  // 120 mm shorter.
  await expectStirrup('1,262');
});
