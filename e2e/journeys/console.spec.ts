/*
 * Checks who may enter the administrators' console and what each of them can do there. Accounts
 * are made straight through the admin client or `newPerson`, then the tests work the console on a
 * page opened by `phoneOf` and read the result there or on the other person's page. Account rows
 * are recognised by the "@" in their names, so a search must narrow the list to one row before
 * that row can be clicked.
 */
import { randomUUID } from 'node:crypto';
import { expect, type Page } from '@playwright/test';
import { cutOff, holdNext } from '#/e2e/network';
import { admin, newPerson, phoneOf } from '#/e2e/people';
import { button, told } from '#/e2e/steps';
import { test } from '#/e2e/test';

const accounts = (page: Page) => page.getByRole('button', { name: /@/ });
const search = (page: Page) => page.getByPlaceholder(/^Search \w+ by email$/);

test('the console is for administrators, and their powers for super administrators', async ({
  browser,
}) => {
  // Both refusals are redirects: a student lands on the start page, a plain administrator on the
  // console itself.
  await expect(await phoneOf(browser, 'student', '/console/admins')).toHaveURL('/');
  const page = await phoneOf(browser, 'admin', '/console/admins');
  await expect(page).toHaveURL('/console');
  await expect(page.getByRole('link', { name: 'App sounds' })).toBeVisible();
  // A count of 0 also holds on a page that is still empty, so the visible link above has to be
  // awaited first.
  await expect(page.getByText('Manage admins & powers')).toHaveCount(0);
});

test('the newest 50 accounts are listed, and the search finds the others', async ({ browser }) => {
  const tag = randomUUID().slice(0, 8);
  // The accounts are made one after another, `a_b` first. With `axb` and the 49 numbered ones
  // there are 51, so at least 50 are newer than `a_b` and it falls off the list.
  for (const name of ['a_b', 'axb', ...Array(49).keys()]) {
    await admin.auth.admin.createUser({ email: `${tag}.${name}@site.test` });
  }
  const page = await phoneOf(browser, 'admin', '/console');
  await expect(accounts(page)).toHaveCount(50);
  await expect(page.getByText(`${tag}.a_b@`)).toHaveCount(0);

  // The answer to a first search comes after that to the second.
  const held = await holdNext(page, /email=ilike/);
  await search(page).fill(tag);
  const late = await held();
  // The capitals must still match, and the underscore must count as itself: read as a wildcard it
  // would find `axb` too, and the one-item array allows exactly one row.
  await search(page).fill(`${tag}.A_B`);
  await expect(accounts(page)).toHaveText([/a_b@/]);
  // The wait is set up before the held request goes on, so the late answer has arrived when the
  // row is clicked. Had it replaced the list, all 51 tagged accounts would match and the click
  // would fail.
  await Promise.all([page.waitForResponse(/email=ilike/), late.continue()]);
  await accounts(page).click();
  await expect(page.getByRole('dialog')).toContainText('a_b@');
  await button(page, 'Close').click();

  await button(page, 'Clear search').click();
  await expect(accounts(page)).toHaveCount(50);
});

test('an account is banned and let in again; an administrator is not', async ({ browser }) => {
  const rude = await newPerson('Rude');
  // Opened before the ban, and never reloaded, so the move to `/auth/pending` has to reach a page
  // already in use.
  const phone = await phoneOf(browser, rude);
  const page = await phoneOf(browser, 'admin', '/console');
  await search(page).fill(rude.email);
  await expect(accounts(page)).toHaveCount(1);
  await accounts(page).click();
  await button(page, 'Ban user').click();
  await expect(accounts(page)).toContainText('Banned');
  await expect(phone).toHaveURL('/auth/pending');
  await accounts(page).click();
  await button(page, 'Unban').click();
  await expect(accounts(page)).toContainText('Approved');

  await search(page).fill('super@demo');
  await page.getByRole('button', { name: 'Sunita Deshpande' }).click();
  await button(page, 'Ban user').click();
  await told(page, 'Could not ban');
  // After the refusal the button must be usable again, not stuck in its busy state.
  await expect(button(page, 'Ban user')).toBeEnabled();
});

test('a new administrator approves builders only once he has the power', async ({ browser }) => {
  const [clerk, hopeful] = [await newPerson('Clerk'), await newPerson('Hopeful')];
  await hopeful.client.rpc('request_builder').throwOnError();

  const chief = await phoneOf(browser, 'super', '/console');
  await chief.getByRole('link', { name: 'Manage admins & powers' }).click();
  const email = chief.getByRole('textbox', { name: 'Email', exact: true });
  // Only the first dot is replaced. An underscore stands for any one character in an SQL pattern,
  // so a lookup by pattern would promote the clerk here.
  await email.fill(clerk.email.replace('.', '_'));
  await button(chief, 'Promote').click();
  await told(chief, 'No user with that email.');
  await email.fill(clerk.email.toUpperCase());
  await button(chief, 'Promote').click();
  // The emptied field shows that the promotion went through; the clerk's page is opened only after
  // that.
  await expect(email).toHaveValue('');

  const page = await phoneOf(browser, clerk, '/console');
  await page.getByRole('tab', { name: 'Builders' }).click();
  await search(page).fill(hopeful.email);
  await expect(page.getByText('Is email se koi builder nahi mila.')).toBeVisible();
  await button(page, 'Approve').click();
  await told(page, 'Could not approve');

  // Every enclosing `div` also contains the email and a switch. The last match in document order
  // is the innermost, which is the clerk's own row.
  const power = chief
    .locator('div', { hasText: clerk.email, has: chief.getByRole('switch') })
    .last()
    .getByRole('switch', { name: 'Onboard builders' });
  await cutOff(chief, '**/rpc/set_admin_powers', { times: 1 });
  await power.click();
  await told(chief, 'Could not update');
  await expect(power).not.toBeChecked();
  // The switch alone doesn't prove that the server has answered, so the response is awaited too
  // before the clerk tries again on the page he already has open.
  await Promise.all([chief.waitForResponse('**/rpc/set_admin_powers'), power.click()]);
  await expect(power).toBeChecked();

  await button(page, 'Approve').click();
  await told(page, 'Hopeful can now create projects');
  await expect(page.getByText('No pending builder requests.')).toBeVisible();
});
