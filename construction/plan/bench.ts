/*
 * Measures how long a large plan takes to open and to import on a new site. A first import fills
 * the plan, the page is opened three times and closed, and then two larger imports are timed.
 */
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

  // 50 stages with 19 activities each make 50 + 950 = 1,000 nodes; the time of this import is not
  // used.
  await timeImport(50, 19);
  const page = await open(`/project/${project}`, builder);
  const tile = page.getByText('Project plan (WBS)');
  const openings: number[] = [];
  for (let round = 0; round < 3; round++) {
    if (round > 0) await page.goto(page.url().replace('/wbs', '')); // with nothing of the plan at hand
    await tile.waitFor();
    await page.waitForLoadState('networkidle');
    // The start is read inside the page, next to the click, so the trip from the test to the page
    // is not counted.
    const tapped = await tile.evaluate((label: HTMLElement) => {
      const start = performance.now();
      label.click();
      return start;
    });
    openings.push((await timeUntil(page, 'Activity 1')) - tapped);
  }
  await page.close();
  // The values are worked out from top to bottom, so the second import of 100 + 4,900 rows
  // replaces the first.
  const times = {
    'A plan of 1,000 nodes opens, best of three': Math.min(...openings),
    'Import of 5,000 rows': await timeImport(100, 49),
    'The same again, in its place': await timeImport(100, 49),
  };
  return Object.entries(times).map(([name, time]) => ({ name, figure: `${Math.round(time)} ms` }));
};
