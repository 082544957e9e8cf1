/*
 * Plays the sides of one building project against each other: the builder drafts and proposes, the
 * client accepts or rejects, and either may ask to reopen what was signed. Tests get their own
 * project from newSite and a page per person from phoneOf, so one side learns of the other's steps
 * through the backend, often after a refresh. Results are checked on the screens and, through
 * admin, in the tables. Calls are held, cut or robbed of their answer by name to fix the order of
 * events on a slow line.
 */
import { expect, type Page } from '@playwright/test';
import { cutOff, holdBack, loseAnswers } from '#/e2e/network';
import { admin, newSite, phoneOf, solveSum } from '#/e2e/people';
import { acceptProposal } from '#/e2e/siteSteps';
import { button, press, see, told } from '#/e2e/steps';
import { test } from '#/e2e/test';

/**
 * Playwright otherwise matches labels by part and ignores case, so "Rate" would also find "New
 * rate" or "Rate of Cement".
 */
const type = (page: Page, label: string, text: string) =>
  page.getByLabel(label, { exact: true }).fill(text);
const refresh = (page: Page) => press(page, 'Refresh');

/**
 * The header is matched by its beginning because its name can go on with a count, as in "Material
 * rate list (2)". Each pattern takes the first match in the dialog.
 */
async function addMaterials(page: Page, ...names: RegExp[]) {
  await page.getByRole('button', { name: /^Material rate list/ }).click();
  await press(page, '+ Add materials');
  for (const name of names)
    await page.getByRole('dialog').getByRole('button', { name }).first().click();
  await press(page, 'Done');
}

test('an agreement is sent, signed, opened by both sides, changed and signed again', async ({
  browser,
}) => {
  // This triples the time limit, which three phones and two rounds of signing need.
  test.slow();
  const site = await newSite();
  const address = `/project/${site.project}/agreement`;
  // It reads the row anew at each call, so expect.poll can use it to wait for a change.
  const stored = async () =>
    (await admin.from('agreements').select().eq('project_id', site.project).single()).data;
  const clientIs = (status: string) =>
    admin.from('project_members').update({ status }).eq('user_id', site.client.id).throwOnError();
  // The client is taken off the project first, so the builder drafts without her, and she becomes
  // active just before the first proposal goes out.
  await clientIs('removed');
  const builder = await phoneOf(browser, site.builder, address);

  await press(builder, 'Send to client');
  await told(builder, 'Cost required');
  // A cost of 0 is refused for sending but accepted as a draft.
  await press(builder, 'Save draft');
  await see(builder, 'Draft project cost saved: ₹0.');
  await press(builder, 'Slab rate');
  await type(builder, 'Area', '1,200');
  await type(builder, 'Rate', '2000');
  await press(builder, 'Add floor');
  // The product is 2,400,000, written in Indian grouping as 24,00,000.
  await see(builder, '1,200 × 2,000 = ₹24,00,000');
  await addMaterials(builder, /^Cement/, /^Cement/);
  // Cement was tapped twice, and the list still has to count one row.
  await see(builder, 'Material rate list (1)');
  await builder.getByRole('checkbox').click();
  await clientIs('active'); // she joins while he writes
  await press(builder, 'Send to client');
  await press(builder, '💾 Save karke bhejo');
  await see(builder, 'Project cost + material list sent to the client.');
  await see(builder, 'Awaiting client approval.');
  // The terms keep area and rate as typed, comma included, and not as numbers.
  expect((await stored())?.terms).toEqual({
    cost_method: 'slab',
    floors: [{ name: '', area: '1,200', rate: '2000' }],
    works: [],
    scope: '',
    timeline: { start: '', months: '' },
  });

  // What the builder saves or types while the proposal waits is not what gets signed.
  await press(builder, 'Lumpsum');
  await type(builder, 'Total project cost', '99,00,000');
  await press(builder, 'Save draft');
  await see(builder, 'saved: ₹99,00,000');
  // Three figures exist now: 24,00,000 in the proposal, 99,00,000 in the saved draft and 1 in the
  // open field. The client has to see the first.
  await type(builder, 'Total project cost', '1');
  const client = await phoneOf(browser, site.client, address);
  await see(client, '₹24,00,000');
  await press(client, 'Review & respond →');
  await see(client, 'Material rate list · 1 item');
  await acceptProposal(client);
  // Cost and material list are two proposals. Waiting for the count to fall to one keeps the
  // second acceptance from hitting the one just decided.
  await expect(button(client, 'Accept')).toHaveCount(1);
  await acceptProposal(client);
  await expect(button(client, 'Accept')).toHaveCount(0);
  // The builder has not pressed Refresh since the signing. His save has to be refused, and his
  // page has to return to the signed floor in place of the 1 he typed.
  await press(builder, 'Save draft');
  await told(builder, 'pehle "Edit ki request" bhej kar approval lijiye.');
  await see(builder, '1,200 × 2,000 = ₹24,00,000');
  await expect(button(builder, 'Send to client')).toBeDisabled();
  await press(builder, 'Save list');
  await told(builder, 'Agreement locked');

  await press(builder, 'Edit ki request');
  await type(builder, 'Wajah (optional)…', ' One more floor ');
  await press(builder, 'Request bhejo');
  await expect(button(builder, 'Request cancel karein')).toBeVisible();
  await client.goBack();
  await see(client, 'Wajah: One more floor');
  await press(client, 'Approve');
  await solveSum(client, 'Approve');
  await see(client, 'agreement unlock ho gaya.');
  await refresh(builder);
  await see(builder, '✓ Edit approved');
  for (const page of [builder, client]) await see(page, 'signed cost of ₹24,00,000 holds');
  await type(builder, 'Area', '500');
  await type(builder, 'Rate', '2000');
  await press(builder, 'Send to client');
  // The second floor stands in the fields but was not added to the list. Sending has to stop and
  // name it, or the client would get a total without it.
  await told(builder, '“500 · 2000” list me nahi hai', 'Cancel');
  await press(builder, 'Add floor');
  await builder.getByRole('checkbox').click();
  await press(builder, 'Send to client');
  await see(builder, 'The client has been notified');
  await refresh(client);
  await press(client, 'Review & respond →');
  await acceptProposal(client);
  // The signed floor gives 1,200 × 2,000 = 2,400,000 and the new one 500 × 2,000 = 1,000,000,
  // together 3,400,000. Polling gives the signature time to reach the table.
  await expect.poll(stored).toMatchObject({ total_cost: 3_400_000, status: 'signed' });

  // Another member of the same project must not be shown the proposal, even though it is signed.
  const supplier = await phoneOf(browser, site.supplier, address);
  await see(supplier, 'No proposal yet.');
});

test('a request in dollars is cancelled, rejected, and at last deletes the agreement', async ({
  browser,
}) => {
  test.slow();
  const site = await newSite();
  const home = `/project/${site.project}`;
  const builder = await phoneOf(browser, site.builder, `${home}/agreement`);
  await builder.getByRole('button', { name: /^Currency/ }).click();
  await press(builder, 'USD');
  await type(builder, 'Total project cost', '12,34,567.5');
  await press(builder, 'Send to client');
  await see(builder, 'Awaiting client approval.');
  const client = await phoneOf(browser, site.client, `${home}/proposals`);
  await acceptProposal(client);
  await see(client, 'Accept kiya: ');
  await client.goto(home);
  await see(client, 'USD 12,34,567.5');
  await client.getByRole('link', { name: 'Agreement & cost' }).click();

  // Waits until both sides show the request, so the step that follows acts on one that is really
  // pending. The three calls end in a cancellation, a rejection and an approval.
  const ask = async () => {
    await press(client, 'Delete ki request');
    await press(client, 'Request bhejo');
    await see(client, '⚠ Agreement delete request');
    await refresh(builder);
    await see(builder, 'Client ne accepted agreement delete karne');
  };
  await ask();
  await press(client, 'Request cancel karein');
  await told(client, 'Request cancel karein?', 'Cancel karo');
  await see(client, '🔒 Agreement accepted hai');
  // The builder's page still shows the request that the client has just cancelled. His approval
  // comes too late, so it must be refused and leave the agreement accepted.
  await press(builder, 'Approve');
  await solveSum(builder, 'Approve');
  await told(builder, 'wapas le liya gaya hai');
  await see(builder, '🔒 Client ne accept kar liya hai');

  await ask();
  await press(builder, 'Reject');
  await type(builder, 'Note (optional)…', 'Work has begun');
  await press(builder, 'Reject karo');
  await see(builder, 'Request reject kar di gayi.');
  // Her page still shows the old request as pending. Without the refresh she could not ask again.
  await refresh(client);

  await ask();
  await press(builder, 'Approve');
  await solveSum(builder, 'Approve');
  await see(builder, 'Previous proposal withdrawn.');
  // With the agreement deleted the builder is free to send a new proposal.
  await expect(button(builder, 'Send to client')).toBeEnabled();
});

test('what is typed outlasts a reload, the other tab and closing the app', async ({ browser }) => {
  const site = await newSite();
  const page = await phoneOf(browser, site.builder, `/project/${site.project}/agreement`);
  const [cost, rate] = [page.getByLabel('Total project cost'), page.getByLabel(/^Rate of Cement/)];
  await cost.fill('1,50,000');
  await addMaterials(page, /^Cement/, /^Steel/);
  await rate.fill('1,410');
  await press(page, 'Save as template');
  await page.getByPlaceholder(/^List name/).fill('Standard');
  await press(page, 'Save');
  await see(page, 'Template saved for reuse.');
  await expect(rate).toHaveValue('1,410');
  await page.getByRole('tab').last().click();
  // The reload has to wait until the typed rate is in storage, since what is still in memory would
  // be lost with the page.
  await expect.poll(() => page.evaluate(() => JSON.stringify(localStorage))).toContain('1,410');

  await page.reload();
  await see(page, 'Unsaved draft restored.');
  await press(page, 'Material rate list (2)');
  await press(page, 'Save list');
  // The saved rate comes back as the stored number, without its comma, while the cost, which was
  // not saved, returns exactly as typed.
  await expect(rate).toHaveValue('1410');
  await expect(cost).toHaveValue('1,50,000');

  // A saved row goes at once, and takes no other edit with it.
  await rate.fill('400');
  const remove = page.getByRole('button', { name: /^Remove Steel/ });
  // The cut applies once, so the first tap fails and leaves the row, and the second gets through.
  await cutOff(page, '**/rpc/delete_locked_rate', { times: 1 });
  await remove.click();
  await told(page, 'Could not delete');
  await remove.click();
  const rates = () =>
    admin.from('locked_material_rates').select('locked_rate').eq('project_id', site.project);
  // Steel is gone, and Cement is still stored at 1410 although its field says 400. Removing one
  // row must not save the edit of another.
  await expect.poll(async () => (await rates()).data).toEqual([{ locked_rate: 1410 }]);
  await expect(rate).toHaveValue('400');
  await press(page, 'Load template');
  await page.getByRole('button', { name: /^Standard/ }).click();
  await see(page, 'Material rate list (2)');
  // The template brings Steel back and replaces the typed 400 with the rate it was saved with.
  await expect(rate).toHaveValue('1410');
});

test("on a slow line nobody's own save is called a colleague's", async ({ browser }) => {
  // The project is renamed to the name of the rpc argument, so it can be passed in shorthand.
  const { project: p_project, builder } = await newSite();
  const p_rates = ['Cement', 'Steel'].map((material_key) => ({ material_key, rate: 9 }));
  await builder.client.rpc('set_locked_rates', { p_project, p_rates }).throwOnError();
  const page = await phoneOf(browser, builder, `/project/${p_project}/agreement`);
  const [cost, scope] = [page.getByLabel('Total project cost'), page.getByLabel(/^Scope/)];
  await cost.fill('15,00,000');
  await scope.fill('With the gate');
  // Both holds are in place before the tap. The write is released first and the reading that
  // follows it later, which leaves a gap in which the user goes on typing.
  const save = await holdBack(page, '**/rpc/set_agreement');
  const readCost = await holdBack(page, '**/agreements?*');
  await press(page, 'Save draft');
  // While the save is under way the field is locked, so nothing can be typed that the save would
  // miss.
  await expect(scope).not.toBeEditable();
  save();
  await see(page, /^Draft project cost saved/);
  await cost.fill('');
  await scope.fill('With the gate and the wall');
  // The late answer carries the cost and scope as saved, which differ from what the fields hold by
  // now. It must neither overwrite them nor pass for a colleague's change.
  readCost();

  await press(page, 'Material rate list (2)');
  await page.getByLabel('Rate of Cement').fill('410');
  const readRates = await holdBack(page, '**/locked_material_rates?*');
  const deleted = page.waitForResponse('**/rpc/delete_locked_rate');
  await press(page, 'Remove Steel');
  // The deletion is answered, but the new list is still held back. Saving in this gap must not
  // write Steel again from the old list, so one row with 410 is expected.
  await deleted;
  await press(page, 'Save list');
  await see(page, 'Material rate list saved.');
  readRates();
  const rates = admin.from('locked_material_rates').select('locked_rate');
  expect((await rates.eq('project_id', p_project)).data).toEqual([{ locked_rate: 410 }]);

  await expect(cost).toHaveValue('');
  await expect(scope).toHaveValue('With the gate and the wall');
  // This button would offer to drop one's own text for a colleague's, and here nobody else has
  // saved.
  await expect(button(page, 'Mera hatakar wahi lein')).toHaveCount(0);
});

test('a floor that is typed but not added outlasts "Save draft"', async ({ browser }) => {
  const site = await newSite();
  const page = await phoneOf(browser, site.builder, `/project/${site.project}/agreement`);
  await press(page, 'Slab rate');
  const area = page.getByPlaceholder('Area');
  await area.fill('1200');
  await page.getByPlaceholder('Rate', { exact: true }).first().fill('1800');
  await press(page, 'Save draft');
  await see(page, /^Draft project cost saved/);
  // The area was never added as a floor, so the saved draft does not hold it. Filling the form
  // from the answer must leave this field alone.
  await expect(area).toHaveValue('1200');
});

test('an escalation is claimed once, and counts only when the client accepts it', async ({
  browser,
}) => {
  test.slow();
  const site = await newSite();
  // Nine items are one more than the eight the proposal shows before "+1 more…".
  const items = Array.from({ length: 9 }, (_, i) => ({
    material_key: `m${i + 1}`,
    unit: 'kg',
    rate: 60,
  }));
  const p_project = site.project;
  await site.builder.client.rpc('set_locked_rates', { p_project, p_rates: items }).throwOnError();
  await site.builder.client
    .rpc('create_proposal', { p_project, p_kind: 'material_list', p_payload: { items } })
    .throwOnError();
  const builder = await phoneOf(browser, site.builder, `/project/${p_project}/agreement`);
  await builder.getByRole('tab').last().click();
  await press(builder, '+ Add escalation / new work');
  await press(builder, 'Add escalation');
  await told(builder, 'Material required');
  await builder.getByRole('button', { name: /^Material \(fixed/ }).click();
  await press(builder, 'm2');
  await type(builder, 'New rate', '65');
  await type(builder, 'Quantity', '1,000');
  // The claim reaches the backend but its answer does not, so the builder is told that it failed.
  // His second try must not create a second claim.
  await loseAnswers(builder, '**/rpc/create_proposal');
  await press(builder, 'Add escalation');
  await told(builder, 'Could not add');
  await builder.unrouteAll();
  await press(builder, 'Add escalation');
  await expect(builder.getByRole('dialog')).toHaveCount(0);
  await press(builder, '+ Add escalation / new work');
  await press(builder, 'New work');
  await type(builder, 'New material / work', 'Porch  Roof');
  // A double tap may create one claim and no more. Together with the one for m2 that makes the two
  // pending ones counted below.
  await button(builder, 'Add escalation').dblclick();
  // New work has no earlier rate, so it starts from ₹0. The 65 and the 1,000 are still in the form
  // from the claim before.
  await see(builder, '₹0 → ₹65 × 1,000');
  await expect(builder.getByText('Pending client')).toHaveCount(2);

  const address = `/project/${p_project}/proposals`;
  // Both pages are opened before a decision is made. The second then stays behind and tries to
  // accept what the first has rejected.
  const [client, late] = [
    await phoneOf(browser, site.client, address),
    await phoneOf(browser, site.client, address),
  ];
  await see(late, '+1 more…');
  await expect(late.getByText(/^m\d: /)).toHaveCount(8);
  await button(client, 'Reject').first().click();
  await press(client, 'Reject');
  await told(client, 'Feedback required');
  await type(client, 'Your feedback…', 'Too dear');
  await press(client, 'Reject');
  await see(client, 'Client feedback');
  await acceptProposal(late);
  await told(late, 'pehle hi faisla ho chuka hai');
  await acceptProposal(client);
  await see(client, 'Accept kiya: ');

  await refresh(builder);
  await see(builder, '✓ Approved');
  // The rate of m2 rises from 60 to 65, and 5 × 1,000 gives 5,000. The new work would be 65 ×
  // 1,000 = 65,000, but it is not accepted and must add no amount here.
  await expect(builder.getByText(/^\+₹/)).toHaveText(['+₹5,000', '+₹5,000']);
  await builder.goto(address);
  // The claim that is still undecided can be taken back by the builder.
  await press(builder, 'Withdraw');
  await builder.getByRole('dialog').getByRole('button', { name: 'Withdraw' }).click();
  await see(builder, 'Withdrawn');
});
