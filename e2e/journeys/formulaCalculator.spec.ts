/*
 * Makes custom formula calculators in the browser and uses them, first on a working network and
 * then with answers lost or requests cut off. What is typed in the form is kept as a draft until
 * it is saved, so it survives leaving the page. The second test checks that this draft neither
 * makes a calculator twice nor gets mixed up with another one.
 */
import { expect } from '@playwright/test';
import { cutOff, loseAnswers } from '#/e2e/network';
import { signInAs } from '#/e2e/people';
import { told } from '#/e2e/steps';
import { test } from '#/e2e/test';

test('a formula calculator is made, left half-way, finished and used', async ({
  page,
  context,
}) => {
  await signInAs(context, 'supervisor');
  await page.goto('/concrete');
  const add = page.getByRole('button', { name: 'Add custom item to this section' });
  await add.click();

  await page.getByLabel('Calculator name').fill('Septic tank');
  await page.getByLabel('Remove field 2').click();
  await page.getByRole('button', { name: 'Add field' }).click();
  await page.getByLabel('Variable 2').fill('Wd');
  await page.getByLabel('Label 2').fill('Depth');
  // The second field is now `Wd`, but the formula still uses `W`, and the message names the
  // variable that is missing.
  await expect(page.getByText('✗ W is not a variable.')).toBeVisible();
  await page.goBack();

  await add.click();
  await expect(page.getByText('Unsaved draft restored.')).toBeVisible();
  await page.getByLabel('Formula', { exact: true }).fill('L * Wd * 1.5');
  await page.getByLabel('Result unit (optional)').fill('m³');
  // The comma must be read as a thousands separator. With 4 and 3 the formula gives 4 × 3 × 1.5 =
  // 18, and 18 × 1,000 = 18,000.
  await page.getByLabel('Rate per result unit').fill('1,000');
  await page.getByRole('button', { name: 'Save calculator' }).click();

  const item = page.getByRole('button', { name: 'Septic tank' });
  await item.click();
  await page.getByLabel('Length (m)').fill('4');
  await page.getByLabel('Depth', { exact: true }).fill('3');
  await expect(page.getByText('18 m³').first()).toBeVisible();
  await expect(page.getByText('₹ 18,000').first()).toBeVisible();

  // A change shows at once where the calculator is in use.
  await page.getByRole('button', { name: 'Edit' }).click();
  await expect(page.getByLabel('Calculator name')).toHaveValue('Septic tank');
  // The draft was used up by the save, so editing starts from the saved calculator.
  await expect(page.getByText('Unsaved draft restored.')).toBeHidden();
  await page.getByLabel('Formula', { exact: true }).fill('L * Wd');
  await page.getByRole('button', { name: 'Save calculator' }).click();
  // Without the factor the same inputs give 4 × 3 = 12; they are not typed again.
  await expect(page.getByText('12 m³').first()).toBeVisible();

  await page.getByRole('button', { name: 'Delete' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click();
  await expect(add).toBeVisible();
  await expect(item).toBeHidden();
});

test('a calculator that was saved without an answer is not made again, nor overwritten', async ({
  page,
  context,
}) => {
  await signInAs(context, 'engineer');
  // The time in the names keeps them apart from calculators left by earlier runs.
  const [room, tank] = [`Room ${Date.now()}`, `Tank ${Date.now()}`];
  const name = page.getByLabel('Calculator name');
  const save = page.getByRole('button', { name: 'Save calculator' });
  await loseAnswers(page, '**/custom_calculators*');
  await page.goto('/custom/edit');
  await name.fill(room);
  await save.click();
  await expect(page.getByText('Could not save')).toBeVisible();
  // A full page load, so the form can only be filled from the stored draft. Saving it again is the
  // second try at the same calculator.
  await page.goto('/custom/edit');
  await expect(name).toHaveValue(room);
  await save.click();
  await expect(page.getByText('Could not save')).toBeVisible();
  await page.unroute('**/custom_calculators*');

  await page.goto('/material');
  // Both tries reached the server, yet there must be one calculator.
  await expect(page.getByRole('button', { name: room })).toHaveCount(1);
  await page.getByRole('button', { name: room }).click();
  await page.getByRole('button', { name: 'Edit' }).click();
  await page.getByLabel('Formula', { exact: true }).fill('L * W * 3');
  await save.click();
  await expect(save).toBeHidden();
  await page.goBack();
  await page.getByRole('button', { name: 'Create calculator' }).click();
  // The form must be empty and no longer tied to `room`, or saving `tank` would overwrite it. The
  // counts below show both side by side.
  await expect(name).toHaveValue('');
  await name.fill(tank);
  await save.click();
  await expect(page.getByRole('button', { name: tank })).toBeVisible();
  await expect(page.getByRole('button', { name: room })).toHaveCount(1);

  // Of two tries only the first arrives: the second is still in the form.
  await page.getByRole('button', { name: 'Create calculator' }).click();
  // With `loseAnswers` the calculator is stored though the page says otherwise; with `cutOff`
  // nothing is sent. Both names are typed into the same open form, so the second must become a
  // calculator of its own.
  for (const [breakDown, typed] of [
    [loseAnswers, `${tank} 2`],
    [cutOff, `${tank} 3`],
  ] as const) {
    await breakDown(page, '**/custom_calculators*');
    await name.fill(typed);
    await save.click();
    await told(page, 'Could not save');
    await page.unroute('**/custom_calculators*');
  }
  await page.goBack();
  await expect(page.getByRole('button', { name: `${tank} 2` })).toBeVisible();
  await page.getByRole('button', { name: 'Create calculator' }).click();
  // The one that never arrived is offered again, not the one already in the list.
  await expect(name).toHaveValue(`${tank} 3`);
});
