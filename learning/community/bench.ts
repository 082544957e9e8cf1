/*
 * Fills both post tables in two stages and times the opening of each feed at 10 and at 10,000
 * posts.
 */
import { type Bench, timeUntil } from '#/e2e/measure';
import { admin, newSite } from '#/e2e/people';

/** How long each feed takes to open, as its table grows. */
export const bench: Bench = async (open) => {
  const { project, builder } = await newSite();
  const opening = async (path: string) => {
    const times: number[] = [];
    for (let i = 0; i < 5; i++) {
      const page = await open(path, builder);
      times.push(await timeUntil(page, 'Site news'));
      await page.close();
    }
    // The median of five, so that one slow start doesn't count: 90, 110, 120, 300 and 800 give
    // "120 ms".
    return `${times.sort((a, b) => a - b)[2]?.toFixed(0)} ms`;
  };

  const figures = [];
  // Carries over between the stages. The second adds only the 9,990 posts that are lacking, in
  // nine batches of 1000 and one of 990.
  let stored = 0;
  for (const wanted of [10, 10_000]) {
    while (stored < wanted) {
      const posts = Array.from({ length: Math.min(1000, wanted - stored) }, () => ({
        author_id: builder.id,
        body: `Site news ${stored++}: the slab is cast, and curing begins tomorrow morning.`,
      }));
      await admin
        .from('posts')
        .insert(posts.map((post) => ({ ...post, scope: 'community' })))
        .throwOnError();
      await admin
        .from('project_posts')
        .insert(posts.map((post) => ({ ...post, project_id: project })))
        .throwOnError();
    }
    // The awaits run one after the other, so the two feeds don't slow each other down.
    figures.push(
      { name: `${wanted} posts: the open feed stands`, figure: await opening('/community') },
      {
        name: `${wanted} posts: a team's feed stands`,
        figure: await opening(`/project/${project}/community`),
      },
    );
  }
  return figures;
};
