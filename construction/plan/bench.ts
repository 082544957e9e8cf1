import { type Bench, timeUntil } from '#/e2e/measure';
import { newSite } from '#/e2e/people';

const planOf = (stages: number, activities: number) =>
  Array.from({ length: stages }, (_, stage) => ({
    name: `Stage ${stage + 1}`,
    pct: 100 / stages,
    activities: Array.from({ length: activities }, (_, i) => ({
      name: `Activity ${i + 1}`,
      pct: 1,
      qty: 9,
    })),
  }));

export const bench: Bench = async (open) => {
  const { builder, project } = await newSite();
  async function timeImport(stages: number, activities: number) {
    const start = performance.now();
    const p_stages = planOf(stages, activities);
    await builder.client
      .rpc('import_wbs', { p_project: project, p_stages, p_mode: 'replace' })
      .throwOnError();
    return performance.now() - start;
  }

  await timeImport(50, 19);
  const openPlan = () => open(`/project/${project}/wbs`, builder);
  const first = await openPlan(); // the browser's own start doesn't count
  await timeUntil(first, 'Activity 1');
  await first.close();
  const page = await openPlan();
  const shown = await timeUntil(page, 'Activity 1');
  const { asked, answered } = await page.evaluate(() => {
    const calls = performance.getEntriesByType('resource');
    const { startTime = 0, duration = 0 } =
      calls.find(({ name }) => name.includes('list_wbs')) ?? {};
    return { asked: startTime, answered: startTime + duration };
  });
  await page.close();
  const times = {
    'A plan of 1,000 nodes opens': shown - asked,
    'Of that, waiting for the backend': answered - asked,
    'Import of 5,000 rows': await timeImport(100, 49),
    'The same again, in its place': await timeImport(100, 49),
  };
  return Object.entries(times).map(([name, time]) => ({ name, figure: `${Math.round(time)} ms` }));
};
