import { expect, type Page } from '@playwright/test';
import { admin, newPerson, newSite, phoneOf, signInAs } from '#/e2e/people';
import { addSubProject } from '#/e2e/siteSteps';
import { standInForGoogle } from '#/e2e/standIns/drive';
import { button, fillPhone, giveFile, see, told } from '#/e2e/steps';
import { test } from '#/e2e/test';

async function name(page: Page, opener: string, text: string) {
  await button(page, opener).click();
  await page.getByRole('dialog').getByRole('textbox').fill(text);
  await button(page, 'Save').click();
}

/**
 * The word goes into the button's label, the file name and the content, so the stored bytes tell
 * later which of the two files arrived.
 */
async function upload(page: Page, what: 'drawing' | 'revision') {
  await giveFile(button(page, `＋ Upload ${what} (PDF)`), {
    name: `${what}.pdf`,
    mimeType: 'application/pdf',
    buffer: Buffer.from(`%PDF ${what}`),
  });
}

/**
 * Gives a string so that it can be searched with toContain. A project whose row is gone reads as
 * '[]'.
 */
const cloudCopy = async (id: string) =>
  JSON.stringify((await admin.from('quality_projects').select('snapshot').eq('id', id)).data);

test('an engineer begins a project’s quality and keeps a drawing’s revisions', async ({
  browser,
  context,
  page,
}) => {
  const site = await newSite('Lake House');
  const quality = `/project/${site.project}/quality`;
  // The builder's phone is open before the engineer begins, so the new sub-project has to reach a
  // screen that is already showing.
  const builder = await phoneOf(browser, site.builder, quality);
  await see(builder, 'Abhi koi sub-project nahi.');

  const google = await standInForGoogle(context);
  await signInAs(context, site.engineer);
  await page.goto(quality);
  await addSubProject(page, 'Water tank');
  await see(page, '0 floors · 0/0 activities complete');
  await see(builder, 'Water tank');

  await page.goto('/projects');
  await page.getByRole('link', { name: /Lake House/ }).click();
  await name(page, '＋ New folder', 'Structural');
  await name(page, '＋ New drawing title', 'Center line');
  await page.getByRole('button', { name: /Center line/ }).click();
  await upload(page, 'drawing');
  // The first upload must be through before the trouble begins, otherwise it would fail as well.
  await see(page, '☁ open ›');

  google.trouble = { at: /upload/, answer: 503 };
  await upload(page, 'revision');
  await told(page, 'Drive par upload nahi hua.');
  google.trouble = null;
  // No file is chosen again: the phone has kept the revision and sends it from there.
  await page.getByText('⚠ retry').click();
  await expect(button(page, '🤖 Ask AI')).toHaveCount(2);
  await see(page, '2 revs • Revised 1');
  // The first entry is the project's folder, and both PDFs must lie in it. The list has exactly
  // three entries, so the refused upload left nothing behind.
  const parents = [google.files[0]?.id];
  expect(google.files).toMatchObject([
    { name: 'Project - Lake House' },
    { name: 'Center line - Original.pdf', parents, public: true },
    { name: 'Center line - Revised 1.pdf', parents, bytes: Buffer.from('%PDF revision') },
  ]);
  await page.goBack();
  await see(page, '📐 2 drawings');

  await test.step('the engineer deletes only their own copy, the builder everybody’s', async () => {
    // Waits until the cloud has the last revision, so that the engineer's deletion meets nothing
    // unsent.
    await expect.poll(() => cloudCopy(site.project)).toContain('Revised 1');
    await button(page, '🗑 Delete').click();
    await told(page, 'sirf is phone se hatega', 'Yes, delete');
    await see(page, 'Abhi koi project nahi.');
    // The sync pushes 0 changes: the engineer's deletion isn't passed on, and the cloud copy keeps
    // its sub-project.
    await button(page, '☁ Synced — tap to sync').click();
    await told(page, /Pushed 0, pulled \d\./);
    expect(await cloudCopy(site.project)).toContain('Water tank');

    await builder.goto('/projects');
    await see(builder, '☁ Synced');
    await button(builder, '🗑 Delete').click();
    await told(builder, '"Lake House" delete ho jayega', 'Yes, delete');
    // The builder's deletion waits as a pending change, and the row goes once it is synced.
    await button(builder, '☁ 1 pending — Sync now').click();
    await expect.poll(() => cloudCopy(site.project)).toBe('[]');
  });
});

test('a profile survives a full phone, and is not deleted unasked without its backup', async ({
  context,
  page,
}) => {
  const google = await standInForGoogle(context);
  await context.grantPermissions(['geolocation']);
  // Seven decimals go in and five are shown: 18.5204303 becomes 18.52043.
  await context.setGeolocation({ latitude: 18.5204303, longitude: 73.8567437 });
  await signInAs(context, await newPerson('Meera'));
  await page.goto('/projects');
  await button(page, '＋ New project').click();
  await button(page, 'Create').click();
  await told(page, 'Project ka naam daalein.');
  await page.getByPlaceholder('Project name *').fill('Farm House');
  await button(page, 'Project type').click();
  await button(page, 'Residential').click();
  await page.getByPlaceholder('Site location / address').fill('Mulshi');
  await button(page, '📍 Use current location').click();
  await see(page, '📌 18.52043, 73.85674 — Maps link ready');
  await button(page, 'Create').click();
  await see(page, 'PROJECT DRAWINGS');

  await button(page, '✏️ Edit profile').click();
  // Indian grouping: 12,50,000 has to be read as 1250000, which the backup confirms at the end.
  await page.getByPlaceholder('Amount').fill('12,50,000');
  await fillPhone(page, true);
  await button(page, 'Save profile').click();
  await see(page, 'Save nahi hua');
  await fillPhone(page, false);
  // Saves what was typed before the failure, so the form must have kept it.
  await button(page, 'Save profile').click();
  await told(page, 'Project profile save ho gaya.');
  await expect(button(page, 'Save profile')).toBeHidden();
  await page.goBack();
  await see(page, 'Residential • Mulshi');
  await see(page, '12,50,000');

  google.trouble = { at: /upload/, answer: 503 };
  await button(page, '🗑 Delete').click();
  await told(page, 'Delete project?', 'Yes, delete');
  // 'No' to deleting without a backup keeps the project, which is why it can be deleted again
  // below.
  await told(page, 'Bina backup ke delete karein?', 'No');
  google.trouble = null;
  await button(page, '🗑 Delete').click();
  await told(page, 'Delete project?', 'Yes, delete');
  await see(page, 'Abhi koi project nahi.');
  const [backup] = google.files;
  // Unlike the drawings, the backup must not be public.
  expect(backup).toMatchObject({
    name: expect.stringMatching(/^Project-backup-farm-house-\d+\.json$/),
    public: false,
  });
  const { id, cost } = JSON.parse(String(backup?.bytes));
  expect(cost).toEqual({ amount: 1250000, currency: 'INR' });

  // The id comes from the backup, since the project is no longer listed. Its old address must not
  // bring it back.
  await page.goto(`/projects/${id}`);
  await see(page, 'Project not found.');
});
