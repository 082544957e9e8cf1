import { expect, type Page } from '@playwright/test';
import { admin, newPerson, newSite, phoneOf, signInAs, solveSum } from '#/e2e/people';
import { demoId } from '#/e2e/screens';
import { standInForAi } from '#/e2e/standIns/ai';
import { standInForGoogle } from '#/e2e/standIns/drive';
import { button, fillPhone, see, told } from '#/e2e/steps';
import { test } from '#/e2e/test';
import { documentShape, type ProjectV2 } from '#/qualitydocs/model/document';
import { AI_KEY, cutOff, nonsense, says } from '#/tests/gemini';

/**
 * Several links may match a loose name, and Playwright refuses to click an ambiguous locator, so
 * the last match in page order is taken.
 */
const open = (page: Page, name: string | RegExp) => page.getByRole('link', { name }).last().click();
const pick = (page: Page, name: RegExp) => page.getByRole('button', { name }).last().click();

/**
 * A missing key becomes an empty string, on which JSON.parse throws, so a document that was never
 * stored fails the test here. The type is a cast: nothing checks the shape.
 */
const storedDoc = (page: Page, id: string): Promise<ProjectV2> =>
  page.evaluate((id) => JSON.parse(localStorage.getItem(`quality2.project.${id}`) ?? ''), id);

test('floors and activities come from the plan, and an own checklist from two AI variants', async ({
  browser,
  context,
  page,
}) => {
  // Triples the timeout, as this journey goes through many screens and ends with a second phone.
  test.slow();
  const site = await newSite('Hill House');
  // A quantity of 0 gives a null unit, so 'Lift pit' comes from the plan without a measure, and
  // the form has to supply one later.
  const stage = (name: string, floor_label: string, activity: string, qty: number) => ({
    name,
    pct: 30,
    floor_label,
    activities: [{ name: activity, pct: 100, qty, unit: qty ? 'cum' : null }],
  });
  // The three labels differ just in case and a trailing space. They must fold into one floor,
  // 'Ground', named after the first spelling.
  const p_stages = [
    stage('Foundation', 'Ground', 'Footings', 18),
    stage('Walls', 'ground ', 'Brickwork', 40),
    stage('Services', 'GROUND', 'Lift pit', 0),
  ];
  // The client reports a failed call in its result; throwOnError turns that into an exception, so
  // a refused import stops the test here and not at a missing floor.
  await site.builder.client
    .rpc('import_wbs', { p_project: site.project, p_stages, p_mode: 'append' })
    .throwOnError();

  const ai = await standInForAi(context, { withKey: false });
  await signInAs(context, site.builder);
  await page.goto(`/project/${site.project}/quality`);
  await button(page, 'Sub project').click();
  await open(page, /Sub project 1/);
  await button(page, '⬇ WBS se floors layein').click();
  await told(page, '1 floor WBS se aa gaya ✓');
  // A second import finds the floor by its label and adds nothing.
  await button(page, '⬇ WBS se floors layein').click();
  await told(page, 'Saare WBS floors pehle se yahan maujood hain ✓');

  await open(page, /Ground/);
  await button(page, '⬇ WBS se import').click();
  // The boxes start ticked, so this click leaves 'Lift pit' out: 3 activities become the 2 that
  // the next button counts. It stays free to be linked to the own checklist below.
  await page.getByRole('checkbox', { name: 'Lift pit' }).click();
  await button(page, 'Aage: checklist (2)').click();
  await button(page, '✚ 2 activities banayein').click();
  await told(page, /2 work activities ban gayi ✓\s+Checklist baad me/);
  await see(page, '🧱 Walls');
  await see(page, '⟢ pichli activity pending');

  await button(page, '＋ Add work activity').click();
  await button(page, '＋ Create a custom checklist template').click();
  await page.getByLabel('Checklist name').fill('Lift QC');
  await button(page, '✨ AI se checklist banayein').click();
  await button(page, 'Key set karein').click();
  await page.waitForURL('**/ai');
  // The key is put straight into storage, without the form of the key screen. Going back must then
  // find the name 'Lift QC' still filled in, as it isn't typed again.
  await page.evaluate((key) => localStorage.setItem('ai:key:gemini', key), AI_KEY);
  await page.goBack();

  // Holds the second AI answer until the test calls answerNow. Without this the progress text
  // could vanish before it is looked for.
  let answerNow = () => {};
  const slow = new Promise<void>((resolve) => {
    answerNow = resolve;
  });
  // Merging drops 'PIT DRY HAI' as a repeat of 'Pit dry hai' whatever the case. That leaves 3
  // points before, 1 during and 1 after.
  const variants = says(
    JSON.stringify({
      cpwd: { before: ['Pit dry hai', 'Shaft plumb ±25 mm'], during: ['Rails aligned'], after: [] },
      nbc: { before: ['PIT DRY HAI', 'Pit depth 1.6 m'], during: [], after: ['Load test'] },
    }),
  );
  // The answers are used up in this order: an unreadable one, the held variants, then a broken
  // connection for the attempt after the merge.
  ai.will(nonsense, (request) => slow.then(() => variants(request)), cutOff);
  await button(page, '✨ AI se checklist banayein').click();
  await see(page, 'AI ka jawab samajh nahi aaya');
  await button(page, '↻ Dobara try karein').click();
  await see(page, 'checklist bana raha hai…');
  answerNow();
  await button(page, '🪄 Dono merge').click();
  await button(page, '↻ Dobara banayein').click();
  await expect(page.getByRole('alert').filter({ hasText: /fetch/i })).toBeVisible();
  // Item 2 is 'Shaft plumb ±25 mm'. That it is there to remove shows that the failed repeat left
  // the merged list alone.
  await button(page, 'Before work: remove item 2').click();
  // The typed number '2)' is taken off, and the focus stays for the next item. The count is now 2
  // before, 1 during and 2 after, the 5 on the save button.
  await page.getByLabel('After work: new item').fill('2) Licence mila');
  await page.keyboard.press('Enter');
  await expect(page.getByLabel('After work: new item')).toBeFocused();
  await button(page, 'Rails aligned').click();
  await page.getByLabel('During work: item 1').fill('Rails aligned ±1 mm');
  await button(page, '✚ Checklist save karein (5 items)').click();
  await told(page, '"Lift QC" ab template list me dikhegi.', 'Theek hai');

  await pick(page, /My Checklists/);
  await pick(page, /Lift QC 5 pts/);
  await pick(page, /Lift pit/);
  // The amount is read out of the text as 12.5. The custom unit is blank, so the activity is
  // counted in 'nos', not in the typed 'cum'.
  await page.getByLabel('Total qty').fill('12.5 cum');
  await page.getByPlaceholder('custom unit…').fill(' ');
  // A double click must add one activity. The comparison of the stored floors below would fail on
  // a second, since array lengths have to agree.
  await button(page, '✚ Add work activity').dblclick();
  await see(page, '0/12.5 nos done');

  const { subProjects } = await storedDoc(page, site.project);
  // Compares the texts and their number and order, while ids and other fields of an item are left
  // open.
  const texts = (...texts: string[]) => ({ items: texts.map((text) => ({ text })) });
  expect(subProjects[0]?.floors).toMatchObject([
    {
      name: 'Ground',
      segments: [
        { name: 'Footings', totalQty: 18, qtyUnit: 'cum', order: 0 },
        { name: 'Brickwork', order: 1 },
        {
          name: 'Lift QC',
          wbsNodeName: 'Lift pit',
          order: 2,
          stages: {
            before: texts('Pit dry hai', 'Pit depth 1.6 m'),
            during: texts('Rails aligned ±1 mm'),
            after: texts('Load test', 'Licence mila'),
          },
        },
      ],
    },
  ]);

  await test.step('a floor that is deleted on another phone takes no activity', async () => {
    // The form is opened and filled in before the other phone deletes the floor, so that it still
    // points at a floor that is about to go.
    await page.goBack();
    await button(page, '＋ Add work activity').click();
    await pick(page, /Plastering Work/);
    const engineer = await phoneOf(browser, site.engineer, `/project/${site.project}/quality`);
    await open(engineer, /1 floors · 0\/3/);
    await button(engineer, 'Delete Ground').click();
    await told(engineer, 'Floor aur uske work activities delete karein?', 'Delete');
    // The deletion has to reach this phone first. Pressing the button earlier would add the
    // activity to a floor that still exists here.
    await expect(page.getByRole('link', { name: 'Ground', exact: true })).toBeHidden({
      timeout: 15_000,
    });
    await button(page, '✚ Add work activity').click();
    await told(page, 'Ye floor ab nahi hai');
  });

  // The same person has just worked on the site's document, yet this list of projects stays empty.
  await page.goto('/quality2');
  await see(page, 'Abhi koi project nahi.');
});

test('a project of one’s own: a full phone adds nothing, and no backup no delete', async ({
  context,
  page,
}) => {
  const google = await standInForGoogle(context);
  await signInAs(context, await newPerson('Meera'));
  await page.goto('/quality2');
  await page.getByLabel('New project').fill(' Green Park ');
  await button(page, '＋ Create project').click();
  await page.getByPlaceholder('Sub-project (e.g. Bungalow A)').fill('Tank');
  // The failed save must not leave 'Tank' on the screen. Once there is room, the same button works
  // without typing the name again.
  await fillPhone(page, true);
  await button(page, '＋ Add').click();
  await see(page, 'Save nahi hua');
  await see(page, 'Abhi koi sub-project nahi.');
  await fillPhone(page, false);
  await button(page, '＋ Add').click();
  await open(page, /Tank 0 floors/);
  await page.getByPlaceholder('Floor (e.g. Ground Floor)').fill('Base');
  await button(page, '＋ Floor').click();
  await open(page, /Base/);
  await button(page, '＋ Add work activity').click();
  await pick(page, /Waterproofing Work/);
  await button(page, '✚ Add work activity').click();
  await see(page, 'Koi open issue nahi.');
  await open(page, 'Projects');

  await button(page, '✎ Rename').click();
  await page.getByRole('dialog').getByRole('textbox').fill('Blue Park');
  await button(page, 'Save').click();
  // Waits for the rename dialog to go, so that the next steps don't meet two dialogs.
  await expect(page.getByRole('dialog')).toBeHidden();

  const remove = async () => {
    await button(page, '🗑 Delete').click();
    await solveSum(page, 'Next');
    await told(page, '"Blue Park" delete ho jayega. Pehle aapke Google Drive', 'Yes, delete');
  };
  // With the upload refused, deleting without a backup is offered as a separate question. 'Cancel'
  // has to keep the project, or the second removal would find nothing.
  google.trouble = { at: /upload/, answer: 503 };
  await remove();
  await told(page, 'Delete without backup', 'Cancel');
  google.trouble = null;
  await remove();
  await see(page, '☁ 1 pending — Sync now');
  await see(page, 'Abhi koi project nahi.');
  // The first file is already the good one, so the refused upload left none behind. Its name comes
  // from the new project name, 'Blue Park', not from 'Green Park'.
  expect(google.files[0]?.name).toMatch(/^QC-backup-blue-park-\d+\.json$/);
  expect(String(google.files[0]?.bytes)).toContain('Waterproofing Work');
});

test('a card’s figures lead to the activities and issues that they count', async ({
  context,
  page,
}) => {
  const { data } = await admin
    .from('quality_projects')
    .select('snapshot')
    .eq('id', demoId('bungalow'))
    .single();
  // The later fields override the snapshot's. JSON.stringify leaves out the undefined link, so the
  // copy is stored as a project that belongs to no site.
  const copy = {
    ...documentShape.parse(data?.snapshot, { mode: 'strip' }),
    id: 'copy',
    linkedProjectId: undefined,
  };
  // Runs before the page's own scripts on every load, so the app finds the document at its first
  // start. The key has to end in the id of the copy.
  await context.addInitScript(
    (doc) => localStorage.setItem('quality2.project.copy', doc),
    JSON.stringify(copy),
  );
  await signInAs(context, await newPerson('Imran'));
  await page.goto('/quality2');
  await pick(page, /active ›/);
  await pick(page, /brickwork/i);
  await see(page, '12 during-visits');
  await page.goBack();
  await pick(page, /open issues — tap to view/);
  // The search has to ignore both the case and the spaces around the word.
  await page.getByPlaceholder(/^Search/).fill(' BRICKWORK ');
  await page.getByText('Open checklist ›').click();
  // The address must name the activity, the stage and the visit, so the link leads to the exact
  // check that holds the issue.
  await page.waitForURL(/quality2\/check.*segid=1-gf-brickwork&stage=during&checkid=/);
});
