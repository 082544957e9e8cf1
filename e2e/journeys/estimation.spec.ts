/*
 * Takes house estimates from the first step to saving, submitting and export, then through lost
 * connections and a second phone. An estimate lives in two places: a row in `estimation_projects`,
 * read here through the admin client, and a draft in the browser's `localStorage`. Most checks
 * concern how these two are kept apart and brought together again. Each test works as a new
 * person, so that person's list starts empty and the rows can be counted exactly.
 */
import { readFile } from 'node:fs/promises';
import { type Browser, expect, type Page } from '@playwright/test';
import { cutOff, loseAnswers } from '#/e2e/network';
import { admin, newPerson, phoneOf } from '#/e2e/people';
import { box, dialogButton, printedBy, told } from '#/e2e/steps';
import { test } from '#/e2e/test';

/**
 * The same pattern has to be given to `unroute` to restore the network. It covers reading the rows
 * as well as writing them.
 */
const ROWS = '**/estimation_projects*';

/**
 * A string matches any part of a name here, so short names such as `ft` and `Detailed` are passed
 * as anchored expressions.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });
const goTo = (page: Page, title: string) =>
  button(page, new RegExp(`^Step \\d+: ${title}`)).click();
/**
 * Lists the keys of the drafts held in this browser, to show when one is left behind or cleared.
 */
const drafts = (page: Page) =>
  page.evaluate(() => Object.keys(localStorage).filter((key) => key.startsWith('estimation.')));

/**
 * Waits for the message, so the outcome is known before the next step. Tests with a broken network
 * pass the failure they expect.
 */
async function save(page: Page, answer = 'Saved ✓') {
  await button(page, 'Save draft').click();
  await told(page, answer);
}

async function submit(page: Page, answer: string) {
  await button(page, '✅ Submit').click();
  await dialogButton(page, 'Submit').click();
  await told(page, answer);
}

/** Somebody new, on the last step of a new estimate. */
async function atNewEstimate(browser: Browser) {
  const person = await newPerson('Owner');
  const page = await phoneOf(browser, person, '/estimation');
  await button(page, 'New Estimate').click();
  await goTo(page, 'Estimate');
  return { person, page, name: box(page, 'Project name') };
}

/**
 * Reads past the page and its drafts, so it shows what really reached the database.
 */
const rowsOf = async (userId: string) =>
  (await admin.from('estimation_projects').select().eq('user_id', userId).throwOnError()).data;

test('a house is estimated, saved, submitted, compared and exported', async ({ browser }) => {
  const person = await newPerson('Owner');
  const page = await phoneOf(browser, person, '/estimation');
  await expect(page.getByText('No saved estimates yet.')).toBeVisible();
  await button(page, 'New Estimate').click();
  const next = button(page, 'Next →');

  await button(page, 'Metro').click();
  await button(page, 'Basic').click();
  await button(page, /^ft$/).click();
  // Switching the unit converts the value already there: 12.19 m / 0.3048 = 39.9934 ft.
  await expect(box(page, 'Length')).toHaveValue('39.9934');
  await box(page, 'Length').fill('40');
  await box(page, 'Width').fill('');
  await next.click();
  await told(page, 'Missing info');
  await box(page, 'Width').fill('30');
  await next.click();

  await expect(page.getByText('Counts are per floor.')).toBeVisible();
  const tubs = box(page, '…of which with bathtub');
  // There can't be more bathtubs than bathrooms, so 3 is cut to 2.
  await tubs.fill('3');
  await expect(tubs).toHaveValue('2');
  // The field is emptied before the 1 is typed. The empty moment must not take the bathtubs down
  // to 0; they end at 1.
  await box(page, 'Bathrooms').clear();
  await box(page, 'Bathrooms').fill('1');
  await expect(tubs).toHaveValue('1');
  await next.click();
  await expect(button(page, 'Fly Ash')).toHaveAttribute('aria-pressed', 'true');
  await next.click();
  await page.getByRole('checkbox', { name: 'Raft / Mat' }).click();
  await page.getByRole('checkbox', { name: 'Pile', exact: true }).click();
  // A total other than 100% is only pointed out; the steps go on.
  await expect(page.getByText('Total: 183% (aim for 100%)')).toBeVisible();
  // Three clicks, from step 4 to step 7, where the rates are.
  for (let step = 4; step < 7; step++) await next.click();
  await expect(box(page, 'Cement')).toHaveValue('472');
  await button(page, 'See Estimate').click();

  await expect(page.getByText('Status: Draft (not yet submitted)')).toBeVisible();
  await box(page, 'Project name').fill('My Villa (G+1)');
  await save(page);
  // The second save must update the row made by the first: the expected array has one element, and
  // its length is compared too.
  await save(page);
  // Lengths are stored in metres whatever unit was typed: 40 ft × 0.3048 = 12.192 and 30 ft ×
  // 0.3048 = 9.144.
  expect(await rowsOf(person.id)).toMatchObject([
    {
      snapshot: {
        version: 1,
        input: { plotLengthM: 12.192, plotBreadthM: 9.144 },
        rates: { cement: 472 },
      },
    },
  ]);

  await page.goBack();
  await page.getByRole('link', { name: /My Villa.*Bungalow · 1,560 sqft/ }).click();
  await expect(page.getByText('Step 8 / 8')).toBeVisible();
  await submit(page, 'Frozen as Revision 1.');
  await expect(page.getByText('Revision 1 submitted · no changes since')).toBeVisible();
  await button(page, '← Back').click();
  // Once submitted and unchanged, an estimate needs no draft, even after stepping back.
  expect(await drafts(page)).toEqual([]);
  await box(page, 'Cement').fill('500');
  await button(page, 'See Estimate').click();
  await expect(page.getByText('unsaved changes → next submit = Revision 2')).toBeVisible();
  await expect(page.getByText(/^\+[\d,]+ \(\+[\d.]+%\)$/)).toHaveCount(3);

  const [file] = await Promise.all([page.waitForEvent('download'), button(page, 'Excel').click()]);
  // Characters other than letters and digits become single hyphens, with none left at the end: `My
  // Villa (G+1)` gives `my-villa-g-1`.
  expect(file.suggestedFilename()).toBe('my-villa-g-1.csv');
  // The export uses the rate on the screen, 500, although it has not been saved.
  expect(await readFile(await file.path(), 'utf8')).toMatch(
    /Cement \(M20 RCC \+ mortar\),[\d.]+,bag,500,/,
  );
  expect(await printedBy(page, '📄 PDF')).toContain('Changes vs Revision 1');

  // The unsaved rate stays with its own estimate, and goes with it.
  await page.goBack();
  await button(page, 'New Estimate').click();
  // A new estimate starts from the default length, not from the 40 ft of the one just left.
  await expect(box(page, 'Length')).toHaveValue('12.19');
  await button(page, '← Back').click();
  // The one draft is that of My Villa; looking at a new estimate without changing it leaves none.
  expect(await drafts(page)).toHaveLength(1);
  await button(page, 'Delete My Villa').click();
  await dialogButton(page, 'Delete').click();
  await expect(page.getByText('No saved estimates yet.')).toBeVisible();
  expect(await drafts(page)).toEqual([]);
});

test('measured elements keep their own sizes, and outlive a crash', async ({ browser }) => {
  const page = await phoneOf(browser, await newPerson('Owner'), '/estimation/wizard');
  await button(page, /^Detailed$/).click();
  await goTo(page, 'Detailed');
  for (const beam of [1, 2, 3]) {
    await button(page, 'Add beam').click();
    await box(page, `beam ${beam}, L (m)`).fill(`${beam}.5`);
  }
  await button(page, 'Remove beam 2').click();
  // After the second of 1.5, 2.5 and 3.5 is removed, the third moves up with its own size.
  await expect(box(page, 'beam 2, L (m)')).toHaveValue('3.5');
  // The reload must not come before the draft is written. This waits until the stored text has 1.5
  // and 3.5 without 2.5 between them.
  await page.waitForFunction(() =>
    /1\.5(?!.*2\.5,).*3\.5/.test(
      Object.entries(localStorage).find(([key]) => key.startsWith('estimation.'))?.[1] ?? '',
    ),
  );
  await page.reload();
  await expect(page.getByText('Step 5 / 10')).toBeVisible();
  await expect(box(page, 'beam 2, L (m)')).toHaveValue('3.5');
});

test('a draft serves without a network, and a newer save of another phone neither loses nor takes it', async ({
  browser,
}) => {
  const { person, page, name } = await atNewEstimate(browser);
  await submit(page, 'Frozen as Revision 1.');
  await name.fill('Typed here');
  await page.goBack();
  const saved = page.getByRole('link', { name: 'Bungalow' });
  // The list shows the saved name, not the one typed in the draft.
  await expect(saved).toContainText('My Project');

  await cutOff(page, ROWS);
  await saved.click();
  await expect(name).toHaveValue('Typed here');
  // The estimate opens from what the phone holds, including its submitted revision, while requests
  // for the rows fail.
  await expect(page.getByText('Revision 1 submitted')).toBeVisible();
  await name.fill('Typed offline');
  await page.goto('/estimation');
  await expect(button(page, 'Try again')).toBeVisible();
  await page.unroute(ROWS);
  await button(page, 'Try again').click();
  await saved.click();
  await expect(name).toHaveValue('Typed offline');

  const other = await phoneOf(browser, person, page.url());
  await box(other, 'Project name').fill('Saved there');
  await save(other);
  await page.reload();
  await told(page, 'Changed on another phone', 'Keep my draft');
  await expect(name).toHaveValue('Typed offline');
  // Keeping the draft doesn't allow it to overwrite the newer save: saving is still refused, and
  // the question comes again after a reload.
  await button(page, 'Save draft').click();
  await told(page, 'What you typed is still here', 'Not now');
  await page.reload();
  await told(page, 'Changed on another phone', 'Drop my draft');
  await expect(name).toHaveValue('Saved there');

  // What is open on both phones is saved beside the other, and goes on there.
  await name.fill('Typed late');
  await box(other, 'Project name').fill('Saved again');
  await save(other);
  await button(page, 'Save draft').click();
  await told(page, 'What you typed is still here', 'Save as a copy');
  await told(page, 'Saved ✓');
  await name.fill('Typed on');
  // After the copy is made, this save must go to the copy. Otherwise the other phone's `Saved
  // again` would be missing from the two names below.
  await save(page);
  const names = (await rowsOf(person.id)).map((row) => row.name);
  expect(names.sort()).toEqual(['Saved again', 'Typed on']);
});

test('lost answers make neither a second row nor a second revision, and lose nothing', async ({
  browser,
}) => {
  const { person, page, name } = await atNewEstimate(browser);
  await loseAnswers(page, ROWS);
  await submit(page, 'Could not submit');
  await page.unroute(ROWS);
  await submit(page, 'Frozen as Revision 1.');
  // The first submit reached the server although the page reported a failure. The repeat must
  // recognise it: one row, holding one revision.
  expect(await rowsOf(person.id)).toMatchObject([{ snapshot: { revisions: [{ number: 1 }] } }]);

  await name.fill('Sent');
  await loseAnswers(page, ROWS);
  await save(page, 'Could not save');
  await page.unroute(ROWS);
  await name.fill('Typed on');
  await page.goBack();
  // The link's name shows that `Sent` was stored. The page must see that row as its own earlier
  // save, not as another phone's, and keep the later text.
  await page.getByRole('link', { name: 'Sent' }).click();
  await expect(name).toHaveValue('Typed on');
});

test('after a submit without an answer, later edits outlast a dead network and can be saved', async ({
  browser,
}) => {
  const { person, page, name } = await atNewEstimate(browser);
  await loseAnswers(page, ROWS);
  await submit(page, 'Could not submit');
  await page.unroute(ROWS);
  await name.fill('Saved after all');
  await save(page);
  // The revision from the unanswered submit stays single while the new name is saved over it.
  expect(await rowsOf(person.id)).toMatchObject([
    { name: 'Saved after all', snapshot: { revisions: [{ number: 1 }] } },
  ]);

  await name.fill('Sent');
  await loseAnswers(page, ROWS);
  await save(page, 'Could not save');
  // The route added last is asked first, so this save never leaves the phone, while `Sent` before
  // it did arrive. The single `unroute` below removes both.
  await cutOff(page, ROWS);
  await name.fill('Never sent');
  await save(page, 'Could not save');
  await page.unroute(ROWS);
  await page.goBack();
  await page.getByRole('link', { name: 'Sent' }).click();
  await expect(name).toHaveValue('Never sent');
});
