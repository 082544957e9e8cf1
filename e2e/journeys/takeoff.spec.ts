/*
 * Fills in an accurate estimate, saves it on the device and opens it again after full page loads,
 * then makes the browser's storage fail halfway through a save. The estimates are found through a
 * list whose count stands on the "Saved" button, and the tests use that count to tell one record
 * from two. Because the bill draws its lines lazily, its rate fields are reached through a helper
 * that scrolls until the wanted one exists.
 */
import { expect, type Page } from '@playwright/test';
import { newPerson, newSite, phoneOf } from '#/e2e/people';
import { box, button, told } from '#/e2e/steps';
import { test } from '#/e2e/test';

/** The lines of the bill are drawn as they come near the screen. */
async function rateOf(page: Page, line: string) {
  const name = `Rate of ${line}`;
  // Looks and scrolls in one step, so that the list can't grow past the line in between.
  await page.waitForFunction((label) => {
    // Runs in the browser, again and again until it returns true. While the wanted line isn't
    // drawn, the last drawn one is scrolled into view, which brings on the next lines. A line that
    // never comes ends in a timeout.
    const drawn = [...document.querySelectorAll('[aria-label^="Rate of "]')];
    const wanted = drawn.find((field) => field.ariaLabel === label);
    (wanted ?? drawn.at(-1))?.scrollIntoView({ block: 'end' });
    return wanted !== undefined;
  }, name);
  return box(page, name);
}

test('a take-off in feet with a rate of its own is there after the app was closed', async ({
  browser,
}) => {
  const site = await newSite();
  const page = await phoneOf(browser, site.builder, '/estimation');
  await page.getByRole('link', { name: 'Accurate Estimate' }).click();
  await expect(
    page.getByText('77 items · 25.8 m³ concrete · 2,948 kg steel · 17.9 m³ brick'),
  ).toBeVisible();
  await expect(page.getByText('₹ 9,07,370')).toHaveCount(2);

  await button(page, 'Feet').click();
  // Switching the unit converts what is there: 3 m becomes 9.843 ft and 100 m² becomes 1076.39
  // ft².
  await expect(box(page, 'Height (ft)')).toHaveValue('9.843');
  await expect(box(page, 'Slab area (ft²)')).toHaveValue('1076.39');
  await box(page, 'Height (ft)').fill('');
  // Typed key by key, because a field that reformats its number at each key would swallow the
  // point after "10" or the last zero. The text stays 10.50 while typing and is 10.5 once
  // reopened.
  await box(page, 'Height (ft)').pressSequentially('10.50');
  await expect(box(page, 'Height (ft)')).toHaveValue('10.50');
  await button(page, '＋ Add floor').click();
  // A rate belongs to the kind of work, not to the floor: set on the ground floor, it must show on
  // Floor 1 as well.
  await (await rateOf(page, 'GF Column Concrete')).fill('7000');
  await expect(await rateOf(page, 'Floor 1 Column Concrete')).toHaveValue('7000');

  await button(page, '💾 Save').click();
  await told(page, 'Naam chahiye');
  // The blanks around the name are dropped, as the message below shows.
  await box(page, 'Project name').fill(' Patil house ');
  await button(page, '💾 Save').click();
  await told(page, '"Patil house" is device par save ho gaya.');

  // Estimates inside a project are listed apart, so the one just saved outside must not be counted
  // here.
  await page.goto(`/project/${site.project}/project-cost`);
  await expect(page.getByRole('heading', { name: 'Project Cost' })).toBeVisible();
  await expect(button(page, '📂 Saved (0)')).toBeVisible();

  await page.goto('/estimation/accurate');
  await button(page, '📂 Saved (1)').click();
  await button(page, 'Open').click();
  await expect(box(page, 'Height (ft)')).toHaveValue('10.5');
  await expect(await rateOf(page, 'GF Column Concrete')).toHaveValue('7000');

  await button(page, '📂 Saved (1)').click();
  await expect(page.getByText('Patil house • open')).toBeVisible();
  await button(page, 'Delete Patil house').click();
  await told(page, '"Patil house" delete kar dein?', 'Delete');
  await expect(page.getByText('Abhi koi saved estimate nahi.')).toBeVisible();
  // Deleting the stored record leaves the form that was opened from it untouched.
  await expect(box(page, 'Height (ft)')).toHaveValue('10.5');
});

test('a phone that fills up in the middle of a save says so, and a second try makes one record', async ({
  browser,
}) => {
  const page = await phoneOf(browser, await newPerson('Surveyor'), '/estimation/accurate');
  await box(page, 'Project name').fill('Godown');
  await page.evaluate(() => {
    const { setItem } = Storage.prototype;
    // A `function` rather than an arrow, so that `this` is the storage being written to. Other
    // keys are stored as usual; the index alone fails, and just once, since the real `setItem` is
    // put back before the throw. The save thus breaks off between its writes, and the second try
    // must still end with one estimate in the list.
    Storage.prototype.setItem = function (key, value) {
      if (key !== 'accEst.global.index') return setItem.call(this, key, value);
      Storage.prototype.setItem = setItem;
      throw new DOMException('Full', 'QuotaExceededError');
    };
  });
  await button(page, '💾 Save').click();
  await told(page, 'Could not save');
  await button(page, '💾 Save').click();
  await told(page, 'Saved ✓');
  await expect(button(page, '📂 Saved (1)')).toBeVisible();
});
