/*
 * Takes a work plan from its first stages to the client's approval, by way of a spreadsheet that
 * is downloaded, extended and imported again, and then edits the stages of another project. Pages
 * do what a user would do, while RPC calls and direct table access play the other people and read
 * back what was stored. The steps of the first test share one plan, so the percentages, the order
 * and the work recorded early on decide what the import, the proposal and the final counts must
 * show. Answers are lost on purpose around saving and importing, to prove that a second try adds
 * nothing twice.
 */
import { readFileSync } from 'node:fs';
import { read, utils, write } from '@e965/xlsx';
import { expect, type Page } from '@playwright/test';
import { loseAnswers } from '#/e2e/network';
import { admin, newSite, phoneOf } from '#/e2e/people';
import { addStage, beginActivity, giveSiteMix } from '#/e2e/siteSteps';
import { button, giveFile, press, see, told } from '#/e2e/steps';
import { test } from '#/e2e/test';

async function importFile(page: Page, buffer: Buffer, mode: string) {
  await giveFile(button(page, 'Excel import'), {
    name: 'plan.xlsx',
    mimeType: 'application/vnd.ms-excel',
    buffer,
  });
  await press(page, mode);
  await press(page, 'Import');
}

test('a builder lays out a plan, changes it in a spreadsheet, and his client approves it', async ({
  browser,
}) => {
  test.slow();
  const { project: p_project, builder, client, supervisor } = await newSite('Tower B (Phase 2)');
  // Asks the server anew at each call, so the result is the stored plan and not what the page
  // shows.
  const nodes = async () =>
    (await builder.client.rpc('list_wbs', { p_project }).throwOnError()).data;
  const page = await phoneOf(browser, builder, `/project/${p_project}/wbs`);
  await see(page, 'Not set');
  await addStage(page, 'Plinth Level', '30');
  await addStage(page, 'Foundation & Footing Level', '60');
  // 30 and 60 make 90, so a tenth of the cost is not yet assigned to a stage.
  await expect(button(page, 'Generate & send for approval')).toBeDisabled();

  const pcc = { name: 'Footing PCC', category: 'Concrete', pct: '100', qty: '12', unit: 'cum' };
  await beginActivity(page, pcc);
  await giveSiteMix(page, '3.4');
  await loseAnswers(page, '**/rpc/set_wbs_node');
  await press(page, 'Save');
  await told(page, 'Could not save');
  await page.unrouteAll();
  await press(page, 'Save');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  // Had the repeated save added a second activity, the total would be 200%.
  await see(page, 'Activities total: 100% of stage ✓');
  // One of the two stages has its activity now, so the notice remains for the other alone.
  await expect(page.getByText('Activity ke bina is stage ke kaam ki entry')).toHaveCount(1);

  await press(page, 'Reorder work stages');
  const handle = page.getByLabel('Move Foundation & Footing Level');
  await handle.hover();
  await page.mouse.down();
  // Moving in eight steps gives the page the moves in between, by which it can follow the drag.
  await page.mouse.move(300, 100, { steps: 8 });
  await page.mouse.up();
  await press(page, 'Save order');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  // After the reordering the foundation comes first and its activity second, so the first node is
  // skipped.
  const [, activity] = await nodes();
  const work = {
    p_node_id: activity?.id ?? '',
    p_report_id: 'r',
    p_date: '2026-01-05',
    p_qty_today: 3,
  };
  // Three of the 12 cum are recorded before the import, so that Replace has finished work to keep.
  await supervisor.client.rpc('record_wbs_progress', work).throwOnError();

  // The wait starts before the press, or a quick download could be missed.
  const downloading = page.waitForEvent('download');
  await press(page, 'Excel format');
  const download = await downloading;
  expect(download.suggestedFilename()).toBe('tower-b-phase-2-wbs.xlsx');
  const book = read(readFileSync(await download.path()));
  // An origin of -1 appends the row below the last one. The cell holds 0.1 shown as a percentage,
  // so Handover brings 10 and the stages reach 60 + 30 + 10 = 100.
  utils.sheet_add_aoa(book.Sheets.WBS ?? {}, [['Handover', { t: 'n', v: 0.1, z: '0%' }]], {
    origin: -1,
  });
  const changed: Buffer = write(book, { type: 'buffer' });
  await importFile(page, changed, 'Replace');
  await see(page, 'Import ho gaya — 3 stage, 1 activities.');
  // Replace must keep the activity's past: the 3 cum done and the chosen mix are still on it.
  expect((await nodes())[1]).toMatchObject({
    qty_done: 3,
    material_snapshot: { label: 'Site mix' },
  });

  // The cost is set behind the screen's back: the client still gets the true amounts.
  await builder.client.rpc('set_agreement', { p_project, p_total: 1_000_000 }).throwOnError();
  await press(page, 'Generate & send for approval');
  await see(page, 'Schedule sent — awaiting client approval.');
  const { data: proposal } = await admin
    .from('proposals')
    .select()
    .eq('project_id', p_project)
    .single()
    .throwOnError();
  // The amounts are 60%, 30% and 10% of 1,000,000. Their order also shows that the dragged order
  // was saved.
  expect(proposal).toMatchObject({
    title: 'Payment schedule · 3 stages',
    payload: {
      total: 1_000_000,
      milestones: [{ amount: 600_000 }, { amount: 300_000 }, { amount: 100_000 }],
    },
  });
  await client.client.rpc('decide_proposal', { p_id: proposal.id, p_accept: true }).throwOnError();
  await page.reload();
  await see(page, '✓ Client approved the payment schedule.');

  // Once the schedule is approved the same file can no longer replace the plan, but the dialog
  // stays open and Append is still accepted.
  await importFile(page, changed, 'Replace');
  await told(page, 'Replace nahi ho sakta');
  await press(page, 'Append');
  await loseAnswers(page, '**/rpc/import_wbs');
  await press(page, 'Import');
  await told(page, 'Import nahi hua');
  await page.unrouteAll();
  await press(page, 'Import');
  await see(page, 'Import ho gaya — 3 stage, 1 activities.');
  // Three stages and one activity make four nodes, and appending them once gives eight. Twelve
  // would mean that the import with the lost answer was counted as well.
  expect(await nodes()).toHaveLength(8);

  await see(await phoneOf(browser, client, `/project/${p_project}/wbs`), '3/12 cum · 25%');
  const site = await phoneOf(browser, supervisor, `/project/${p_project}/wbs`);
  await see(site, '3/12 cum');
  await expect(site.getByText('Project cost')).toHaveCount(0);
});

test('a builder renames a built-in stage, brings it back, and deletes a stage', async ({
  browser,
}) => {
  const { project, builder } = await newSite();
  const page = await phoneOf(browser, builder, `/project/${project}/wbs`);
  await press(page, '+ Add work stage');
  await press(page, 'Manage list');
  await press(page, 'Rename Anti-Termite Treatment');
  await page.getByLabel(/ka naya naam/).fill('Anti-Deemak');
  await press(page, 'Rename');
  await expect(button(page, 'Rename Anti-Deemak')).toBeVisible();
  await expect(button(page, 'Rename Anti-Termite Treatment')).toHaveCount(0);
  await press(page, 'Wapas lao');
  // It is enough that the button is in the document, even if it cannot be seen.
  await expect(button(page, 'Rename Anti-Termite Treatment')).toBeAttached();
  await press(page, 'Back');
  await press(page, 'Cancel');

  await addStage(page, 'Anti-Deemak', '5');
  await press(page, 'Edit');
  const own = { project_id: project };
  // The name changes in the database while the edit dialog is open. The match on the project keeps
  // the update away from the plans of other tests.
  await admin.from('project_wbs_nodes').update({ name: 'Termites' }).match(own).throwOnError();
  await page.getByLabel(/^% of /).fill('7');
  await press(page, 'Save');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await see(page, '7%');
  await press(page, 'Delete');
  // The dialog still held the old name when 7% was saved. Finding Termites here shows that saving
  // the percentage did not write that name back.
  await see(page, 'Delete "Termites" and its work activities?');
  await press(page, 'Delete');
  await see(page, 'No work stages yet.');
});
