/*
 * Takes quotations through editing, storing on the phone, printing and conversion, once for a
 * builder and once for somebody without an organization. The screens do the work, while the admin
 * client only prepares the client's profile and reads the resulting project row. The first test
 * converts the same quotation three times: with the answers of set_agreement lost, then at a
 * changed discount, then with the invitation cut off. Each attempt builds on what the one before
 * left, so their order matters.
 */
import { expect, type Page } from '@playwright/test';
import { cutOff, loseAnswers } from '#/e2e/network';
import { admin, newPerson, newSite, phoneOf } from '#/e2e/people';
import { convertQuotation } from '#/e2e/siteSteps';
import { press, printedBy, see, told } from '#/e2e/steps';
import { test } from '#/e2e/test';

/**
 * Labels such as Qty and Rate repeat for each item of a quotation; this takes the first item's
 * field.
 */
const box = (page: Page, label: string) => page.getByLabel(label, { exact: true }).first();

test('a pattern is changed, outlives the app, is printed and becomes a project at its price', async ({
  browser,
}) => {
  test.slow();
  const site = await newSite();
  // Stored without a space, while the quotation gets "98220 31031". The later message that the
  // client was invited by mobile needs the two to match.
  await admin
    .from('profiles')
    .update({ mobile: '9822031031' })
    .eq('id', site.client.id)
    .throwOnError();
  const page = await phoneOf(browser, site.builder, '/quotation');
  await page.getByText('Set up your business details →').click();
  await press(page, 'Save business details');
  await see(page, 'Business name required');
  await press(page, 'OK');
  await box(page, 'Firm / contractor name *').fill('Patil Painters');
  await press(page, 'Save business details');

  await page.getByRole('link', { name: /^Painting Package/ }).click();
  await box(page, 'Client / prospect name').fill('Meera Joshi');
  await box(page, 'Client phone').fill('98220 31031');
  await box(page, 'Qty').fill('1,500');
  await expect(box(page, 'Qty')).toHaveValue('1500');
  // The focus moves to another field before the value is read. The comma in 1,500 was dropped, but
  // 2,5 ends as 2, neither 25 nor 2.5.
  await box(page, 'Rate').fill('2,5');
  await box(page, 'Qty').focus();
  await expect(box(page, 'Rate')).toHaveValue('2');
  await box(page, 'Rate').clear();
  // Typed key by key, the field passes through "30.", which must survive for the 5 to become a
  // decimal.
  await box(page, 'Rate').pressSequentially('30.5');
  await box(page, 'Discount %').fill('10');
  await see(page, '₹ 1,23,776'); // (45,750 + 52,800 + 18,000) × 0.9 × 1.18
  // The reload must wait until the total is in storage and the address carries the id, or it could
  // come before the save and lose the edit.
  await page.waitForFunction(() => localStorage.getItem('quotation.index')?.includes('123776'));
  await page.waitForURL(/id=/);
  await page.reload();
  await expect(box(page, 'Rate')).toHaveValue('30.5');

  expect(await printedBy(page, '📤 Save & Share PDF')).toMatch(
    /Patil Painters.*QTN-0001.*Meera Joshi.*₹ 1,23,776.*Quality Assurance Plan/s,
  );

  await box(page, 'Project / work title').fill('Joshi flat');
  await press(page, 'Back to list');
  await see(page, 'Joshi flat · ₹ 1,23,776');

  await loseAnswers(page, '**/rpc/set_agreement');
  await convertQuotation(page);
  await told(page, 'Convert nahi ho paya');
  await page.unrouteAll();
  await page.getByText('Joshi flat').click();
  // The same items at 20 %: 116,550 × 0.8 × 1.18 = 110,023.2. The screens show it without the
  // fraction, while the project row keeps it.
  await box(page, 'Discount %').fill('20');
  await press(page, 'Back to list');
  await see(page, 'Joshi flat · ₹ 1,10,023');
  await convertQuotation(page);
  await see(page, 'Client ko invite bhi bhej diya (mobile).');
  await press(page, 'Open agreement');
  await see(page, 'Discount (20%)');
  await see(page, '₹1,10,023');
  await press(page, 'Send to client');
  await see(page, 'Awaiting client approval.');
  // Exactly one row is expected, so the conversion that failed must not have left a second project
  // of this name.
  const made = await admin
    .from('projects')
    .select('total_cost, client_name')
    .eq('org_id', site.org)
    .eq('name', 'Joshi flat');
  expect(made.data).toEqual([{ total_cost: 110023.2, client_name: 'Meera Joshi' }]);

  await page.goto('/quotation');
  await cutOff(page, '**/rpc/invite_to_project');
  await convertQuotation(page);
  await see(page, 'Client invite nahi ja paya — Members screen se dobara bhejiye.');
  await press(page, 'OK');
  expect(await printedBy(page, 'Share PDF')).toMatch(/QTN-0001.*Joshi flat/s);
});

test('somebody who is no builder keeps, copies and deletes quotations, and hears of a full phone', async ({
  browser,
}) => {
  const page = await phoneOf(browser, await newPerson('Painter'), '/quotation/edit?id=gone');
  await see(page, 'This quotation is no longer available.');
  await press(page, 'Back to list');
  await page.getByRole('link', { name: /^Blank/ }).click();
  // A blank quotation that was opened but not touched isn't kept, so the list is still empty.
  await press(page, 'Back to list');
  await see(page, 'No saved quotations yet.');

  await page.getByRole('link', { name: /^Blank/ }).click();
  // The fraction is rounded, not cut: 7.6 becomes 8.
  await box(page, 'Valid (days)').fill('7.6');
  await press(page, 'Sent');
  await expect(box(page, 'Valid (days)')).toHaveValue('8');
  await page.goBack();
  await see(page, 'Unnamed client');
  await convertQuotation(page);
  await see(page, 'Builder organization chahiye');
  await press(page, 'OK');

  await press(page, 'Duplicate');
  // The original has no title, so the copy's consists of the suffix alone, with its leading space.
  await expect(box(page, 'Project / work title')).toHaveValue(' (copy)');
  await press(page, 'Back to list');
  await press(page, 'Delete');
  // The quotation has no client name, so the question falls back to "client". The next press
  // confirms it, and the copy, QTN-0003, is left.
  await see(page, 'Delete QTN-0002 for "client"?');
  await press(page, 'Delete');
  await expect(page.getByText(/^QTN-/)).toHaveText(['QTN-0003']);

  await page.getByText('QTN-0003').click();
  await page.evaluate(() => {
    // The text of this error is what the screen has to show. The real setItem isn't put back, as
    // nothing follows in this page.
    Storage.prototype.setItem = () => {
      throw new Error('The disk is full');
    };
  });
  await press(page, 'Save quotation');
  await see(page, 'The disk is full');
});
