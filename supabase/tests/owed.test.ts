import { expect, test } from 'vitest';
import type { Json } from '#/supabase/types';
import { ok } from './people';
import { billing, day, newProject } from './project';

/** What the client's screens say: the figures, and each milestone with its word. */
async function start(cost_method: 'lumpsum' | 'item', price = 1_000_000) {
  const project = await newProject();
  const { builder, client, p_project, setNode, propose, accept } = project;
  await ok(accept(await ok(propose('cost', { cost_method, total: price }, price))));
  const { send } = billing(project, cost_method);
  return {
    ...project,
    /** A stage with one activity of 100 units, and the id of that. */
    async stage(name: string, p_cost_pct: number, p_rate?: number) {
      const p_parent = await ok(setNode(name, { p_cost_pct, p_sort_order: p_cost_pct }));
      return ok(setNode(`${name} work`, { p_parent, p_cost_pct: 100, p_total_qty: 100, p_rate }));
    },
    bill: async () => ok(accept(await send())),
    extra: async (cost: number) => {
      const change = { p_project, p_material_key: 'steel', p_old: 1_000_000, p_qty: 1 };
      const event = await ok(builder.rpc('add_escalation', { ...change, p_new: 1_000_000 + cost }));
      await ok(accept(await ok(propose('escalation', { event_ids: [event] }, cost))));
    },
    advance: (p_amount: number) =>
      ok(builder.rpc('add_payment_milestone', { p_project, p_title: 'Advance', p_amount })),
    schedule: async (p_accept: boolean) => {
      const p_id = await ok(propose('wbs_schedule'));
      await ok(client.rpc('decide_proposal', { p_id, p_accept, p_feedback: 'No' }));
    },
    words: async () =>
      (await ok(client.rpc('list_milestones', { p_project }))).map(
        ({ title, status, unpaid }) => `${title} ${status} ${unpaid}`,
      ),
  };
}

const next = (title: string, amount: number): Json => ({ title, amount, due_on: null });

test('a payment schedule asks for the price that an advance was paid on', async () => {
  const job = await start('lumpsum');
  const plinth = await job.stage('Plinth', 40);
  await job.stage('Structure', 60);
  await job.pay(100_000, await job.advance(100_000));
  await ok(job.work(plinth, 100));
  await job.bill();
  expect(await job.dashboard()).toMatchObject({ due_total: 300_000 });
  for (const accepted of [false, true]) {
    await job.schedule(accepted);
    expect(await job.dashboard()).toMatchObject({
      due_total: 300_000,
      next_milestone: next('Plinth', 300_000),
    });
  }
  await job.pay(300_000);
  expect(await job.words()).toEqual([
    'Advance paid 0',
    'Plinth paid 0',
    'Structure pending 600000',
  ]);
  await job.pay(600_000);
  expect(await job.words()).toEqual(['Advance paid 0', 'Plinth paid 0', 'Structure paid 0']);
});

test('at item rates an accepted extra falls due, and a reduction comes off, with the measured work', async () => {
  const job = await start('item');
  const nodes = [await job.stage('Plinth', 40, 4000), await job.stage('Structure', 60, 6000)];
  await job.schedule(true);
  for (const node of nodes) await ok(job.work(node, 97));
  await job.bill();
  await job.pay(970_000);
  expect(await job.dashboard()).toMatchObject({ due_total: 0, next_milestone: null });
  expect(await job.words()).toEqual(['Plinth paid 0', 'Structure paid 0']);
  await job.extra(50_000);
  expect(await job.dashboard()).toMatchObject({ due_total: 50_000, next_milestone: null });
  await job.extra(-180_000);
  expect(await job.dashboard()).toMatchObject({ payable_total: 870_000, due_total: 0 });
});

test.each([
  ['by their worth', [0, 0], 400_000, [100_000, 300_000]],
  ['by percent, and what that leaves by worth', [50, 0], 400_000, [200_000, 200_000]],
  ['by percent alone where that leaves nothing', [100, 0], 400_000, [400_000, 0]],
])('activities share their stage %s', async (_, shares, earned, amounts) => {
  const { plan, work, setNode, ...job } = await start('lumpsum');
  const p_parent = await ok(setNode('Plinth', { p_cost_pct: 40 }));
  for (const [i, p_cost_pct] of shares.entries()) {
    const p_rate = [1750, 5250][i];
    const activity = { p_parent, p_cost_pct, p_total_qty: 100, p_rate, p_sort_order: i };
    await ok(work(await ok(setNode(`Part ${i}`, activity)), 100));
  }
  expect(await plan()).toMatchObject(
    [earned, ...amounts].map((amount) => ({ amount, earned_amount: amount })),
  );
  await job.bill();
  expect(await job.dashboard()).toMatchObject({ earned_value: earned, due_total: earned });
});

test.each(['lumpsum', 'item'] as const)(
  'an issue on paid work holds back no new work: %s',
  async (method) => {
    const job = await start(method);
    const plinth = await job.stage('Plinth', 40, 4000);
    const structure = await job.stage('Structure', 60, 6000);
    await ok(job.work(plinth, 100, day(-1)));
    await job.bill();
    await job.pay(400_000);
    const { builder, p_project } = job;
    const [entry] = await ok(builder.rpc('list_work_log', { p_project }));
    const crack = { p_project, p_title: 'Crack', p_work_log_id: entry?.id };
    await ok(job.client.rpc('raise_issue', crack));
    expect(await job.dashboard()).toMatchObject({ earned_value: 400_000, advance_remaining: 0 });
    await ok(job.work(structure, 50));
    await ok(job.work(structure, 10, day(-1), false));
    await job.bill();
    expect(await job.dashboard()).toMatchObject({ earned_value: 700_000, due_total: 300_000 });
    const analytics = builder.rpc('get_project_analytics', { p_project });
    const present = expect.arrayContaining([expect.objectContaining({ ev: 700_000 })]);
    expect(await ok(analytics)).toEqual({ series: present });
  },
);

test('less than a rupee is settled', async () => {
  const job = await start('lumpsum', 462_962.62);
  const plinth = await job.stage('Plinth', 40);
  await job.stage('Structure', 60);
  await job.schedule(true);
  await ok(job.work(plinth, 100));
  await job.bill();
  expect(await job.words()).toEqual(['Plinth invoiced 185185.05', 'Structure pending 277777.57']);
  await job.pay(185_185, (await job.milestones())[0]?.id);
  expect(await job.milestones()).toMatchObject([{ status: 'paid' }, { status: 'pending' }]);
  expect(await job.dashboard()).toMatchObject({
    due_total: 0,
    next_milestone: next('Structure', 277_777.57),
  });
});
