/*
 * Covers the daily record of work: logging it, holding back its value for an issue, sending
 * reports and keeping other people's pages up to date. pricedSite supplies a single activity with
 * a simple price, so amounts can be worked out from square feet. Pages of several people stay open
 * side by side, and what one does is expected on another's without a reload. The remaining tests
 * lose answers, repeat requests or move the clock, and then compare the number of entries or the
 * stored rows.
 */
import { expect, type Page } from '@playwright/test';
import { cutOffUntilRetry, loseAnswers } from '#/e2e/network';
import { admin, newSite, phoneOf, signInAs } from '#/e2e/people';
import { button, see, told } from '#/e2e/steps';
import { test } from '#/e2e/test';
import { todayStr } from '#/i18n/days';

/** A site whose one activity is worth ₹100 a square foot. */
async function pricedSite() {
  const site = await newSite();
  const p_project = site.project;
  const { client } = site.builder;
  await client.rpc('set_agreement', { p_project, p_total: 600_000, p_terms: {} }).throwOnError();
  // The stage takes 100% of 600,000 over 6,000 sqft, which makes ₹100 each.
  const node = { p_name: 'Plaster', p_type: 'stage', p_cost_pct: 100, p_total_qty: 6000 };
  await client.rpc('set_wbs_node', { p_project, ...node, p_qty_unit: 'sqft' }).throwOnError();
  return { ...site, progress: `/project/${p_project}/progress` };
}

const EMPTY_DAY = 'No work logged for this day.';
const workDone = (page: Page) => page.getByPlaceholder('Work done');

test('value is held by an issue and released with it, while the client watches', async ({
  browser,
}) => {
  const site = await pricedSite();
  // The client's page opens first and is not reloaded in this test, so what appears on it later
  // has arrived live.
  const client = await phoneOf(browser, site.client, site.progress);
  await expect(client.getByText('₹0 of ₹6,00,000 built')).toBeVisible();
  await expect(client.getByRole('tab')).toHaveText(['🔨 Work', '👷 Labour']);
  await expect(client.getByRole('button', { name: /^(Add|Submit)/ })).toHaveCount(0);

  const supervisor = await phoneOf(browser, site.supervisor, site.progress);
  await expect(supervisor.getByText('kaam pura hua')).toBeVisible();
  await button(supervisor, 'Add').click();
  await workDone(supervisor).fill('Hall ceiling');
  await supervisor.getByPlaceholder('Qty').fill('1,200');
  // Choosing the activity also sets the unit, which is why sqft is checked without being typed.
  await button(supervisor, 'Plaster · 6,000 sqft left').click();
  await expect(supervisor.getByPlaceholder('Unit')).toHaveValue('sqft');
  // Switching quality off makes the work count as done but holds its value until the issue is
  // resolved.
  await supervisor.getByRole('switch', { name: 'Quality OK' }).click();
  await button(supervisor, 'Add work').click();
  await expect(supervisor.getByText('Kaam record ho gaya.')).toBeVisible();
  // 6,000 less the 1,200 just logged leaves 4,800. The supervisor reads quantities and no amounts.
  await expect(supervisor.getByText('Bacha: 4,800 sqft')).toBeVisible();
  await expect(supervisor.getByText('₹')).toHaveCount(0);

  // 1,200 sqft at ₹100 are ₹1,20,000, held and not yet counted as built.
  await expect(client.getByText('₹1,20,000 hold pe')).toBeVisible();
  await supervisor.getByRole('button', { name: /^Hall ceiling/ }).click();
  await button(supervisor, 'Mark resolved').click();
  await button(supervisor, 'Resolve').click();
  await expect(supervisor.getByText('resolved by Supervisor')).toBeVisible();
  await expect(client.getByText('Quality OK')).toBeVisible();
  await expect(client.getByText(/hold pe|Open issues/)).toHaveCount(0);

  await client.getByText('Proof & issues dekhe').click();
  await client.getByPlaceholder('Kya problem hai').fill('Cracks at the beam');
  await button(client, 'Raise issue').click();
  await expect(client.getByText('Issues · 1 open')).toBeVisible();
  // The client can raise an issue but gets no button to close it, not even for his own.
  await expect(button(client, 'Mark resolved')).toHaveCount(0);
});

test('a bad connection shows no empty day, and neither doubles nor replaces work', async ({
  browser,
}) => {
  const site = await pricedSite();
  const page = await phoneOf(browser, site.builder, site.progress);
  await expect(page.getByText(EMPTY_DAY)).toBeVisible();
  await button(page, 'Add').click();
  // Typed before the day is changed: the form keeps its text, and the work is later saved under
  // this name on the previous day.
  await workDone(page).fill('Porch');

  await cutOffUntilRetry(page, '**/rpc/list_work_log');
  await button(page, 'Previous day').click();
  await expect(button(page, 'Try again')).toBeVisible();
  // A failed load must offer a retry and not claim that nothing was logged.
  await expect(page.getByText(EMPTY_DAY)).toHaveCount(0);
  await button(page, 'Try again').click();
  await expect(page.getByText(EMPTY_DAY)).toBeVisible();

  await page.getByRole('button', { name: /^Plaster/ }).click();
  await loseAnswers(page, '**/rpc/log_work');
  // Both tries send the same work and lose the answer, and each error has to be closed with OK
  // before the next step.
  for (const _ of ['first try', 'second try']) {
    await button(page, 'Add work').click();
    await button(page, 'OK').click();
  }
  await page.unrouteAll();
  // A changed quantity makes this different work from what was sent before, so it must be stored
  // beside it: 50 sqft at ₹100 are ₹5,000.
  await page.getByPlaceholder('Qty').fill('50');
  await button(page, 'Add work').click();
  await expect(page.getByText('₹5,000 ka kaam record hua.')).toBeVisible();
  // Two entries are right: one for both lost tries and one for the changed form. Three would mean
  // that a try was doubled, one that the earlier work was replaced.
  await expect(page.getByText('Proof & issues dekhe')).toHaveCount(2);

  await button(page, 'Delete Porch').last().click();
  await button(page, 'Delete').click();
  // The deleted entry was the one with the 50 sqft. The other has no quantity and so adds no
  // value.
  await expect(page.getByText('₹0 of ₹6,00,000 built')).toBeVisible();
  await button(page, 'Jump to today').click();
  await expect(page.getByText(EMPTY_DAY)).toBeVisible();
});

test('a report submitted twice is one report, and a supplier sees none of it', async ({
  browser,
}) => {
  const site = await pricedSite();
  const page = await phoneOf(browser, site.engineer, site.progress);
  await page.getByRole('button', { name: /^Submit .* report$/ }).click();
  await expect(page.getByText('DPR submitted (aaj)')).toBeVisible();
  await expect(page.getByText('visible to the client')).toBeVisible();
  // Waiting starts before the click, so the answer to this second submission cannot slip by. The
  // table is read after it.
  const saved = page.waitForResponse(
    (answer) => answer.url().endsWith('save_daily_report') && answer.status() === 200,
  );
  await button(page, 'Dobara submit karein').click();
  await saved;
  const { data } = await admin.from('daily_reports').select().eq('project_id', site.project);
  // The id is made of the project, the day and the first eight characters of the author's id. A
  // second submission on the same day arrives at the same id, so one row is left.
  expect(data?.map(({ id }) => id)).toEqual([
    `dprday_${site.project}_${data?.[0]?.report_date}_${site.engineer.id.slice(0, 8)}`,
  ]);

  // Anybody can work out that id: a colleague who uses it hides nobody's report.
  const his = { p_id: data?.[0]?.id ?? '', p_project: site.project, p_date: todayStr() };
  await site.supervisor.client
    .rpc('save_daily_report', { ...his, p_summary: 'All quiet' })
    .throwOnError();
  const client = await phoneOf(browser, site.client, site.progress);
  await see(client, 'All quiet');
  await see(client, 'DPR for');

  const supplier = await phoneOf(browser, site.supplier, site.progress);
  await expect(supplier.getByText('Aapke role ke liye ye screen available nahi hai')).toBeVisible();
  await expect(supplier.getByRole('tab')).toHaveCount(0);
});

test('a check arrives with its issues and photos in one reload', async ({ browser }) => {
  const site = await pricedSite();
  const page = await phoneOf(browser, site.client);
  // Photos are answered from a local file, so the page needs no outside host to show them.
  await page.route('https://photos.test/**', (route) => route.fulfill({ path: 'assets/icon.png' }));
  let loads = 0;
  // Counting POST alone leaves out the OPTIONS request that a browser may send ahead of a call to
  // another origin.
  page.on('request', (call) => {
    if (call.method() === 'POST' && call.url().endsWith('list_work_log')) loads++;
  });
  await page.goto(site.progress);
  await expect.poll(() => loads).toBe(2); // on opening, and once the feed is connected

  const p_id = `check-${site.project}`;
  const p_date = todayStr();
  // Both calls below share this id, which ties the lines and issues of the check to its entry in
  // the work log.
  const check = { p_id, p_project: site.project, p_date, p_segment_ref: 'wall' };
  const faults = ['Hollow', 'Uneven', 'Dry'];
  const photos = [{ fileId: null, link: 'https://photos.test/1', backend: 'storage' }];
  const { client } = site.engineer;
  await client
    .rpc('log_work', { ...check, p_title: 'East wall', p_source: 'quality' })
    .throwOnError();
  await client
    .rpc('sync_quality_check', {
      ...check,
      p_stage: 'during',
      p_segment_name: 'East wall',
      p_lines: faults.map((id) => ({ id, text: id, remark: 'Redo', photos })),
      p_issues: faults.map((title) => ({ id: `${p_id}:${title}`, title, work_log_id: p_id })),
    })
    .throwOnError();
  await expect(page.getByText('Open issues · 3')).toBeVisible();
  await button(page, '📷 3').click();
  await expect(page.getByText('East wall (3)')).toBeVisible();
  await button(page, 'Close photos').click();
  // Two loads came before the check, so three means one reload for both calls together, with the
  // entry, its issues and its photos in it.
  expect(loads).toBe(3);

  await page.getByText('Proof & issues dekhe').click();
  await expect(page.getByText('0/3 points')).toBeVisible();
  await expect(page.getByRole('link', { name: 'Photo 1' })).toHaveCount(3);
  // Opening the details has loaded the photos again with their points, and the total must still be
  // three and not six.
  await button(page, '📷 3').click();
  await expect(page.getByText('East wall (3)')).toBeVisible();
});

test('work whose answer was lost before midnight is tried again for the same day', async ({
  context,
  page,
}) => {
  const site = await newSite();
  await signInAs(context, site.supervisor);
  // The clock has to be installed before the page opens, so that the app starts out on 10 May, ten
  // minutes before midnight in India.
  await page.clock.install({ time: '2026-05-10T23:50:00+05:30' });
  await page.goto(`/project/${site.project}/progress`);
  await button(page, 'Add').click();
  await page.getByPlaceholder('Work done').fill('Slab shuttering');
  await loseAnswers(page, '**/rpc/log_work', { times: 1 });
  await button(page, 'Add work').click();
  await told(page, 'Could not add');
  // Half an hour later it is 00:20 on 11 May, while the form still holds the work of the day
  // before.
  await page.clock.fastForward('00:30:00');
  await button(page, 'Add work').click();
  await expect(page.getByPlaceholder('Work done')).toBeHidden();

  // The query is not sent until it is awaited below. One row with the old date shows that the
  // retry neither added an entry nor moved the work to the new day.
  const logs = admin.from('work_log').select('work_date').eq('project_id', site.project);
  expect((await logs).data).toEqual([{ work_date: '2026-05-10' }]);
});
