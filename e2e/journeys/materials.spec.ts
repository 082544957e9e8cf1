/*
 * Follows cement from request to payment, and through the daily and inventory screens, on sites
 * that start with 100 bags. Each test works out the expected stock from that figure, so a doubled
 * or lost entry shows as a wrong balance. Network helpers make calls fail, lose their answers or
 * arrive late, and the tests then check that a repeat does not count twice.
 */
import { expect, type Page } from '@playwright/test';
import { cutOff, cutOffUntilRetry, holdBack, loseAnswers, pressTwice } from '#/e2e/network';
import { admin, newSite, phoneOf } from '#/e2e/people';
import { beginRequest, withPhoto } from '#/e2e/siteSteps';
import { button, see, told } from '#/e2e/steps';
import { test } from '#/e2e/test';

/** A site with 100 bags of cement. */
async function stockedSite() {
  // The opening stock is booked through the builder's own client. The function at builds the path
  // of a screen of this site.
  const site = await newSite();
  const p_project = site.project;
  await site.builder.client
    .rpc('add_material_inward', {
      p_id: p_project,
      p_project,
      p_material: 'Cement',
      p_qty: 100,
      p_unit: 'Bag',
    })
    .throwOnError();
  return { ...site, p_project, at: (screen: string) => `/project/${p_project}/${screen}` };
}

async function openCard(page: Page, status: string) {
  // Reloading first brings in what the other people have done since. The click needs exactly one
  // matching card, so a request sent twice would fail here.
  await page.reload();
  await page.getByRole('button', { name: new RegExp(`Cement 50.*${status}`) }).click();
}

async function addPhoto(page: Page) {
  await withPhoto(page, 'Add photo');
  // Waits until the photo is attached, so that a save pressed next includes it.
  await expect(button(page, 'Photo attached')).toBeVisible();
}

test('fifty bags are asked for, forty arrive, and the invoice is paid once', async ({
  browser,
}) => {
  test.slow();
  const site = await stockedSite();
  const supervisor = await phoneOf(browser, site.supervisor, site.at('material'));
  const supplier = await phoneOf(browser, site.supplier, site.at('material'));
  const builder = await phoneOf(browser, site.builder, site.at('material'));

  await beginRequest(supervisor, 'Cement', '50');
  const material = supervisor.getByPlaceholder('Material', { exact: true });
  await material.fill('Sand'); // typed, but not added
  await button(supervisor, 'Send request').click();
  await told(supervisor, '“Sand” list me nahi hai', 'Cancel');
  await material.clear();
  // The first press ends in an error message and the second must not create another request.
  // Opening the supplier's card below depends on there being just one.
  await pressTwice(supervisor, 'Send request', 'create_material_request', 'Could not send');
  await expect(supervisor.getByText('Unassigned')).toBeVisible();

  await openCard(supplier, 'Requested');
  await supplier.getByPlaceholder('Total ₹').fill('19,500');
  await pressTwice(supplier, 'Submit quotation', 'submit_quotation', 'Action failed');
  await expect(supplier.getByText('₹19,500')).toBeVisible();

  await openCard(builder, 'Quoted');
  await expect(builder.getByText(/^Supplier.* · Submitted/)).toHaveCount(1);
  await button(builder, 'Approve').click();
  await expect(button(builder, 'Save receipt')).toBeVisible();
  await expect(button(builder, 'Approve')).toHaveCount(0);
  await button(builder, 'Share PO (PDF)').click();
  await expect(builder.locator('iframe')).toHaveAttribute('srcdoc', /Supplier:<\/b> Supplier/);

  await openCard(supplier, 'Approved');
  await button(supplier, 'Mark dispatched').click();
  await expect(supplier.getByText('Dispatched', { exact: true })).toBeVisible();

  await openCard(supervisor, 'Dispatched');
  await supervisor.getByLabel('Challan: Cement').fill('50');
  await supervisor.getByLabel('Aaya: Cement').fill('40');
  await addPhoto(supervisor);
  await button(supervisor, 'Save receipt').click();
  await expect(supervisor.getByRole('button', { name: /Cement 50.*Partial/ })).toBeVisible();
  // The builder's page still offers the receipt the supervisor has already saved. A second one is
  // refused and the message names what was booked, so the stock is 100 + 40 = 140 and not 180.
  await builder.getByLabel('Aaya: Cement').fill('40'); // he still sees it on its way
  await button(builder, 'Save receipt').click();
  await see(builder, 'Ye delivery pehle hi darj hai — stock me juda: Cement 40 Bag.');
  await told(builder, 'Action failed');
  await supervisor.goto(site.at('inventory'));
  await expect(supervisor.getByRole('button', { name: /^Cement Bag 140 0 0 140/ })).toBeVisible();
  // Asking for a single row also fails if a second receipt exists.
  const receipt = await site.builder.client
    .from('material_receipts')
    .select()
    .single()
    .throwOnError();
  expect(receipt.data.photo_uri).toBe(`sb://receipts/${site.supervisor.id}/${receipt.data.id}.jpg`);

  await openCard(supplier, 'Partial');
  // The quotation of 19,500 for 50 bags is 390 a bag, so the 40 that arrived come to 15,600.
  await supplier.getByPlaceholder('Amount ₹').fill('15,600');
  await supplier.getByPlaceholder('Invoice #').fill('SA/7');
  await button(supplier, 'Raise invoice').click();
  await expect(supplier.getByText('#SA/7 · Raised')).toBeVisible();

  await openCard(builder, 'Invoiced');
  // Two quick clicks must pay once, and the ledger below holds a single entry.
  await button(builder, 'Pay').dblclick();
  await expect(builder.getByText('#SA/7 · Paid')).toBeVisible();
  await expect(button(builder, 'Pay')).toHaveCount(0);
  const ledger = await admin.from('ledger_entries').select('amount').eq('project_id', site.project);
  expect(ledger.data).toEqual([{ amount: 15_600 }]);
});

test('a receipt whose photo does not upload is saved without it', async ({ browser }) => {
  const { builder, supplier, p_project, at } = await stockedSite();
  // The request is written directly and moved straight to dispatched, since only the receipt
  // matters here. Its unit is 'bag' while the stock was booked as 'Bag'.
  const p_items = [{ material: 'Cement', qty: 50, unit: 'bag' }];
  await builder.client
    .rpc('create_material_request', { p_project, p_supplier: supplier.id, p_items })
    .throwOnError();
  await admin
    .from('material_requests')
    .update({ status: 'dispatched' })
    .eq('project_id', p_project);

  const page = await phoneOf(browser, builder, at('material'));
  // Only file storage is cut off, so the photo fails while the receipt itself can still be saved.
  await cutOff(page, '**/storage/v1/**');
  await openCard(page, 'Dispatched');
  await addPhoto(page);
  await button(page, 'Save receipt').click();
  await expect(page.getByText('Receipt bina photo ke save ho gayi.')).toBeVisible();
  const stock = await builder.client.rpc('get_material_reconciliation', { p_project });
  // The list must hold exactly one line, 100 + 50, so the two spellings of the unit count as the
  // same stock.
  expect(stock.data).toMatchObject([{ balance: 150 }]);
});

test("the day's material is booked once, warns of low stock, and never shows under another day", async ({
  browser,
}) => {
  const site = await stockedSite();
  // Set in small letters on purpose: the level has to be found again under 'Cement' and 'Bag'.
  await site.builder.client.rpc('set_reorder_level', {
    p_project: site.project,
    p_material: 'cement',
    p_unit: 'bag',
    p_level: 10,
  });
  const page = await phoneOf(browser, site.engineer, site.at('progress'));
  await page.getByRole('tab', { name: 'Material' }).click();

  await button(page, 'Cement').click();
  await page.getByPlaceholder('Qty used').fill('30');
  // A repeat after the error must not use up another 30. The warning further down proves it with
  // 70 bags left, not 40.
  await pressTwice(page, 'Add consumption', 'add_material_consumption', 'Could not add');
  await expect(page.getByPlaceholder('Qty used')).toHaveValue('');

  await button(page, 'Inward').click();
  const truck = async (qty: string, source: string) => {
    await page.getByPlaceholder('Qty received').fill(qty);
    await page.getByPlaceholder('Source / invoice no').fill(source);
    await button(page, 'Add inward').click();
  };
  await page.getByPlaceholder('Material (e.g. Cement OPC 53)').fill('Sand');
  // Only the first answer is lost. The next truck has another quantity and invoice number, so it
  // must be booked as a delivery of its own and not taken for a repeat; both sources end up in the
  // list.
  await loseAnswers(page, '**/rpc/add_material_inward', { times: 1 });
  await truck('50', 'INV-1');
  await told(page, 'Could not add');
  await truck('30', 'INV-2');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  for (const source of ['INV-1', 'INV-2']) await see(page, source);

  await button(page, 'Levels').click();
  await expect(page.getByLabel('Level: Cement')).toHaveValue('10');
  await page.getByLabel('Level: Cement').fill('1,000');
  await button(page, 'Save levels').click();
  await expect(page.getByText('• Cement: 70 Bag bacha (level 1,000)')).toBeVisible();

  // While the previous day cannot be loaded, today's cement must not stay on screen, where it
  // could be deleted under the wrong date.
  await cutOffUntilRetry(page, '**/rpc/list_material_consumption');
  await page.getByRole('button', { name: /^Previous/ }).click();
  await expect(button(page, 'Try again')).toBeVisible();
  await expect(button(page, 'Delete Cement')).toHaveCount(0);
  await button(page, 'Try again').click();
  await expect(page.getByText('Aaj koi material nahi aaya.')).toBeVisible();
});

test('a consumption entered in the inventory is found in the ledger, and deleted there', async ({
  browser,
}) => {
  test.slow();
  const site = await stockedSite();
  const page = await phoneOf(browser, site.engineer, site.at('inventory'));
  await button(page, '+ Consume').click();
  await page.getByText('Material chunein').click();
  await button(page, 'Cement (Bag)').click();
  await expect(page.getByRole('dialog')).toHaveCount(0); // a closing sheet still holds the focus
  await page.getByLabel('Qty (Bag)').fill('30');
  await button(page, 'Consumption save karein').click();
  await expect(page.getByText('Aaj: +100 −30 used')).toBeVisible();

  await page.getByRole('button', { name: /^Cement Bag/ }).click();
  // Checks number and order of the balances at once, newest first: 70 after the use of 30, then
  // the opening 100.
  await expect(page.getByText(/^bal /)).toHaveText(['bal 70', 'bal 100']);
  // A long press brings up the choice to delete; a short tap would not hold long enough.
  await page.getByText('−30').click({ delay: 800 });
  await button(page, 'Delete').click();
  await expect(page.getByText(/^bal /)).toHaveText(['bal 100']);

  await page.getByRole('tab', { name: 'Stock' }).click();
  await button(page, '+ Inward').click();
  await page.getByText('Cement OPC 53, Saria').click();
  await button(page, 'Cement (Bag)').click();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await page.getByLabel('Qty').fill('1,000');
  // The answer is kept waiting while another sheet is opened. When it arrives, it may confirm the
  // entry but must not close the sheet opened in the meantime.
  const release = await holdBack(page, '**/rpc/add_material_inward');
  await button(page, 'Inward save karein').click();
  await button(page, '+ Consume').click();
  release();
  await see(page, 'Inward entry save ho gayi.');
  await expect(button(page, 'Consumption save karein')).toBeVisible(); // opened since, it stays
  // 100 at the start plus 1,000 now; the deleted 30 no longer appears.
  await expect(page.getByText('Aaj: +1,100')).toBeVisible();

  const client = await phoneOf(browser, site.client, site.at('inventory'));
  await expect(client.getByText('Sirf site team ke liye')).toBeVisible();
});
