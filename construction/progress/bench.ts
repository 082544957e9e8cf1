import { setTimeout as sleep } from 'node:timers/promises';
import { type Bench, timeUntil } from '#/e2e/measure';
import { admin, newSite } from '#/e2e/people';
import { shiftYMD, todayStr } from '#/i18n/days';

const ENTRIES = 10_000;
const DAYS = 500;

/** The median of a call's whole way, of which the database's time is a part. */
async function timeOf(call: () => PromiseLike<unknown>): Promise<string> {
  const times: number[] = [];
  for (let i = 0; i < 11; i++) {
    const start = performance.now();
    await call();
    times.push(performance.now() - start);
  }
  return `${times.sort((a, b) => a - b)[5]?.toFixed(0)} ms`;
}

export const bench: Bench = async (open) => {
  const { project: p_project, builder } = await newSite();
  const { client } = builder;
  const p_date = todayStr();
  await client.rpc('set_agreement', { p_project, p_total: 50_000_000, p_terms: {} }).throwOnError();
  const nodes: string[] = [];
  for (let i = 0; i < 50; i++) {
    const node = { p_name: `Stage ${i}`, p_type: 'stage', p_cost_pct: 2, p_total_qty: 1000 };
    nodes.push((await client.rpc('set_wbs_node', { p_project, ...node }).throwOnError()).data);
  }
  const entries = Array.from({ length: ENTRIES }, (_, i) => ({
    id: `${p_project}:${i}`,
    project_id: p_project,
    work_date: shiftYMD(p_date, -(i % DAYS)),
    title: `Work ${i}`,
    qty: 3,
    wbs_node_id: nodes[i % nodes.length],
  }));
  for (let i = 0; i < ENTRIES; i += 1000)
    await admin
      .from('work_log')
      .insert(entries.slice(i, i + 1000))
      .throwOnError();

  const entry = {
    p_id: p_project,
    p_project,
    p_date,
    p_title: 'Last work',
    p_qty: 1,
    p_wbs_node_id: nodes[0],
  };
  const logging = await timeOf(() => client.rpc('log_work', entry).throwOnError());
  const day = await timeOf(() => client.rpc('list_work_log', { p_project, p_date }).throwOnError());
  const dashboard = await timeOf(() =>
    client.rpc('get_client_dashboard', { p_project }).throwOnError(),
  );

  const page = await open(`/project/${p_project}/progress`, builder);
  await timeUntil(page, 'Last work');
  await sleep(3000); // the feed connects, and the screen catches up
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
  await sleep(2000);

  return [
    { name: '10,000 work entries: one day', figure: day },
    { name: '10,000 work entries: the dashboard', figure: dashboard },
    { name: '10,000 work entries: logging one more', figure: logging },
    {
      name: 'Redraws for a burst of three live events',
      figure: `${(await redraws.jsonValue()).count}`,
    },
  ];
};
