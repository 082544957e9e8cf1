// What the screens ask of the database, learnt by opening each in a browser.
import { setTimeout as sleep } from 'node:timers/promises';
import type { Browser, Page, Request } from '@playwright/test';
import { signInAs } from '#/e2e/people';
import { allScreens, demoId } from '#/e2e/screens';
import { appUrl, backendUrl } from '#/e2e/stand';
import { standInForVideo } from '#/e2e/standIns/video';

/** Calls with one `key` ask the same. */
export type Call = {
  key: string;
  url: string;
  method: string;
  headers: Record<string, string>;
  body?: string;
};
/** The app's start, a screen as it opens, or what a tap on it adds. */
export type View = { name: string; who: string; calls: Call[] };

/** The engineer's rights lie within the supervisor's. */
const ROLES = ['builder', 'supervisor', 'client', 'consultant', 'supplier', 'subcontractor'];
/** A screen that asks nothing itself. */
const START = '/conversion';
const FOLD = '[aria-expanded=false]:not([aria-label]), [aria-label="Hisaab & history"]';
const TAB = '[role=tab]:not([href])';
const PATIENCE = 90_000;

/** Every screen with its tabs and its first fold; those of a project as each of its people. */
export async function everyView(browser: Browser, backend: string): Promise<View[]> {
  const screens = (await allScreens()).map((screen) => ({
    ...screen,
    people: screen.path.startsWith(`/project/${demoId('bungalow')}`) ? ROLES : [screen.as],
  }));
  const people = new Set(screens.flatMap(({ people }) => people.filter((who) => who !== null)));
  const walks = [...people].map(async (who) => {
    const { page, settled } = await phoneOf(browser, backend, who);
    const start = await settled();
    const views: View[] = [{ name: 'Start of the app', who, calls: start }];
    const note = async (name: string) => {
      // To be sent to an address makes the app read its session again, which no tap does.
      const calls = (await settled()).filter(({ key }) => !start.some((one) => one.key === key));
      views.push({ name, who, calls });
    };
    for (const { route, path } of screens.filter(({ people }) => people.includes(who))) {
      // By way of the start, so that no screen finds its questions asked by the one before.
      await go(page, START);
      await go(page, path);
      await note(route);
      const fold = page.locator(FOLD).filter({ visible: true }).first();
      if (await fold.count()) {
        await fold.dispatchEvent('click');
        await note(`${route}, unfolded`);
      }
      const tabs = page.locator(TAB).filter({ visible: true });
      for (const [place, label] of (await tabs.allTextContents()).entries()) {
        if ((await tabs.nth(place).getAttribute('aria-selected')) === 'true') continue;
        await tabs.nth(place).dispatchEvent('click');
        await note(`${route} › ${label.replace(/[^\w &]/g, '').trim()}`);
      }
    }
    await page.context().close();
    return views;
  });
  return (await Promise.all(walks)).flat();
}

async function phoneOf(browser: Browser, backend: string, who: string) {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } });
  context.setDefaultTimeout(PATIENCE);
  await signInAs(context, who);
  await standInForVideo(context);
  // The build knows the stand's address. Both backends take the same tokens.
  await context.addInitScript(
    `{ const send = fetch; window.fetch = (url, how) =>
      send(typeof url === 'string' ? url.replace('${backendUrl}/rest/', '${backend}/rest/') : url, how); }`,
  );
  const page = await context.newPage();
  const settled = listen(page, backend);
  await Promise.all([page.waitForRequest(`${backend}/rest/**`), page.goto(appUrl + START)]);
  await page.waitForFunction(() => document.getElementById('root')?.textContent);
  return { page, settled };
}

/** Opens a screen without loading the app again, and fails if the app doesn't follow. */
async function go(page: Page, path: string) {
  const before = await page.evaluate((path) => {
    const shown = document.body.textContent;
    if (location.pathname === path) return null;
    history.pushState(null, '', path);
    dispatchEvent(new PopStateEvent('popstate'));
    return shown;
  }, path);
  await page.waitForFunction((before) => document.body.textContent !== before, before);
}

/** Gives a function that waits until the page asks no more, and answers its calls since the last time, each once. */
function listen(page: Page, backend: string) {
  const heard = new Map<string, Call>();
  const waiting = new Set<Request>();
  let asked = false;
  page.on('request', (request) => {
    const url = request.url();
    const method = request.method();
    if (!url.startsWith(`${backend}/rest/`) || method === 'OPTIONS') return;
    const body = request.postData() ?? undefined;
    // The same question with a later "now" in it is the same call.
    const key = `${method} ${url.replace(/T\d\d%3A[\d.%A]+Z/, '')} ${body}`;
    heard.set(key, { key, url, method, headers: request.headers(), body });
    waiting.add(request);
    asked = true;
  });
  page.on('requestfinished', (request) => waiting.delete(request));
  page.on('requestfailed', (request) => waiting.delete(request));

  const loading = page.getByRole('progressbar', { name: 'Loading' });
  return async () => {
    // One answer may lead to the next question, so it takes a look that finds nothing new.
    const end = Date.now() + PATIENCE;
    do {
      if (Date.now() > end) throw new Error(`${page.url()} never comes to rest`);
      asked = false;
      await sleep(200);
    } while ((await loading.count()) > 0 || asked || waiting.size > 0);
    const calls = [...heard.values()];
    heard.clear();
    return calls;
  };
}
