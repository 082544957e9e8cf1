/*
 * Checks that the calculator's keys stay clear of the system's bars, once for each way of holding
 * the phone. The insets are set through the DevTools protocol, which needs Chromium, before the
 * page is opened.
 */
import { expect } from '@playwright/test';
import { signInAs } from '#/e2e/people';
import { test } from '#/e2e/test';

const PHONES = {
  upright: { width: 390, height: 844, insets: { top: 24, bottom: 48, left: 0, right: 0 } },
  sideways: { width: 844, height: 390, insets: { top: 24, bottom: 0, left: 32, right: 48 } },
};

for (const [held, { width, height, insets }] of Object.entries(PHONES)) {
  test(`no key lies under the system's bars, with the phone ${held}`, async ({ page, context }) => {
    await signInAs(context, 'builder');
    await page.setViewportSize({ width, height });
    const browser = await context.newCDPSession(page);
    await browser.send('Emulation.setSafeAreaInsetsOverride', { insets });
    await page.goto('/calculator');
    await page.getByRole('button', { name: 'equals' }).scrollIntoViewIfNeeded();

    for (const name of ['equals', 'Scientific']) {
      const key = await page
        .locator(`[aria-label="${name}"], :text-is("${name}")`)
        .first()
        .boundingBox();
      if (!key) throw new Error(`No key "${name}"`);
      expect(key.x).toBeGreaterThanOrEqual(insets.left);
      expect(key.x + key.width).toBeLessThanOrEqual(width - insets.right);
      // Upright, a key must end at or above 844 − 48 = 796. Boxes are measured from the viewport,
      // hence the scroll beforehand.
      expect(key.y + key.height).toBeLessThanOrEqual(height - insets.bottom);
    }
  });
}
