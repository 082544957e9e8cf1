import AxeBuilder from '@axe-core/playwright';
import { expect } from '@playwright/test';
import { signInAs } from '#/e2e/people';
import { allScreens } from '#/e2e/screens';
import { standInForVideo } from '#/e2e/standIns/video';
import { openLoaded } from '#/e2e/steps';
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

// A tall window: only what is in view has a contrast that can be measured.
test.use({ viewport: { width: 390, height: 2400 } });

for (const { route, path, as } of await allScreens()) {
  test(`${route} is readable and names its controls`, async ({ context, page }) => {
    if (as) await signInAs(context, as);
    await standInForVideo(context);
    await openLoaded(page, path);
    // A screen that is missing in `SCREENS` shows its file's name.
    const titles = await page.getByRole('heading').allInnerTexts();
    const file = route.slice(1);
    expect(titles.filter((title) => [file, `${file}/index`].includes(title))).toEqual([]);

    // The tool bubble lies in a layer as large as the window. What is under a layer isn't measured.
    await page.addStyleTag({
      content: ':has(> [data-testid=tool-bubble]) { width: 0 !important }',
    });
    const { passes, violations } = await new AxeBuilder({ page }).withRules(RULES).analyze();
    const faults = violations.flatMap(({ id, nodes }) =>
      nodes.map(
        ({ html, any }) =>
          `${id}: ${any[0]?.message} ${html.replace(/ (class|style)="[^"]*"/g, '')}`,
      ),
    );
    expect(faults).toEqual([]);
    expect(passes.map(({ id }) => id)).toContain('color-contrast');
  });
}
