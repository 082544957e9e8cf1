import { expect, type Page } from '@playwright/test';
import { cutOff, holdBack, loseAnswers } from '#/e2e/network';
import { admin, newPerson, newSite, phoneOf, signInAs, solveSum } from '#/e2e/people';
import { standInForGoogle } from '#/e2e/standIns/drive';
import { standInForMaps } from '#/e2e/standIns/map';
import { see, told } from '#/e2e/steps';
import { test } from '#/e2e/test';

/**
 * A dialog repeats names found on the page behind it, such as Delete, so the last visible match is
 * pressed.
 */
const press = (page: Page, name: string) =>
  page.getByRole('button', { name }).filter({ visible: true }).last().click();
/**
 * The map is a document of its own inside a frame, which locators on the page do not reach.
 */
const mapOf = (page: Page) => page.frameLocator('iframe[title="Map"]');

test('a builder makes a project and invites his people, and each has their own home', async ({
  browser,
  context,
  page,
}) => {
  test.slow();
  const { builder } = await newSite();
  const [client, supervisor] = [await newPerson('Anil'), await newPerson('Suresh')];
  const maps = await standInForMaps(context);
  await signInAs(context, builder);
  await page.goto('/myprojects');
  await press(page, '+ New project');
  await press(page, 'Create project');
  await see(page, 'Name required');
  await press(page, 'OK');
  await page.getByLabel('Project name *').fill(' Lake House ');

  await press(page, 'Pick location on map');
  await see(page, '20.59370, 78.96290');
  await expect.poll(() => [...maps.zooms]).toEqual([5]);
  // From here on the test can run the timers of the page forward, so the pause before a search
  // costs no real time.
  await page.clock.install();
  const search = mapOf(page).getByPlaceholder('Search city, area, landmark…');
  await search.fill('Ko');
  await page.clock.runFor(1000);
  // Two letters brought no search even after a second. The n and the d follow each other at once,
  // so Kon is not asked for either, and the single request below is for Kond.
  await search.pressSequentially('nd');
  // The tags are looked for as visible text: a place name from outside must be shown as it is
  // written and not become markup.
  await mapOf(page).getByText('<b>Serilingampally</b>, Telangana').click();
  expect(maps.searches).toEqual([{ format: 'jsonv2', addressdetails: '1', limit: '6', q: 'Kond' }]);
  await see(page, '17.46220, 78.35680');
  await press(page, 'Done');
  await expect(page.getByPlaceholder(/^Address/)).toHaveValue('Road 17.4622, Hyderabad');
  // This address invites the client as the project is created, so just the supervisor has to be
  // invited by hand below.
  await page.getByLabel('Client email').fill(client.session?.user.email ?? '');
  await press(page, 'Create project');

  await press(page, 'Baad me karunga');
  await page.getByRole('link', { name: 'Members & invites' }).click();
  await press(page, 'Send invite');
  await see(page, 'Contact required');
  await press(page, 'OK');
  await page.getByLabel('Email', { exact: true }).fill(supervisor.session?.user.email ?? '');
  await press(page, 'Send invite');
  await see(page, 'They already have an account and were notified.');
  await press(page, 'Done');
  await see(page, 'Site Supervisor · pending');

  // The id is taken from the address of the page, since the project was made on screen and no call
  // returned it.
  const p_project = /project\/([^/]+)/.exec(page.url())?.[1] ?? '';
  const { data: invitations } = await builder.client
    .rpc('list_project_invitations', { p_project })
    .throwOnError();
  for (const [person, role, areas, own] of [
    [client, 'client', 9, 'Payments'],
    [supervisor, 'supervisor', 11, 'Material requests'],
  ] as const) {
    const token = invitations.find((one) => one.invited_role === role)?.token;
    const phone = await phoneOf(browser, person, `/invite/${token}`);
    await press(phone, 'Accept invitation');
    // Of these two, the supervisor alone meets a prompt to put off. Pressing it as the client
    // would wait for a button that does not come.
    if (role === 'supervisor') await press(phone, 'Baad me karunga');
    await expect(phone.getByRole('heading', { name: 'Lake House' })).toBeVisible();
    await expect(phone.getByRole('link', { name: own })).toBeVisible();
    // Links without a letter or digit, such as bare icons, are left out of the count of areas.
    await expect(phone.getByRole('link').filter({ hasText: /\w/ })).toHaveCount(areas);
    await expect(phone.getByRole('button', { name: 'Delete' })).toHaveCount(0);
  }
  await press(page, 'Refresh');
  // The builder and the two who accepted make three.
  await see(page, 'Members (3)');
});

test('on a bad network there is one project, with the address of the last pin', async ({
  context,
  page,
}) => {
  const { builder, org } = await newSite();
  const maps = await standInForMaps(context);
  await context.grantPermissions(['geolocation']);
  await context.setGeolocation({ latitude: 17.385, longitude: 78.4867 });
  await signInAs(context, builder);
  // Held from before the page opens, so that the name is typed while the memberships are still
  // loading. Their arrival must not clear the field.
  const letMembershipsIn = await holdBack(page, /organization_members/);
  await page.goto('/project/new');
  await page.getByLabel('Project name *').fill('Hill Huose');
  letMembershipsIn();

  // Holds the address of the first pin, at latitude 20, so that it can be made to arrive after
  // that of the second.
  const letFirstAddressIn = await holdBack(page, /reverse.*lat=20/);
  await press(page, 'Pick location on map');
  await press(page, 'Done');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await press(page, 'Change location on map');
  await expect(mapOf(page).getByTitle('Pin')).toBeVisible();
  await press(page, 'My location');
  await see(page, '17.38500, 78.48670');
  await expect.poll(() => [...maps.zooms]).toContain(16);
  await press(page, 'Done');
  await expect(page.getByPlaceholder(/^Address/)).toHaveValue('Road 17.385, Hyderabad');
  // The wait is set up before the release, or the request could finish unseen. The late address
  // must not replace the one at 17.385, which the stored row confirms at the end.
  const late = page.waitForEvent('requestfinished', (request) => request.url().includes('lat=20'));
  letFirstAddressIn();
  await late;

  // The first try loses its answer, and the second fails once on reading the projects. The third,
  // under a corrected name, must still lead to the same project.
  await loseAnswers(page, '**/rpc/create_project');
  await press(page, 'Create project');
  await told(page, 'Could not create project');
  await page.unroute('**/rpc/create_project');
  await cutOff(page, /rest\/v1\/projects\?/, { times: 1 });
  await press(page, 'Create project');
  await see(page, 'Could not create project');
  await press(page, 'OK');
  await page.getByLabel('Project name *').fill('Hill House');
  await press(page, 'Create project');
  await see(page, 'Status: ');
  const { data } = await admin
    .from('projects')
    .select('name, geo')
    .eq('org_id', org)
    .like('name', 'Hill%');
  // The filter Hill% would also find the misspelt name, so a single row proves that no try left a
  // project behind and that the correction was saved.
  expect(data).toEqual([
    { name: 'Hill House', geo: { lat: 17.385, lng: 78.4867, address: 'Road 17.385, Hyderabad' } },
  ]);
});

test('a member waits for his role and is not turned away; the builder renames and deletes', async ({
  browser,
  context,
  page,
}) => {
  const { project, builder, supplier } = await newSite();
  await signInAs(context, supplier);
  const letMembershipsIn = await holdBack(page, /project_members/);
  // The project has arrived while the membership is still held, which is the moment when the page
  // could wrongly turn the supplier away. It has to go on loading instead.
  const loaded = page.waitForResponse(/rest\/v1\/projects\?/);
  await page.goto(`/project/${project}`);
  await loaded;

  const phone = await phoneOf(browser, builder, `/project/${project}`);
  await press(phone, 'Baad me karunga');
  await expect(page.getByLabel('Loading')).toBeVisible();
  letMembershipsIn();
  // A list given to toHaveText must match in number and order, so the supplier has these two areas
  // and no others.
  await expect(page.getByRole('link').filter({ hasText: /\w/ })).toHaveText([
    /Material requests/,
    /Project community/,
  ]);

  await press(phone, 'Rename');
  await phone.getByPlaceholder('Project name').fill('Palm Court');
  await press(phone, 'Save');
  await expect(phone.getByRole('heading', { name: 'Palm Court' })).toBeVisible();
  await press(phone, 'Delete');
  // Deleting takes a sum to solve after the button, so a single tap does not remove a project.
  await solveSum(phone, 'Delete');
  await expect(phone).not.toHaveURL(/project\//);
  await phone.goto('/myprojects');
  await see(phone, 'No projects yet.');
  // The supplier's page was open all along; after a reload it must report that the project is
  // gone.
  await page.reload();
  await see(page, 'Project not found.');
});

test('somebody asks to become a builder', async ({ browser }) => {
  const phone = await phoneOf(browser, await newPerson('Meena'), '/myprojects');
  await see(phone, 'You’re not part of any project yet.');
  await press(phone, 'Request to become a builder');
  await see(phone, 'Request sent');
  await press(phone, 'OK');
  await see(phone, 'Builder approval pending');
});

test('the Drive prompt stays after a cancelled sign-in, and goes once connected', async ({
  context,
  page,
}) => {
  const { project, engineer } = await newSite();
  await standInForGoogle(context, { connected: false });
  await context.route(/accounts\.google\.com/, (route) => route.fulfill({ body: 'Sign in' }), {
    times: 1,
  });
  await signInAs(context, engineer);
  await page.goto(`/project/${project}`);

  // The wait for the window begins before the press that opens it.
  const opened = page.waitForEvent('popup');
  await press(page, 'Drive connect karein');
  const signIn = await opened;
  await see(signIn, 'Sign in');
  // Closing the window unfinished counts as cancelling, and the prompt must stay so that it can be
  // tried again.
  await signIn.close();
  await see(page, 'Connect nahi ho paya (Cancelled.) — dobara try karein.');

  await press(page, 'Drive connect karein');
  await see(page, 'Google Drive connect ho gaya ✅');
  await expect(page.getByRole('dialog')).toHaveCount(0);
});
