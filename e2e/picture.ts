// Takes pictures of the app at phone size. `npm run pictures` photographs every screen into pictures/,
// `npm run pictures -- --as client --lang ur` into pictures/client-ur/. With a path it takes one:
//
//   npx tsx e2e/picture.ts /concrete /tmp/concrete.png --as builder --type "Length=12" --click "Add"
//
//   --as NAME         signed in as NAME@demo.kolvane.app (PIN 123456)
//   --type LABEL=TEXT, --click TEXT, --press KEY, --wait MS   steps, done in their order
//   --size 820x1180   another screen, here a tablet's     --full   the whole length of the page
//   --lang hi         the app's language                  --offline   no network once it has opened
//   --backend failing|silent   every table and procedure fails, or never answers
import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { type BrowserContextOptions, chromium, type Page } from '@playwright/test';
import { ZONE } from '#/tests/zone';
import { chromiumPath } from './chromium';
import { signInAs } from './people';
import { allScreens } from './screens';
import { appUrl, backendUrl, openStand } from './stand';
import { standInForVideo } from './standIns/video';
import { openLoaded } from './steps';

const answers = (url: string) => fetch(url).then(Boolean, () => false);

// The app that `npm start` runs, else the stand, which is opened if it isn't.
const running = await answers('http://localhost:8081');
const stand = running || (await answers(appUrl)) ? undefined : await openStand();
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

/** A screen scrolls inside the page, so the window has to grow by what is hidden. */
async function showWholeLength(page: Page, { width, height }: typeof phone): Promise<void> {
  const hidden = await page.evaluate(() =>
    Math.max(
      ...[...document.querySelectorAll('div')].map((one) => one.scrollHeight - one.clientHeight),
    ),
  );
  await page.setViewportSize({ width, height: height + hidden });
  await page.waitForTimeout(300);
}

async function take(shots: Shot[]): Promise<void> {
  const browser = await chromium.launch({ executablePath: chromiumPath() });
  for (const { path, file, options } of shots) {
    const [width, height] = optionOf(options, '--size')?.split('x').map(Number) ?? [];
    const viewport = width && height ? { width, height } : phone;
    const settings: BrowserContextOptions = {
      viewport,
      deviceScaleFactor: 2,
      locale: 'en-IN',
      timezoneId: ZONE,
    };
    const context = await browser.newContext(settings);
    await standInForVideo(context);
    const person = optionOf(options, '--as');
    if (person) await signInAs(context, person, backend);
    const language = optionOf(options, '--lang');
    if (language) {
      await context.addInitScript((code) => localStorage.setItem('app.language', code), language);
    }
    const state = optionOf(options, '--backend');
    if (state) {
      // Who the user is still loads: without it no screen would show.
      const data = /\/rest\/v1\/(?!profiles\?.*id=eq|(organization|project)_members)/;
      await context.route(data, (call) => (state === 'failing' ? call.abort() : undefined));
    }
    const page = await context.newPage();
    page.on('pageerror', (error) => console.error(`${path}: ${error.message}`));
    if (state) await page.goto(app + path).then(() => page.waitForTimeout(3000));
    else await openLoaded(page, app + path);
    if (options.includes('--offline')) await context.setOffline(true);
    for (const [i, name] of options.entries()) await step(page, name, options[i + 1] ?? '');
    await page.waitForTimeout(300);
    if (options.includes('--full')) await showWholeLength(page, viewport);
    await page.screenshot({ path: file });
    console.log(`${path} → ${file}`);
    await context.close();
  }
  await browser.close();
}

async function everyScreen(options: string[]): Promise<Shot[]> {
  const variant = ['--as', '--lang', '--size', '--backend'].flatMap(
    (name) => optionOf(options, name) ?? [],
  );
  const folder = join('pictures', variant.join('-'));
  mkdirSync(folder, { recursive: true });
  return (await allScreens()).map(({ route, path, as }) => ({
    path,
    file: join(folder, `${route.slice(1).replace(/[^\w-]+/g, '_') || 'index'}.png`),
    // The first `--as` counts; a screen for those who are signed out stays so.
    options: as ? [...options, '--as', as] : ['--as', '', ...options],
  }));
}

const given = process.argv.slice(2);
const [path, file = '/tmp/picture.png', ...options] = given;
await take(path?.startsWith('/') ? [{ path, file, options }] : await everyScreen(given));
await stand?.close();
