// What the screens ask of the database, learnt by opening each in a browser.
import { setTimeout as sleep } from 'node:timers/promises';
import type { Browser, Page, Request } from '@playwright/test';
import { signInAs } from '#/e2e/people';
import { allScreens, demoId } from '#/e2e/screens';
import { appUrl, backendUrl } from '#/e2e/stand';
import { standInForVideo } from '#/e2e/standIns/video';

export type Call = { url: string; method: string; headers: Record<string, string>; body?: string };
/** A screen as it opens on a phone that holds nothing yet, or what a tap on it adds. */
export type View = { name: string; who: string; calls: Call[] };

/** The engineer's rights lie within the supervisor's. */
const ROLES = ['builder', 'supervisor', 'client', 'consultant', 'supplier', 'subcontractor'];
const AT_ONCE = 4;

/** Every screen with its tabs and folds; those of a project as each of its people. */
export async function everyView(browser: Browser, backend: string): Promise<View[]> {
  const visits = (await allScreens()).flatMap(({ route, path, as }) =>
    (path.startsWith(`/project/${demoId('bungalow')}`) ? ROLES : as ? [as] : []).map((who) => ({
      route,
      path,
      who,
    })),
  );
  const views: View[] = [];
  const visitor = async () => {
    for (let next = visits.pop(); next; next = visits.pop()) {
      const context = await browser.newContext({ viewport: { width: 390, height: 844 } });
      await signInAs(context, next.who);
      await standInForVideo(context);
      // The build knows the stand's address. Both backends take the same tokens.
      await context.addInitScript(
        `{ const send = fetch; window.fetch = (url, how) =>
          send(typeof url === 'string' ? url.replace('${backendUrl}/rest/', '${backend}/rest/') : url, how); }`,
      );
      views.push(...(await visit(await context.newPage(), backend, next)));
      await context.close();
    }
  };
  await Promise.all(Array.from({ length: AT_ONCE }, visitor));
  return views;
}

async function visit(
  page: Page,
  backend: string,
  { route, path, who }: { route: string; path: string; who: string },
) {
  const settled = listen(page, backend);
  await page.goto(appUrl + path);
  await page.waitForFunction(() => document.getElementById('root')?.textContent);
  const views = [{ name: route, who, calls: await settled() }];
  if (views[0]?.calls.length === 0) throw new Error(`No call of ${route} was heard`);

  const controls = await page.locator('[role=tab][aria-selected=false]:not([href])').all();
  const fold = page.locator('[aria-expanded=false]:not([aria-label])').first();
  if (await fold.count()) controls.unshift(fold);
  const handles = await Promise.all(controls.map((control) => control.elementHandle()));
  for (const control of handles) {
    const label = (await control?.textContent())?.replace(/[^\w &]/g, '').trim();
    await control?.dispatchEvent('click');
    const calls = await settled();
    if (calls.length > 0) views.push({ name: `${route} › ${label}`, who, calls });
  }
  return views;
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
    heard.set(key, { url, method, headers: request.headers(), body });
    waiting.add(request);
    asked = true;
  });
  page.on('requestfinished', (request) => waiting.delete(request));
  page.on('requestfailed', (request) => waiting.delete(request));

  const loading = page.getByRole('progressbar', { name: 'Loading' });
  return async () => {
    // One answer may lead to the next question, so it takes a look that finds nothing new.
    const end = Date.now() + 60_000;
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
