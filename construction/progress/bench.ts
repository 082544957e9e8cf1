/*
 * Measures how many times an open progress page changes its DOM while three issues arrive in a
 * quick burst. The work entry is logged before the page opens, so its title tells when the page
 * has loaded, and counting starts only once things have settled.
 */
import { setTimeout as sleep } from 'node:timers/promises';
import { type Bench, timeUntil } from '#/e2e/measure';
import { newSite } from '#/e2e/people';
import { todayStr } from '#/i18n/days';

export const bench: Bench = async (open) => {
  const { project: p_project, builder } = await newSite();
  const { client } = builder;
  const entry = { p_id: p_project, p_project, p_date: todayStr(), p_title: 'Last work' };
  await client.rpc('log_work', entry).throwOnError();

  const page = await open(`/project/${p_project}/progress`, builder);
  await timeUntil(page, 'Last work');
  await sleep(3000); // the feed connects, and the screen catches up
  // The observer gets changes in batches, so this counts its callbacks, not changed nodes. The
  // object lives in the page and is read through the handle at the end.
  const redraws = await page.evaluateHandle(() => {
    const seen = { count: 0 };
    const changes = { subtree: true, childList: true, characterData: true };
    new MutationObserver(() => seen.count++).observe(document.body, changes);
    return seen;
  });
  for (const p_title of ['Crack', 'Leak', 'Rust']) {
    await client.rpc('raise_issue', { p_project, p_title }).throwOnError();
    await sleep(300);
  }
  await timeUntil(page, 'Open issues · 3');
  // Gives redraws that trail the third issue time to be counted.
  await sleep(2000);

  return [
    {
      name: 'Redraws for a burst of three live events',
      figure: `${(await redraws.jsonValue()).count}`,
    },
  ];
};
