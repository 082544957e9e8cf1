// How quick the app and its backend are. Needs some minutes and a machine that does nothing else.
// Runs every `bench.ts` of the project, or with `npm run bench -- pricing` those below a folder.
import { execSync } from 'node:child_process';
import { chromium } from '@playwright/test';
import { chromiumPath } from '#/e2e/chromium';
import type { Bench } from '#/e2e/measure';
import { signInAs } from '#/e2e/people';
import { appUrl, openStand } from '#/e2e/stand';

const [folder = ''] = process.argv.slice(2);
const files = execSync('git ls-files --cached --others --exclude-standard', { encoding: 'utf8' })
  .split('\n')
  .filter((file) => file.startsWith(folder) && /^(?!scripts).*\/bench\.ts$/.test(file));

const stand = await openStand();
const browser = await chromium.launch({ executablePath: chromiumPath() });
try {
  for (const file of files) {
    const { bench }: { bench: Bench } = await import(`#/${file}`);
    const figures = await bench(async (path, who = 'builder') => {
      const context = await browser.newContext({ viewport: { width: 390, height: 844 } });
      await signInAs(context, who);
      const page = await context.newPage();
      await page.goto(appUrl + path, { waitUntil: 'commit' });
      return page;
    }, browser);
    for (const { name, figure } of figures) console.log(name.padEnd(52), figure);
    await Promise.all(browser.contexts().map((context) => context.close()));
  }
} finally {
  await browser.close();
  await stand.close();
}
process.exit();
