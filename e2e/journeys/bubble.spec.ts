/*
 * Drives the Toolbox bubble and the sheets it opens, from taps and drags down to the rows they
 * write. Each test signs a person in on its own context, opens a page and mostly enters through
 * choose, which opens the bubble's menu and taps one tool. What follows is checked in the sheet,
 * in the address or in the bubble's box on the screen. Positions are compared in window pixels, so
 * the tests that measure depend on the viewport size in force at that moment.
 */
import { expect, type Page } from '@playwright/test';
import { bubbleTakesTaps } from '#/e2e/bubble';
import { admin, newPerson, newSite, signInAs } from '#/e2e/people';
import { button } from '#/e2e/steps';
import { test } from '#/e2e/test';

test.beforeEach(({ context }) => bubbleTakesTaps(context));

const bubble = (page: Page) => button(page, 'Toolbox');
/**
 * The exact match matters: a loose name matches any part of a title in any case, so "Calculator"
 * would also find "Material Calculator" and "New calculator".
 */
const sheet = (page: Page, name: string) => page.getByRole('dialog', { name, exact: true });

async function choose(page: Page, tool: string) {
  await bubble(page).click();
  // The page under the menu may have a button of the same name, and a click on two matches throws.
  // The last match in document order is taken, so the menu has to come after the page's own
  // content.
  await button(page, tool).last().click();
}

test('calculators open over a half-filled form, which is still there afterwards', async ({
  page,
  context,
}) => {
  await signInAs(context, await newPerson('Ravi'));
  await page.goto('/me');
  await page.getByLabel('City').fill('Nashi');

  await choose(page, 'Material Calculator');
  await page.getByRole('button', { name: 'Brickwork' }).click();
  await page.getByRole('button', { name: 'Add custom item to this section' }).click();
  await sheet(page, 'New calculator').getByLabel('Calculator name').fill('Parapet');
  await page.getByLabel('Formula', { exact: true }).fill('L * W');
  await page.getByRole('button', { name: 'Save calculator' }).click();
  await sheet(page, 'Brickwork').getByRole('button', { name: 'Parapet' }).click();
  // This Delete only asks. The next one, in the confirmation, removes the calculator and must lead
  // back to the section it was listed in.
  await sheet(page, 'Parapet').getByRole('button', { name: 'Delete' }).click();
  await button(page, 'Delete').click();
  await expect(sheet(page, 'Brickwork')).toBeVisible();

  // The browser's stand-in for the back button.
  await expect(page.getByRole('dialog')).toHaveCount(1);
  // Escape goes up one level, from the section to the list of sections, while Close leaves the
  // whole stack of sheets. The count of one dialog before it makes sure that the deleted
  // calculator and its confirmation are gone, so the key reaches the Brickwork sheet.
  await page.keyboard.press('Escape');
  await expect(sheet(page, 'Material Calculator')).toBeVisible();
  await button(page, 'Close').click();
  await expect(page.getByLabel('City')).toHaveValue('Nashi');
  // The sheets must leave the address alone, since a real navigation would have dropped the
  // half-filled form.
  await expect(page).toHaveURL('/me');
});

test('the bubble stays where it is dropped, and inside the window', async ({ page, context }) => {
  await signInAs(context, await newPerson('Ravi'));
  await page.goto('/');
  const isAt = (x: number, y: number) =>
    expect.poll(() => bubble(page).boundingBox()).toMatchObject({ x, y });
  // The five steps send intermediate moves, as a finger would, instead of one jump from start to
  // end.
  async function drag(from: [number, number], to: [number, number]) {
    await page.mouse.move(...from);
    await page.mouse.down();
    await page.mouse.move(...to, { steps: 5 });
    await page.mouse.up();
  }

  await bubble(page).waitFor();
  // A move of 5 pixels still counts as a tap: the menu opens and the bubble stays at 320, 638. The
  // press lands 28 pixels inside its top left corner on both axes (348 - 320 and 666 - 638).
  await drag([348, 666], [343, 666]);
  await expect(button(page, 'AI Assistant')).toBeVisible();
  // Ravi belongs to no site, so the two site tools must be missing. The check comes after a tool
  // is seen, because an unopened menu would pass it as well.
  await expect(page.getByRole('button', { name: /Quality check|Quick expense/ })).toHaveCount(0);
  await isAt(320, 638);

  await page.setViewportSize({ width: 844, height: 390 });
  // The low window pushes the bubble up from 638 to 314. Back in the tall one it returns to 638,
  // so the pushed position must not overwrite the one that was chosen.
  await isAt(320, 314);
  await page.setViewportSize({ width: 390, height: 844 });
  await isAt(320, 638);

  // With the grip 28 pixels inside the corner, the drop would put the box at 100, -26. The left
  // edge is kept and the top is held at 40, inside the window. The reload then shows that the
  // place is remembered.
  await drag([348, 666], [128, 2]);
  await isAt(100, 40);
  await expect(button(page, 'AI Assistant')).toBeHidden();
  await page.reload();
  await isAt(100, 40);
});

test('the bubble covers no key of the keypad, however the phone is held', async ({
  page,
  context,
}) => {
  await signInAs(context, await newPerson('Ravi'));
  await page.goto('/calculator');
  await bubble(page).waitFor();
  const covered = () =>
    bubble(page).evaluate((self) => {
      // Runs in the browser, where self is the bubble's element. It returns the texts of the keys
      // that overlap it, so a failure names the covered keys.
      const over = self.getBoundingClientRect();
      return [...document.querySelectorAll('[role=button]')]
        .filter((key) => {
          const { left, right, top, bottom } = key.getBoundingClientRect();
          // The comparisons are strict, so boxes that only share an edge do not overlap: a key
          // ending at 300 is free of a bubble starting at 300. The bubble may match the selector
          // too and is left out by identity.
          const across = left < over.right && right > over.left;
          return key !== self && across && top < over.bottom && bottom > over.top;
        })
        .map((key) => key.textContent);
    });
  for (const [width, height] of [
    [390, 844],
    [320, 568],
    [844, 390],
  ] as const) {
    await page.setViewportSize({ width, height });
    // Polled, because the layout settles some time after the window changes its size.
    await expect.poll(covered).toEqual([]);
  }
});

test('a page, a list and a calculator can be scrolled clear of the bubble', async ({
  page,
  context,
}) => {
  await signInAs(context, 'super');
  await page.setViewportSize({ width: 320, height: 568 });
  for (const [path, last] of [
    ['/console/admins', page.getByText('Super admins have all powers.')],
    ['/admin/batches', page.getByRole('link', { name: /Site Engineering, Pune/ })],
    ['/railing', page.getByRole('button', { name: 'Add custom item to this section' })],
  ] as const) {
    await page.goto(path);
    await expect(async () => {
      // Asks for the last item at the top of the window. As nothing follows it, it rises only as
      // far as the room left at the end of the page allows, and that room is what is tested.
      await last.evaluate((self) => self.scrollIntoView({ block: 'start' }));
      const [it, over] = [await last.boundingBox(), await bubble(page).boundingBox()];
      // A box is null while its element is not on the screen, which makes the expression something
      // other than true, so toPass scrolls and measures again. It holds once the item's lower edge
      // is at or above the bubble's top, for example 400 + 40 against 440.
      expect(it && over && it.y + it.height <= over.y).toBe(true);
    }).toPass();
  }
});

test('a screen that opens meanwhile does not stay behind the sheet', async ({ page, context }) => {
  await signInAs(context, await newPerson('Ravi'));
  await page.goto('/material');
  await page.getByRole('button', { name: 'Brickwork' }).click();
  await choose(page, 'Calculator');
  await expect(sheet(page, 'Calculator')).toBeVisible();
  // The history moves while the sheet is open, and the sheet has to go with it instead of covering
  // the screen that appears.
  await page.goBack();
  await expect(sheet(page, 'Calculator')).toBeHidden();
});

test('a builder logs an expense, and a refresh comes back to the same screens', async ({
  page,
  context,
}) => {
  const { builder, project } = await newSite();
  await signInAs(context, builder);
  await page.goto('/material');
  await page.getByRole('button', { name: 'Brickwork' }).click();

  await choose(page, 'Quick expense');
  await page.getByLabel('Amount spent').fill('1,250');
  await page.getByLabel('On what? (head)').fill('Diesel');
  await button(page, 'Log expense').click();
  await expect(page.getByText('Added. Log another, or close.')).toBeVisible();
  // Read with the builder's own client, so the entry is also visible under the builder's rights.
  // The typed "1,250" must arrive as the number 1250.
  const ledger = await builder.client.rpc('list_ledger', { p_project: project });
  expect(ledger.data).toMatchObject([{ amount: 1250, head: 'Diesel', direction: 'expense' }]);
  await button(page, 'Close').click();

  await choose(page, 'Refresh app');
  // The wait for the load starts together with the tap, since a load that came before the wait
  // would be missed.
  await Promise.all([page.waitForEvent('load'), button(page, 'Refresh').click()]);
  // A browser reopens its address by itself: what lies under it shows that the stack is back.
  await expect(page.getByText('Create calculator')).toBeAttached();
  await expect(page).toHaveURL('/brick');
  // Going back works only if the refresh restored the screen underneath as well as the address.
  await button(page, 'Go back').click();
  await expect(page).toHaveURL('/material');
});

test('the quality check asks which project only when there are two', async ({ page, context }) => {
  // The supervisor belongs to the first site alone at this point, so the first choice has nothing
  // to ask and goes straight to the project.
  const [{ supervisor, project }, other] = await Promise.all([newSite(), newSite('Hill House')]);
  await signInAs(context, supervisor);
  await page.goto('/brick');
  await choose(page, 'Quality check');
  await expect(page).toHaveURL(`/project/${project}/quality`);

  await admin
    .from('project_members')
    .insert({ project_id: other.project, user_id: supervisor.id, project_role: 'engineer' })
    .throwOnError();
  await page.goto('/myprojects');
  // Seeing the second project here makes sure that the app has loaded it before the tool is
  // chosen. Otherwise it might still count one project and skip the question.
  await expect(page.getByText('Hill House')).toBeVisible();
  await choose(page, 'Quality check');
  await page.getByRole('dialog').getByRole('button', { name: 'Hill House Engineer' }).click();
  await expect(page).toHaveURL(`/project/${other.project}/quality`);
});
