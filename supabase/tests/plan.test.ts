/*
 * Checks a project's work plan end to end: tests call database procedures through the clients of a
 * site's people, then read the plan, milestones or dashboard back and compare. The shared setup
 * builds a small plan with round percentages, so that amounts can be worked out by hand. Answers
 * that must succeed go through ok, which yields their data; those that must fail go through
 * refusal, which yields the message, or undefined if there was none. Calls within a test build on
 * each other, so their order matters, while fresh projects keep the tests apart.
 */
import { expect, test } from 'vitest';
import { sql } from '#/backend/sql';
import { admin, backend } from '#/backend/testing';
import { num } from '#/i18n/numbers';
import type { Json } from '#/supabase/types';
import { ok, refusal } from './people';
import { day, newProject } from './project';

/** A project of 10,00,000 with a stage of 10 %: digging (30 %, 10 cum) and concrete (70 %, 20 cum). */
async function start() {
  const project = await newProject();
  const { builder, p_project, setNode } = project;
  await ok(project.setCost(1_000_000));
  // The stage must exist first, because both activities name its id as their parent. Its 10 % of
  // 1,000,000 is 100,000, of which digging gets 30,000 and concrete 70,000.
  const stage = await ok(setNode('Footing', { p_cost_pct: 10, p_sort_order: 1 }));
  const activity = (name: string, p_cost_pct: number, p_total_qty: number) =>
    ok(setNode(name, { p_parent: stage, p_cost_pct, p_total_qty }));
  // The properties are evaluated in order, so Digging is stored before Concrete begins. Neither is
  // given a sort order, and the tests expect them in this sequence.
  return {
    ...project,
    stage,
    dig: await activity('Digging', 30, 10),
    pour: await activity('Concrete', 70, 20),
    names: async () => (await project.plan()).map(({ name }) => name),
    // Returns the bare answer, not unwrapped, since tests need both its successes and its
    // refusals.
    load: (p_mode: string, p_stages: Json) =>
      builder.rpc('import_wbs', { p_project, p_stages, p_mode }),
    sync: () => ok(builder.rpc('sync_wbs_milestones', { p_project })),
  };
}

test('amounts follow the project’s cost or the floor’s, where the agreement decides first', async () => {
  const { stage, setNode, setCost, plan } = await start();
  const amounts = async () => (await plan()).map(({ amount }) => amount);
  expect(await amounts()).toEqual([100_000, 30_000, 70_000]);
  // A cost given for the floor replaces the project's as the base: 10 % of 200,000 is 20,000,
  // which splits into 6000 and 14,000.
  const onFloor = { p_id: stage, p_cost_pct: 10, p_floor_label: 'Floor 2', p_floor_cost: 200_000 };
  await ok(setNode('Footing', onFloor));
  expect(await amounts()).toEqual([20_000, 6000, 14_000]);
  // Areas and rates are typed text. 'abc' adds nothing, and 1,500 × 200.5 gives 300,750, which is
  // also the total set below. The second floor has a blank name, so the label Floor 2 can fit it
  // by position alone.
  const floors = [
    { name: 'Ground', area: 'abc', rate: '9' },
    { name: ' ', area: '1,500', rate: '200.5' },
  ];
  await ok(setCost(300_750, { cost_method: 'slab', floors }));
  // Sends the floor cost of 200,000 once more, but it no longer counts: 10 % of 300,750 is 30,075,
  // then 30 % and 70 % of that are 9022.5 and 21,052.5.
  await ok(setNode('Footing', onFloor));
  expect(await amounts()).toEqual([30_075, 9022.5, 21_052.5]);
  expect((await plan()).map(({ floor_label }) => floor_label)).toEqual(Array(3).fill('Floor 2'));
});

test('work counts once, earns at most the planned value, and completes its stage', async () => {
  const { site, builder, p_project, dig, pour, work, plan, milestones, setCost } = await start();
  // Falls due when overall progress reaches 50 %, so it shows below on which side of that mark the
  // work stands.
  const half = { p_project, p_title: 'Half', p_amount: 1, p_trigger_pct: 50 };
  await ok(builder.rpc('add_payment_milestone', half));
  await ok(work(dig, 12));
  // The helper uses one report id, so a second entry for the same node and day replaces the first:
  // 5 is done, not 17. The supervisor may not see money, hence the zeros.
  expect(await ok(work(dig, 5))).toEqual({ earned: 0, held: 0, qty_done: 5 }); // as the supervisor
  // Concrete is at 5 of 20, or 25 %, and digging at 5 of 10, or 50 %. Weighted by cost share the
  // stage has 0.3 × 50 + 0.7 × 25 = 32.5, shown as 33, which leaves the milestone pending.
  await ok(work(pour, 5));
  expect(await ok(site.supplier.client.rpc('get_wbs_client_view', { p_project }))).toMatchObject(
    [33, 50, 25].map((progress_pct) => ({ progress_pct, status: 'in_progress' })),
  );
  expect(await milestones()).toMatchObject([{ status: 'pending' }]);

  // Another day adds to the quantity: digging reaches 5 + 9 = 14 of 10 and concrete 5 + 15 = 20 of
  // 20.
  await ok(work(dig, 9, day(-1)));
  await ok(work(pour, 15, day(-1)));
  // Doubling the cost after the work shows that earned values are worked out anew. Digging is
  // worth 30 % of 200,000, so it earns 60,000; without the cap, 14 of 10 would earn 84,000.
  await ok(setCost(2_000_000));
  expect(await plan()).toMatchObject([
    { status: 'completed', earned_amount: 200_000 },
    { status: 'completed', earned_amount: 60_000, qty_done: 14 },
    { status: 'completed', earned_amount: 140_000 },
  ]);
  expect(await milestones()).toMatchObject([{ status: 'due' }]);
});

test('work with an open issue counts as done, but earns nothing until that is resolved', async () => {
  const { builder, p_project, setNode, plan, dashboard } = await start();
  // Priced by a rate instead of a share of the cost, so 4 units at 50 are worth 200. Sort order 2
  // puts it last in the plan, where at(-1) finds it below.
  const p_node_id = await ok(setNode('Extra', { p_total_qty: 10, p_rate: 50, p_sort_order: 2 }));
  // The failed checklist is what opens the issue. The builder records this himself, so unlike the
  // supervisor he gets the real sums back.
  const entry = {
    p_node_id,
    p_report_id: 'r',
    p_date: day(),
    p_qty_today: 4,
    p_checklist_ok: false,
  };
  expect(await ok(builder.rpc('record_wbs_progress', entry))).toEqual({
    earned: 200,
    held: 200,
    qty_done: 4,
  });
  expect(await dashboard()).toMatchObject({ earned_value: 0, earned_today: 0 });
  // Resolving the issue is enough to release the 200; the work is not recorded again. It still
  // counts for today, the date of the entry.
  await ok(admin.from('work_issues').update({ status: 'resolved' }).eq('project_id', p_project));
  expect((await plan()).at(-1)).toMatchObject({ qty_done: 4, earned_amount: 200 });
  expect(await dashboard()).toMatchObject({ earned_value: 200, earned_today: 200 });
});

test('an id from the phone reaches no record of another project or author', async () => {
  const [mine, other] = [await start(), await start()];
  // The record id comes from the first project whoever saves, and the work names the second
  // project's digging. The calls thus differ in the person and the project alone, and both results
  // come back as messages, undefined for success.
  const save = (who: typeof mine.builder, { p_project }: typeof mine) => {
    const record = { p_id: `of ${mine.p_project}`, p_project, p_date: day() };
    const work = { ...record, p_title: 'Digging', p_qty: 1, p_wbs_node_id: other.dig };
    return Promise.all(
      [who.rpc('save_daily_report', record), who.rpc('log_work', work)].map(refusal),
    );
  };
  expect(await save(mine.builder, mine)).toEqual([undefined, undefined]);
  // The same call again must succeed as well, since a phone may send a record twice; the list of
  // reports below shows that it made no second row.
  expect(await save(mine.builder, mine)).toEqual([undefined, undefined]);
  const [asEngineer] = await save(mine.site.engineer.client, mine);
  expect(asEngineer).toBeUndefined(); // a report of his own under that id
  // In his own project the other builder gets a report under the same id, but the work entry with
  // that id belongs to someone else and is refused.
  expect(await save(other.builder, other)).toEqual([undefined, 'permission denied: work entry']);
  // Three saves went to this project, two by the builder and one by the engineer, and they must
  // leave one report for each of the two authors.
  const reports = await ok(
    admin.from('daily_reports').select('author_id').eq('project_id', mine.p_project),
  );
  expect(reports.map((report) => report.author_id).sort()).toEqual(
    [mine.site.builder.id, mine.site.engineer.id].sort(),
  );
  // Setting the cost makes the backend go over the plan again. Were the foreign entry linked to
  // this digging, its quantity could show up here.
  await ok(other.setCost(1));
  expect((await other.plan()).map(({ qty_done }) => qty_done)).toEqual([0, 0, 0]);
});

test('the plan stays a tree of two levels in its own project', async () => {
  const { stage, dig, setNode, names } = await start();
  const other = await start();
  const second = await ok(setNode('Walls', { p_sort_order: 2 }));
  // In turn: a third level, a parent and a node from another project, a node as its own parent, a
  // stage with activities moved below another, a substage without a parent, a share above 100 and
  // a negative quantity. The given p_type overrides the one that setNode derives.
  for (const fields of [
    { p_parent: dig },
    { p_parent: other.stage },
    { p_id: other.stage },
    { p_id: second, p_parent: second },
    { p_id: stage, p_parent: second },
    { p_type: 'substage' },
    { p_cost_pct: 101 },
    { p_total_qty: -1 },
  ])
    expect(await refusal(setNode('Wrong', fields))).toMatch(/^(invalid input|not possible now)/);
  // No refused call may have left a node or a new name behind, here with Walls last by its sort
  // order.
  expect(await names()).toEqual(['Footing', 'Digging', 'Concrete', 'Walls']);
});

test('a node keeps its formula’s materials until it is given other work', async () => {
  const { site, stage, dig, setNode } = await start();
  const materials = { perUnit: [{ material: 'Cement', unit: 'bag', qtyPerUnit: 8 }] };
  // Each row holds the work key, the snapshot sent and the one expected in the table. The rows run
  // in order on one node: with the key unchanged, null or an empty object keeps the stored
  // materials, while the new key in the last row lets the empty object replace them.
  for (const [p_work_key, p_material_snapshot, stored] of [
    ['cf:1', materials, materials],
    ['cf:1', null, materials],
    ['cf:1', {}, materials],
    ['pcc', {}, {}],
  ] satisfies [string, Json, Json][]) {
    await ok(setNode('Digging', { p_id: dig, p_parent: stage, p_work_key, p_material_snapshot }));
    const node = site.engineer.client.from('project_wbs_nodes').select('material_snapshot');
    expect(await ok(node.eq('id', dig))).toEqual([{ material_snapshot: stored }]);
  }
});

test('siblings are reordered, and those not named follow', async () => {
  const { builder, p_project, stage, pour, setNode, names } = await start();
  const reorder = (p_ids: string[]) => builder.rpc('reorder_wbs_nodes', { p_project, p_ids });
  // Walls alone is named, so it moves to the front and Footing follows it, although Footing had
  // the lower sort order.
  await ok(reorder([await ok(setNode('Walls', { p_sort_order: 2 }))]));
  // Siblings are meant within one parent: Concrete now comes before Digging, and the stages stay
  // where they are.
  await ok(reorder([pour]));
  // A stage and an activity are not siblings, so a list that mixes them is refused and changes
  // nothing.
  expect(await refusal(reorder([stage, pour]))).toMatch('the plan has changed');
  expect(await names()).toEqual(['Walls', 'Footing', 'Concrete', 'Digging']);
});

test('a replacing import keeps the records of the nodes it names again, and is all or nothing', async () => {
  const { builder, p_project, dig, work, load, plan, names, sync, milestones } = await start();
  await ok(work(dig, 4));
  // Gives the stage a milestone, so that the test can see whether the import keeps the link to it.
  await sync();
  const [milestone] = await milestones();
  const digging = { name: 'DIGGING ', pct: 50, qty: 8 };
  // Names match regardless of case and outer spaces, but the floor label counts too: the first row
  // is a new stage on floor First, and ' footing' is the old one. The two equal activities compete
  // for a single existing record.
  const sheet = [
    { name: 'Footing', pct: 5, floor_label: 'First' },
    { name: ' footing', pct: 20, activities: [digging, digging] },
  ];
  // The faulty stage comes after two good ones, so an import that stored rows as it went would
  // leave those behind. The plan must instead keep its old three names.
  for (const bad of [
    { name: ' ' },
    { name: 'Roof', pct: 'ten' },
    { name: 'Roof', activities: [3] },
  ])
    expect(await refusal(load('replace', [...sheet, bad]))).toMatch(/^invalid input/);
  expect(await names()).toEqual(['Footing', 'Digging', 'Concrete']);

  expect(await ok(load('replace', sheet))).toEqual({ stages: 2, activities: 2 });
  // The old stage is now 20 % of 1,000,000, so 200,000. The first digging takes the record with
  // its 4 units: half of 200,000 is 100,000, and 4 of 8 earns 50,000. The second one starts from
  // nothing, and Concrete, which the sheet does not name, is gone.
  expect(await plan()).toMatchObject([
    { floor_label: 'First', milestone_id: null },
    { amount: 200_000, milestone_id: milestone?.id },
    { id: dig, qty_done: 4, earned_amount: 50_000 },
    { qty_done: 0 },
  ]);
  expect(await ok(builder.rpc('validate_wbs_pct', { p_project }))).toBe(5);
});

test('the schedule that the client accepted binds, whatever the plan does afterwards', async () => {
  const { builder, stage, setNode, load, sync, propose, accept, ...project } = await start();
  const schedule = async () =>
    (await project.milestones()).map(({ title, amount, status }) => `${title} ${amount} ${status}`);
  const resize = (p_cost_pct: number) => ok(setNode('Footing', { p_id: stage, p_cost_pct }));
  // The floor has its own cost, so Roof is worth 50 % of 1000 and not of the project's million.
  await ok(load('append', [{ name: 'Roof', pct: 50, floor_label: 'First', floor_cost: 1000 }]));
  // A second sync updates the two milestones instead of adding two more.
  expect([await sync(), await sync()]).toEqual([2, 2]);
  // A proposal's content is taken from the plan and not from the sender: neither this amount, nor
  // the currency, nor the 1 passed beside it reaches the client, as the payload below shows.
  const cheaper = { milestones: [{ title: 'Footing', pct: 1, amount: 1 }], currency: 'USD' };
  const sent = await ok(propose('wbs_schedule', cheaper, 1));
  const [shown] = await ok(project.client.rpc('list_proposals', { p_project: project.p_project }));
  expect(shown?.amount).toBe(1_000_000);
  expect(shown?.payload).toEqual({
    milestones: [
      { title: 'Footing', pct: 10, amount: 100_000 },
      { title: 'First · Roof', pct: 50, amount: 500 },
    ],
    total: 1_000_000,
    currency: 'INR',
  });
  // Nothing is accepted yet, so the milestone follows the stage to 20 %, or 200,000. The open
  // proposal shows the old figures and cannot be accepted any more.
  await resize(20);
  await sync();
  expect(await schedule()).toEqual(['Footing 200000 pending', 'First · Roof 500 pending']);
  expect(await refusal(accept(sent))).toMatch('already decided'); // taken back with the change
  await resize(10);
  await ok(accept(await ok(propose('wbs_schedule'))));
  // The same change after acceptance moves the plan but not the milestone, which stays at the
  // agreed 100,000 even after a sync.
  await resize(20);
  await sync();
  expect(await schedule()).toEqual(['Footing 100000 pending', 'First · Roof 500 pending']);
  // An accepted schedule rules out replacing the plan, even with an empty sheet, while appending
  // stays possible.
  expect(await refusal(load('replace', []))).toMatch('WBS_LOCKED');
  await ok(load('append', []));

  // The plan lists a stage followed by its activities, so the two skipped places are Digging and
  // Concrete.
  const [footing, , , roof] = await project.plan();
  await project.pay(100_000, footing?.milestone_id);
  const remove = (p_id = '') => builder.rpc('delete_wbs_node', { p_id });
  expect(await refusal(remove(stage))).toBe('not possible now: this stage has payments');
  // Roof has no payments, so it may go in spite of the accepted schedule, and its milestone goes
  // with it.
  await ok(remove(roof?.id));
  expect(await schedule()).toEqual(['Footing 100000 paid']);
  // A newly accepted schedule brings in the 200,000 that the plan has held since the last resize.
  // The 100,000 paid no longer covers it, so the milestone turns from paid to pending.
  await ok(accept(await ok(propose('wbs_schedule'))));
  expect(await schedule()).toEqual(['Footing 200000 pending']);
});

test('the catalogue holds a name once, and a renamed entry merges with its namesake', async () => {
  const { builder, p_project } = await newProject();
  const save = (p_name: string, more = {}) =>
    ok(builder.rpc('upsert_wbs_catalog_entry', { p_project, p_kind: 'stage', p_name, ...more }));
  const porch = await save('Porch');
  // The same id comes back, because case and outer spaces do not make a name different.
  expect(await save(' PORCH ')).toBe(porch);
  await save('Porch', { p_hidden: true });
  // An old name that matches no entry is no error; the entry is simply created.
  const deck = await save('Deck', { p_old_name: 'Nothing' });
  // A rename keeps the id of the entry. When the new name is taken, as on the next line, the id of
  // the entry already holding it is returned.
  expect(await save('Patio', { p_old_name: 'deck', p_category: 'Interior' })).toBe(deck);
  expect(await save('Porch', { p_old_name: 'Patio' })).toBe(porch);
  await save('Porch', { p_category: 'Interior' });
  // The array match also fixes the number of rows at three, and the first porch still has no
  // category after the save above.
  expect(await ok(builder.rpc('list_wbs_catalog', { p_project }))).toMatchObject([
    { id: porch, name: 'Porch', hidden: false, project_category: null },
    { hidden: true },
    { project_category: 'Interior' },
  ]);
});

test('an id from the phone never reaches into another project’s plan', async () => {
  // Both projects have stages and activities of the same names, so one that was renamed or taken
  // over would show in the names at the end.
  const [ours, theirs] = await Promise.all([start(), start()]);
  const { builder, p_project, setNode } = ours;
  const load = (p_mode: string) =>
    builder.rpc('import_wbs', {
      p_project,
      p_stages: [{ name: 'Taken' }],
      p_mode,
      p_id: theirs.stage,
    });
  expect(await refusal(setNode('Taken', { p_new_id: theirs.stage }))).toMatch(/plan node/);
  expect(await refusal(load('append'))).toMatch(/plan node/);
  // A replacing import with the foreign id goes through for the own project, so what matters here
  // is that the other plan is unchanged.
  await ok(load('replace'));
  expect(await theirs.names()).toEqual(['Footing', 'Digging', 'Concrete']);
});

test.each(['2,5', '0,125', '1.5,000', '1,50,000.5 sqft', '25,0000', ' .5', '5.', '-4', '१२'])(
  'the backend reads "%s" as the phone does',
  async (typed) => {
    // The cast to float8 gives the kind of number that JavaScript has. The expected value comes
    // from the phone's own num, so the test fixes that the two agree, whatever they make of the
    // text.
    const rows = await backend.database.run(
      sql`select private.typed_number(${typed})::float8 read`,
    );
    expect(rows).toEqual([{ read: num(typed) }]);
  },
);
