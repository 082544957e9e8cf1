/*
 * Follows one wall through its before, during and after checks, as seen by the members of a site.
 * Each test makes a fresh site whose plan, agreement and document agree in numbers, then opens the
 * wall in a separate browser context for each member, with storage and a network switch of its
 * own. Going offline on one phone while another goes on working brings about the conflicts that
 * have to be merged. Results are read from the screens, from the phone's storage and, with admin
 * rights, from the project's tables.
 */
import { type Browser, expect, type Page, type Route } from '@playwright/test';
import { admin, newSite, signInAs, solveSum } from '#/e2e/people';
import { backOnline, beginSigning, sign, withPhoto } from '#/e2e/siteSteps';
import { standInForGoogle } from '#/e2e/standIns/drive';
import { button, fillPhone, printedBy, see, told } from '#/e2e/steps';
import { test } from '#/e2e/test';
import { todayStr } from '#/i18n/days';

/** A site whose plan has 10 cum of brickwork, and whose document has a wall for it, with a visit if `started`. */
async function newWallSite({ started = false } = {}) {
  const site = await newSite();
  const { project: p_project, builder } = site;
  // Makes one node of the plan and returns what the call gives back, which serves as the parent of
  // the next. Both nodes get the full cost share and the same 10 cum, so they earn alike.
  const setNode = async (fields: { p_type: string; p_parent?: string | null }) => {
    // 500 bricks per cum: a visit of 4 cum must use up 4 × 500 = 2000.
    const perUnit = [{ material: 'Bricks', unit: 'nos', qtyPerUnit: 500 }];
    const { data } = await builder.client
      .rpc('set_wbs_node', {
        p_project,
        p_name: 'Brickwork',
        p_cost_pct: 100,
        p_total_qty: 10,
        p_qty_unit: 'cum',
        p_material_snapshot: { label: 'Brickwork', category: 'brickwork', unit: 'cum', perUnit },
        ...fields,
      })
      .throwOnError();
    return data;
  };
  // 100,000 for 10 cum makes 10,000 per cum, so 4 cum earn 40,000 and 2.5 cum earn 25,000. The
  // tests below count on these figures.
  await builder.client
    .rpc('set_agreement', { p_project, p_total: 100_000, p_terms: {} })
    .throwOnError();
  // The inner call finishes first, as arguments are evaluated before the call, so the stage exists
  // when the substage names it as its parent.
  const wbsNodeId = await setNode({
    p_type: 'substage',
    p_parent: await setNode({ p_type: 'stage' }),
  });

  // The text doubles as the id, which keeps the points of this wall distinct as long as no text
  // repeats.
  const lines = (texts: string[]) => ({ items: texts.map((text) => ({ id: text, text })) });
  const wall = {
    id: 'wall',
    name: 'Wall',
    checklistId: `wall-${p_project}`,
    level: 'basic',
    qtyUnit: 'cum',
    totalQty: 10,
    wbsNodeId,
    stages: {
      before: lines(['Layout marked']),
      during: lines(['Plumb', 'Joints filled']),
      after: lines(['Cured']),
    },
    beforeApproved: started,
    duringChecks: started ? [{ id: `visit-${p_project}`, stage: 'during', date: todayStr() }] : [],
  };
  const floors = [{ id: 'ground', name: 'Ground', segments: [wall] }];
  // One value for both the row and the snapshot, so that the two don't disagree about the age of
  // the document.
  const updatedAt = new Date().toISOString();
  const snapshot = {
    id: p_project,
    name: 'Villa',
    linkedProjectId: p_project,
    schemaVersion: 2,
    updatedAt,
    subProjects: [{ id: 'house', name: 'House', floors }],
  };
  // Written past the app with admin rights, but under the builder's id, so the document is there
  // before any phone opens it.
  await admin
    .from('quality_projects')
    .insert({
      id: p_project,
      project_id: p_project,
      user_id: builder.id,
      snapshot,
      updated_at: updatedAt,
    })
    .throwOnError();
  return site;
}

/**
 * Gives each member a context of their own, so that neither storage nor offline mode is shared
 * between two phones. It returns once the before check can be seen: the wall has loaded by then,
 * and a test may cut the network at once.
 */
async function openWall(browser: Browser, who: Parameters<typeof signInAs>[1], project: string) {
  const context = await browser.newContext();
  await signInAs(context, who);
  const google = await standInForGoogle(context);
  const page = await context.newPage();
  await page.goto(`/quality2/segment?pid=${project}&spid=house&fid=ground&segid=wall`);
  await expect(page.getByRole('button', { name: /Before check/ })).toBeVisible();
  return { page, context, google };
}

const tick = (page: Page, line: string) => page.getByRole('checkbox', { name: line }).click();
/**
 * Returns the raw text, not a parsed object, so that two readings can be compared to the letter.
 */
const kept = (page: Page, pid: string) =>
  page.evaluate((key) => localStorage.getItem(key), `quality2.project.${pid}`);

test('an activity is checked from start to completion in flight mode, and the project follows', async ({
  browser,
}) => {
  const { project, engineer } = await newWallSite();
  const { page, context, google } = await openWall(browser, engineer, project);
  await context.setOffline(true);
  await see(page, '⟢ Pehle Before check approve kijiye.');

  // Opening a check and leaving it again must write nothing. Otherwise a mere look would count as
  // a change to be sent.
  const untouched = await kept(page, project);
  await button(page, 'Open Before check').click();
  await see(page, 'Before check · 0/1 checked');
  await page.goBack();
  await button(page, 'Open Before check').click();
  expect(await kept(page, project)).toBe(untouched);
  await tick(page, 'Layout marked');
  await sign(page);
  await button(page, '✓ Approve start of work').click();
  await solveSum(page, 'Approve');

  await button(page, '＋ New during check').click();
  await tick(page, 'Plumb');
  // Typed key by key, as a person would. A remark on a point that isn't ticked counts as an issue,
  // hence 1 of 2 checked with 1 issue.
  await page.getByLabel('Remark on point 2').pressSequentially('Hollow joints');
  await button(page, '📷 Photo').last().click();
  await withPhoto(page, '🖼 Gallery');
  await expect(button(page, 'Photo 1, not uploaded yet')).toBeVisible();
  await see(page, 'During check · 1/2 checked · ⚠ 1 issue');
  await sign(page);
  await page.getByLabel('Ye check kaha ho raha hai?').fill('North side');
  await page.getByLabel('Is visit me kitna kaam hua?').fill('4');
  await button(page, '✓ Submit during check').click();
  await told(page, /During check submit ho gaya ✓\s+📴 Abhi phone me hai/);
  await see(page, '4/10 cum done · 1 during-visits');

  await button(page, 'Open After check').click();
  await tick(page, 'Cured');
  // Completion is refused while the issue from the visit is open. After it is resolved the same
  // button goes on to the sum, and the tick on 'Cured' doesn't have to be set again.
  await button(page, '✓ Mark segment Completed').click();
  await see(page, '1 open issue abhi baaki hai.');
  await button(page, 'OK').click();
  await page.goBack();
  await button(page, 'Resolve').click();
  await button(page, 'Resolved ✓').click();
  await button(page, 'Open After check').click();
  await button(page, '✓ Mark segment Completed').click();
  await solveSum(page, 'Approve');
  await expect(button(page, 'View / edit After check')).toBeVisible();

  // Reads with admin rights, so what comes back doesn't depend on what a member may see.
  const rows = async (
    table:
      | 'work_log'
      | 'work_issues'
      | 'material_consumption'
      | 'work_quality_checks'
      | 'project_wbs_nodes',
  ) => (await admin.from(table).select().eq('project_id', project)).data;
  // Still empty although the visit was submitted: offline, the work waits on the phone.
  expect(await rows('work_log')).toEqual([]);
  // What waits is sent from any screen.
  const wall = page.url();
  await button(page, 'Go back').click();
  // The quality screens must be left before the network returns, otherwise the test wouldn't show
  // that sending works without them.
  await expect(page).not.toHaveURL(/quality/);
  await context.setOffline(false);
  // Waits for the before, during and after checks. The tables below are read once, without
  // polling, so they count on being filled by the time the third row is there.
  await expect.poll(() => rows('work_quality_checks')).toHaveLength(3);
  expect(await rows('work_log')).toMatchObject([
    { qty: 4, location: 'North side', on_hold: false, author_id: engineer.id },
  ]);
  // 4 of 10 cum at 100,000 gives 40,000, both on the substage and on its parent stage.
  const earned = { earned_amount: 40_000 };
  expect(await rows('project_wbs_nodes')).toMatchObject([earned, earned]);
  expect(await rows('material_consumption')).toMatchObject([{ material: 'Bricks', qty: 2000 }]);
  expect(await rows('work_issues')).toMatchObject([
    { detail: 'Hollow joints', status: 'resolved' },
  ]);

  // The photo follows by itself, into Drive and into the project's copy of the visit.
  const copies = async () => JSON.stringify(await rows('work_quality_checks'));
  // The upload to Drive comes after the rows, so the copy of the visit is polled until it points
  // there. One file in the end means that the photo went up just once.
  await expect.poll(copies).toContain('"backend":"drive"');
  expect(google.files).toHaveLength(1);

  await page.goto(wall);
  await button(page, '🖨 Share PDF').click();
  // The stages start selected, so this click takes 'Before' out of the report.
  await tick(page, 'Before — start approval');
  const report = await printedBy(page, '🖨 Share selected PDF');
  // The s flag lets the dots run across line ends. The pattern also fixes the order: the visit's
  // place, the remark, its photo embedded as data, then the after check.
  expect(report).toMatch(/North side.*Hollow joints.*<img alt="" src="data:image.*③ After/s);
  expect(report).not.toContain('① Before');
});

test("of two members on one activity, neither signs under the other's name nor ticks his defect away", async ({
  browser,
}) => {
  const { project, supervisor, engineer } = await newWallSite();
  const { page: hers } = await openWall(browser, supervisor, project);
  await button(hers, 'Open Before check').click();
  await sign(hers);
  const { page: his, context } = await openWall(browser, engineer, project);
  await button(his, 'Open Before check').click();
  // He sees her signature on his own phone. After he approves it must still carry her role, not
  // his.
  await see(his, '✍ Supervisor');
  await button(his, '✓ Approve start of work').click();
  await solveSum(his, 'Approve');
  await button(his, 'View / edit Before check').click();
  await see(his, '✍ Supervisor');
  await his.goBack();

  // His approval has to lock the screen that she still has open.
  await see(hers, '🔒 Approved & locked');
  await hers.goBack();
  await button(hers, '＋ New during check').click();
  await tick(hers, 'Plumb');
  await his.getByRole('button', { name: '1 daily check' }).click();
  await his.getByRole('button', { name: '📅' }).click();
  // Her tick must have arrived before he goes offline. Only then does his click on 'Plumb' take a
  // tick away instead of setting one.
  await see(his, '1/2 checked');
  await context.setOffline(true);
  await tick(his, 'Plumb');
  await his.getByLabel('Remark on point 1').fill('Leans');
  // She changes the other point while he is cut off. Merged point by point, 'Joints filled' stays
  // ticked and 'Plumb' becomes an issue: 1 of 2 checked on both phones.
  await tick(hers, 'Joints filled');
  await see(hers, '2/2 checked');
  await backOnline(his);
  for (const page of [hers, his]) {
    await see(page, '1/2 checked · ⚠ 1 issue');
    await expect(page.getByLabel('Remark on point 1')).toHaveValue('Leans');
  }
});

test('two members who sign one check at the same moment have both signed', async ({ browser }) => {
  const { project, supervisor, engineer } = await newWallSite();
  const { page: his } = await openWall(browser, supervisor, project);
  const { page: hers } = await openWall(browser, engineer, project);
  for (const page of [his, hers]) await button(page, 'Open Before check').click();
  // Leaves the signature unfinished, so that the other member's can arrive in the middle of it.
  await beginSigning(his);
  await sign(hers);
  // Polls his storage until her drawn signature is in it. 'Done' is pressed after that, so his
  // save starts from a document that has already changed under the open pad.
  await expect.poll(() => kept(his, project)).toContain('"paths":["M');
  await button(his, 'Done').click();
  await see(hers, '✍ Supervisor');
  for (const page of [his, hers]) await expect(button(page, 'Signature')).toHaveCount(2);
});

test("a colleague's late submit takes back neither the quantity nor the ticks of a visit", async ({
  browser,
}) => {
  // Starts with an approved before check and a visit of today, so both members work on the same
  // visit instead of beginning one each.
  const { project, supervisor, engineer } = await newWallSite({ started: true });
  const { page: his, context } = await openWall(browser, supervisor, project);
  const { page: hers } = await openWall(browser, engineer, project);
  for (const page of [his, hers]) {
    await page.getByRole('button', { name: '1 daily check' }).click();
    await page.getByRole('button', { name: '📅' }).click();
  }
  await context.setOffline(true);
  await tick(his, 'Joints filled');
  // Typing 5 and clearing it leaves an edited but empty field. His late submit must not put that
  // emptiness over the 4 that she sends meanwhile.
  for (const typed of ['5', '']) await his.getByLabel('Is visit me kitna kaam hua?').fill(typed);
  await tick(hers, 'Plumb');
  await hers.getByLabel('Is visit me kitna kaam hua?').fill('4');
  await button(hers, '✓ Submit during check').click();
  await told(hers, 'During check submit ho gaya ✓');

  await button(his, '✓ Submit during check').click();
  await told(his, '📴 Abhi phone me hai');
  await context.setOffline(false);
  // Counts the ticks in all stored checks of the project. Two are expected: her 'Plumb' and his
  // 'Joints filled'.
  const checked = async () => {
    const { data } = await admin.from('work_quality_checks').select().eq('project_id', project);
    return JSON.stringify(data).match(/"checked":true/g);
  };
  await expect.poll(checked).toHaveLength(2);
  // One row of 4 cum: his submit neither adds a second entry nor resets the first.
  const { data: work } = await admin.from('work_log').select().eq('project_id', project);
  expect(work).toMatchObject([{ qty: 4 }]);
  await see(his, '4/10 cum done');
});

test("a client is told that the project doesn't take their checks", async ({ browser }) => {
  // The client may fill in checks on the phone. The app says beforehand that they stay there, and
  // says again after the approval and after the visit that the project has no record.
  const { project, client } = await newWallSite();
  const { page } = await openWall(browser, client, project);
  await see(page, 'Aapke badlav sirf is phone me rahenge.');
  await button(page, 'Open Before check').click();
  await button(page, '✓ Approve start of work').click();
  await solveSum(page, 'Approve');
  await told(page, 'Project me record nahi hua');
  await button(page, '＋ New during check').click();
  await button(page, '✓ Submit during check').click();
  await told(page, 'Project me record nahi hua');
});

test('a full phone says so, and a slow submit tells its result without closing another screen', async ({
  browser,
}) => {
  const { project, builder } = await newWallSite();
  const { page } = await openWall(browser, builder, project);
  await button(page, '✎ Edit points').click();
  // The second list on the screen is that of the during stage. The new point comes third, after
  // 'Plumb' and 'Joints filled', moves up to second place and is then renamed there.
  await page.getByPlaceholder('New checklist point…').nth(1).fill('Bricks soaked');
  await button(page, '＋ Add').nth(1).click();
  await button(page, 'Move point 3 up').click();
  // Labels match by part and without regard to case, so without exact this would also find the
  // buttons that move point 2.
  await page.getByLabel('Point 2', { exact: true }).fill('Bricks wet');
  await page.goBack(); // with the keyboard still in the field
  await button(page, 'Open Before check').click();
  await button(page, '✓ Approve start of work').click();
  await solveSum(page, 'Approve');
  await button(page, '＋ New during check').click();
  // The number and the new text prove that the order and the last edit were both kept, although
  // the field was never left before going back.
  await tick(page, '2. Bricks wet');

  await fillPhone(page, true);
  await page.getByLabel('Is visit me kitna kaam hua?').fill('2.5');
  await button(page, '✓ Submit during check').click();
  await see(page, 'Save nahi hua');
  // Neither sign of success may show beside the error.
  await expect(page.getByText('Auto-saved')).toBeHidden();
  await expect(page.getByText('Submitted')).toBeHidden();

  await fillPhone(page, false);
  // The resolver itself serves as the route handler: the promise yields the intercepted call,
  // which hangs until it is continued. This gives the test time to change screens in mid-submit.
  const slow = new Promise<Route>((held) => page.route('**/rpc/log_work', held));
  await button(page, '✓ Submit during check').click();
  const call = await slow;
  await page.goBack();
  await button(page, '✎ Edit points').click();
  await call.continue();
  // 2.5 of 10 cum at 100,000. The result appears over the editing screen, and closing it must
  // leave that screen open.
  await see(page, '₹25,000 ka kaam DPR me record hua');
  await see(page, '📦 1 material ki consumption');
  await button(page, 'OK').click();
  await expect(page).toHaveURL(/editcl/);
});

test('a visit that is put right and submitted again is no longer said to be on hold', async ({
  browser,
}) => {
  const { project, builder } = await newWallSite();
  const { page } = await openWall(browser, builder, project);
  await button(page, 'Open Before check').click();
  await button(page, '✓ Approve start of work').click();
  await solveSum(page, 'Approve');
  await button(page, '＋ New during check').click();
  // The remark on an unticked point makes an issue, so the worth of the 4 cum, 40,000, is held
  // back.
  await page.getByLabel('Remark on point 1').fill('Leans');
  await page.getByLabel('Is visit me kitna kaam hua?').fill('4');
  await button(page, '✓ Submit during check').click();
  await told(page, '₹40,000 hold pe hai — 1 issue');

  await page.getByRole('button', { name: '1 daily check' }).click();
  await page.getByRole('button', { name: '📅' }).click();
  // The remark stays, but on a ticked point it no longer counts as an issue. Submitting the same
  // visit again must release the same 40,000.
  await tick(page, 'Plumb');
  await button(page, '✓ Submit during check').click();
  await told(page, '₹40,000 ka kaam DPR me record hua');
});

test("an administrator's picture and video show under a point", async ({ browser }) => {
  const { project, engineer } = await newWallSite();
  // The role is set before the member signs in, so the app starts with it.
  await admin.from('profiles').update({ app_role: 'admin' }).eq('id', engineer.id).throwOnError();
  const { page, context } = await openWall(browser, engineer, project);
  // Answers requests for the video's preview picture with a local file, so the test doesn't depend
  // on YouTube.
  await context.route(/img\.youtube\.com/, (route) => route.fulfill({ path: 'assets/icon.png' }));
  await button(page, 'Open Before check').click();
  await button(page, 'Guidance for point 1').click();
  await see(page, 'Is point ke liye guidance abhi nahi jodi gayi.');

  const video = page.getByRole('link', { name: 'How-to video' });
  // A link that couldn't be saved must not show as if it had been. Back online, the same button
  // saves it without typing it again.
  await context.setOffline(true);
  await page.getByPlaceholder('YouTube link').fill('https://youtu.be/abcDEF123_-');
  await button(page, 'Save video link').click();
  await see(page, 'Save nahi hua');
  await expect(video).toBeHidden();

  await context.setOffline(false);
  await button(page, 'Save video link').click();
  await expect(video).toBeVisible();
  await withPhoto(page, '🖼 Gallery');
  await expect(page.getByRole('link', { name: 'Reference image' })).toBeVisible();
  // Adding the picture must not wipe out the video, as both belong to the guidance of one point.
  await expect(video).toBeVisible();
});
