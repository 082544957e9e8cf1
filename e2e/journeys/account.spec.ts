/*
 * Takes single accounts through sign-up, PIN change, profile edits, a ban, a lost network and the
 * handover of a phone to the next user. The tests drive the app through the page, while operate
 * and admin change or read the same backend rows without the app's knowledge. Where timing
 * matters, a route or socket handler is installed before the tap or reload that causes the
 * traffic, and released at a chosen moment. Expected texts come partly from the accounts a test
 * creates and partly from people who already exist in the backend.
 */
import { expect, type Page } from '@playwright/test';
import { Access } from '#/backend/access';
import { folder, localSecret } from '#/backend/settings';
import { cutOff, holdBack, loseAnswers } from '#/e2e/network';
import { admin, signInAs } from '#/e2e/people';
import { backendUrl } from '#/e2e/stand';
import { button, choosePin, signUp } from '#/e2e/steps';
import { test } from '#/e2e/test';

const loginScreen = (page: Page) => page.getByText('Log in to your account');
const calculators = (page: Page) => page.getByText('Material Calculator');
/**
 * The time in milliseconds makes the address differ from run to run, so a backend that still holds
 * the accounts of an earlier run does not refuse the new one.
 */
const newEmail = (name: string) => `${name}.${Date.now()}@site.test`;

async function logIn(page: Page, email: string, pin: string): Promise<void> {
  await page.getByLabel('Email').fill(email);
  await page.getByLabel('6-digit PIN').fill(pin);
  await button(page, 'Log in').click();
}

/** From the profile screen. */
async function logOut(page: Page): Promise<void> {
  await button(page, 'Log out').click();
  // The dialog's button has the same name as the one that opened it, so the second tap is looked
  // up inside the dialog.
  await page.getByRole('dialog').getByRole('button', { name: 'Log out' }).click();
  await expect(loginScreen(page)).toBeVisible();
}

/** Does what only the operator of the backend may. */
async function operate(method: string, path: string, body: object) {
  // The backend under test has to accept the key that this local secret yields.
  const { serviceKey } = await Access.create(localSecret(folder));
  const answer = await fetch(`${backendUrl}${path}`, {
    method,
    headers: { apikey: serviceKey, 'content-type': 'application/json' },
    body: JSON.stringify(body),
  });
  // A response body can be read once. The failure message therefore reads a clone, and newAccount
  // can still call json() on the answer.
  expect(answer.ok, await answer.clone().text()).toBe(true);
  return answer;
}

async function newAccount(email: string, pin: string): Promise<string> {
  // A PIN of 123456 becomes the password local-123456. The tests later type just the six digits
  // into the login form, so this prefix must match what the app sends. With email_confirm set, the
  // account can log in without a confirmation mail. The returned id also finds the profile row.
  const account = { email, password: `local-${pin}`, email_confirm: true };
  const answer = await operate('POST', '/auth/v1/admin/users', account);
  return (await answer.json()).id;
}

/** At its next start the phone has to renew the session. */
const endToken = (page: Page) =>
  page.evaluate(() => {
    // If the app stored its session under another key, JSON.parse would get undefined and throw,
    // which fails the test here instead of letting it go on with a fresh token.
    const session = JSON.parse(localStorage['auth.session.v1']);
    // An expiry of 1 is long past, while the spread keeps the rest of the session, which the
    // renewal needs. This changes storage alone, so the callers reload the page afterwards.
    localStorage['auth.session.v1'] = JSON.stringify({ ...session, expires_at: 1 });
  });

/**
 * One string holds the keys and values of both stores, so a single pattern can search them for
 * traces of a former user.
 */
const everythingStored = (page: Page) =>
  page.evaluate(() => JSON.stringify([{ ...localStorage }, { ...sessionStorage }]));

test('a foreman signs up, comes back, and leaves nothing to the next user', async ({ page }) => {
  const email = newEmail('foreman');
  await page.goto('/me');
  await signUp(page, { name: 'Deepak Yadav', email, pin: '246810' });
  await expect(calculators(page)).toBeVisible();

  await page.reload();
  await button(page, 'Profile').first().click();
  // This test types no number, so the value has to come from signUp and to have outlasted the
  // reload.
  await expect(page.getByLabel('Mobile')).toHaveValue('98220 11111');
  await page.getByLabel('City').fill('Nashik');
  await button(page, 'Save changes').click();
  await expect(page.getByText('Saved', { exact: true })).toBeVisible();

  await page.getByRole('button', { name: 'English' }).click();
  await page.getByRole('button', { name: 'Urdu' }).click();
  await expect(page.locator('html')).toHaveAttribute('dir', 'rtl');
  // The button carries the name of the current language, so it is now found as Urdu. The way back
  // to English is needed because the steps below look for English labels.
  await page.getByRole('button', { name: 'Urdu' }).click();
  await page.getByRole('button', { name: 'English' }).click();
  await expect(page.locator('html')).toHaveAttribute('dir', 'ltr');

  // Logging out offline shows that the phone clears itself without an answer from the backend. The
  // next login needs the network, hence the switch back after the check.
  await page.context().setOffline(true);
  await logOut(page);
  expect(await everythingStored(page)).not.toMatch(/Deepak|foreman/);
  await page.context().setOffline(false);

  // There is no reload between the two users, so anything of the first that was left in memory
  // would show up as well.
  await logIn(page, 'client@demo.kolvane.app', '123456');
  await expect(calculators(page)).toBeVisible();
  await button(page, 'Profile').first().click();
  await expect(page.getByLabel('Full name')).toHaveValue('Anand Mehta');
  await expect(page.getByText('Deepak Yadav')).toHaveCount(0);
  await logOut(page);

  // The wrong PIN comes first to show that a refused attempt leaves the form usable for the right
  // one.
  await logIn(page, email, '111111');
  await expect(page.getByRole('alert')).toHaveText("Wrong PIN. Try again or use 'Forgot PIN'.");
  await logIn(page, email, '246810');
  await expect(calculators(page)).toBeVisible();
});

test('a forgotten PIN is replaced, also when the connection breaks in between', async ({
  page,
}) => {
  const email = newEmail('mason');
  await newAccount(email, '111111');

  await page.goto('/');
  await button(page, 'Forgot PIN / first time? Get an email code').click();
  await page.getByLabel('Email').fill(email);
  await button(page, 'Continue').click();
  await choosePin(page, email, '222222');

  // The new PIN arrives, but not the answer; the second time it is the PIN that the account has.
  await loseAnswers(page, '**/auth/v1/user');
  await button(page, 'Verify & set PIN').click();
  await expect(page.getByRole('alert')).toContainText('Internet slow ya band hai');
  // Unless the route is lifted, the second answer would be lost like the first.
  await page.unroute('**/auth/v1/user');
  await button(page, 'Verify & set PIN').click();
  await expect(calculators(page)).toBeVisible();

  await button(page, 'Profile').first().click();
  // The email code alone could have opened the app. A fresh login with 222222 proves that the
  // account really has the new PIN.
  await logOut(page);
  await logIn(page, email, '222222');
  await expect(calculators(page)).toBeVisible();
});

test('saving a profile leaves alone what was changed on another phone', async ({ page }) => {
  const email = newEmail('ella');
  const row = `/rest/v1/profiles?id=eq.${await newAccount(email, '111111')}`;
  await page.routeWebSocket(/realtime/, () => {}); // nobody tells this phone
  await page.goto('/');
  await logIn(page, email, '111111');
  await button(page, 'Profile').first().click();
  await page.getByLabel('Full name').fill('Ella R');
  await button(page, 'Save changes').click();
  await expect(page.getByText('Saved', { exact: true })).toBeVisible();

  // The phone still holds "Ella R" and no state. If the next save sent the whole form, it would
  // bring back the old name, and if it replaced answers as a whole, Goa would be gone. Just the
  // city may change.
  await operate('PATCH', row, { full_name: 'Ella Rao', answers: { state: 'Goa' } });
  await page.getByLabel('City').fill('Panaji');
  await button(page, 'Save changes').click();
  await expect(page.getByLabel('Full name')).toHaveValue('Ella Rao');
  await page.getByRole('link', { name: /My Profile/ }).click();
  await expect(page.getByText('Goa', { exact: true })).toBeVisible();
  await expect(page.getByText('Panaji', { exact: true })).toBeVisible();
});

test('a tradesman without a project says who he is, and finds the work board', async ({ page }) => {
  const email = newEmail('tiler');
  await newAccount(email, '123456');
  const open = (name: RegExp) => page.getByRole('link', { name }).click();
  const pick = async (field: RegExp, option: string) => {
    await page.getByRole('button', { name: field }).click();
    await button(page, option).click();
    // Without this wait the next tap could still meet the closing dialog.
    await expect(page.getByRole('dialog')).toBeHidden();
  };
  await page.goto('/');
  await logIn(page, email, '123456');
  await button(page, 'Profile').first().click();

  await open(/^Choose your role/);
  await button(page, '← Back').click();
  // The link is still offered after going back, so opening the screen and leaving it has chosen
  // nothing.
  await open(/^Choose your role/);
  await page.getByText('Material Supplier').click();
  await expect(page).toHaveURL('/');
  await button(page, 'Profile').first().click();

  await open(/^My Profile/);
  const name = page.getByRole('textbox', { name: 'Full name' });
  await name.fill(' ');
  await button(page, 'Save').click();
  await expect(page.getByRole('alert')).toHaveText('Enter your name.');
  await name.fill('Salim Khan');
  await pick(/^State/, 'Bihar');
  await pick(/^District/, 'Araria');
  // Araria was picked under Bihar. Changing the state has to empty the district, which is why the
  // stored row below is expected to hold Assam with an empty district.
  await pick(/^State/, 'Assam');
  await button(page, 'Save').click();
  await expect(page.getByText('Profile saved ✓')).toBeVisible();
  const { data } = await admin.from('profiles').select().eq('email', email).single();
  expect(data).toMatchObject({ role: 'supplier', answers: { state: 'Assam', district: '' } });

  await button(page, 'Go back').click();
  await open(/^Home/);
  await open(/^Work Board/);
  await expect(page.getByRole('tab', { name: 'Kaam pao' })).toBeVisible();
});

test('a ban closes the open app at once, and its end opens it again', async ({ page }) => {
  const email = newEmail('trainee');
  const id = await newAccount(email, '123456');
  const setStatus = (status: string) =>
    operate('PATCH', `/rest/v1/profiles?id=eq.${id}`, { status });
  await page.goto('/');
  await logIn(page, email, '123456');
  await expect(calculators(page)).toBeVisible();

  // At the first start of a day the session is renewed while the channels open.
  const renewal = /grant_type=refresh_token/;
  await page.route(renewal, async (route) => {
    // The second of delay leaves the sockets time to open while the old token is still in use.
    await new Promise((later) => setTimeout(later, 1_000));
    await route.continue();
  });
  // The wait begins before the reload, since a response that came earlier would be missed.
  const renewed = page.waitForResponse(renewal);
  let closeChannel = () => {};
  await page.routeWebSocket(/realtime/, (phone) => {
    const service = phone.connectToServer();
    // What the phone sends is kept until the renewal has been answered and then passed on in
    // order. Once onMessage is set, Playwright no longer forwards these messages by itself, while
    // the service's messages still reach the phone.
    phone.onMessage((message) => void renewed.then(() => service.send(message)));
    // Each new socket replaces this function, so a call closes the channel on the latest one. The
    // frame has the form of a Phoenix message that the server sends on its own.
    closeChannel = () =>
      phone.send(JSON.stringify([null, null, `realtime:profile:${id}`, 'phx_close', {}]));
  });
  await endToken(page);
  await page.reload();
  await renewed;
  await expect(calculators(page)).toBeVisible();
  await page.waitForLoadState('networkidle');
  await setStatus('rejected');
  await expect(page.getByText('Access not approved')).toBeVisible();

  closeChannel();
  // The channel was closed just before, so the phone has to join it again or ask anew to learn of
  // the approval.
  await setStatus('approved');
  await expect(calculators(page)).toBeVisible();
});

test('an answer that comes late never reaches the next user', async ({ page, context }) => {
  await signInAs(context, 'builder');
  let answerLate = () => {};
  const late = new Promise<void>((resolve) => {
    answerLate = resolve;
  });
  const slow = /profiles|organization_members|project_members/;
  await page.route(slow, async (route) => {
    // The real answer is fetched while the builder is still logged in, and then held until
    // answerLate is called.
    const answer = await route.fetch();
    await late;
    // The logout may have ended the request by now, and fulfilling it would then throw.
    await route.fulfill({ response: answer }).catch(() => {});
  });
  await page.goto('/me');
  await logOut(page);
  // Otherwise the next user's own requests would be held as well.
  await page.unroute(slow);

  await logIn(page, 'client@demo.kolvane.app', '123456');
  await expect(calculators(page)).toBeVisible();
  answerLate();
  await button(page, 'Profile').first().click();
  await expect(page.getByLabel('Full name')).toHaveValue('Anand Mehta');
  await expect(page.getByText('Member', { exact: true })).toBeVisible();
  expect(await everythingStored(page)).not.toMatch(/Ramesh|Patil Constructions/);
});

test("nobody sees the former user's records while his own are loading", async ({ page }) => {
  const email = newEmail('thekedar');
  const worker = { owner_id: await newAccount(email, '123456'), name: 'Raju', day_rate: 600 };
  await admin.from('sub_khata_workers').insert(worker).throwOnError();
  // It moves by links and not by goto, so the app keeps running and whatever it holds in memory
  // stays there.
  const openKhata = async () => {
    await button(page, 'Profile').first().click();
    await page.getByRole('link', { name: /^Home/ }).click();
    await page.getByRole('link', { name: /^Labour Khata/ }).click();
  };
  await page.goto('/');
  await logIn(page, email, '123456');
  await openKhata();
  await expect(button(page, 'Raju: present')).toBeVisible();
  await page.goBack();
  await button(page, 'Profile').last().click();
  await logOut(page);

  await logIn(page, 'client@demo.kolvane.app', '123456');
  await holdBack(page, '**/sub_khata_workers*');
  await openKhata();
  // The loading sign is awaited first, because the absence of Raju would also be true before the
  // screen has opened. With the answer held back, a Raju on it could only be left over from the
  // former user.
  await expect(page.getByRole('progressbar', { name: 'Loading' })).toBeVisible();
  await expect(page.getByText('Raju')).toHaveCount(0);
});

test('a session of last week opens without a network, and goes on when it is back', async ({
  page,
  context,
}) => {
  await signInAs(context, 'engineer');
  const name = page.getByLabel('Full name');
  const save = button(page, 'Save changes');
  await page.goto('/me');
  await expect(name).toHaveValue('Kavita Joshi');
  await endToken(page);

  // The route and the socket handler read this flag at each use, so flipping it brings the network
  // back without new handlers.
  let online = false;
  await page.route(`${backendUrl}/**`, (route) => (online ? route.continue() : route.abort()));
  await page.routeWebSocket(/realtime/, (socket) => {
    if (online) socket.connectToServer();
    else socket.close();
  });
  await page.reload();
  await expect(name).toHaveValue('Kavita Joshi');
  await save.click();
  const refusal = page.getByRole('dialog');
  await expect(refusal).toContainText('Internet slow ya band hai', { timeout: 10_000 });
  await refusal.getByRole('button').click();

  // Many phones are back at once, and the service is too busy for this one.
  await page.route(
    /grant_type=refresh_token/,
    (route) => route.fulfill({ status: 429, json: {} }),
    {
      times: 1,
    },
  );
  // Playwright asks the newest route first, so the first renewal gets the 429. That route serves
  // once, and the next renewal falls to the older one, which now lets it through.
  online = true;
  // A good profiles answer shows that the session was renewed after all. Saving earlier could
  // still be refused.
  await page.waitForResponse((answer) => answer.url().includes('/profiles') && answer.ok());
  await save.click();
  await expect(page.getByText('Saved', { exact: true })).toBeVisible();
});

test('without a backend the calculators work, and the sign-in says why it does not', async ({
  page,
}) => {
  await cutOff(page, `${backendUrl}/**`);
  // The wait is set up before the page opens, and awaiting it proves that the app did try the
  // backend.
  const refusal = page.waitForEvent('requestfailed');
  await page.goto('/');
  await refusal;
  await expect(calculators(page)).toBeVisible();
  await button(page, 'Profile').first().click();
  await expect(page.getByText('The server does not answer')).toBeVisible();
  await button(page, 'Open the calculators').click();
  await expect(calculators(page)).toBeVisible();
});
