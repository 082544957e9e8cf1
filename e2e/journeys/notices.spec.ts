/*
 * Checks what reaches a user without being asked for, the bell with its count, its list and its
 * sounds, and what logging out removes from the browser. listenTo replaces playback in the page
 * and collects the addresses of sounds in an array that the tests poll. Listeners, routes and the
 * sign-in are set up on the context or page before the first visit, because a page already open
 * would miss them. The tests on failed loads keep an error apart from an empty list and from a
 * missing table.
 */
import { readFileSync } from 'node:fs';
import { type BrowserContext, expect } from '@playwright/test';
import { cutOff } from '#/e2e/network';
import { admin, newPerson, newSite, signInAs } from '#/e2e/people';
import { standInForGoogle } from '#/e2e/standIns/drive';
import { giveFile } from '#/e2e/steps';
import { test } from '#/e2e/test';

/** The addresses of the sounds that this browser plays, and can decode. */
async function listenTo(context: BrowserContext): Promise<string[]> {
  // The array is returned while still empty and fills up later, so callers have to poll it.
  const heard: string[] = [];
  await context.exposeFunction('hear', (address: string) => heard.push(address));
  // Runs in each new document before the page's own scripts, so a reload keeps the replacement.
  // Nothing is played: the file is loaded, and its address is reported once the browser can decode
  // enough of it to start. A broken file is therefore not heard.
  await context.addInitScript(`HTMLMediaElement.prototype.play = async function () {
    this.oncanplay = () => hear(this.src);
    this.load();
  }`);
  return heard;
}

test('an invitation rings and counts at once, and its tap opens it', async ({ context, page }) => {
  const [site, guest] = [await newSite('Lake View'), await newPerson('Guest')];
  const heard = await listenTo(context);
  await signInAs(context, guest);
  // The wait begins before the page opens, as the socket could otherwise connect unnoticed. The
  // reply on the notif channel shows that the subscription stands; an invitation sent earlier
  // could miss it.
  const listening = page
    .waitForEvent('websocket')
    .then((socket) =>
      socket.waitForEvent('framereceived', ({ payload }) => /notif:.*phx_reply/.test(`${payload}`)),
    );
  await page.goto('/');
  await listening;
  const bell = page.getByRole('button', { name: /^Notifications/ });
  await expect(bell).toHaveText('🔔');

  const invitation = { p_project: site.project, p_role: 'engineer', p_email: guest.email };
  await site.builder.client.rpc('invite_to_project', invitation).throwOnError();
  await expect(bell).toHaveText('🔔1');
  // Comparing the whole array also proves that the chime rang once and that no other sound came
  // with it.
  await expect.poll(() => heard).toEqual([expect.stringContaining('chime1')]);

  await bell.click();
  await expect(page.getByText('just now')).toBeVisible();
  // Opening the list is enough to clear the count; the invitation itself has not been tapped yet.
  await expect(bell).toHaveText('🔔');

  // What comes while the list is open stands out, and counts again.
  await admin.from('notifications').insert({ user_id: guest.id, title: 'Slab is cast' });
  await expect(page.getByRole('img', { name: 'New' })).toHaveCount(1);
  await expect(bell).toHaveText('🔔1');
  await page.reload();
  await expect(page.getByText('Slab is cast')).toBeVisible();

  await page.getByText('Tap to open ›').click();
  await expect(page).toHaveURL(/\/invite\//);
  await expect(page.getByText('Lake View', { exact: true })).toBeVisible();
});

test('a list that could not be loaded is not an empty one', async ({ context, page }) => {
  await signInAs(context, await newPerson('Guest'));
  await cutOff(page, '**/rest/v1/notifications*');
  await page.goto('/me/notifications');
  await expect(page.getByRole('button', { name: 'Try again' })).toBeVisible({ timeout: 15_000 });
  await expect(page.getByText('No notifications yet.')).toBeHidden();
  await page.unrouteAll();
  await page.getByRole('button', { name: 'Try again' }).click();
  // The person is new and has no notifications, so the empty message is true once the request gets
  // through.
  await expect(page.getByText('No notifications yet.')).toBeVisible();
});

test('an administrator gives an event a sound of its own, and takes it back', async ({
  context,
  page,
}) => {
  // The sounds are the same for everybody: this changes only what no other journey listens to.
  await admin.from('app_sounds').delete().in('event', ['issue', 'push_channel']);
  const heard = await listenTo(context);
  await signInAs(context, await newPerson('Clerk', { app_role: 'admin' }));
  await page.goto('/console/sounds');
  // Buttons of the same name occur for several events, and the last one is taken as that of
  // issues. This depends on the order of the screen: an event listed below it would be picked
  // instead.
  const ofIssues = (name: string) => page.getByRole('button', { name }).last();

  await page.getByRole('radio', { name: /Soft/ }).click();
  await expect(page.getByRole('radio', { name: /Soft/ })).toBeChecked();

  const buffer = readFileSync('assets/sounds/chime2.wav');
  await giveFile(ofIssues('MP3 upload'), { name: 'own.wav', mimeType: 'audio/wav', buffer });
  await expect(page.getByText('Ho gaya', { exact: true })).toBeVisible();
  await page.getByRole('button', { name: 'OK' }).click();
  await expect(page.getByText('Custom mp3')).toBeVisible();
  await ofIssues('Sunein').click();
  // Other sounds may have been heard before, so the list just has to contain this one. The file
  // went up as own.wav but is served as issue.mp3 with a number after v=.
  await expect
    .poll(() => heard)
    .toContainEqual(expect.stringMatching(/sounds\/issue\.mp3\?v=\d+$/));

  await ofIssues('↩ Default').click();
  await expect(page.getByText('Default chime')).toHaveCount(4);
  await expect(ofIssues('↩ Default')).toBeDisabled();

  const warning = page.getByText('Pehle supabase/migrations chalayein —');
  await cutOff(page, '**/rest/v1/app_sounds*');
  await page.reload();
  await expect(page.getByRole('button', { name: 'Try again' })).toBeVisible();
  await expect(warning).toBeHidden();
  const json = { code: 'PGRST205', message: 'Could not find the table' };
  // Registered after cutOff, this handler is tried first and answers in its place. PGRST205 is
  // PostgREST's code for a table it cannot find, and that answer, unlike the broken connection
  // before, must bring up the warning.
  await page.route('**/rest/v1/app_sounds*', (route) => route.fulfill({ status: 404, json }));
  await page.reload();
  await expect(warning).toBeVisible();
});

test('logging out leaves no Drive for the next user of the phone', async ({ context, page }) => {
  await standInForGoogle(context);
  await signInAs(context, await newPerson('Guest'));
  await page.goto('/me');
  const kept = () =>
    page.evaluate(() => Object.keys(localStorage).filter((key) => key.includes('.drive.')));
  const logOut = page.getByRole('button', { name: 'Log out' });
  await expect(logOut).toBeVisible();
  // There have to be Drive keys before logging out, or their absence afterwards would prove
  // nothing.
  expect(await kept()).not.toEqual([]);
  await logOut.click();
  await page.getByRole('dialog').getByRole('button', { name: 'Log out' }).click();
  // Polled, since the keys may go a moment after the click.
  await expect.poll(kept).toEqual([]);
});
