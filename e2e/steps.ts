import { expect, type FileChooser, type Locator, type Page, type Request } from '@playwright/test';
import { backendUrl } from './stand';

export const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

export const dialogButton = (page: Page, name: string) =>
  page.getByRole('dialog').getByRole('button', { name, exact: true });

export const box = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true });

export const openTab = (page: Page, name: string) => page.getByRole('tab', { name }).click();

export const openLink = (page: Page, name: string) => page.getByRole('link', { name }).click();

/** Of several buttons with this name, the one on top. */
export const press = (page: Page, name: string) =>
  button(page, name).filter({ visible: true }).last().click();

export const shown = (page: Page, text: string | RegExp) =>
  page.getByText(text).filter({ visible: true });

export const see = (page: Page, text: string | RegExp) =>
  expect(shown(page, text).first()).toBeVisible();

/** Fails also where the text stands twice. */
export const seeOne = (page: Page, text: string | RegExp) =>
  expect(shown(page, text)).toBeVisible();

/** Opens a screen and waits until it is drawn and has the answers to all that it asked. */
export async function openLoaded(page: Page, path: string) {
  const waiting = new Set<Request>();
  let asked = false;
  page.on('request', (request) => {
    asked = true;
    waiting.add(request);
  });
  page.on('requestfinished', (request) => waiting.delete(request));
  page.on('requestfailed', (request) => waiting.delete(request));

  await page.goto(path);
  await expect(page.locator('#root')).toHaveText(/\S/, { timeout: 20_000 });
  // One answer may lead to the next question, so it takes a look that finds nothing new.
  await expect(async () => {
    await expect(page.getByRole('progressbar', { name: 'Loading' })).toHaveCount(0);
    const busy = asked || waiting.size > 0;
    asked = false;
    expect(busy).toBe(false);
  }).toPass({ intervals: [300] });
}

/** Presses a button that asks for a file, and gives it one. */
export async function giveFile(asker: Locator, file: Parameters<FileChooser['setFiles']>[0]) {
  const chooser = asker.page().waitForEvent('filechooser');
  await asker.click();
  await (await chooser).setFiles(file);
}

/** Answers the alert with this text. */
export async function told(page: Page, text: string | RegExp, answer = 'OK') {
  const dialog = page.getByRole('dialog').filter({ hasText: text });
  await dialog.getByRole('button', { name: answer, exact: true }).click();
  await expect(dialog).toBeHidden();
}

/** While it is full, the phone stores no quality document. */
export const fillPhone = (page: Page, full: boolean) =>
  page.evaluate((full) => {
    const { setItem } = Storage.prototype;
    if (full) {
      Storage.prototype.setItem = function (key, value) {
        if (sessionStorage.full && key.startsWith('quality2.project')) throw new Error('Full');
        setItem.call(this, key, value);
      };
      sessionStorage.full = 'yes';
    } else sessionStorage.removeItem('full');
  }, full);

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

/** The page that a tap on this button prints. It is gone again as soon as the browser's dialog is. */
export async function printedBy(page: Page, name: string): Promise<string> {
  await page.evaluate(() => {
    sessionStorage.removeItem('printed');
    document.addEventListener(
      'load',
      ({ target }) =>
        target instanceof HTMLIFrameElement && sessionStorage.setItem('printed', target.srcdoc),
      true,
    );
  });
  await button(page, name).click();
  const printed = await page.waitForFunction(() => sessionStorage.getItem('printed'));
  return (await printed.jsonValue()) ?? '';
}
