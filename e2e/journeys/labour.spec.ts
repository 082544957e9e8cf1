/*
 * Plays through subcontract labour on a building site in browsers signed in as different people,
 * each test on its own new site. Some steps go through the screens, while others call database
 * functions or write rows through the admin client to bring about a state or a race. The order of
 * steps matters, because amounts build on one another: rate times verified quantity gives the
 * bill, and advances and payments reduce the balance. The tests cover agreement and billing, two
 * gangs on one item, the daily count of the general gang, and a page that stays open past
 * midnight.
 */
import { expect } from '@playwright/test';
import { cutOff, loseAnswers } from '#/e2e/network';
import { admin, newSite, phoneOf, signInAs } from '#/e2e/people';
import { button, dialogButton, see, told } from '#/e2e/steps';
import { test } from '#/e2e/test';
import { shiftYMD, todayStr } from '#/i18n/days';

test('an order is agreed, worked, billed and paid, and both sides read one account', async ({
  browser,
}) => {
  test.slow();
  const site = await newSite();
  const p_project = site.project;
  const [labour, orders] = [`/project/${p_project}/labour`, `/project/${p_project}/subcontractor`];
  const plaster = { p_name: 'Plaster', p_type: 'stage', p_total_qty: 1000, p_qty_unit: 'sqft' };
  // The id returned here ties the progress recorded further down to the item the builder picks by
  // its button.
  const node = await site.builder.client
    .rpc('set_wbs_node', { p_project, ...plaster })
    .throwOnError();

  const builder = await phoneOf(browser, site.builder, labour);
  await builder.getByPlaceholder('Name').fill('Iqbal');
  await builder.getByPlaceholder('Email').fill(site.subcontractor.session?.user.email ?? '');
  await builder.getByPlaceholder('Rate').fill('25,000');
  await button(builder, 'Add sub-contractor').click();
  await see(builder, '₹25,000');

  await builder.goto(orders);
  await button(builder, 'Terms & plan').click();
  await builder.getByLabel('Agreed rate (₹)').fill('14');
  await button(builder, 'per sqft').click();
  await button(builder, 'Plaster').click();
  await builder.getByLabel('Mason').fill('2');
  await builder.getByLabel('M.Helper').fill('3');
  await builder.getByLabel('Planned days to finish').fill('20');
  await button(builder, 'Save').click();
  await see(builder, 'Add daily labour to predict');
  // The form is opened again now, while the rate is still 14, and stays open until the scope is
  // filled in. That makes it a stale form by the time it is saved.
  await button(builder, 'Terms & plan').click();

  // The rate is cut while he is reading it.
  const sub = await phoneOf(browser, site.subcontractor, orders);
  await see(sub, 'Agreed rate: ₹14 per sqft');
  // This write goes past both open pages, so the sub-contractor still reads 14 when he presses
  // accept. The first press must not bind him to 12.50, a rate he has not seen: it shows the new
  // terms and leaves acceptance pending, and only the second press agrees.
  await admin
    .from('project_subcontractors')
    .update({ rate: 12.5 })
    .eq('project_id', p_project)
    .throwOnError();
  const accept = button(sub, 'Work order accept karo (digital agreement)');
  await accept.click();
  await told(sub, 'Terms badal gaye hain');
  await see(sub, 'Agreed rate: ₹12.50 per sqft');
  await see(sub, 'Acceptance pending');
  await accept.click();
  await expect(sub.getByText('Agreement', { exact: true })).toBeVisible();

  // The builder's form opened before that, and leaves the new rate alone.
  await builder.getByLabel('Scope of work').fill('Plaster, labour only');
  await button(builder, 'Save').click();
  await see(builder, 'Agreed rate: ₹12.50 per sqft');
  // The builder's save changed the scope after the agreement, so the accept button is there again
  // and has to be pressed once more.
  await sub.reload();
  await accept.click();

  await sub.goto(labour);
  await sub.getByLabel('Skilled', { exact: true }).fill('3');
  // Odd input is brought to whole heads that are not negative: 2.7 masons become 2 and -4 others
  // become 0, as the builder's line shows below.
  await sub.getByLabel('Mason').fill('2.7');
  await sub.getByLabel('Others').fill('-4');
  await button(sub, 'Save count').click();
  await see(sub, 'Supervisor approval ka intezaar');
  await builder.goto(labour);
  await see(builder, 'Skilled 3 · Unskilled 0 · Mason 2 · Others 0');
  await button(builder, 'Approve').click();
  // The count changes from 2 masons to 1 while the approval dialog is open. Approving must then
  // fail, because the builder would confirm a number he was not shown. The second attempt starts
  // from the refreshed line and goes through.
  await admin
    .from('labour_attendance')
    .update({ mason: 1 })
    .eq('project_id', p_project)
    .throwOnError();
  await dialogButton(builder, 'Approve').click();
  await told(builder, 'Failed');
  await see(builder, 'Mason 1 ·');
  await button(builder, 'Approve').click();
  await dialogButton(builder, 'Approve').click();
  await see(builder, 'Approved');

  // 400 of the 1000 sqft are done, with 3 skilled and 1 mason approved. The forecast agrees with
  // the plan: 5 heads for 20 days are 100 man-days, or 10 sqft each, so the remaining 600 sqft
  // need 60 man-days, which is 15 days for 4 heads.
  const work = { p_node_id: node.data, p_report_id: 'day', p_date: todayStr(), p_qty_today: 400 };
  await site.supervisor.client.rpc('record_wbs_progress', work).throwOnError();
  await sub.goto(orders);
  await see(sub, '~15 din aur lagenge is pace pe');
  await see(sub, 'Aaj 4 labour (promise 5) — labour badhana hoga');
  await button(sub, 'Raise bill').click();
  const amount = sub.getByLabel('Bill amount (₹)');
  // The proposed amount is 400 sqft at 12.50, which is 5,000. It uses the rate agreed last, not
  // the first 14.
  await expect(amount).toHaveValue('5000');
  // An empty amount is refused, not taken as a bill of zero.
  await amount.fill('');
  await dialogButton(sub, 'Raise bill').click();
  await told(sub, 'Could not raise');
  await amount.fill('5,000');
  // The bill is stored although the page reports a failure, which is why 5,000 already shows as
  // billed. Pressing again once the network answers must end in success without a second bill,
  // hence the count of exactly one below.
  await loseAnswers(sub, '**/rpc/raise_subcontractor_bill');
  await dialogButton(sub, 'Raise bill').click();
  await told(sub, 'Could not raise');
  await see(sub, 'Pehle billed: ₹5,000');
  await sub.unrouteAll();
  await dialogButton(sub, 'Raise bill').click();
  await see(sub, 'Bill raised — verified DPR se match');
  await expect(sub.getByText('400 sqft · verified DPR se match')).toHaveCount(1);

  await builder.goto(`/project/${p_project}`);
  await button(builder, 'Baad me karunga').click();
  // Kept as a function because the account is opened a second time after leaving the page, to show
  // that an unanswered payment is still remembered then.
  const openAccount = async () => {
    await builder.getByRole('link', { name: /^Sub-contractor work/ }).click();
    await button(builder, 'Hisaab & history').click();
  };
  await openAccount();
  const advance = async (typed: string) => {
    await builder.getByPlaceholder('₹').fill(typed);
    await button(builder, 'Advance record karo').click();
  };
  // The first advance is stored but its answer is lost, so the builder cannot tell whether it
  // counted. The steps up to the balance check settle that question.
  await loseAnswers(builder, '**/rpc/add_sub_payment');
  await advance('1,000');
  await told(builder, 'Could not add');
  await builder.unrouteAll();
  const note = builder.getByPlaceholder('Note (optional)');
  // With a note added, the entry is no longer the same as the unanswered one, so the page asks
  // before recording it. Cancelling keeps the account at one advance.
  await note.fill('Cash');
  await advance('1,000');
  await told(builder, 'Pichli entry shayad darj ho chuki hai', 'Cancel');
  // Whoever leaves the page meanwhile and types it again means the same one.
  await button(builder, 'Go back').click();
  await openAccount();
  await advance('1,000');
  await expect(builder.getByPlaceholder('₹')).toHaveValue('');
  // 5,000 billed less a single advance of 1,000. Had the retyped advance counted as new, 3,000
  // would be left.
  await see(builder, 'Balance due₹4,000');
  await button(builder, 'Approve').click();
  await button(builder, 'Pay').click();
  await see(builder, 'Ab ₹4,000 dena hai');
  await dialogButton(builder, 'Pay').click();
  await see(builder, 'Balance due₹0');
  // The balance is already zero after the payment of 4,000, so a further 200 shows as paid in
  // excess, not as a negative balance. The sub-contractor's page must give the same sums: advances
  // 1,000 + 200, paid 4,000, extra 200.
  await advance('200');
  await see(builder, 'Extra diya₹200');
  await builder.getByPlaceholder('e.g. Column C3').fill('Curing roz karo');
  await button(builder, 'Send').click();
  await expect(button(builder, 'Done')).toBeVisible();

  await sub.reload();
  await see(sub, 'Advance₹1,200Paid₹4,000Extra diya₹200');
  await see(sub, '1 open instruction — neeche dekhein');
  await button(sub, 'Hisaab & history').click();
  // Four heads at 1,500 cost 6,000 against 5,000 billed, hence a loss of 1,000.
  await sub.getByLabel('Avg labour cost').fill('1,500');
  await see(sub, '₹1,000Loss');
  await button(sub, 'Done').click();
  await see(sub, ' · done ');

  // Same item, report id and date as before, now with the full 1000 sqft, so no work remains. The
  // forecast must drop to 0 days and the warning about finishing late must go.
  await site.supervisor.client
    .rpc('record_wbs_progress', { ...work, p_qty_today: 1000 })
    .throwOnError();
  await sub.reload();
  await see(sub, '~0 din aur lagenge is pace pe');
  await expect(sub.getByText('kaam time pe khatam nahi hoga')).toHaveCount(0);
});

test('a gang that another follows keeps its own account, and loses none of it unasked', async ({
  browser,
}) => {
  test.slow();
  const site = await newSite();
  const p_project = site.project;
  const { client: builder } = site.builder;
  const addItem = async (p_name: string) => {
    const item = { p_project, p_name, p_type: 'stage', p_total_qty: 1000, p_qty_unit: 'sqft' };
    return (await builder.rpc('set_wbs_node', item).throwOnError()).data;
  };
  // The items are created one after the other. Only the id of Plaster is kept, since Roof is
  // picked by its name on the page.
  const [plaster] = [await addItem('Plaster'), await addItem('Roof')];
  // Every gang gets the same name, rate and item, and only the scope tells them apart. That makes
  // it possible to check that their accounts do not mix.
  const addGang = async (p_scope: string) => {
    const terms = { p_project, p_name: 'Iqbal', p_scope, p_rate: 10, p_basis: 'per_sqft' };
    const p_id = crypto.randomUUID();
    await builder.rpc('add_subcontractor', { ...terms, p_id }).throwOnError();
    await builder.rpc('set_subcontractor_plan', { p_id, p_wbs_node_id: plaster }).throwOnError();
    return p_id;
  };
  // Records work on the shared item for a day counted back from today. It names no gang, so
  // nothing in the record says who did it.
  const work = (p_qty_today: number, ago: number) =>
    site.supervisor.client
      .rpc('record_wbs_progress', {
        ...{ p_node_id: plaster, p_report_id: 'day', p_date: shiftYMD(todayStr(), -ago) },
        p_qty_today,
      })
      .throwOnError();
  const first = await addGang('Ground floor');
  const advance = { p_project, p_subcontractor_id: first, p_kind: 'advance', p_amount: 2000 };
  await builder.rpc('add_sub_payment', advance).throwOnError();
  await work(560, 1);

  const page = await phoneOf(browser, site.builder, `/project/${p_project}/subcontractor`);
  // 560 sqft at 10 are 5,600, less the advance of 2,000. Verified work counts towards the balance
  // before it is billed.
  await see(page, 'Balance due₹3,600');
  await button(page, 'Terms & plan').click();
  await page.getByLabel('Agreed rate (₹)').fill('1,200');
  await button(page, 'Roof').click();
  await dialogButton(page, 'Save').click();
  // Moving the order to another item at another rate would drop 5,600 of unbilled work from the
  // account. The page names that sum and asks first; cancelling leaves the order as it was.
  await told(page, 'Iqbal ka ₹5,600 ka verified kaam abhi bill nahi hua', 'Cancel');
  await dialogButton(page, 'Cancel').click();

  await button(page, 'Raise bill').click();
  await expect(page.getByLabel('Bill amount (₹)')).toHaveValue('5600');
  await dialogButton(page, 'Raise bill').click();
  await see(page, '560 sqft · verified DPR se match');
  await button(page, 'Terms & plan').click();
  await page.getByLabel('Agreed rate (₹)').fill('1,200');
  await button(page, 'Roof').click();
  await dialogButton(page, 'Save').click();
  // Once the work is billed, the same change is turned down, and the rate is still 10 after the
  // form is closed.
  await told(page, 'Is order ka bill ya payment ho chuka hai');
  await dialogButton(page, 'Cancel').click();
  await see(page, 'Agreed rate: ₹10 per sqft');

  await addGang('First floor');
  await work(300, 0);
  await page.reload();
  // The 300 sqft belong to an item two orders share, so both show them as unbilled while neither
  // balance grows: the first stays at 3,600 and the second at 0.
  await expect(page.getByText('Unbilled verified kaam is item ka: 300 sqft')).toHaveCount(2);
  await see(page, 'Balance due₹3,600');
  await see(page, 'Balance due₹0');
  await button(page, 'Raise bill').last().click();
  // With the work open to either gang, no amount or quantity is proposed. The person billing has
  // to claim them, and only then does the second balance become 300 × 10 = 3,000.
  await expect(page.getByLabel('Bill amount (₹)')).toHaveValue('');
  await expect(page.getByLabel('Claimed qty')).toHaveValue('');
  await page.getByLabel('Bill amount (₹)').fill('3000');
  await page.getByLabel('Claimed qty').fill('300');
  await dialogButton(page, 'Raise bill').click();
  await see(page, '300 sqft · verified DPR se match');
  await see(page, 'Balance due₹3,000');
  await see(page, 'Iqbal · First floor');
  await button(page, 'Approve').last().click();
  await button(page, 'Pay').click();
  // The sum to pay is the bill of 5,600 less the advance of 2,000, not the whole bill.
  await told(page, 'Ab ₹3,600 dena hai', 'Pay');

  // Two counts for one gang and day: six heads saved by the supervisor, which show as approved,
  // and a pending row of six more. Approving the second would add up to 12, so the builder is told
  // the total before it counts.
  const count = { p_project, p_date: todayStr(), p_subcontractor_id: first, p_skilled: 6 };
  await site.supervisor.client
    .rpc('save_labour_attendance', { ...count, p_id: `${first} supervisor` })
    .throwOnError();
  const entry = { project_id: p_project, work_date: todayStr(), subcontractor_id: first };
  await admin
    .from('labour_attendance')
    .insert({ ...entry, id: `${first} gang`, skilled: 6, status: 'pending' })
    .throwOnError();
  await page.goto(`/project/${p_project}/labour`);
  await button(page, 'Iqbal · Ground floor').click();
  await see(page, 'Is din 6 workers pehle se approved hain');
  await button(page, 'Approve').click();
  await told(page, 'ye jod kar 12 ho jayenge', 'Cancel');
});

test("the general gang has one count a day, and is never saved over a day that hasn't loaded", async ({
  browser,
}) => {
  test.slow();
  const site = await newSite();
  const progress = `/project/${site.project}/progress`;
  const page = await phoneOf(browser, site.engineer, progress);
  await page.getByRole('tab', { name: 'Labour' }).click();
  const [mason, save] = [page.getByLabel('Mason'), button(page, 'Save labour')];
  // The colleague's page is open and loaded before the first save, so it does not know of the
  // masons entered next.
  const colleague = await phoneOf(browser, site.supervisor, progress);
  await colleague.getByRole('tab', { name: 'Labour' }).click();
  await expect(button(colleague, 'Save labour')).toBeEnabled();
  // Saving 6 after 4 must show 6, not 10: a second save replaces the day's count.
  for (const heads of ['4', '6']) {
    await mason.fill(heads);
    await save.click();
    await see(page, `${heads}Gang total`);
  }

  // The stale page sends only what was changed on it. The 6 masons saved elsewhere survive and the
  // total becomes 6 + 2 = 8.
  await colleague.getByLabel('Others').fill('2');
  await button(colleague, 'Save labour').click();
  await see(colleague, '8Gang total');

  // A day that failed to load must not look like a day with no labour. The fields are blank, but
  // saving stays disabled until the load succeeds, or blanks could overwrite a real count.
  await cutOff(page, '**/labour_attendance*');
  await button(page, 'Previous day').click();
  await expect(mason).toHaveValue('');
  await expect(save).toBeDisabled();
  const retry = page.getByText('Is din ka labour load nahi hua');
  await expect(retry).toBeVisible();
  await page.unrouteAll();
  // Typed before the retry on purpose: the load that follows must not wipe the 2.
  await mason.fill('2');
  await retry.click();
  await save.click();
  await see(page, '2Gang total');

  // The query is only built here and is sent when it is awaited below. Ordering by date makes the
  // comparison independent of the order of saving.
  const counts = admin
    .from('labour_attendance')
    .select('work_date, mason')
    .eq('project_id', site.project);
  expect((await counts.order('work_date')).data).toEqual([
    { work_date: shiftYMD(todayStr(), -1), mason: 2 },
    { work_date: todayStr(), mason: 6 },
  ]);

  const client = await phoneOf(browser, site.client, progress);
  await client.getByRole('tab', { name: 'Labour' }).click();
  await see(client, 'Mason 6 · Skilled 0 · Unskilled 0 · Others 2');
});

test('a page left open overnight counts the new day, and keeps the old one', async ({
  browser,
}) => {
  const site = await newSite();
  const context = await browser.newContext();
  await signInAs(context, site.supervisor);
  const page = await context.newPage();
  // The clock has to be set before the page first loads, so that the page starts on the evening of
  // 10 May.
  await page.clock.install({ time: '2026-05-10T20:00:00+05:30' });
  await page.goto(`/project/${site.project}/progress`);
  await page.getByRole('tab', { name: 'Labour' }).click();
  const countMasons = async (heads: string) => {
    await page.getByLabel('Mason').fill(heads);
    await button(page, 'Save labour').click();
    await see(page, `${heads}Gang total`);
  };
  await countMasons('14');
  // Typed but not saved. After twelve hours it is 08:00 on 11 May; the 3 must neither slip into
  // the new day nor get lost, and is found again under the previous day.
  await page.getByLabel('Skilled', { exact: true }).fill('3');
  await page.clock.fastForward('12:00:00');
  await expect(page.getByLabel('Mason')).toHaveValue('');
  await expect(button(page, 'Next day')).toBeDisabled();
  await countMasons('6');
  await button(page, 'Previous day').click();
  await expect(page.getByLabel('Skilled', { exact: true })).toHaveValue('3'); // waited there
  await button(page, 'Save labour').click();
  // The 14 masons already saved plus the 3 skilled that were waiting.
  await see(page, '17Gang total');

  const counts = admin
    .from('labour_attendance')
    .select('work_date, mason, skilled')
    .eq('project_id', site.project);
  expect((await counts.order('work_date')).data).toEqual([
    { work_date: '2026-05-10', mason: 14, skilled: 3 },
    { work_date: '2026-05-11', mason: 6, skilled: 0 },
  ]);
});
