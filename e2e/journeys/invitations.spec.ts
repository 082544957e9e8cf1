/*
 * Follows invitation links from their making to the project or organization they open. One test
 * makes its link in the console; the others insert the invitation directly and open its path.
 * Refused links, lost answers, slow answers and failing requests are each set up on purpose, so
 * that the page has to tell a bad link from a bad line.
 */
import { randomUUID } from 'node:crypto';
import { expect, type Page } from '@playwright/test';
import { cutOff, holdNext, loseAnswers } from '#/e2e/network';
import { admin, newPerson, newSite, phoneOf, signInAs } from '#/e2e/people';
import { button, signUp, told } from '#/e2e/steps';
import { test } from '#/e2e/test';

/**
 * Exact, because a heading's name would otherwise match as part of a longer one.
 */
const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true });

/** An invitation to be the client of a new project. */
async function invitation(name: string, state: { status?: string; expires_at?: string } = {}) {
  const { org, project, builder } = await newSite(name);
  const row = { org_id: org, project_id: project, invited_by: builder.id, invited_role: 'client' };
  // `state` is spread last, so a test can override any default, such as the status or the expiry.
  // Each call makes a new site, so invitations never share a project.
  const { data } = await admin
    .from('invitations')
    .insert({ ...row, email: 'someone@site.test', ...state })
    .select('token')
    .single()
    .throwOnError();
  return { project, path: `/invite/${data.token}` };
}

test('an administrator onboards a builder by link', async ({ browser, page }) => {
  const company = `Rao Builders ${randomUUID().slice(0, 8)}`;
  const email = `rao.${randomUUID()}@site.test`;
  const office = await phoneOf(browser, 'admin', '/console');
  await office.getByRole('tab', { name: 'Builders' }).click();
  await button(office, 'Create organization').click();
  await expect(office.getByText('Missing details')).toBeVisible();
  await button(office, 'OK').click();
  // The spaces around the name must be gone in the message below, which quotes it without them.
  await office.getByLabel('Company / builder name').fill(` ${company} `);
  await office.getByRole('textbox', { name: 'Builder’s email' }).fill(email);
  await loseAnswers(office, '**/rpc/onboard_builder');
  await button(office, 'Create organization').click();
  await told(office, 'Could not onboard');
  await office.unroute('**/rpc/onboard_builder');
  // The first try was stored though its answer was lost. The repeat must end in a link, not in an
  // error about an existing builder.
  await button(office, 'Create organization').click();
  await button(office, 'Share link').click();
  const message = office.getByText(`added as the builder for "${company}" on Kol Vane. Open: `);
  // The message carries a link for the app. The part after its scheme is opened as a path in the
  // browser.
  const [, path = ''] = (await message.innerText()).split('tarnwick:/');
  await expect(office.getByRole('textbox', { name: 'Builder’s email' })).toHaveValue('');

  const asked: string[] = [];
  // Listening starts before the link is opened, so the check below covers the whole way through
  // sign-up: the invitation's details are not asked for until somebody is signed in.
  page.on('request', (request) => asked.push(request.url()));
  await page.goto(path);
  await expect(heading(page, 'Sign in to accept')).toBeVisible();
  await button(page, 'Go to sign in').click();
  await signUp(page, { name: 'Venkat Rao', email, pin: '135790' });
  await expect(page.getByText('Material Calculator')).toBeVisible();
  expect(asked.join()).not.toContain('invitation_info');

  // Sign-up ended on the tools page, so the link is opened a second time to accept.
  await page.goto(path);
  await expect(page.getByText('Organization:')).toBeVisible();
  await button(page, 'Accept invitation').click();
  await expect(heading(page, 'Namaste, Venkat 👋')).toBeVisible();
  await expect(page.getByText(company)).toBeVisible();
  await expect(page.getByRole('link', { name: 'Construction Tools' })).toBeVisible();
  await button(page, '+ New project').last().click();
  await expect(page).toHaveURL(/project\/new\?org=/);
});

test('a client accepts, also over a bad line, and finds the project at home', async ({
  browser,
}) => {
  const { project, path } = await invitation('Lake House');
  const client = await newPerson('Nisha Rao');
  const page = await phoneOf(browser, client, path);
  await expect(page.getByText('Lake House')).toBeVisible();

  await loseAnswers(page, '**/rpc/accept_invitation');
  await button(page, 'Accept invitation').click();
  await expect(page.getByText('Could not accept')).toBeVisible();
  await button(page, 'OK').click();
  await page.unroute('**/rpc/accept_invitation');
  // The first acceptance already counted on the server. Repeating it must lead the same person to
  // the project instead of calling the invitation used.
  await button(page, 'Accept invitation').click();
  await expect(page).toHaveURL(`/project/${project}`);

  await page.goto('/home');
  const shortcuts = page.getByRole('link', { name: /Tools|Work Board|Khata|Lectures/ });
  await expect(page.getByRole('link', { name: 'Lake House' })).toContainText('Client');
  await expect(shortcuts).toHaveCount(3);
  const membership = { project_id: project, user_id: client.id };
  // The role is changed in the database while the home page stays open; the fourth shortcut has to
  // appear without a reload.
  await admin.from('project_members').update({ project_role: 'supervisor' }).match(membership);
  await expect(shortcuts).toHaveCount(4);
});

test('a link that admits nobody says why, and a missing network is not its fault', async ({
  browser,
}) => {
  const expires_at = '2020-01-01';
  const page = await phoneOf(browser, await newPerson('Late'));
  // The first invitation is both accepted and expired, which settles the order: having been
  // accepted is the reason given.
  for (const [title, { path }] of [
    ['Already accepted', await invitation('Used', { status: 'accepted', expires_at })],
    ['Invitation expired', await invitation('Old', { expires_at })],
    ['Invitation cancelled', await invitation('Off', { status: 'cancelled' })],
    ['Invalid invitation', { path: '/invite/made-up' }],
  ] as const) {
    await page.goto(path);
    await expect(heading(page, title)).toBeVisible();
  }

  await cutOff(page, '**/rpc/invitation_info');
  await page.goto((await invitation('Far Away')).path);
  // A failed request offers another try and must not be shown as an invalid link.
  await expect(button(page, 'Try again')).toBeVisible();
  await page.unroute('**/rpc/invitation_info');
  await button(page, 'Try again').click();
  await expect(page.getByText('Far Away')).toBeVisible();
});

test('a second link never shows the first invitation', async ({ browser }) => {
  const [first, second] = [await invitation('First Villa'), await invitation('Second Villa')];
  const page = await phoneOf(browser, await newPerson('Twice'), first.path);
  await expect(page.getByText('First Villa')).toBeVisible();

  const held = await holdNext(page, '**/rpc/invitation_info');
  // `pushState` fires no event of its own, so `popstate` is sent by hand to make the router move.
  // There is no reload, so whatever the page held of the first invitation could still be there.
  await page.evaluate((path) => {
    history.pushState(null, '', path);
    dispatchEvent(new PopStateEvent('popstate'));
  }, second.path);
  const call = await held();
  // The second request is on its way but unanswered. Accepting now could only concern the first
  // invitation, so the button must be gone.
  await expect(button(page, 'Accept invitation')).toBeHidden();
  await call.continue();
  await expect(page.getByText('Second Villa')).toBeVisible();
});

test('projects that could not be loaded are not called none', async ({ context, page }) => {
  await signInAs(context, 'client');
  // The server answers with an error rather than an empty list, and the page has to keep the two
  // apart.
  await page.route('**/project_members?*', (route) => route.fulfill({ status: 500, json: {} }));
  await page.goto('/home');
  await expect(button(page, 'Try again')).toBeVisible({ timeout: 15_000 }); // after three more tries
  await page.unroute('**/project_members?*');
  await button(page, 'Try again').click();
  await expect(page.getByRole('link', { name: 'Shree Niwas Bungalow' })).toBeVisible();
});
