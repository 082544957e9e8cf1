/*
 * Checks that the back link of a screen opened by its address leads to the tabs, and that a
 * calculator not visited before still opens after the connection is cut.
 */
import { expect } from '@playwright/test';
import { signInAs } from '#/e2e/people';
import { test } from '#/e2e/test';

test('a link leads back to the tabs, and a screen opens for the first time without a network', async ({
  context,
  page,
}) => {
  await signInAs(context, 'builder');
  await page.goto('/conversion');
  await page.getByLabel(/back$/).click();
  await expect(page.getByRole('tab', { name: 'Calculators' })).toBeVisible();

  await context.setOffline(true);
  await page.getByRole('button', { name: 'Labour Calculator' }).click();
  await expect(page.getByText('Add worker type')).toBeVisible();
});
