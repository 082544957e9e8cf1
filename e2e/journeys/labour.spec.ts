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
  await button(builder, 'Terms & plan').click();

  // The rate is cut while he is reading it.
  const sub = await phoneOf(browser, site.subcontractor, orders);
  await see(sub, 'Agreed rate: ₹14 per sqft');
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
  await sub.reload();
  await accept.click();

  await sub.goto(labour);
  await sub.getByLabel('Skilled', { exact: true }).fill('3');
  await sub.getByLabel('Mason').fill('2.7');
  await sub.getByLabel('Others').fill('-4');
  await button(sub, 'Save count').click();
  await see(sub, 'Supervisor approval ka intezaar');
  await builder.goto(labour);
  await see(builder, 'Skilled 3 · Unskilled 0 · Mason 2 · Others 0');
  await button(builder, 'Approve').click();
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

  const work = { p_node_id: node.data, p_report_id: 'day', p_date: todayStr(), p_qty_today: 400 };
  await site.supervisor.client.rpc('record_wbs_progress', work).throwOnError();
  await sub.goto(orders);
  await see(sub, '~15 din aur lagenge is pace pe');
  await see(sub, 'Aaj 4 labour (promise 5) — labour badhana hoga');
  await button(sub, 'Raise bill').click();
  const amount = sub.getByLabel('Bill amount (₹)');
  await expect(amount).toHaveValue('5000');
  await amount.fill('');
  await dialogButton(sub, 'Raise bill').click();
  await told(sub, 'Could not raise');
  await amount.fill('5,000');
  await loseAnswers(sub, '**/rpc/raise_subcontractor_bill');
  await dialogButton(sub, 'Raise bill').click();
  await told(sub, 'Could not raise');
  await see(sub, 'Pehle billed: ₹5,000');
  await sub.unrouteAll();
  await dialogButton(sub, 'Raise bill').click();
  await see(sub, 'Bill raised — verified DPR se match');
  await expect(sub.getByText('400 qty · verified DPR se match')).toHaveCount(1);

  await builder.goto(orders);
  await button(builder, 'Hisaab & history').click();
  const advance = async (typed: string) => {
    await builder.getByPlaceholder('₹').fill(typed);
    await button(builder, 'Advance record karo').click();
  };
  await loseAnswers(builder, '**/rpc/add_sub_payment');
  await advance('1,000');
  await told(builder, 'Could not add');
  await builder.unrouteAll();
  const note = builder.getByPlaceholder('Note (optional)');
  await note.fill('Cash');
  await advance('1,000');
  await told(builder, 'Pichli entry shayad darj ho chuki hai', 'Cancel');
  await note.clear();
  await advance('1,000');
  await expect(builder.getByPlaceholder('₹')).toHaveValue('');
  await see(builder, 'Balance due₹4,000');
  await button(builder, 'Approve').click();
  await button(builder, 'Pay').click();
  await see(builder, 'Ab ₹4,000 dena hai');
  await dialogButton(builder, 'Pay').click();
  await see(builder, 'Balance due₹0');
  await advance('200');
  await see(builder, 'Extra diya₹200');
  await builder.getByPlaceholder('e.g. Column C3').fill('Curing roz karo');
  await button(builder, 'Send').click();
  await expect(button(builder, 'Done')).toBeVisible();

  await sub.reload();
  await see(sub, 'Advance₹1,200Paid₹4,000Extra diya₹200');
  await see(sub, '1 open instruction — neeche dekhein');
  await button(sub, 'Hisaab & history').click();
  await sub.getByLabel('Avg labour cost').fill('1,500');
  await see(sub, '₹1,000Loss');
  await button(sub, 'Done').click();
  await see(sub, ' · done ');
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
  const colleague = await phoneOf(browser, site.supervisor, progress);
  await colleague.getByRole('tab', { name: 'Labour' }).click();
  await expect(button(colleague, 'Save labour')).toBeEnabled();
  for (const heads of ['4', '6']) {
    await mason.fill(heads);
    await save.click();
    await see(page, `${heads}Gang total`);
  }

  await colleague.getByLabel('Others').fill('2');
  await button(colleague, 'Save labour').click();
  await see(colleague, '8Gang total');

  await cutOff(page, '**/labour_attendance*');
  await button(page, 'Previous day').click();
  await expect(mason).toHaveValue('');
  await expect(save).toBeDisabled();
  const retry = page.getByText('Is din ka labour load nahi hua');
  await expect(retry).toBeVisible();
  await page.unrouteAll();
  await mason.fill('2');
  await retry.click();
  await save.click();
  await see(page, '2Gang total');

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
  await page.clock.install({ time: '2026-05-10T20:00:00+05:30' });
  await page.goto(`/project/${site.project}/progress`);
  await page.getByRole('tab', { name: 'Labour' }).click();
  const countMasons = async (heads: string) => {
    await page.getByLabel('Mason').fill(heads);
    await button(page, 'Save labour').click();
    await see(page, `${heads}Gang total`);
  };
  await countMasons('14');
  await page.getByLabel('Skilled', { exact: true }).fill('3');
  await page.clock.fastForward('12:00:00');
  await expect(page.getByLabel('Mason')).toHaveValue('');
  await expect(button(page, 'Next day')).toBeDisabled();
  await countMasons('6');
  await button(page, 'Previous day').click();
  await expect(page.getByLabel('Skilled', { exact: true })).toHaveValue('3'); // waited there
  await button(page, 'Save labour').click();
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
