/*
 * Follows saved rate areas between the rate_areas table and the screens that edit and use them.
 * The first test starts in the estimate wizard, builds an area with converted units and its own
 * profit settings, then walks back through the history to price the estimate with it. The second
 * disturbs the requests to the table while saving and listing. rowsOf reads the table directly, so
 * what was stored can be compared with what the screens say.
 */
import { expect, type Page } from '@playwright/test';
import { cutOff, loseAnswers } from '#/e2e/network';
import { admin, newPerson, phoneOf } from '#/e2e/people';
import { box, openTab, see, told } from '#/e2e/steps';
import { test } from '#/e2e/test';

/**
 * The last star takes in the query string. The same pattern is given to unroute, which lifts only
 * routes set with it.
 */
const ROWS = '**/rate_areas*';

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });

/**
 * A failed read throws, so it can't be mistaken for a person without areas.
 */
const rowsOf = async (userId: string) =>
  (await admin.from('rate_areas').select().eq('user_id', userId).throwOnError()).data;

test('an area is priced, saved and reopened, and then prices an estimate', async ({ browser }) => {
  const person = await newPerson('Contractor');
  const page = await phoneOf(browser, person, '/estimation/wizard');
  await button(page, /^Step \d+: Rates/).click();
  await expect(page.getByText('Koi saved area nahi.')).toBeVisible();
  // A value typed into the estimate itself; choosing Pune later has to replace it with 450.5.
  await box(page, 'Cement').fill('999');
  await button(page, 'Manage rate areas').click();
  await expect(page.getByText('Abhi koi saved area nahi.')).toBeVisible();
  await button(page, 'Create rate area').click();
  await box(page, 'Rate area name').fill('Pune');
  await box(page, 'Cement (OPC/PPC)').clear();
  await box(page, 'Cement (OPC/PPC)').pressSequentially('450.50');
  await expect(box(page, 'Cement (OPC/PPC)')).toHaveValue('450.50');

  await openTab(page, 'Contractor');
  const m20 = page.getByRole('group', { name: 'RCC — M20' });
  await m20.getByRole('button', { name: '₹/cft' }).click();
  await expect(m20.getByLabel('Contractor rate / cft')).toHaveValue('84.95');
  // A cubic metre holds about 35.3147 cft, so 90 per cft becomes 90 × 35.3147 = 3178.32 when the
  // unit is switched.
  await m20.getByRole('textbox').fill('90');
  await m20.getByRole('button', { name: '₹/m³' }).click();
  await expect(m20.getByRole('textbox')).toHaveValue('3178.32');
  await m20.getByRole('button', { name: 'Slab' }).click();
  // The slab rate is per sqft: 120 ÷ 0.04 m³ = 3,000 per m³, which is saved as labourPerUnit
  // beside the 120.
  await m20.getByRole('textbox').fill('120');
  await expect(m20).toContainText('= ₹ 3,000 / m³ (factor 0.04 m³/sqft)');
  const windows = page.getByRole('group', { name: 'Window – Aluminium' });
  await windows.getByRole('button', { name: '₹/m²' }).click();
  // Shown per m² but saved per sqft: 6000 ÷ 10.7639 = 557.42.
  await windows.getByLabel('Rate / m²').fill('6000');

  await openTab(page, 'Analysis');
  await page.getByRole('link', { name: /RCC — M20.*₹ 10,739.77/ }).click();
  // Water adds 1 %: 10,739.77 ÷ 1.15 = 9,338.93 before profit, and × 1.01 = 9,432.32, the figure
  // seen at zero profit.
  await page.getByRole('checkbox', { name: 'Water' }).click();
  await box(page, 'Contractor profit').fill('0');
  await see(page, '₹ 9,432.32');
  await box(page, 'Contractor profit').fill('12.5');
  await see(page, 'Contractor profit @ 12.5%');
  // An empty profit falls back to the default instead of counting as zero. Once that is 20 %,
  // 9,432.32 × 1.2 gives the 11,318.78 below.
  await box(page, 'Contractor profit').clear();
  await page.goBack();
  await button(page, 'Default profit: 15%').click();
  await box(page, 'Default profit').fill('20');
  await page.goBack();
  await expect(page.getByRole('link', { name: /RCC — M20.*₹ 11,318.78/ })).toBeVisible();
  await button(page, 'Save area').click();
  await told(page, 'Rate area "Pune" saved.');
  // The property must equal this whole object, so works that weren't touched may not be in the
  // snapshot, nor a profit for the M20.
  expect((await rowsOf(person.id))[0]?.snapshot).toHaveProperty('works', {
    rcc_m20: {
      contractorMode: 'slab',
      contractorUnit: 'm3',
      slabRate: 120,
      labourPerUnit: 3000,
      water: true,
    },
    window_aluminium: { contractorUnit: 'm2', directRate: expect.closeTo(557.42) },
  });

  await page.goBack();
  await button(page, 'Create rate area').click();
  // A new area starts at 400 for cement, not at Pune's price, but the default profit of 20 %
  // carries over.
  await expect(box(page, 'Cement (OPC/PPC)')).toHaveValue('400');
  await expect(button(page, 'Default profit: 20%')).toBeVisible();
  await page.goBack();
  await button(page, /^Pune/).click();
  await expect(box(page, 'Cement (OPC/PPC)')).toHaveValue('450.5');
  await page.goBack();
  await expect(button(page, 'Create rate area')).toBeVisible();
  await page.goBack();

  const total = page.getByText('Estimated cost').locator('..');
  const before = await total.innerText();
  await button(page, /^Pune/).click();
  await told(page, '"Pune" ke rates lag gaye.');
  await expect(box(page, 'Cement')).toHaveValue('450.5');
  await expect(box(page, 'Earthwork excavation')).toHaveValue('16.8');
  expect(await total.innerText()).not.toBe(before);
  await button(page, 'About Cement').click();
  await button(page, 'Rate ↗').click();
  await expect(box(page, 'Cement (OPC/PPC)')).toHaveValue('450.5');
});

test('a bad network neither doubles an area nor says that there is none', async ({ browser }) => {
  const person = await newPerson('Contractor');
  const page = await phoneOf(browser, person, '/rate/edit');
  await loseAnswers(page, ROWS);
  await button(page, 'Save area').click();
  await told(page, 'Could not save');
  await page.unroute(ROWS);
  await page.reload();
  await box(page, 'Rate area name').clear();
  // The name is empty, so the area is saved as "My rates". Neither the earlier attempt nor the
  // second tap may add a row: the list compared below must have exactly one.
  await button(page, 'Save area').dblclick();
  await told(page, 'Rate area "My rates" saved.');
  expect(await rowsOf(person.id)).toMatchObject([{ name: 'My rates', region: '' }]);

  await cutOff(page, ROWS);
  await page.goto('/rate');
  await expect(button(page, 'Try again')).toBeVisible({ timeout: 20_000 });
  // Looked at only after the retry button shows; while still loading, the check would pass without
  // proving anything.
  await expect(page.getByText('Abhi koi saved area nahi.')).toBeHidden();
  await page.unroute(ROWS);
  await button(page, 'Try again').click();
  await button(page, 'Delete My rates').click();
  // Kept within the dialog because "Delete" also matches the "Delete My rates" button of the list
  // by substring.
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click();
  await expect(page.getByText('Abhi koi saved area nahi.')).toBeVisible();
});
