import { expect, type Page } from '@playwright/test';
import { backendUrl } from './stand';

export const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

/** Types a new PIN, and the code that is mailed for it. */
export async function choosePin(page: Page, email: string, pin: string): Promise<void> {
  await page.getByLabel('6-digit PIN').fill(pin);
  await page.getByLabel('Confirm PIN').fill(pin);
  await button(page, 'Send code').click();
  await expect(page.getByText(`A 6-digit code was sent to ${email}.`)).toBeVisible();
  const mails = await fetch(`${backendUrl}/mailbox.json?to=${email}`);
  const [{ code }] = await mails.json();
  await page.getByLabel('6-digit code').fill(code);
}

/** From the log-in screen. */
export async function signUp(
  page: Page,
  { name, email, pin }: Record<'name' | 'email' | 'pin', string>,
): Promise<void> {
  await page.getByRole('button', { name: 'Sign up' }).click();
  await page.getByLabel('Full name').fill(name);
  await page.getByLabel('Email').fill(` ${email} `);
  await page.getByLabel('Mobile number').fill('98220 11111');
  await button(page, 'Continue').click();
  await choosePin(page, email, pin);
  await button(page, 'Verify & finish').click();
}
