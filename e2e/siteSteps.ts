// What people do on a project's screens, for the areas' journeys and the one through the whole site.

import { expect, type Page } from '@playwright/test';
import { solveSum } from './people';
import { button, giveFile, press } from './steps';

export async function convertQuotation(page: Page) {
  await press(page, '→ Project');
  await press(page, 'Convert');
}

export async function acceptProposal(page: Page) {
  await button(page, 'Accept').first().click();
  await solveSum(page, 'Accept');
}

/** From a list in the form of a stage or an activity. */
async function pick(page: Page, label: string, choice: string) {
  await page.getByRole('button', { name: new RegExp(`^${label}, `) }).click();
  await page.getByPlaceholder(/search/).fill(choice);
  await page.getByRole('dialog').getByRole('button', { name: choice }).last().click();
}

export async function addStage(page: Page, name: string, pct: string) {
  await press(page, '+ Add work stage');
  await pick(page, 'Work Stage', name);
  await page.getByLabel(/^% of /).fill(pct);
  await press(page, 'Save');
  await expect(page.getByRole('dialog')).toHaveCount(0);
}

/** Fills in the form of a new activity, and leaves it open. */
export async function beginActivity(
  page: Page,
  { name, category, pct, qty, unit }: Record<'name' | 'category' | 'pct' | 'qty' | 'unit', string>,
) {
  await press(page, '+ Work Activity');
  await pick(page, 'Work Activity', name);
  await pick(page, 'Work category', category);
  await page.getByLabel('% of stage cost').fill(pct);
  await page.getByLabel('Qty').fill(qty);
  await press(page, unit);
}

/** Gives the open activity a new formula, "Site mix": so many bags of cement for each unit of work. */
export async function giveSiteMix(page: Page, bags: string) {
  await press(page, 'Manage');
  await press(page, '+ New formula');
  await page.getByLabel('Formula name').fill('Site mix');
  await page.getByLabel('Material (e.g. Cement)').fill('Cement');
  await page.getByLabel('Qty').fill(bags);
  await page.getByPlaceholder('unit', { exact: true }).fill('bag');
  await press(page, 'Save formula');
  await expect(page.getByText('per cum · 1 material')).toBeVisible();
  await press(page, 'Back');
  await pick(page, 'Material auto-calc', 'Site mix');
}

export async function standAtSite(page: Page) {
  await page.context().grantPermissions(['geolocation']);
  await page.context().setGeolocation({ latitude: 20.5, longitude: 78.9 });
}

/** Presses a button that opens the camera or the gallery, and gives it a picture. */
export const withPhoto = (page: Page, label: string) =>
  giveFile(button(page, label), 'assets/icon.png');

/** Fills in a request for one item, and leaves it unsent. */
export async function beginRequest(page: Page, material: string, qty: string) {
  await button(page, 'New material request').click();
  await page.getByPlaceholder('Material').fill(material);
  await page.getByPlaceholder('Qty').fill(qty);
  await button(page, 'Add item').click();
}

export async function addSubProject(page: Page, name: string) {
  await button(page, 'Sub project').click();
  await page.getByPlaceholder('Sub-project ka naam').fill(name);
  await button(page, 'Save name').click();
}

/** Draws a signature, and leaves its dialog open. */
export async function beginSigning(page: Page) {
  await page.getByRole('button', { name: 'Sign karne ke liye' }).click();
  await page.getByLabel('Signature box').hover({ position: { x: 40, y: 200 } });
  await page.mouse.down();
  for (const x of [120, 180, 240, 300]) await page.mouse.move(x, 260 + (x % 120), { steps: 3 });
  await page.mouse.up();
}

export async function sign(page: Page) {
  await beginSigning(page);
  await button(page, 'Done').click();
  await expect(button(page, 'Clear signature')).toBeVisible();
}

/** The network is back, and the app comes to the front. */
export async function backOnline(page: Page) {
  await page.context().setOffline(false);
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
}
