// One job from its quotation to the confirmed payment, each person on a phone of their own.
// All is done on the screens, and whoever is next comes to it through their notification.
//
//   Quotation   brickwork 20 cum × 6,000 + plaster 2,000 sqft × 40       2,00,000
//               less 10 %, then 18 % GST: 1,80,000 × 1.18                2,12,400
//   Plan        brickwork is 60 % of it: 1,27,440 ÷ 20 cum                  6,372 a cum
//   Work        8 cum × 6,372                                              50,976
//   Progress    8 ÷ 20 × 60 %                                                  24 %
//   Stock       40 bags arrive, 8 cum × 1.5 bags are used                      28 bags
//   Spent       cement 40 × 390 = 15,600, masons 8 × 900 = 7,200,
//               a day of the supervisor = 1,200                            24,000
//   Received    of the bill of 50,976 the client pays                      40,000
//   Due         50,976 − 40,000                                            10,976
//   Surplus     40,000 − 24,000                                            16,000
//   Cost index  50,976 ÷ 24,000                                              2.12
import { expect, type Page } from '@playwright/test';
import { admin, newSite, phoneOf, solveSum } from '#/e2e/people';
import {
  acceptProposal,
  addStage,
  addSubProject,
  backOnline,
  beginActivity,
  beginRequest,
  convertQuotation,
  giveSiteMix,
  sign,
  standAtSite,
  withPhoto,
} from '#/e2e/siteSteps';
import { button, press, see, told } from '#/e2e/steps';
import { test } from '#/e2e/test';

/**
 * The plan, the work order, the import and the quality screen all find the activity by this text,
 * so it must stay the same throughout.
 */
const BRICKWORK = 'Internal Wall Brick Masonry';
/**
 * A 9 and the last nine digits of the clock in milliseconds make ten digits that differ from run
 * to run, so the invitation sent by number isn't likely to meet a client of an earlier run.
 */
const CLIENT_MOBILE = `9${String(Date.now()).slice(-9)}`;

/**
 * Elements that are in the page but not visible are passed over, and of several visible matches
 * the first is taken.
 */
const shown = (page: Page, text: string | RegExp) =>
  page.getByText(text).filter({ visible: true }).first();
/**
 * The last visible match is the newest one: after "＋ Add item" the same labels lead to the second
 * item, not to the first.
 */
const box = (page: Page, label: string) =>
  page.getByLabel(label, { exact: true }).filter({ visible: true }).last();
/** A closing sheet still holds the focus, and what is typed meanwhile is lost. */
const sheetCloses = (page: Page) => expect(page.getByRole('dialog')).toHaveCount(0);

/** Taps the newest notification with this title. */
async function follow(page: Page, title: string) {
  await page.goto('/me/notifications');
  await shown(page, title).click();
  // Waits until the tap has led away, so that the caller's next step doesn't act on the list of
  // notifications.
  await expect(page).not.toHaveURL(/notifications/);
}

/** Each figure stands next to its label, before or after it. */
async function figures(page: Page, expected: Record<string, string>) {
  for (const [label, figure] of Object.entries(expected)) {
    // Climbs from the label to its parent and looks for the figure in there, so the same amount
    // elsewhere on the screen doesn't count. The exact match keeps ₹16,000 from being found inside
    // a longer text.
    const beside = page.getByText(label, { exact: true }).filter({ visible: true }).locator('..');
    // The label is passed as the message of the assertion, so a failure names the figure that was
    // wrong.
    await expect(beside.getByText(figure, { exact: true }).first(), label).toBeVisible();
  }
}

// Limits each single action such as a click or a fill; the ten minutes set in the test are for the
// whole run.
test.use({ actionTimeout: 30_000 });

test('one site, from the quotation to the confirmed payment', async ({ browser }) => {
  test.setTimeout(600_000);
  const people = await newSite();
  const mobile = { mobile: CLIENT_MOBILE };
  // Has to be in the profile before the quotation is converted, since the client is invited by
  // this number and not by email.
  await admin.from('profiles').update(mobile).eq('id', people.client.id).throwOnError();
  const builder = await phoneOf(browser, people.builder, '/quotation');
  const client = await phoneOf(browser, people.client);
  const supervisor = await phoneOf(browser, people.supervisor);
  const engineer = await phoneOf(browser, people.engineer);
  const consultant = await phoneOf(browser, people.consultant);
  const supplier = await phoneOf(browser, people.supplier);
  const mason = await phoneOf(browser, people.subcontractor);

  // The step hands back the project's path, on which each later screen address is built.
  const home = await test.step('a quotation becomes a project', async () => {
    await builder.getByRole('link', { name: /^Blank/ }).click();
    await box(builder, 'Client / prospect name').fill('Meera Joshi');
    await box(builder, 'Client phone').fill(CLIENT_MOBILE);
    await box(builder, 'Project / work title').fill('Joshi House');
    // Fills the fields in the order in which they are written in the object.
    const price = async (item: Record<string, string>) => {
      for (const [label, text] of Object.entries(item)) await box(builder, label).fill(text);
    };
    await price({ 'Description of work': 'Brickwork', Qty: '20', unit: 'cum', Rate: '6000' });
    await press(builder, '＋ Add item');
    await price({ 'Description of work': 'Plaster', Qty: '2000', unit: 'sqft', Rate: '40' });
    await price({ 'Discount %': '10', 'GST %': '18' });
    await press(builder, 'Back to list');
    await see(builder, 'Joshi House · ₹ 2,12,400');
    await convertQuotation(builder);
    await press(builder, 'Open agreement');
    await builder.waitForURL(/agreement$/);
    // For an address ending in /p/7/agreement this leaves /p/7. The wait before it matters: read
    // too early, the address would still be that of the quotation list.
    return new URL(builder.url()).pathname.replace('/agreement', '');
  });
  const open = (page: Page, screen: string) => page.goto(`${home}/${screen}`);

  async function join(page: Page) {
    await follow(page, 'You are invited');
    await press(page, 'Accept invitation');
    await page.waitForURL(home);
  }

  await test.step('the agreement is signed', async () => {
    // The client joins before the proposal is sent, and then reaches it through the notification
    // that the sending causes.
    await join(client);
    await press(builder, 'Send to client');
    await see(builder, 'Awaiting client approval.');
    await follow(client, 'Project cost · ₹2,12,400');
    await acceptProposal(client);
    await see(client, 'Accept kiya: ');
    await follow(builder, 'Proposal accepted');
    await see(builder, 'Accept kiya: ');
  });

  await test.step('the team joins', async () => {
    await open(builder, 'members');
    // as const keeps each entry a fixed triple, so that role, person and phone have their own
    // types when taken apart.
    for (const [role, { email }, phone] of [
      [/Supervisor/, people.supervisor, supervisor],
      [/Engineer/, people.engineer, engineer],
      [/Consultant/, people.consultant, consultant],
      [/Supplier/, people.supplier, supplier],
      [/Sub-?contractor/i, people.subcontractor, mason],
    ] as const) {
      await builder.getByRole('button', { name: role }).first().click();
      await box(builder, 'Email').fill(email);
      await press(builder, 'Send invite');
      await told(builder, 'They already have an account and were notified.', 'Done');
      // The invited person accepts before the next invitation goes out, so the newest "You are
      // invited" on each phone is the one just sent.
      await join(phone);
    }
  });

  await test.step('the plan is approved', async () => {
    await open(builder, 'wbs');
    await addStage(builder, 'GF Brickwork & Plaster', '100');
    // The stage is the whole contract at 100 %, so 60 % of the stage is also 60 % of the price.
    // The name must be the one that the later steps look for.
    const walls = { name: BRICKWORK, category: 'Brick', pct: '60', qty: '20', unit: 'cum' };
    await beginActivity(builder, walls);
    // Given before saving, as it belongs to the activity being entered. It is what turns 8 cum of
    // work into 12 bags used when the stock is checked.
    await giveSiteMix(builder, '1.5');
    await press(builder, 'Save');
    // The next activity opens a sheet of its own, which must not be filled while this one is still
    // closing.
    await sheetCloses(builder);
    const plaster = { category: 'Plaster', pct: '40', qty: '2000', unit: 'sqft' };
    await beginActivity(builder, { name: 'Internal Wall Plaster', ...plaster });
    await press(builder, 'Save');
    await see(builder, 'Activities total: 100% of stage ✓');
    await press(builder, 'Generate & send for approval');
    await see(builder, 'Schedule sent — awaiting client approval.');
    await follow(client, 'Payment schedule');
    await acceptProposal(client);
    // One acceptance is from the agreement and the second from the schedule just approved; both
    // stand on the client's screen.
    await expect(client.getByText('Accept kiya: ')).toHaveCount(2);
  });

  await test.step('the supervisor checks in', async () => {
    // The centre of the site is taken from where the builder's phone is, so the builder has to
    // stand there too. It must be set before the supervisor's check-in can be found to be on site.
    await standAtSite(builder);
    await open(builder, 'attendance');
    await press(builder, 'Set to my location');
    await see(builder, 'Centre set');
    await standAtSite(supervisor);
    await open(supervisor, 'attendance');
    await withPhoto(supervisor, 'Check in');
    await see(supervisor, 'Checked in — you are on site');
  });

  await test.step('fifty bags of cement are ordered, and forty arrive and are paid', async () => {
    // Each turn of the order starts the same way: the notification leads to the screen, and the
    // request is opened by its item and quantity. The 50 stays in that name even after only 40
    // have arrived.
    const takeUp = async (page: Page, notification: string) => {
      await follow(page, notification);
      await page.getByRole('button', { name: /Cement 50/ }).click();
    };
    await open(supervisor, 'material');
    await beginRequest(supervisor, 'Cement', '50');
    await press(supervisor, 'Send request');
    await see(supervisor, 'Unassigned');
    await takeUp(supplier, 'New material request');
    // 19,500 for 50 bags is 390 a bag, the price at which the 40 that arrive are invoiced later.
    // The comma is typed as part of the amount.
    await supplier.getByPlaceholder('Total ₹').fill('19,500');
    await press(supplier, 'Submit quotation');
    await see(supplier, '₹19,500');
    await takeUp(builder, 'Quotation received');
    await press(builder, 'Approve');
    // What the builder sees after approving is waited for, so the supplier isn't sent looking
    // before the approval has gone through.
    await see(builder, 'Save receipt');
    await takeUp(supplier, 'Quotation approved');
    await press(supplier, 'Mark dispatched');
    await see(supplier, /^Dispatched$/);
    await takeUp(supervisor, 'Material dispatched');
    // The delivery note says 50 and 40 came. The difference makes the order Partial, and the stock
    // grows by what came, not by what was written.
    await supervisor.getByLabel('Challan: Cement').fill('50');
    await supervisor.getByLabel('Aaya: Cement').fill('40');
    await press(supervisor, 'Save receipt');
    // The anchors ask for an element holding this word alone, which a sentence with the word in it
    // can't satisfy.
    await see(supervisor, /^Partial$/);
    await takeUp(supplier, 'Material partly received');
    await supplier.getByPlaceholder('Amount ₹').fill('15,600');
    await supplier.getByPlaceholder('Invoice #').fill('SA/7');
    await press(supplier, 'Raise invoice');
    await see(supplier, '#SA/7 · Raised');
    await takeUp(builder, 'Invoice raised');
    await press(builder, 'Pay');
    await see(builder, '#SA/7 · Paid');
  });

  await test.step('a gang is taken on and counted', async () => {
    await open(builder, 'labour');
    await builder.getByPlaceholder('Name').fill('Iqbal');
    await builder.getByPlaceholder('Email').fill(people.subcontractor.email);
    await press(builder, 'Add sub-contractor');
    // The emptied field shows that the entry was taken. Leaving for the next screen before that
    // could cut the request off.
    await expect(builder.getByPlaceholder('Name')).toHaveValue('');
    await open(builder, 'subcontractor');
    await press(builder, 'Set terms & plan');
    await builder.getByLabel('Agreed rate (₹)').fill('900');
    await press(builder, 'per cum');
    // Ties the gang to the brickwork, so that the quantity checked there can be billed at 900 per
    // cum.
    await builder.getByRole('button', { name: BRICKWORK }).click();
    await press(builder, 'Save');
    await sheetCloses(builder);
    await open(mason, 'subcontractor');
    await press(mason, 'Work order accept karo (digital agreement)');
    await see(mason, /^Agreement$/);

    await open(mason, 'labour');
    await box(mason, 'Mason').fill('2');
    await box(mason, 'Unskilled').fill('3');
    await press(mason, 'Save count');
    await see(mason, 'Supervisor approval ka intezaar');
    await follow(supervisor, 'Labour count to approve');
    // The groups that were left blank on the mason's phone arrive as zeros.
    await see(supervisor, 'Skilled 0 · Unskilled 3 · Mason 2 · Others 0');
    await press(supervisor, 'Approve');
    // Any text will do for the question; what counts is that its own Approve button is pressed
    // after the one on the screen.
    await told(supervisor, /./, 'Approve');
    await see(supervisor, /^Approved$/);
  });

  await test.step('the engineer takes the brickwork from the plan', async () => {
    await open(engineer, 'quality');
    await addSubProject(engineer, 'House');
    // Anchored because the project is called Joshi House, which a plain "House" would match as
    // well.
    await shown(engineer, /^House$/).click();
    await engineer.getByPlaceholder('Floor (e.g. Ground Floor)').fill('Ground Floor');
    await press(engineer, '＋ Floor');
    await shown(engineer, /^Ground Floor$/).click();
    await press(engineer, '⬇ WBS se import');
    // The activities of the plan come ticked, so this click takes the plaster out and leaves the
    // one counted in the next button.
    await engineer.getByRole('checkbox', { name: 'Internal Wall Plaster' }).click();
    await press(engineer, 'Aage: checklist (1)');
    await shown(engineer, 'Brick Work (Chinai)').click();
    await press(engineer, '✚ 1 activities banayein');
    await told(engineer, '1 work activity ban gayi');
    await shown(engineer, BRICKWORK).click();
  });

  await test.step('a check fails without a network, and holds the value of its work', async () => {
    // The work must be fully open before the network goes, because nothing further could be loaded
    // afterwards.
    await expect(button(engineer, 'Open Before check')).toBeVisible();
    await engineer.context().setOffline(true);
    await press(engineer, 'Open Before check');
    await sign(engineer);
    await press(engineer, '✓ Approve start of work');
    await solveSum(engineer, 'Approve');
    await sheetCloses(engineer);
    await press(engineer, '＋ New during check');
    // The remark is the only thing entered on a point, and it is enough to raise the issue: no
    // answer is tapped.
    await box(engineer, 'Remark on point 2').fill('East wall 12 mm out of plumb');
    await engineer.getByLabel('Is visit me kitna kaam hua?').fill('8');
    await see(engineer, '⚠ 1 issue');
    await press(engineer, '✓ Submit during check');
    // The check is accepted on the phone although nothing can be sent yet.
    await told(engineer, 'During check submit ho gaya ✓');

    await open(client, 'progress');
    // The client still sees nothing built, since the check is waiting on the engineer's phone.
    // This has to be read before the connection returns.
    await see(client, '₹0 of ₹2,12,400 built');
    await backOnline(engineer);
    // The client's screen isn't opened again in between: the value of 8 cum appears there as held
    // once the engineer's phone has sent its check.
    await see(client, '₹50,976 hold pe');
  });

  await test.step('the wall is put right', async () => {
    await press(engineer, 'Resolve');
    await press(engineer, 'Resolved ✓');
    await see(client, 'Quality OK');
    // Comes after "Quality OK", since a count of zero would also be true of a screen that hasn't
    // caught up yet.
    await expect(client.getByText(/hold pe|Open issues/)).toHaveCount(0);
  });

  await test.step('the gang and the supervisor are paid', async () => {
    await open(mason, 'subcontractor');
    await press(mason, 'Raise bill');
    // The amount is worked out from the checked quantity and the agreed rate: 8 cum × 900. Waiting
    // for it also shows that the form is open before the same button name is pressed again to send
    // the bill.
    await expect(mason.getByLabel('Bill amount (₹)')).toHaveValue('7200');
    await press(mason, 'Raise bill');
    await see(mason, '8 cum · verified DPR se match');
    await follow(builder, 'Sub-contractor bill raised');
    await press(builder, 'Approve');
    await press(builder, 'Pay');
    // No space, because the label and the amount are separate pieces whose texts are joined when
    // read together.
    await see(builder, 'Paid₹7,200');

    await open(builder, 'staff');
    await builder.getByRole('button', { name: /^Supervisor Supervisor/ }).click();
    await press(builder, 'Daily wage');
    await builder.getByLabel('Per-day wage').fill('1,200');
    await press(builder, 'Save');
    await see(builder, '₹1,200 / day');
    await builder.getByRole('tab', { name: 'Payroll' }).click();
    await press(builder, 'Mark paid');
    // One day's wage, matching the single check-in made earlier.
    await told(builder, 'Mark ₹1,200 as paid to Supervisor', 'Mark paid');
    await see(builder, 'Paid ₹1,200');
  });

  await test.step('the work is billed, paid and confirmed', async () => {
    await open(builder, 'bills');
    await press(builder, 'Bill draft dekhein');
    await press(builder, 'Client ko bhejein');
    await see(builder, 'Awaiting client');
    // Nobody types the amount of this bill. It comes from the work whose issue was resolved, and
    // the notification is found by its text instead of its title.
    await follow(client, '₹50,976 · Waiting for your approval.');
    await press(client, 'Approve bill');
    await solveSum(client, 'Approve');
    await see(client, 'RA Bill #1 approve ho gaya.');
    await open(client, 'payments');
    await box(client, 'Amount (₹)').fill('40,000');
    await press(client, 'Record payment');
    await see(client, 'Client ne diya');
    await follow(builder, 'Please confirm a payment');
    // A payment recorded by the client needs the builder's word, so the client is only told that
    // it is confirmed after this.
    await press(builder, 'Confirm');
    await see(builder, 'confirmed by Builder');
    await follow(client, 'Payment confirmed');
    await see(client, 'Advance khatam — kaam ₹50,976, paid ₹40,000');
  });

  await test.step('the ledger agrees', async () => {
    await open(builder, 'ledger');
    await figures(builder, { 'Net surplus': '₹16,000' });
    const entries = builder.getByText(/^[+−]₹/);
    // A list of texts checks both number and order, newest first: the cement was paid before the
    // gang, the supervisor and the client's payment. Together they make 40,000 − 1,200 − 7,200 −
    // 15,600 = 16,000. The minus is the typographic sign, not a hyphen, here and in the pattern
    // above.
    await expect(entries).toHaveText(['+₹40,000', '−₹1,200', '−₹7,200', '−₹15,600']);
  });

  await test.step('the stock agrees', async () => {
    await open(supervisor, 'inventory');
    // The row is read as one name: 40 bags came in, 12 were used and 28 are left.
    await expect(supervisor.getByRole('button', { name: /^Cement bag 40 12 0 28/ })).toBeVisible();
    await figures(supervisor, { 'Total items': '1' });
  });

  await test.step('the progress agrees', async () => {
    await open(client, 'progress');
    await figures(client, { '₹50,976 of ₹2,12,400 built': '24%' });
    await figures(client, { Paid: '₹40,000', 'Due now': '₹10,976' });
    // The engineer gets the same 24 % on the project's home screen, but as a share of the work and
    // without an amount.
    await engineer.goto(home);
    await see(engineer, /^24%$/);
    await open(engineer, 'wbs');
    await see(engineer, '8/20 cum');
  });

  await test.step('the financials agree', async () => {
    await builder.goto(home);
    // A prompt is put off first, then the figures of the home screen are read.
    await press(builder, 'Baad me karunga');
    await figures(builder, {
      'Total project cost': '₹2,12,400',
      'Worked (DPR)': '₹50,976',
      Billed: '₹50,976',
    });
    // The second group of figures is looked for only after this part has been opened.
    await builder.getByText('View analytics & EVM').click();
    await figures(builder, {
      Complete: '24%',
      CPI: '2.12',
      Material: '₹15,600',
      'Net surplus': '₹16,000',
    });
  });

  await test.step('the others see the project, and none of its money', async () => {
    for (const phone of [supervisor, engineer, consultant, supplier, mason]) {
      await phone.goto(home);
      // Proves that the page has loaded before the rupee sign is counted, as an empty page would
      // have none either.
      await see(phone, 'Project community');
      // Counts hidden elements too, so an amount that is in the page but not displayed would fail
      // the test. The supplier and the mason are included, although both have been paid on this
      // project.
      await expect(phone.getByText('₹')).toHaveCount(0);
    }
  });
});
