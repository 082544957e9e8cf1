/*
 * Opens the material calculator with outside requests cut off and nobody signed in, works out four
 * footings and checks that inputs and results survive a shrinking and a turning window.
 */
import { expect } from '@playwright/test';
import { appUrl } from '#/e2e/stand';
import { test } from '#/e2e/test';

test('without a network or an account, four footings tell their bags of cement', async ({
  page,
}) => {
  await page.route(
    (url) => url.origin !== appUrl,
    (request) => request.abort(),
  );
  await page.goto('/');
  await page.getByRole('button', { name: 'Material Calculator' }).click();
  await page.getByText('Concrete & Cement').click();

  await page.getByRole('button', { name: 'Footing' }).click();
  await page.getByLabel('Length', { exact: true }).fill('1.5');
  await page.getByLabel('Width', { exact: true }).fill('1.5');
  await page.getByLabel('Depth', { exact: true }).fill('0.45');

  // The phone's keyboard leaves half of the screen; the answer stays in it.
  await page.setViewportSize({ width: 390, height: 480 });
  await page.getByLabel('No. of footings').fill('4');
  await expect(page.getByText('32.66 bags').first()).toBeInViewport();
  // The four footings hold 1.5 × 1.5 × 0.45 × 4 = 4.05 m³, which at 5,000 each gives 20,250. The
  // comma in the typed rate must not cut it to 5.
  await page.getByLabel('Rate (per m³)').fill('5,000');
  await expect(page.getByText('₹ 20,250').first()).toBeInViewport();

  // So does everything typed when the phone is turned.
  await page.setViewportSize({ width: 844, height: 390 });
  await expect(page.getByLabel('Length', { exact: true })).toHaveValue('1.5');
  await expect(page.getByText('₹ 20,250').first()).toBeInViewport();
});
