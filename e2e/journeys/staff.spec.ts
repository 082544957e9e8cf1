/*
 * Drives the staff pages of a project in the browser, with a separate phone for each person, and
 * checks what one person sees of another's work. The long first test is a chain: invitation,
 * attendance, leave, wage and payment each build on the rows the step before has left, so its
 * steps can't be reordered. Direct database writes stand in for changes made elsewhere while a
 * page is open. The two shorter tests start from a new site and deal with a stale list and a list
 * that fails to load.
 */
import { type Browser, expect, type Page } from '@playwright/test';
import { cutOff } from '#/e2e/network';
import { admin, newPerson, newSite, phoneOf } from '#/e2e/people';
import { standAtSite, withPhoto } from '#/e2e/siteSteps';
import { button, openTab, told } from '#/e2e/steps';
import { test } from '#/e2e/test';
import { todayStr } from '#/i18n/days';

/**
 * Runs `standAtSite` before handing the page over, so that callers can go straight to steps that
 * use the location. The type of `who` is taken from `phoneOf`, so the two can't drift apart.
 */
async function phoneAtSite(browser: Browser, who: Parameters<typeof phoneOf>[1], path: string) {
  const page = await phoneOf(browser, who, path);
  await standAtSite(page);
  return page;
}

/**
 * Labels such as "Mark paid" stand both on the page and in the dialog above it. The intersection
 * keeps just the button inside the modal element, since a click on a locator with two matches
 * would fail.
 */
const inDialog = (page: Page, name: string) =>
  page.getByRole('button', { name, exact: true }).and(page.locator('[aria-modal] *'));

test('from the invitation to the salary', async ({ browser }) => {
  test.slow();
  const site = await newSite();
  const ravi = await newPerson('Ravi');
  const [attendance, staff] = [
    `/project/${site.project}/attendance`,
    `/project/${site.project}/staff`,
  ];

  const builder = await phoneAtSite(browser, site.builder, attendance);
  await builder.getByPlaceholder('Radius (m)').fill('150');
  await button(builder, 'Set to my location').click();
  await expect(builder.getByText('Centre set · radius 150 m')).toBeVisible();
  await builder.getByRole('link', { name: /Staff & Payroll/ }).click();
  // Two addresses are separated by a semicolon, a word and a line break at once. The client's
  // address is refused as a supervisor, hence 1/2, and it alone stays in the field for another
  // try.
  await builder.getByLabel('Emails').fill(`${ravi.email}; and\n${site.client.email}`);
  await button(builder, 'Send invites').click();
  await expect(builder.getByText('1/2 supervisor invite(s) sent.')).toBeVisible();
  await expect(builder.getByLabel('Emails')).toHaveValue(site.client.email);

  // The token comes straight from the table, so no mail has to be read. `single` together with
  // `throwOnError` stops the test here unless exactly one invitation exists for this address.
  const { data: invitation } = await admin
    .from('invitations')
    .select('token')
    .eq('email', ravi.email)
    .single()
    .throwOnError();
  // Accepted before his phone opens the attendance page, which he needs to enter as a member of
  // the project.
  await ravi.client.rpc('accept_invitation', { p_token: invitation.token }).throwOnError();
  const his = await phoneAtSite(browser, ravi, attendance);
  await expect(button(his, 'Check out')).toBeDisabled();
  await withPhoto(his, 'Check in');
  await expect(his.getByText('Checked in — you are on site')).toBeVisible();
  await expect(button(his, 'Check in')).toBeDisabled();

  // This first attempt doesn't check him out: the page asks for the day's report instead. He
  // submits it, comes back and has to press "Check out" again below.
  await withPhoto(his, 'Check out');
  await expect(his.getByText('DPR not submitted')).toBeVisible();
  await button(his, 'Open Progress').click();
  await his.getByRole('button', { name: /^Submit .* report$/ }).click();
  await expect(his.getByText('DPR submitted (aaj)')).toBeVisible();
  await his.goBack();
  await expect(his.getByText('DPR done')).toBeVisible();
  // Just the photo store is unreachable, not the database. The check-out must count without its
  // photo, and the missing "Out photo" button on the builder's page later depends on this.
  await cutOff(his, '**/storage/v1/**');
  await withPhoto(his, 'Check out');
  await expect(his.getByText('have a good day! The photo could not be uploaded.')).toBeVisible();
  await expect(button(his, 'Check out')).toBeDisabled();

  await button(his, 'Request leave').click();
  await his.getByText('Se (from)').click();
  // Every month has a 28th, so this day can be picked whenever the test runs. For the same reason
  // the pattern below leaves month and year open.
  await his.getByText('28', { exact: true }).click();
  await button(his, 'Sick').click();
  await button(his, 'Send request').click();
  await expect(his.getByText(/^28 \w+ \d{4} · sick$/)).toBeVisible();

  await builder.goto(attendance);
  await expect(builder.getByText('On site', { exact: true })).toBeVisible();
  // The wait starts before the click, otherwise a quick response could pass unnoticed. It listens
  // on the whole context, so a photo that opens in another tab counts too.
  const opened = builder
    .context()
    .waitForEvent('response', (answer) => answer.url().includes('.jpg?token='));
  await button(builder, 'In photo').click();
  expect((await opened).headers()['content-type']).toBe('image/jpeg');
  await expect(button(builder, 'Out photo')).toHaveCount(0);
  await cutOff(builder, '**/storage/v1/**');
  await button(builder, 'In photo').click();
  await told(builder, 'Internet slow ya band hai');

  await builder.goto(`${staff}?tab=leaves`);
  await button(builder, 'Approve').click();
  await expect(builder.getByText('Approved', { exact: true })).toBeVisible();
  await openTab(builder, 'Staff');
  await builder.getByRole('button', { name: /^Ravi/ }).click();
  await button(builder, 'Daily wage').click();
  // Typed with a thousands separator on purpose: the form must read it as 1000, which is the value
  // it shows when it is opened again.
  await builder.getByLabel('Per-day wage').fill('1,000');
  await button(builder, 'Save').click();
  await expect(builder.getByText('₹1,000 / day')).toBeVisible();

  // His wage is raised elsewhere while the builder sets his weekly off.
  await builder.getByRole('button', { name: /^Ravi/ }).click();
  // The form has to hold the old wage before the database changes. Had it loaded 1200 itself, the
  // save below would prove nothing.
  await expect(builder.getByLabel('Per-day wage')).toHaveValue('1000');
  await admin
    .from('staff_employment')
    .update({ salary_amount: 1200 })
    .eq('user_id', ravi.id)
    .throwOnError();
  // Only the weekly off is touched, so the save must send no wage. If it wrote the whole form
  // back, ₹1,000 would overwrite the raise to ₹1,200.
  await button(builder, 'Wed').click();
  await button(builder, 'Save').click();
  await expect(builder.getByText('₹1,200 / day')).toBeVisible();

  // Sets today's status through the row's dialog, then waits until the row itself shows it, so
  // that the payroll opened next is worked out from the new mark.
  const mark = async (status: string) => {
    await openTab(builder, 'Attendance');
    await builder.getByRole('button', { name: /^Ravi/ }).click();
    await inDialog(builder, status).click();
    await expect(builder.getByRole('button', { name: /^Ravi/ })).toContainText(status);
  };
  // Stops at the open confirmation and leaves the last press to the caller, which is what lets two
  // phones stand at the same question. It expects ₹600 each time: first half of the ₹1,200 wage,
  // later the full ₹1,200 less the ₹600 already paid.
  const askToPay = async (page: Page) => {
    await openTab(page, 'Payroll');
    await expect(page.getByText('Payable', { exact: true }).locator('..')).toContainText('₹600');
    await button(page, 'Mark paid').click();
    await expect(page.getByText(/^Mark ₹600 as paid to Ravi/)).toBeVisible();
  };
  await mark('Half day');
  await askToPay(builder);
  await inDialog(builder, 'Mark paid').click();
  await expect(builder.getByText('Paid ₹600')).toBeVisible();

  // The rest of the month, from two phones at once.
  await mark('Present');
  const second = await phoneOf(browser, site.builder, staff);
  // Both confirmations are open before either is pressed, so the second phone still offers ₹600
  // that is no longer due once the first has paid.
  await askToPay(builder);
  await askToPay(second);
  await inDialog(builder, 'Mark paid').click();
  await expect(builder.getByText('Paid ₹1,200')).toBeVisible();
  // The late payment must be refused, and this phone must then show the true total of ₹1,200, not
  // ₹1,800.
  await inDialog(second, 'Mark paid').click();
  await expect(second.getByText('Could not pay')).toBeVisible();
  await expect(second.getByText('Paid ₹1,200')).toBeVisible();
  await expect(button(builder, 'Mark paid')).toHaveCount(0);
});

test('"mark all unmarked" leaves alone what a colleague has marked since', async ({ browser }) => {
  const { project, builder, engineer } = await newSite();
  const page = await phoneOf(browser, builder, `/project/${project}/staff?tab=attendance`);
  // Waits until the page shows both people as unmarked. The engineer's absence is written after
  // that, so the page still believes there are two to fill.
  await expect(page.getByText('Tap to set')).toHaveCount(2);
  const leave = { p_project: project, p_user: engineer.id, p_date: todayStr(), p_status: 'absent' };
  await builder.client.rpc('mark_attendance', leave).throwOnError();
  // Pressed from the stale list. One "Present" and one "Absent" afterwards show that the bulk mark
  // filled the empty row and did not overwrite the engineer's.
  await button(page, 'Mark all unmarked as present').click();
  await expect(page.getByText('Present', { exact: true })).toHaveCount(1);
  await expect(page.getByText('Absent', { exact: true })).toHaveCount(1);
});

test('a day that fails to load shows no other day’s rows', async ({ browser }) => {
  const site = await newSite();
  const page = await phoneOf(
    browser,
    site.builder,
    `/project/${site.project}/staff?tab=attendance`,
  );
  const present = page.getByText('Present', { exact: true });
  await button(page, 'Mark all unmarked as present').click();
  await expect(present).toHaveCount(2);

  // Cut off only after today's two rows are on the screen, so the change of day is what fails.
  // Rows left standing under yesterday's date would be read as yesterday's attendance.
  await cutOff(page, '**/rpc/list_staff');
  await button(page, 'Previous day').click();
  await expect(button(page, 'Try again')).toBeVisible();
  await expect(present).toHaveCount(0);
  await page.unrouteAll();
  await button(page, 'Try again').click();
  // The earlier day has marks of its own, and there are none: both rows come back unset.
  await expect(page.getByText('Tap to set')).toHaveCount(2);
});
