import { expect, type Page } from '@playwright/test';
import { newSite, phoneOf, signInAs } from '#/e2e/people';
import { standInForAi } from '#/e2e/standIns/ai';
import { standInForGoogle } from '#/e2e/standIns/drive';
import { button, giveFile, see, told } from '#/e2e/steps';
import { test } from '#/e2e/test';
import { says } from '#/tests/gemini';

/**
 * A string name matches any part of a button's name, so the title is enough even when the button
 * also shows a status or an assignee.
 */
const openThread = (page: Page, title: string) => page.getByRole('button', { name: title }).click();

test('a drawing is uploaded, and its revision asked and answered', async ({
  browser,
  context,
  page,
}) => {
  const site = await newSite();
  const path = `/project/${site.project}/drawings`;
  const google = await standInForGoogle(context);
  const gemini = await standInForAi(context);
  await signInAs(context, site.engineer);
  await page.goto(path);

  await page.getByLabel('Drawing title').fill('Section');
  // A link with another scheme is refused, while `example.org/section` below, with no scheme at
  // all, is accepted.
  await page.getByLabel('Link (Drive').fill('tel:100');
  await button(page, 'Add drawing').click();
  await see(page, 'Enter a link that begins with https://');
  await button(page, 'OK').click();
  await page.getByLabel('Link (Drive').fill('example.org/section');
  await button(page, 'Add drawing').click();
  await see(page, 'No Rev');
  await expect(page.getByLabel('Drawing title')).toHaveValue('');
  // A drawing that is only a link has no AI button. That also leaves a single one to click once
  // the PDF has been added.
  await expect(button(page, 'AI')).toBeHidden();

  await giveFile(button(page, 'Upload PDF (enables AI analysis)'), {
    name: 'PLAN.PDF',
    mimeType: 'application/pdf',
    buffer: Buffer.from('%PDF'),
  });
  await see(page, 'PDF uploaded — AI ready');
  // The title was left empty, so it is taken from the file name without its extension: `PLAN.PDF`
  // gives `PLAN`, whatever the case of the ending.
  await expect(page.getByLabel('Drawing title')).toHaveValue('PLAN');
  expect(google.files).toMatchObject([{ name: 'PLAN.PDF', public: true }]);
  await page.getByLabel('Rev', { exact: true }).fill('B');
  await button(page, 'Add drawing').click();
  await see(page, 'Rev B');

  await page.getByLabel('What needs revision?').fill('Sill height');
  await button(page, 'Raise revision').click();
  // No assignee was chosen for this one; the next picks the consultant first and shows him after
  // the arrow.
  await see(page, 'unassigned · by Engineer');
  await expect(page.getByLabel('What needs revision?')).toHaveValue('');
  await page.getByLabel('What needs revision?').fill('Beam depth');
  await button(page, 'Consultant').click();
  await button(page, 'Raise revision').click();
  await see(page, '→ Consultant · by Engineer');

  const consultant = await phoneOf(browser, site.consultant, path);
  await openThread(consultant, 'Beam depth');
  await expect(button(consultant, 'Raise revision')).toBeHidden();
  await consultant.getByLabel('Reply…').fill('Make it 380 mm');
  // The double click tries to send the reply twice. The engineer's page must later show it exactly
  // once.
  await button(consultant, 'Send').dblclick();
  await expect(consultant.getByLabel('Reply…')).toHaveValue('');
  await button(consultant, 'Delivered').click();
  await expect(consultant.getByRole('button', { name: 'Beam depth' })).toContainText('Delivered');

  await openThread(page, 'Beam depth');
  await expect(page.getByText('Make it 380 mm')).toHaveCount(1);
  await openThread(page, 'Sill height');
  // The reply belongs to "Beam depth" and must not show under the other revision.
  await expect(page.getByText('Make it 380 mm')).toBeHidden();

  await button(page, 'AI').click();
  // The space between title and revision may be encoded as `%20` or as `+`; both are right in a
  // query string.
  await expect(page).toHaveURL(/\/ai\?drawingFileId=[^&]+&drawingName=PLAN(%20|\+)B/);
  await see(page, 'Analyzing: PLAN B');
  // The answer is lined up before the question is sent.
  gemini.will(says('A ground plan.'));
  await page.getByLabel('Ask anything…').fill('Kya hai?');
  await button(page, 'Send').click();
  await see(page, 'A ground plan.');
  // The first part of the first request must be the uploaded file itself, in base64, not merely
  // its name or link.
  expect(gemini.requests[0]?.body.contents[0]?.parts[0]).toMatchObject({
    inlineData: { data: btoa('%PDF') },
  });
});

test('a work spec is asked and delivered', async ({ browser }) => {
  const site = await newSite();
  const path = `/project/${site.project}/specs`;
  // The stage is made by the builder through the API, because the supervisor's form can only offer
  // stages that exist.
  await site.builder.client
    .rpc('set_wbs_node', { p_project: site.project, p_name: 'Roof slab', p_type: 'stage' })
    .throwOnError();
  const supervisor = await phoneOf(browser, site.supervisor, path);
  await supervisor.getByLabel('What to specify?').fill('Concrete mix');
  // The order matters: stage and assignee are picked first, and the last click sends the request.
  for (const name of ['Roof slab', 'Consultant', 'Request spec'])
    await button(supervisor, name).click();
  await see(supervisor, 'Roof slab · → Consultant · by Supervisor');
  await openThread(supervisor, 'Concrete mix');
  // The same button acts by role and state: the supervisor is refused while there is no spec, and
  // the consultant gets the form to write one.
  await button(supervisor, 'Delivered').click();
  await see(supervisor, 'The consultant has not delivered a spec yet.');

  const consultant = await phoneOf(browser, site.consultant, path);
  await openThread(consultant, 'Concrete mix');
  await button(consultant, 'Delivered').click();
  await consultant.getByLabel('Spec summary').fill('M25');
  // Each line is one item. Spaces around it are trimmed and empty lines dropped, so the form comes
  // back with `Cubes` and `Slump`.
  await consultant.getByLabel('Checklist items').fill(' Cubes \n\nSlump');
  await consultant.getByLabel('Note to the team').fill('Call before the pour');
  await button(consultant, 'Deliver').click();
  await expect(button(consultant, 'Deliver')).toBeHidden();
  await button(consultant, 'Deliver / update spec').click();
  await expect(consultant.getByLabel('Checklist items')).toHaveValue('Cubes\nSlump');

  // Delivered meanwhile from another phone.
  const other = await phoneOf(browser, site.consultant, path);
  await openThread(other, 'Concrete mix');
  await button(other, 'Deliver / update spec').click();
  await other.getByLabel('Checklist items').fill('Cubes\nSlump\nCover');
  await button(other, 'Deliver').click();
  await expect(button(other, 'Deliver')).toBeHidden();
  // This form has been open since before the other phone delivered, so it still rests on the older
  // spec. Only the summary is changed in it.
  await consultant.getByLabel('Spec summary').fill('M30');
  await button(consultant, 'Deliver').click();
  await told(consultant, 'Aapka likha hua yahin hai');
  await see(consultant, 'Delivered by somebody else meanwhile');
  // The refused delivery brings in the other phone's checklist, which was untouched here, and
  // keeps the typed `M30`. The second try then goes through.
  await expect(consultant.getByLabel('Checklist items')).toHaveValue('Cubes\nSlump\nCover');
  await button(consultant, 'Deliver').click();
  await expect(button(consultant, 'Deliver')).toBeHidden();

  await supervisor.reload();
  await openThread(supervisor, 'Concrete mix');
  // The result holds both changes: the summary from one phone and `Cover` from the other.
  await see(supervisor, 'M30 • Cubes • Slump • Cover');
  await see(supervisor, 'Call before the pour');
});
