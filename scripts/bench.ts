// How quick the app and its backend are. Needs some two minutes and a machine that does nothing else.
import { type Browser, chromium, type Page } from '@playwright/test';
import { benchBackend } from '#/backend/bench';
import { benchFormulas, benchScreen } from '#/calc/bench';
import { chromiumPath } from '#/e2e/chromium';
import { signInAs } from '#/e2e/people';
import { appUrl, openStand } from '#/e2e/stand';

type Figure = { name: string; figure: string };

async function open(browser: Browser, path: string, seen: string): Promise<[Page, number]> {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } });
  await signInAs(context, 'builder');
  const page = await context.newPage();
  const start = performance.now();
  await page.goto(appUrl + path, { waitUntil: 'commit' });
  await page.getByText(seen).first().waitFor();
  return [page, performance.now() - start];
}

async function benchApp(): Promise<Figure[]> {
  const stand = await openStand();
  const browser = await chromium.launch({ executablePath: chromiumPath() });
  try {
    await open(browser, '/', 'Lectures'); // the browser's own start doesn't count
    const [home, time] = await open(browser, '/', 'Lectures');
    const script = await home.evaluate(async () => {
      let size = 0;
      for (const { src } of document.scripts) {
        const body = (await fetch(src)).body?.pipeThrough(new CompressionStream('gzip'));
        size += (await new Response(body).arrayBuffer()).byteLength;
      }
      return size;
    });
    const [concrete] = await open(browser, '/concrete', 'Length');
    await concrete.getByLabel('Breadth / Width', { exact: true }).fill('1.5');
    await concrete.getByLabel('Depth / Height', { exact: true }).fill('0.45');
    const key = await benchScreen(concrete, 'Length');
    return [
      { name: 'The calculators stand', figure: `${Math.round(time)} ms` },
      { name: 'Script of the first page', figure: `${Math.round(script / 1000)} kB (gzip)` },
      { name: 'Key to result, 6 times slowed', figure: `${key.toFixed(0)} ms` },
    ];
  } finally {
    await browser.close();
    await stand.close();
  }
}

const formulas = Object.entries(benchFormulas()).map(([name, time]) => ({
  name: `Formula, ${name}`,
  figure: `${time.toFixed(0)} µs`,
}));
for (const { name, figure } of [...formulas, ...(await benchApp()), ...(await benchBackend())]) {
  console.log(name.padEnd(36), figure);
}
process.exit();
