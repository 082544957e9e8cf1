/*
 * Drives the /quality screens as a newly made person in each test, from creating a project and a
 * floor to answered, signed and printed checklists. beginWork stops at the open add-work form;
 * addFootings goes on from there and saves a work of 20 with 2.7 executed, from which two of the
 * three tests start. Within a test the steps form a chain: later assertions read what earlier taps
 * left behind, and reloads or fresh visits show whether it was kept.
 */
import { expect, type Page } from '@playwright/test';
import { newPerson, phoneOf } from '#/e2e/people';
import { box, button, printedBy, see, told } from '#/e2e/steps';
import { test } from '#/e2e/test';

/**
 * A string name matches as a substring, so #1 would also find #10. That is harmless while only
 * tiles 1 and 2 exist.
 */
const tile = (page: Page, n: number) => page.getByRole('link', { name: `#${n}` });

async function beginWork(page: Page) {
  await box(page, 'Project name').fill(' Villa ');
  await button(page, '＋ Create project').click();
  await box(page, 'Floor name (e.g. Ground Floor)').fill('Ground');
  await button(page, '＋ Floor').click();
  await button(page, '＋ Add work').click();
}

async function addFootings(page: Page) {
  await beginWork(page);
  await page.getByRole('button', { name: 'Plastering Work' }).click();
  // Picking the kind of work fills in the name. Waiting for that value first keeps the prefill
  // from landing on top of Footings.
  await expect(box(page, 'Work name')).toHaveValue('Plastering Work (Plaster)');
  await box(page, 'Work name').fill('Footings');
  await page.getByRole('button', { name: 'Footing — Steel' }).click();
  await box(page, 'Total qty').fill('20');
  // Only whole pieces get a tile: 2.7 counts as 2, hence "0 / 2 executed" here and no tile 3
  // later.
  await box(page, 'Executed qty').fill('2.7');
  await button(page, '✚ Add work').click();
  await see(page, 'Checked: 0 / 2 executed');
}

test('footings are checked one by one, signed, printed, and all is there after a restart', async ({
  browser,
}) => {
  const page = await phoneOf(browser, await newPerson('Asha'), '/quality');
  await addFootings(page);
  await expect(tile(page, 3)).toBeHidden();

  await tile(page, 1).click();
  // all() doesn't wait for anything, so the points must be on screen before the N/S buttons are
  // collected, or the loop could run over an empty list.
  await button(page, 'YES, point 1').waitFor();
  for (const answer of await page.getByRole('button', { name: /^N\/S, point/ }).all())
    await answer.click();
  await see(page, '100%');
  await page.goBack();
  await expect(tile(page, 1)).toHaveText('#1✓');

  await tile(page, 2).click();
  await box(page, 'Remarks on point 1').pressSequentially('Cover <40');
  await button(page, 'YES, point 1').click();
  // The second tap takes the answer back, so the tally of one YES comes from point 2 alone.
  await button(page, 'YES, point 1').click();
  await button(page, 'YES, point 2').click();
  await see(page, '✔1 / N/A0 / ✘0');
  await box(page, 'Full name').first().pressSequentially('Asha');
  await page.getByRole('button', { name: 'Sign karne ke liye' }).first().click();
  // The stroke starts at a place within the box but ends at window coordinates. The four steps
  // send intermediate moves, so that a line is drawn.
  await page.getByLabel('Signature box').hover({ position: { x: 40, y: 200 } });
  await page.mouse.down();
  await page.mouse.move(240, 320, { steps: 4 });
  await page.mouse.up();
  await button(page, 'Done').click();
  await button(page, 'Remove signer 3').click();

  // The editor is left while a point is still being typed.
  await button(page, '✎ Edit points').click();
  await button(page, 'Move point 1 down').first().click();
  await box(page, 'Point 1').first().fill('Bars free of rust');
  await page.goBack();
  await see(page, '1. Bars free of rust');
  await page.reload();
  await see(page, '1. Bars free of rust');
  // The remark was typed on point 1 before the move and has gone with its point to second place.
  await expect(box(page, 'Remarks on point 2')).toHaveValue('Cover <40');
  await expect(box(page, 'Full name')).toHaveCount(2);

  // The s flag lets the dots cross line breaks: the signer's name has to come before a drawn path
  // in the printed markup.
  expect(await printedBy(page, '🖨 Share PDF')).toMatch(/Signed: Asha.*<path/s);

  await page.goto('/quality');
  await button(page, 'Open Villa').click();
  // Tile 1 was answered in full, while tile 2 has a single YES and doesn't count as checked.
  await see(page, '2/20 nos · 1 checked');
  await page.getByRole('link', { name: 'Footings' }).click();
  await box(page, 'Executed qty').fill('100000');
  await box(page, 'Executed qty').blur();
  // 100,000 − 99,800 leaves 200 tiles drawn. The executed quantity isn't held down to the total of
  // 20.
  await expect(button(page, 'Show more (99800)')).toBeVisible();
  await page.goBack();
  await page.goBack();
  await button(page, 'Delete Villa').click();
  await button(page, 'Delete').click();
  await see(page, 'Abhi koi project nahi.');
});

test('a checklist written on the way is given to the work, whose report has the quantity being typed', async ({
  browser,
}) => {
  const page = await phoneOf(browser, await newPerson('Asha'), '/quality');
  await beginWork(page);
  await box(page, 'Total qty').fill('4');
  await button(page, '＋ Create a custom checklist template').click();
  await box(page, 'Checklist name').fill('Lift pit');
  await box(page, 'Before work: new item').fill('Pit is dry');
  await button(page, 'Before work: add item').click();
  await box(page, 'After work: new item').fill('Pit is clean');
  await page.getByRole('button', { name: 'Checklist save karein' }).click();
  // This item was typed but never added with its button, so saving asks about it first.
  await told(page, '“Pit is clean” list me nahi hai', 'Iske bina save karein');
  await told(page, 'Checklist ban gayi', 'Theek hai');
  await page.getByRole('button', { name: 'Lift pit' }).click();
  await button(page, '✚ Add work').click();
  await see(page, 'Checked: 0 / 0 executed');

  // As on a phone, the tap leaves the keyboard in the field.
  await page.evaluate(() => document.addEventListener('mousedown', (tap) => tap.preventDefault()));
  await box(page, 'Executed qty').fill('2');
  expect(await printedBy(page, '🖨 Work report (PDF)')).toMatch(/2\/4 nos.*#2.*Pit is dry/s);
});

test('a full phone keeps the answers on screen, says so, and saves them later', async ({
  browser,
}) => {
  const page = await phoneOf(browser, await newPerson('Asha'), '/quality');
  await addFootings(page);
  await tile(page, 1).click();
  // The handle keeps a function living in the page, with the real setItem in its closure. A reload
  // would destroy it, so room has to be made before the page is loaded again.
  const makeRoom = await page.evaluateHandle(() => {
    const { setItem } = Storage.prototype;
    Storage.prototype.setItem = () => {
      throw new Error('full');
    };
    return () => {
      Storage.prototype.setItem = setItem;
    };
  });
  await button(page, 'YES, point 1').click();
  await see(page, 'Phone me jagah banaiye');
  // Checked only once the warning is up, since a hidden check passes at once when the text hasn't
  // appeared yet.
  await expect(page.getByText('Auto-saved')).toBeHidden();
  await makeRoom.evaluate((free) => free());
  await page.getByRole('button', { name: 'Phone me jagah banaiye' }).click();
  await see(page, '✓ Auto-saved on this device.');
  await page.reload();
  await see(page, '✔1 / N/A0 / ✘0');
});
