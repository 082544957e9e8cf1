/*
 * Checks how measured work becomes bills, and how approved bills affect milestones, the plan, the
 * ledger and the dashboard. Most tests take one small project from start, record work, send a bill
 * and let the client decide on it; the amounts follow from 90 units being worth 3,000. The ledger
 * test needs only a bare project, and the last test runs random steps inside the database. Order
 * matters throughout, because a draft reflects the work and approvals at the time it is made.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { raw } from '#/backend/sql';
import { admin, backend } from '#/backend/testing';
import { ok, refusal } from './people';
import { billing, day, newProject } from './project';

/** One stage of 3,000 with one activity of 90 units, whose rate is no round figure. */
async function start(pattern: 'item' | 'lumpsum') {
  // A unit is worth 3000 / 90, about 33.33, so 30 units make 1000. The milestones are synced once
  // both nodes are in the plan.
  const project = await newProject();
  const { builder, p_project } = project;
  await ok(project.setCost(3000, { cost_method: pattern }));
  const stage = await ok(project.setNode('Walls', { p_cost_pct: 100 }));
  const node = await ok(
    project.setNode('Brick', { p_parent: stage, p_cost_pct: 100, p_total_qty: 90 }),
  );
  await ok(builder.rpc('sync_wbs_milestones', { p_project }));

  const { bills, draft, send } = billing(project, pattern);
  const statuses = async () => (await bills()).map(({ status }) => status);
  const schedule = () => ok(builder.rpc('list_milestones', { p_project }));
  return { ...project, node, bills, draft, send, statuses, schedule };
}

test('one bill waits at a time, and only an approved one counts', async () => {
  const { builder, client, site, node, work, accept, draft, send, ...project } =
    await start('lumpsum');
  await ok(work(node, 30));
  const first = await send();
  // Sending again closes the bill that was waiting, so the first can no longer be accepted.
  const second = await send();
  expect(await refusal(accept(first))).toMatch('already decided');
  await ok(
    client.rpc('decide_proposal', { p_id: second, p_accept: false, p_feedback: 'Too early' }),
  );
  await ok(builder.rpc('withdraw_proposal', { p_id: await send() }));
  // Drafted before the fourth bill is approved. Sent afterwards, it would charge the same 30 units
  // a second time, so it must be refused as out of date.
  const stale = await draft();
  await ok(accept(await send()));
  // Newest first: the fourth is approved, the withdrawn third and the replaced first are both
  // 'superseded', the second is rejected. One approval of 1000 is all that counts as billed.
  expect(await project.statuses()).toEqual(['approved', 'superseded', 'rejected', 'superseded']);
  expect(await project.dashboard()).toMatchObject({ billed_total: 1000 });
  const p_project = site.project;
  expect(await ok(client.rpc('get_billed_by_node', { p_project }))).toMatchObject([
    { this_bill: 1000 },
  ]);
  expect(await ok(site.supervisor.client.rpc('get_billed_by_node', { p_project }))).toEqual([]);
  // Bills run 4, 3, 2, 1, so skipping one and taking two gives 3 and 2.
  expect(await ok(client.rpc('list_bills', { p_project, p_limit: 2, p_offset: 1 }))).toMatchObject([
    { bill_no: 3 },
    { bill_no: 2 },
  ]);
  expect(await refusal(builder.rpc('create_bill', stale))).toMatch('out of date');
  expect((await project.noticesOf(site.client)).at(-1)).toMatchObject({
    title: 'RA Bill #4',
    route: `/project/${site.project}/bills`,
  });
});

test('a bill that the plan or the agreement does not bear out is refused', async () => {
  const { builder, node, work, draft } = await start('lumpsum');
  await ok(work(node, 30));
  const good = await draft();
  const [line] = good.p_lines;
  // Each change is laid over a good draft, so the refusal can be traced to it. In several rows the
  // line, gross and net agree with one another, which shows that matching sums aren't enough: 30
  // of 90 units bear out 1000, not 1001 or 2000.
  for (const [change, why] of [
    [{ p_pattern: 'item' }, 'pattern changed'],
    [{ p_net: 0 }, 'invalid input'],
    [{ p_lines: [] }, 'invalid input'],
    [{ p_milestone_ids: [node] }, 'invalid input'],
    [{ p_net: 1001 }, 'out of date'],
    [
      { p_lines: [{ ...line, value: 1001, this_bill: 1001 }], p_gross: 1001, p_net: 1001 },
      'out of date',
    ],
    [{ p_lines: [line, line], p_gross: 2000, p_net: 2000 }, 'out of date'],
    [{ p_lines: [line, { ...line, node_id: node }], p_gross: 2000, p_net: 2000 }, 'out of date'],
    [{ p_lines: [{ ...line, prev: null }] }, 'out of date'],
  ] as [object, string][])
    expect(await refusal(builder.rpc('create_bill', { ...good, ...change }))).toMatch(why);
});

test('an item-wise bill leaves out work on hold', async () => {
  const { builder, node, work, accept, bills, draft, send } = await start('item');
  await ok(work(node, 10, day(-1)));
  // The last argument, false, puts these 20 units on hold, so the bill may hold only the 10 from
  // the day before: 10 / 90 * 3000 = 333.33.
  await ok(work(node, 20, day(), false));
  await ok(accept(await send()));
  // A third has no exact decimal form, so a difference below half a hundredth is accepted.
  const third = expect.closeTo(333.333);
  expect(await bills()).toMatchObject([
    { gross: third, net: third, lines: [{ qty_done: 10, this_bill: third }] },
  ]);
  // The 10 free units are now billed. What remains is on hold, and the refusal has to give that as
  // its reason.
  expect(await refusal(builder.rpc('create_bill', await draft()))).toMatch('on hold');
});

test.each([
  [0, 'invoiced'],
  [3000, 'paid'],
])('with %i paid, an approval leaves the milestone %s', async (paid, status) => {
  const { node, work, accept, send, pay, milestones, schedule } = await start('item');
  await ok(work(node, 90));
  // The payment is booked on the milestone before the approval. All 90 units make a bill of 3000,
  // so the approval finds it either fully paid or not paid at all.
  if (paid) await pay(paid, (await milestones())[0]?.id);
  await ok(accept(await send()));
  expect(await schedule()).toMatchObject([{ status }]);
});

test.each([
  ['lumpsum', null],
  ['item', 20], // comes to less than the stage's share
] as const)(
  'an approval invoices a milestone once the bills cover it: %s',
  async (pattern, p_rate) => {
    const site = await start(pattern);
    const { builder, p_project, node, work, accept, send, schedule } = site;
    const [stage] = await site.plan();
    // At a rate of 20 all 90 units come to 1800, less than the stage's 3000. The milestone must
    // still become invoiced, so its coverage can't be judged by the price share alone.
    const brick = { p_id: node, p_parent: stage?.id, p_cost_pct: 100, p_total_qty: 90, p_rate };
    await ok(site.setNode('Brick', brick));
    await ok(work(node, 50));
    await ok(work(node, 40, day(-1), false));
    // In the first round 40 units are on hold and the bill covers 50, so the milestone stays
    // pending and setting it to pending is allowed. Resolving the issues at the end of the round
    // frees the 40 for the second bill, after which going back is refused.
    for (const [status, refused] of [['pending'], ['invoiced', 'its bill is approved']] as const) {
      await ok(accept(await send()));
      const [milestone] = await schedule();
      expect(milestone).toMatchObject({ status });
      const back = { p_id: milestone?.id ?? '', p_status: 'pending' };
      const answer = await refusal(builder.rpc('update_milestone', back));
      expect(answer).toEqual(refused && expect.stringContaining(refused));
      const issues = await ok(builder.rpc('list_work_issues', { p_project }));
      for (const { id: p_id } of issues) await ok(builder.rpc('resolve_work_issue', { p_id }));
    }
  },
);

test.each([
  ['another cost method', ({ setCost }) => setCost(3000, { cost_method: 'item' })],
  ['a lower price', ({ setCost }) => setCost(2900)],
  ['an issue with its work', ({ work, node }) => work(node, 30, day(), false)],
  ['less work', ({ work, node }) => work(node, 29)],
] satisfies [
  string,
  (site: Awaited<ReturnType<typeof start>>) => PromiseLike<{ error: unknown }>,
][])('%s takes back the bill that waits', async (_, change) => {
  const site = await start('lumpsum');
  await ok(site.work(site.node, 30));
  const waiting = await site.send();
  // The change itself must go through; otherwise a bill left waiting would say nothing about its
  // effect.
  expect((await change(site)).error).toBeNull();
  expect(await refusal(site.accept(waiting))).toMatch('already decided');
  expect(await site.statuses()).toEqual(['superseded']);
});

test('billed work stays in the plan, also under a gang’s bill, and the refusal names it', async () => {
  const { site, builder, p_project, node, work, accept, send, ...project } = await start('lumpsum');
  const remove = (p_id = '') => refusal(builder.rpc('delete_wbs_node', { p_id }));
  const spare = await ok(project.setNode('Roof'));
  const order = {
    project_id: p_project,
    name: 'Gang',
    wbs_node_id: node,
    created_by: site.builder.id,
  };
  const [gang] = await ok(admin.from('project_subcontractors').insert(order).select());
  const claim = { project_id: p_project, subcontractor_id: gang?.id ?? '', amount: 5 };
  // No client bill exists yet, so the refusal to delete Brick rests on the gang's claim alone. The
  // approved client bill is tested after it.
  await ok(admin.from('subcontractor_bills').insert(claim));
  expect(await remove(node)).toMatch('paid work stays in the plan: Brick');
  await ok(work(node, 30));
  await ok(accept(await send()));
  // Replacing the plan with the misspelt 'Wals' would drop Walls and the Brick under it, both
  // billed, so the import is refused and names them.
  const respelt = { p_project, p_stages: [{ name: 'Wals' }], p_mode: 'replace' };
  expect(await refusal(builder.rpc('import_wbs', respelt))).toMatch('in the plan: Brick, Walls');
  expect(await remove(spare)).toBeUndefined();
});

test('a bill and a milestone that are sent again count once', async () => {
  const { builder, client, p_project, node, work, draft, bills, statuses, milestones } =
    await start('lumpsum');
  await ok(work(node, 30));
  const bill = { ...(await draft()), p_id: crypto.randomUUID() };
  const extra = { p_project, p_title: 'Extra', p_amount: 5, p_id: crypto.randomUUID() };
  // The second round repeats both calls with the same ids and must return bill 1 again. Afterwards
  // there is one bill and two milestones: the stage's own and Extra.
  for (const _ of ['first', 'again']) {
    expect(await ok(builder.rpc('create_bill', bill))).toMatchObject({ bill_no: 1, net: 1000 });
    await ok(builder.rpc('add_payment_milestone', extra));
  }
  expect(await statuses()).toEqual(['sent']);
  expect(await milestones()).toHaveLength(2);

  const [waiting] = await bills();
  const rejection = { p_id: waiting?.proposal_id ?? '', p_accept: false, p_feedback: 'No' };
  await ok(client.rpc('decide_proposal', rejection));
  // A rejected bill's id can't be used to send it again. The same content under a new id is
  // accepted and takes number 2.
  expect(await refusal(builder.rpc('create_bill', bill))).toMatch('rejected in between');
  const next = { ...bill, p_id: crypto.randomUUID() };
  expect(await ok(builder.rpc('create_bill', next))).toMatchObject({ bill_no: 2 });
  expect(await statuses()).toEqual(['sent', 'rejected']);
});

test('work billed item-wise on a stage cannot be billed again on an activity', async () => {
  const { builder, node, work, setNode, accept, send, statuses } = await start('item');
  const remove = (p_id: string) => ok(builder.rpc('delete_wbs_node', { p_id }));
  await remove(node);
  const p_parent = await ok(setNode('Roof', { p_total_qty: 10, p_rate: 50 }));
  await ok(work(p_parent, 4));
  await send();
  // Giving Roof an activity with a quantity takes back the waiting bill, which was measured on the
  // stage. The activity is removed again so that the stage can be billed and approved.
  await remove(await ok(setNode('Slab', { p_parent, p_total_qty: 10 })));
  expect(await statuses()).toEqual(['superseded']);

  await ok(accept(await send()));
  const p_id = await ok(setNode('Slab', { p_parent }));
  // Once the stage's bill is approved, an activity without a quantity may still be added, but a
  // quantity is refused both on a new activity and on the existing one.
  for (const slab of [{ p_parent }, { p_parent, p_id }])
    expect(await refusal(setNode('Slab', { ...slab, p_total_qty: 10 }))).toMatch('on its stages');
});

test('the ledger books an id once, and gives up only manual rows', async () => {
  const { builder, p_project, pay } = await newProject();
  const entry = (id: string, p_amount: number, p_head: string) => ({
    p_id: id + p_project,
    p_project,
    p_direction: 'expense',
    p_amount,
    p_head,
  });
  const fuel = entry('a', 20.5, 'Fuel');
  for (const one of [fuel, fuel, entry('b', 70, ' '), entry('c', 90, 'Transport')])
    await ok(builder.rpc('add_ledger_entry', one));
  await pay(100);
  const summary = await ok(builder.rpc('get_pl_summary', { p_project }));
  // Compared as text because the order of the heads matters, largest first, and toEqual ignores
  // key order. Fuel counts once and the blank head goes to Other: 20.5 + 70 + 90 = 180.5.
  expect(JSON.stringify(summary)).toBe(
    '{"revenue":100,"expense":180.5,"net":-80.5,"by_head":{"Transport":90,"Other":70,"Fuel":20.5}}',
  );
  const rival = await newProject();
  // An entry's id is unique across projects, so another project can't book under one already
  // taken.
  const taken = rival.builder.rpc('add_ledger_entry', { ...fuel, p_project: rival.p_project });
  expect(await refusal(taken)).toBe('already exists: ledger entry');

  const remove = (p_id = '') => refusal(builder.rpc('delete_ledger_entry', { p_id }));
  // Deleting a row that is already gone also passes, so a repeated call does no harm.
  expect([await remove(fuel.p_id), await remove(fuel.p_id)]).toEqual([undefined, undefined]);
  const rows = await ok(builder.rpc('list_ledger', { p_project }));
  expect(rows.map(({ editable }) => editable)).toEqual([false, true, true]);
  expect(await remove(rows[0]?.id)).toMatch('booked automatically');
});

test('the series runs from start to target, and its present agrees with the dashboard', async () => {
  const { builder, p_project, node, work, dashboard } = await start('lumpsum');
  const weeks = () => ok(builder.rpc('get_project_analytics', { p_project, p_bucket: 'week' }));
  // Without a start and a target date there is no series to draw, and the answer is null.
  expect(await weeks()).toBeNull();
  const dates = { start_date: day(-14), target_completion: day(7) };
  await ok(admin.from('projects').update(dates).eq('id', p_project));
  await ok(work(node, 30, day(-14)));
  await ok(work(node, 9, day(-7), false));
  await ok(work(node, 100)); // more than was planned
  const spent = {
    p_id: p_project,
    p_project,
    p_direction: 'expense',
    p_amount: 5,
    p_entry_date: day(-7),
  };
  await ok(builder.rpc('add_ledger_entry', spent));
  expect(await dashboard()).toMatchObject({ earned_value: 3000 });
  // Four weekly points, from day -14 to day 7. First 30 of 90 units earn 1000; a week later the 9
  // on hold add nothing while 5 is spent; today the excess work is capped at 3000. The future
  // point has a planned value but no earned or actual one.
  expect(await weeks()).toMatchObject({
    series: [
      { ev: 1000, ac: 0 },
      { ev: 1000, ac: 5 },
      { ev: 3000, ac: 5 },
      { ev: null, ac: null, pv: 3000 },
    ],
  });
});

test('after many random steps the books agree', { timeout: 60_000 }, async () => {
  const script = readFileSync('supabase/tests/moneyRace.sql', 'utf8');
  // Told by an error, which takes all of it back.
  const told = `do $$ begin raise exception '%', race.verify(); end $$`;
  const run = `${script}; select race.step() from generate_series(1, 500); ${told}`;
  // A rejection is the passing result here: the raised text must contain these words, so a
  // different verdict or an error in an earlier step fails the test.
  await expect(backend.database.run(raw(run))).rejects.toThrow('The books agree');
});
