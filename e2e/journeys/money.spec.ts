/*
 * Follows money through a project's screens: finished work becomes a bill, a payment and a figure
 * in the books, and entries are sent again over a failing network. newJob stores the agreement,
 * the stage and the work through RPC calls, with no page open, and returns the people of the site
 * with a function that builds the paths of its screens. The first three tests start from it, while
 * the last one writes its ledger rows straight into the table. Within a test the steps build on
 * one another, so a figure holds just for the payments and entries made before it.
 */
import { expect, type Page } from '@playwright/test';
import { cutOff, holdBack, loseAnswers, pressTwice } from '#/e2e/network';
import { admin, newSite, phoneOf, solveSum } from '#/e2e/people';
import { button, press, see, told } from '#/e2e/steps';
import { test } from '#/e2e/test';
import { todayStr } from '#/i18n/days';

/**
 * Labels are matched whole: by substring, 'Amount' would also find 'Amount (₹)'.
 */
const field = (page: Page, label: string) => page.getByLabel(label, { exact: true });

/** A job of 10,000 whose plinth, worth 900, is done. */
async function newJob() {
  const site = await newSite();
  const [p_project, api] = [site.project, site.builder.client];
  await api.rpc('set_agreement', { p_project, p_total: 10_000 }).throwOnError();
  // The stage carries no price, just a share: 9% of the 10,000 agreed above gives the 900 that the
  // bill and the payments are checked against.
  const stage = { p_project, p_name: 'Plinth', p_type: 'stage', p_cost_pct: 9, p_total_qty: 1 };
  const { data: p_node_id } = await api.rpc('set_wbs_node', stage).throwOnError();
  await api.rpc('sync_wbs_milestones', { p_project }).throwOnError();
  // One unit out of a total of one finishes the stage, so the whole 900 can be billed and not a
  // part of it.
  const work = {
    p_node_id,
    p_report_id: 'r',
    p_date: todayStr(),
    p_qty_today: 1,
  };
  await api.rpc('record_wbs_progress', work).throwOnError();
  return { ...site, at: (screen: string) => `/project/${p_project}/${screen}` };
}

test('work becomes a bill, a payment and a figure in the books; a supervisor sees none of it', async ({
  browser,
}) => {
  // Triples the time limit, because three people take turns on pages of their own.
  test.slow();
  const { at, ...site } = await newJob();
  const builder = await phoneOf(browser, site.builder, at('bills'));
  await press(builder, 'Bill draft dekhein');
  await press(builder, 'Client ko bhejein');
  await see(builder, 'Awaiting client');

  const client = await phoneOf(browser, site.client, at('bills'));
  await press(client, 'Approve bill');
  await solveSum(client, 'Approve');
  await see(client, 'RA Bill #1 approve ho gaya.');
  await client.getByText('Details dekhein').click();
  await press(client, 'PDF share karein');
  // The document is read from the frame's srcdoc. A dot matches no line break, so the label and
  // the amount must stand on one line of it.
  await expect(client.locator('iframe')).toHaveAttribute('srcdoc', /Payable this bill.*₹ 900/);
  await press(builder, 'Refresh');
  // The 900 is on the approved bill by now, so after a refresh there must be nothing left to bill
  // a second time.
  await see(builder, 'Abhi koi nayi billable value nahi hai.');

  await builder.goto(at('payments'));
  await see(builder, 'Invoiced');
  await client.goto(at('payments'));
  // The order matters: the client records 400 for the plinth first, then the builder enters the
  // same payment. The builder is asked to confirm the entry that exists, so the amount paid ends
  // at 400 and not at 800.
  for (const page of [client, builder]) {
    await field(page, 'Amount (₹)').fill('400');
    await press(page, 'Plinth');
    await press(page, 'Record payment');
    await see(page, 'Client ne diya');
  }
  await see(builder, 'usi entry ko confirm karein');
  await press(builder, 'OK');
  await press(builder, 'Confirm');
  await see(builder, '₹900 · paid ₹400');
  await press(client, 'Refresh');
  await see(client, 'confirmed by Builder');
  await press(client, 'Plinth');
  // Choosing the milestone fills in what is still owed: 900 less the 400 paid is 500.
  await expect(field(client, 'Amount (₹)')).toHaveValue('500');

  await builder.goto(at('financials'));
  await see(builder, 'Advance khatam — kaam ₹900, paid ₹400');
  await press(builder, 'Open full ledger');
  await see(builder, 'Client payment · Client');

  const supervisor = await phoneOf(browser, site.supervisor);
  for (const [screen, text] of Object.entries({
    bills: 'Abhi koi bill nahi aaya.',
    payments: 'No milestones yet.',
    ledger: 'visible to the builder only',
    financials: 'visible to the builder / owner only',
  })) {
    await supervisor.goto(at(screen));
    await see(supervisor, text);
    // The text awaited just before shows that the screen has loaded. Without it a count of zero
    // would pass at once on a blank page.
    await expect(supervisor.getByText('₹')).toHaveCount(0);
  }
});

test('the builder keeps schedule and ledger, also when the network fails', async ({ browser }) => {
  test.slow();
  const { at, builder } = await newJob();
  const page = await phoneOf(browser, builder, at('payments'));
  // Each press finds the button by its present status, so finding the next name proves that the
  // press before it took effect. The fourth press meets Pending again, which closes the circle of
  // three.
  for (const status of ['Pending', 'Due', 'Invoiced', 'Pending']) await press(page, status);
  await press(page, 'Add');
  await field(page, 'e.g. On plinth completion').fill('Roof');
  // A word in place of a number is answered as if the amount were missing, and the form stays open
  // to be corrected.
  await field(page, 'Amount').fill('lakh');
  await press(page, 'Add milestone');
  await see(page, 'Title aur amount dono chahiye.');
  await press(page, 'OK');
  await field(page, 'Amount').fill('1,50,000');
  await pressTwice(page, 'Add milestone', 'add_payment_milestone', 'Could not add');
  await expect(button(page, 'Add milestone')).toHaveCount(0);
  // The press was made twice, yet one milestone may exist. The commas follow Indian grouping:
  // 1,50,000 is 150,000.
  await expect(page.getByText('₹1,50,000')).toHaveCount(1);

  await field(page, 'Amount (₹)').fill('700');
  await pressTwice(page, 'Record payment', 'claim_payment', 'Could not record');
  await see(page, 'Payment record ho gaya');
  await expect(page.getByText('Builder ne receive kiya')).toHaveCount(1);

  await page.goto(at('ledger'));
  await press(page, 'Add manual entry');
  await field(page, 'Amount').fill('1,250');
  await pressTwice(page, 'Save', 'add_ledger_entry', 'Could not save');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(page.getByText('−₹1,250')).toHaveCount(1);
  // The delay holds the mouse button down for 900 ms, which makes the click a long press.
  await page.getByText('long-press to delete').click({ delay: 900 });
  await press(page, 'Delete');
  // With the manual entry gone the ledger is empty, so the 700 recorded on the payments screen has
  // not been booked here.
  await see(page, 'No entries yet.');

  // The route must be in place before the page opens, or the first load would succeed and offer no
  // retry.
  await cutOff(page, '**/get_client_dashboard');
  await page.goto(at('financials'));
  await see(page, 'Try again');
  await page.unrouteAll();
  await press(page, 'Try again');
  await see(page, 'Cost — No cost data');
});

test('on a bad line an expense is booked once, and a rejected payment waits anew', async ({
  browser,
}) => {
  const { at, project: p_project, ...site } = await newJob();
  const page = await phoneOf(browser, site.builder, at('ledger'));
  const save = '**/add_ledger_entry';
  await loseAnswers(page, save);
  // Playwright tries the handler registered last first, so the hold has to follow loseAnswers to
  // act ahead of it.
  const release = await holdBack(page, save);
  const type = async () => {
    await press(page, 'Add manual entry');
    await field(page, 'Amount').fill('4,500');
    await press(page, 'Save');
  };
  await type();
  // While the request is held the form is frozen: the field is locked, Cancel is disabled, and
  // Escape must leave the dialog and its 4,500 in place.
  await expect(field(page, 'Amount')).not.toBeEditable();
  await expect(button(page, 'Cancel')).toBeDisabled();
  await page.keyboard.press('Escape');
  release();
  await told(page, 'Could not save');
  await expect(field(page, 'Amount')).toHaveValue('4,500');
  await page.keyboard.press('Escape');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await page.unrouteAll();
  // The same expense is typed into a fresh dialog, but one row is expected: the try whose answer
  // was lost and this one must count as a single entry.
  await type();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(page.getByText('−₹4,500')).toHaveCount(1);

  await page.goto(at('payments'));
  await loseAnswers(page, '**/claim_payment', { times: 1 });
  await field(page, 'Amount (₹)').fill('700');
  await press(page, 'Record payment');
  await told(page, 'Could not record');
  // The page reported a failure, but the client finds the claim in his list and can reject it.
  const { data } = await site.client.client.rpc('list_receipts', { p_project }).throwOnError();
  const rejection = { p_id: data[0]?.id ?? '', p_accept: false, p_note: 'Which payment?' };
  await site.client.client.rpc('decide_receipt', rejection).throwOnError();
  // Pressing again must not be taken for a repeat of the claim just rejected. A new one has to
  // wait for the client, with the note on the old one still to be read.
  await press(page, 'Record payment');
  await see(page, 'client confirm karega');
  await see(page, 'Which payment?');
  const { data: waiting } = await site.client.client
    .rpc('list_receipts', { p_project, p_status: 'pending' })
    .throwOnError();
  expect(waiting).toHaveLength(1);
});

test('a long ledger sums all its entries, and shows the older ones when asked', async ({
  browser,
}) => {
  const { project: project_id, builder } = await newSite();
  // 101 entries of 100 make 10,100, a sum that is right only if the entry not yet listed is
  // counted too. Index 0 is falsy, so that entry alone gets the older date and the note looked for
  // at the end.
  const entries = Array.from({ length: 101 }, (_, i) => ({
    id: `${project_id}:${i}`,
    project_id,
    direction: 'expense',
    amount: 100,
    note: i ? 'Tea' : 'The first spade',
    entry_date: i ? '2026-02-01' : '2026-01-01',
  }));
  await admin.from('ledger_entries').insert(entries).throwOnError();
  const page = await phoneOf(browser, builder, `/project/${project_id}/ledger`);
  await expect(page.getByText('₹10,100').first()).toBeVisible();
  await cutOff(page, '**/list_ledger');
  // dispatchEvent fires the click without scrolling to the button or moving the mouse.
  await button(page, 'Show more').dispatchEvent('click');
  await see(page, /^Could not load more/);
  await page.unrouteAll();
  await button(page, 'Show more').dispatchEvent('click');
  await expect(button(page, 'Show more')).toHaveCount(0);
  await page.getByText('Tea').first().hover();
  // A wheel turn does not wait for the scrolling to end, so turn and check are repeated together.
  // The short limit of 500 ms lets the next turn come soon.
  await expect(async () => {
    await page.mouse.wheel(0, 5000);
    await expect(page.getByText('The first spade')).toBeVisible({ timeout: 500 });
  }).toPass();
});
