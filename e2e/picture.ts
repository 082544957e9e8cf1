// Takes pictures of the app at phone size. `npm run pictures` photographs every built screen into
// pictures/; with a path it takes one:
//
//   npx tsx e2e/picture.ts /concrete /tmp/concrete.png --as builder --type "Length=12" --click "Add"
//
//   --as NAME         signed in as NAME@demo.kolvane.app (PIN 123456)
//   --type LABEL=TEXT, --click TEXT, --press KEY, --wait MS   steps, done in their order
//   --size 820x1180   another screen, here a tablet's     --full   the whole length of the page
//   --lang hi         the app's language                  --offline   no network once it has opened
import { createHash } from 'node:crypto';
import { mkdirSync, readdirSync, readFileSync } from 'node:fs';
import { type BrowserContextOptions, chromium, type Page } from '@playwright/test';
import { chromiumPath } from './chromium';
import { signInAs } from './people';
import { appUrl, backendUrl, openStand } from './stand';

const answers = (url: string) => fetch(url).then(Boolean, () => false);

// The app that `npm start` runs, else a stand of its own.
const running = await answers('http://localhost:8081');
const stand = running ? undefined : await openStand();
const app = running ? 'http://localhost:8081' : appUrl;
const backend = running ? 'http://localhost:54321' : backendUrl;
const phone = { width: 390, height: 844 };

type Shot = { path: string; file: string; options: string[] };

const optionOf = (options: string[], name: string): string | undefined =>
  options.includes(name) ? options[options.indexOf(name) + 1] : undefined;

async function step(page: Page, name: string, value: string): Promise<void> {
  if (name === '--wait') return page.waitForTimeout(Number(value));
  if (name === '--press') return page.keyboard.press(value);
  if (name === '--type') {
    const [label = '', ...text] = value.split('=');
    const field = page
      .getByRole('textbox', { name: label })
      .or(page.getByPlaceholder(label))
      .first();
    return field.fill(text.join('='), { timeout: 5000 });
  }
  if (name === '--click') {
    const target = page
      .getByRole('button', { name: value })
      .or(page.getByText(value, { exact: true }))
      .first();
    return target.click({ timeout: 5000 });
  }
}

async function take(shots: Shot[]): Promise<void> {
  const browser = await chromium.launch({ executablePath: chromiumPath() });
  for (const { path, file, options } of shots) {
    const [width, height] = optionOf(options, '--size')?.split('x').map(Number) ?? [];
    const viewport = width && height ? { width, height } : phone;
    const settings: BrowserContextOptions = { viewport, deviceScaleFactor: 2, locale: 'en-IN' };
    const context = await browser.newContext(settings);
    const person = optionOf(options, '--as');
    if (person) await signInAs(context, person, backend);
    const language = optionOf(options, '--lang');
    if (language) {
      await context.addInitScript((code) => localStorage.setItem('app.language', code), language);
    }
    const page = await context.newPage();
    page.on('pageerror', (error) => console.error(`${path}: ${error.message}`));
    await page.goto(app + path, { waitUntil: 'load' });
    await page.waitForLoadState('networkidle', { timeout: 8000 }).catch(() => {});
    await page.waitForTimeout(500);
    if (options.includes('--offline')) await context.setOffline(true);
    for (const [i, name] of options.entries()) await step(page, name, options[i + 1] ?? '');
    await page.waitForTimeout(300);
    await page.screenshot({ path: file, fullPage: options.includes('--full') });
    console.log(`${path} → ${file}`);
    await context.close();
  }
  await browser.close();
}

/** The id of a row that the demo data makes under this name. */
const demoId = (name: string): string => createHash('md5').update(`demo ${name}`).digest('hex');

// What stands in the brackets of a route.
const SAMPLES: Record<string, string> = { '/custom/[id]': `/custom/${demoId('septic tank')}` };

function builtScreens(): Shot[] {
  mkdirSync('pictures', { recursive: true });
  const shots: Shot[] = [];
  for (const file of readdirSync('routes', { recursive: true, encoding: 'utf8' })) {
    if (!file.endsWith('.tsx') || /_layout|\+/.test(file)) continue;
    if (readFileSync(`routes/${file}`, 'utf8').includes('NotBuiltYet')) continue;
    const name = file.replace(/\.tsx$/, '');
    const path = `/${name.replace('(tabs)/', '').replace(/\/?index$/, '')}`;
    const options = name.startsWith('auth/') ? [] : ['--as', 'builder'];
    shots.push({
      path: SAMPLES[path] ?? path,
      file: `pictures/${name.replace(/[^\w-]+/g, '_')}.png`,
      options,
    });
  }
  return shots.sort((a, b) => a.file.localeCompare(b.file));
}

const [path, file = '/tmp/picture.png', ...options] = process.argv.slice(2);
await take(path ? [{ path, file, options }] : builtScreens());
await stand?.close();
