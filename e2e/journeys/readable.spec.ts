import AxeBuilder from '@axe-core/playwright';
import { expect, type Page, type Request } from '@playwright/test';
import { signInAs } from '#/e2e/people';
import { allScreens } from '#/e2e/screens';
import { standInForVideo } from '#/e2e/standIns/video';
import { test } from '#/e2e/test';

/** Can it be read in the sun, and can a screen reader say what each control is? */
const RULES = [
  'color-contrast',
  'aria-command-name',
  'aria-dialog-name',
  'aria-input-field-name',
  'aria-progressbar-name',
  'aria-tab-name',
  'aria-toggle-field-name',
  'button-name',
  'image-alt',
  'label',
  'link-name',
  'role-img-alt',
  'svg-img-alt',
];

/** Opens a screen and waits until it is drawn and has the answers to all that it asked. */
async function openLoaded(page: Page, path: string) {
  const waiting = new Set<Request>();
  let asked = false;
  page.on('request', (request) => {
    asked = true;
    waiting.add(request);
  });
  page.on('requestfinished', (request) => waiting.delete(request));
  page.on('requestfailed', (request) => waiting.delete(request));

  await page.goto(path);
  await expect(page.locator('#root')).toHaveText(/\S/, { timeout: 20_000 });
  // One answer may lead to the next question, so it takes a look that finds nothing new.
  await expect(async () => {
    await expect(page.getByRole('progressbar', { name: 'Loading' })).toHaveCount(0);
    const busy = asked || waiting.size > 0;
    asked = false;
    expect(busy).toBe(false);
  }).toPass({ intervals: [300] });
}

// A tall window: only what is in view has a contrast that can be measured.
test.use({ viewport: { width: 390, height: 2400 } });

for (const { route, path, as } of await allScreens()) {
  test(`${route} is readable and names its controls`, async ({ context, page }) => {
    if (as) await signInAs(context, as);
    await standInForVideo(context);
    await openLoaded(page, path);

    const { violations } = await new AxeBuilder({ page }).withRules(RULES).analyze();
    const faults = violations.flatMap(({ id, nodes }) =>
      nodes.map(
        ({ html, any }) =>
          `${id}: ${any[0]?.message} ${html.replace(/ (class|style)="[^"]*"/g, '')}`,
      ),
    );
    expect(faults).toEqual([]);
  });
}
