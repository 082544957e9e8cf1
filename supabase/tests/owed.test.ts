/*
 * Plays building jobs through the backend's procedures and checks what the client is told: the sum
 * due, the next milestone and the state of each one. Each test calls start(), which agrees a price
 * and returns helpers that add stages, bill work and record extras on that one project, so the
 * order of the calls is what a test is about. The last table tells its jobs in short text lines,
 * which the code below it turns into calls of the same helpers. Amounts are in rupees, but that
 * table counts in lakhs.
 */
import { expect, test } from 'vitest';
import type { Json } from '#/supabase/types';
import { ok } from './people';
import { billing, day, newProject } from './project';

/** What the client's screens say: the figures, and each milestone with its word. */
async function start(cost_method: 'lumpsum' | 'item', price = 1_000_000) {
  const project = await newProject();
  const { builder, client, p_project, setNode, propose, accept } = project;
  // The price and the cost method are agreed before the helpers exist, so every stage, bill and
  // extra of a test builds on an accepted price.
  await ok(accept(await ok(propose('cost', { cost_method, total: price }, price))));
  const { send } = billing(project, cost_method);
  return {
    ...project,
    /** A stage with one activity of 100 units, and the id of that. */
    async stage(name: string, p_cost_pct: number, p_rate?: number) {
      // The percentage is also the sort order, so a stage of 40 stands before one of 60. Two
      // stages with the same share would tie.
      const p_parent = await ok(setNode(name, { p_cost_pct, p_sort_order: p_cost_pct }));
      // One activity carries the whole stage and has 100 units, so units done are also percent
      // done. With a rate of 4000 they come to 400,000, which is 40 percent of the usual price,
      // and so both cost methods can give the same figures.
      return ok(setNode(`${name} work`, { p_parent, p_cost_pct: 100, p_total_qty: 100, p_rate }));
    },
    // A bill is sent and accepted in one go, so no test sees one that still waits for an answer.
    bill: async () => ok(accept(await send())),
    extra: async (cost: number) => {
      // With a quantity of 1 the rise in price is the whole cost of the extra. A negative cost
      // makes it a reduction: -180,000 gives a new price of 820,000 against the old 1,000,000.
      const change = { p_project, p_material_key: 'steel', p_old: 1_000_000, p_qty: 1 };
      const event = await ok(builder.rpc('add_escalation', { ...change, p_new: 1_000_000 + cost }));
      await ok(accept(await ok(propose('escalation', { event_ids: [event] }, cost))));
    },
    // Gives the id of the new milestone, so that a payment can name it.
    advance: (p_amount: number) =>
      ok(builder.rpc('add_payment_milestone', { p_project, p_title: 'Advance', p_amount })),
    // The client answers the proposal either way. A refusal matters too, since a schedule that was
    // turned down must leave the figures alone.
    schedule: async (p_accept: boolean) => {
      const p_id = await ok(propose('wbs_schedule'));
      await ok(client.rpc('decide_proposal', { p_id, p_accept, p_feedback: 'No' }));
    },
    // One string for each milestone in the order of the list, such as "Plinth paid 0". The last
    // number is what is still unpaid, not the milestone's full amount.
    words: async () =>
      (await ok(client.rpc('list_milestones', { p_project }))).map(
        ({ title, status, unpaid }) => `${title} ${status} ${unpaid}`,
      ),
  };
}

/**
 * The shape of next_milestone on the dashboard. The date has to be null, so a milestone that
 * suddenly got one would fail the comparison.
 */
const next = (title: string, amount: number): Json => ({ title, amount, due_on: null });

test('a payment schedule asks for the price that an advance was paid on', async () => {
  const job = await start('lumpsum');
  const plinth = await job.stage('Plinth', 40);
  await job.stage('Structure', 60);
  // The inner call runs first: it creates the advance, and its id then ties the payment to it.
  await job.pay(100_000, await job.advance(100_000));
  await ok(job.work(plinth, 100));
  // Plinth is 40 percent of 1,000,000. The bill for 400,000 less the advance of 100,000 leaves
  // 300,000 due.
  await job.bill();
  expect(await job.dashboard()).toMatchObject({ due_total: 300_000 });
  // The schedule is refused first and accepted on the second round. Neither answer may ask again
  // for the 100,000 that is already paid.
  for (const accepted of [false, true]) {
    await job.schedule(accepted);
    expect(await job.dashboard()).toMatchObject({
      due_total: 300_000,
      next_milestone: next('Plinth', 300_000),
    });
  }
  // This payment names no milestone. Together with the advance it makes up the 400,000 of Plinth,
  // so Structure still stands at its full 600,000.
  await job.pay(300_000);
  expect(await job.words()).toEqual([
    'Advance paid 0',
    'Plinth paid 0',
    'Structure pending 600000',
  ]);
  // Structure has not been built or billed, yet paying its whole sum marks it as paid.
  await job.pay(600_000);
  expect(await job.words()).toEqual(['Advance paid 0', 'Plinth paid 0', 'Structure paid 0']);
});

test('at item rates an accepted extra falls due, and a reduction comes off, with the measured work', async () => {
  const job = await start('item');
  const nodes = [await job.stage('Plinth', 40, 4000), await job.stage('Structure', 60, 6000)];
  await job.schedule(true);
  // 97 units of each come to 388,000 and 582,000, which is the 970,000 that is paid below.
  for (const node of nodes) await ok(job.work(node, 97));
  await job.bill();
  await job.pay(970_000);
  // The estimate has 100 units, so 3 are left at a rate of 4000.
  const rest = next('Plinth', 12_000); // may still be built
  expect(await job.dashboard()).toMatchObject({ due_total: 0, next_milestone: rest });
  // Lowers the estimate to the 97 units that were measured. Only activities are changed, as the
  // stages have no parent; the rate is passed along with the new quantity. After that nothing is
  // left to build, and no milestone may be named as the next.
  for (const { id, name, parent_id, rate } of await job.plan()) {
    const measured = { p_id: id, p_parent: parent_id, p_cost_pct: 100, p_total_qty: 97 };
    if (parent_id) await ok(job.setNode(name, { ...measured, p_rate: rate }));
  }
  expect(await job.dashboard()).toMatchObject({ due_total: 0, next_milestone: null });
  expect(await job.words()).toEqual(['Plinth paid 0', 'Structure paid 0']);
  await job.extra(50_000);
  const balance = next('Balance due', 50_000); // no milestone stands for it
  expect(await job.dashboard()).toMatchObject({ due_total: 50_000, next_milestone: balance });
  // The payable total is 1,000,000 + 50,000 - 180,000. The 970,000 already paid is more than that,
  // and the sum due stops at 0 instead of going negative.
  await job.extra(-180_000);
  expect(await job.dashboard()).toMatchObject({ payable_total: 870_000, due_total: 0 });
});

// Each row gives the percentages of two activities, what their stage earns, and how that is split.
// The worths are 175,000 and 525,000, so they share 400,000 as 1 to 3. With 50 percent fixed for
// the first, the second takes the 200,000 that remains; with 100 percent fixed, it gets 0.
test.each([
  ['by their worth', [0, 0], 400_000, [100_000, 300_000]],
  ['by percent, and what that leaves by worth', [50, 0], 400_000, [200_000, 200_000]],
  ['by percent alone where that leaves nothing', [100, 0], 400_000, [400_000, 0]],
])('activities share their stage %s', async (_, shares, earned, amounts) => {
  const { plan, work, setNode, ...job } = await start('lumpsum');
  const p_parent = await ok(setNode('Plinth', { p_cost_pct: 40 }));
  for (const [i, p_cost_pct] of shares.entries()) {
    const p_rate = [1750, 5250][i];
    // The sort order keeps the activities in the order of the row, which the comparison with the
    // plan relies on.
    const activity = { p_parent, p_cost_pct, p_total_qty: 100, p_rate, p_sort_order: i };
    await ok(work(await ok(setNode(`Part ${i}`, activity)), 100));
  }
  // The plan lists the stage first and then its parts. All 100 units are done, so each amount is
  // also fully earned.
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
    // Half of Plinth is worth 200,000 under either method. It is logged for yesterday, then billed
    // and paid in full before the issue is raised.
    await ok(job.work(plinth, 50, day(-1)));
    await job.bill();
    await job.pay(200_000);
    const { builder, p_project } = job;
    // There is just one entry in the log so far, so the first one is the paid work.
    const [entry] = await ok(builder.rpc('list_work_log', { p_project }));
    const crack = { p_project, p_title: 'Crack', p_work_log_id: entry?.id };
    await ok(job.client.rpc('raise_issue', crack));
    // The crack takes nothing back from paid work: its worth stays earned, and the payment does
    // not turn into an advance.
    expect(await job.dashboard()).toMatchObject({ earned_value: 200_000, advance_remaining: 0 });
    await ok(job.work(plinth, 50));
    await ok(job.work(structure, 50));
    // These 10 units are logged with a problem and must not count. They would add 60,000 to the
    // 200,000 + 200,000 + 300,000 that are earned.
    await ok(job.work(structure, 10, day(-1), false));
    await job.bill();
    expect(await job.dashboard()).toMatchObject({ earned_value: 700_000, due_total: 500_000 });
    const analytics = builder.rpc('get_project_analytics', { p_project });
    // Some point of the series has to show the same earned value as the dashboard; the other
    // points are left open.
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
  // 40 percent is 185,185.048 and 60 percent is 277,777.572. Rounded to two decimals, they still
  // add up to the price.
  expect(await job.words()).toEqual(['Plinth invoiced 185185.05', 'Structure pending 277777.57']);
  // Leaves 0.05 unpaid. The milestone must count as paid all the same, and the 0.05 must not show
  // up as due or be added to Structure.
  await job.pay(185_185, (await job.milestones())[0]?.id);
  expect(await job.milestones()).toMatchObject([{ status: 'paid' }, { status: 'pending' }]);
  expect(await job.dashboard()).toMatchObject({
    due_total: 0,
    next_milestone: next('Structure', 277_777.57),
  });
});

/**
 * Small jobs, worked out by hand in lakhs: Plinth is 4 of the price of 10, Structure the other 6. Each line is a step, then what
 * is due after it, and what the schedule says.
 */
test.each<[string, string[]]>([
  [
    'what was paid on account before a stage is called due takes nothing off the next one',
    [
      'schedule | 0 | next Plinth 4',
      'pay 4 | 0 | next Structure 6',
      'call Structure | 6 | Plinth paid 0, Structure due 6',
      'pay 2 | 4 | next Structure 4',
      'pay 4 | 0 | Structure paid 0',
    ],
  ],
  [
    'the same with milestones made by hand',
    [
      'add Advance 1 | 0',
      'add Walls 3 | 0',
      'pay 1 | 0 | next Walls 3',
      'call Walls | 3 | Advance paid 0',
    ],
  ],
  [
    'an accepted extra is due once the price is paid, however that was paid',
    ['schedule | 0', 'pay 4 | 0', 'pay 6 | 0 | Plinth paid 0, Structure paid 0', 'extra 1 | 1'],
  ],
  [
    'money pays what was asked for, also where that stands later on the list',
    [
      'schedule | 0',
      'call Structure | 6 | next Structure 6',
      'pay 6 | 0 | Structure paid 0, Plinth pending 4',
      'call Plinth | 4 | Structure paid 0',
    ],
  ],
  [
    'a paid bill leaves its stage paid, also where an earlier one is not built yet',
    [
      'schedule | 0',
      'bill Structure | 6 | Structure invoiced 6',
      'pay 6 | 0 | Structure paid 0, next Plinth 4',
    ],
  ],
  [
    'a bill for half of a stage asks for half of it, and the builder may call the rest due',
    [
      'schedule | 0',
      'bill Plinth 50 | 2 | next Plinth 2',
      'pay 2 | 0 | next Plinth 2',
      'call Plinth | 2 | Plinth due 2',
    ],
  ],
  [
    'a bill for half of a stage that was paid as called due sets nothing of that free',
    [
      'schedule | 0',
      'call Plinth | 4',
      'pay 4 for Plinth | 0',
      'bill Plinth 50 | 0',
      'call Structure | 6 | Plinth paid 0, next Structure 6',
    ],
  ],
  [
    'a milestone added in a running job asks for its own sum, and the last bill takes it off',
    [
      'schedule | 0',
      'bill Plinth | 4',
      'pay 4 | 0',
      'add Steel 2 | 0 | Steel pending 2',
      'call Steel | 2 | Steel due 2, next Steel 2',
      'pay 2 for Steel | 0 | Steel paid 0, next Structure 4',
      'bill Structure | 4 | Steel paid 0',
    ],
  ],
  [
    'what is called due beside an open stage is paid by its own money',
    [
      'schedule | 0',
      'call Plinth | 4',
      'add Steel 2 | 4',
      'call Steel | 6',
      'pay 2 for Steel | 4 | Steel paid 0, Plinth due 4',
      'add Sand 1 | 4',
      'call Sand | 5',
      'pay 4 for Plinth | 1 | Plinth paid 0, Sand due 1',
    ],
  ],
  [
    'an advance comes off the next bill, and what is added later on top of both',
    [
      'add Advance 1 | 0',
      'pay 1 | 0',
      'bill Plinth | 3',
      'pay 3 | 0',
      'add Steel 2 | 0',
      'call Steel | 2',
      'pay 2 | 0 | Advance paid 0, Steel paid 0',
    ],
  ],
  [
    'what came up on the site and was paid stays paid when an earlier milestone is called due',
    [
      'add Advance 1 | 0',
      'add Walls 3 | 0',
      'call Advance | 1',
      'pay 1 | 0',
      'add Borewell 0.5 | 0',
      'call Borewell | 0.5',
      'pay 0.5 | 0 | Borewell paid 0',
      'call Walls | 3 | Borewell paid 0, Walls due 3',
    ],
  ],
  [
    'an advance that was noted early asks for its own sum when it is called due',
    [
      'schedule | 0',
      'add Tiles 0.5 | 0',
      'bill Plinth | 4',
      'pay 4 for Plinth | 0 | Tiles pending 0.5',
      'call Tiles | 0.5 | Tiles due 0.5',
      'pay 0.5 for Tiles | 0 | Tiles paid 0, next Structure 5.5',
      'bill Structure | 5.5',
    ],
  ],
  [
    'a stage that was called by mistake leaves nothing behind',
    [
      'schedule | 0',
      'add Steel 1.5 | 0',
      'call Structure | 6',
      'call Steel | 7.5',
      'uncall Structure | 1.5',
      'pay 1.5 | 0',
    ],
  ],
  [
    'an advance that is paid in part asks for the rest of it',
    [
      'schedule | 0',
      'add Steel 1.5 | 0',
      'bill Plinth | 4',
      'pay 4 | 0',
      'pay 1 for Steel | 0',
      'call Steel | 0.5',
    ],
  ],
  [
    'one that was paid on account before the first bill keeps that money',
    [
      'schedule | 0',
      'add Booking 1 | 0',
      'pay 1 | 0',
      'bill Plinth | 3',
      'call Structure | 9 | Booking paid 0',
    ],
  ],
  [
    'milestones by hand for the whole price are its schedule: the bills pay them',
    [
      'add Base 4 | 0',
      'add Top 6 | 0',
      'bill Plinth | 4',
      'pay 4 | 0',
      'call Top | 6 | Base paid 0, Top due 6',
    ],
  ],
  [
    'what is added beyond the price is an advance, also beside milestones for all of it',
    [
      'add Base 4 | 0',
      'add Top 6 | 0',
      'bill Plinth 50 | 2',
      'pay 2 | 0',
      'add Tiles 1 | 0',
      'call Tiles | 1 | Tiles due 1',
    ],
  ],
  [
    'a milestone that nobody calls holds no smaller extra back',
    [
      'add Base 4 | 0',
      'add Top 6 | 0',
      'add Mistake 2 | 0',
      'call Base | 4',
      'pay 4 | 0',
      'call Top | 6',
      'pay 6 | 0',
      'extra 1 | 1',
    ],
  ],
  [
    'an accepted extra with a milestone of its own brings no other one forward',
    [
      'add Walls 5 | 0',
      'add Roof 4 | 0',
      'add Handover 1 | 0',
      'extra 1 | 0',
      'add Room 1 | 0',
      'call Room | 1',
      'pay 1 for Room | 0',
      'call Walls | 5',
      'pay 5 for Walls | 0',
      'call Roof | 4',
      'pay 4 for Roof | 0 | Handover pending 1',
      'call Handover | 1',
    ],
  ],
  [
    'who has paid what is due is not asked for a milestone that nobody has called',
    [
      'add All 10 | 0',
      'extra 1.5 | 0',
      'add Room 1 | 0',
      'call All | 10.5',
      'pay 10.5 | 0',
      'call Room | 1',
      'pay 1 | 0 | All paid 0, Room paid 0',
    ],
  ],
  [
    'a paid stage that a new schedule raises asks for the rest with its next bill',
    [
      'schedule | 0',
      'bill Plinth | 4',
      'pay 4 for Plinth | 0',
      'share 50 | 0',
      'schedule | 0 | Plinth pending 1',
      'bill | 1 | Plinth invoiced 1',
    ],
  ],
  [
    'a bill asks for nothing of a finished stage that is on hold',
    ['schedule | 0', 'hold Structure | 0', 'bill Plinth | 4 | Structure pending 6'],
  ],
  [
    'nor does it at item rates',
    ['item rates | 0', 'schedule | 0', 'hold Structure | 0', 'bill Plinth | 4 | Plinth invoiced 4'],
  ],
  [
    'at item rates the last milestone is open until all that was measured is paid',
    [
      'item rates | 0',
      'schedule | 0',
      'bill Plinth 120 | 4.8', // the rock lay deeper
      'pay 4.8 | 0',
      'bill Structure | 6 | Structure invoiced 6',
      'pay 5.2 | 0.8 | Structure invoiced 0.8',
      'pay 0.8 | 0 | Structure paid 0',
    ],
  ],
  [
    'at item rates what was measured beyond the estimate is payable, and takes nothing off the next stage',
    [
      'item rates | 0',
      'schedule | 0',
      'bill Plinth 160 | 6.4',
      'pay 7 | 0 | advance 0.6, next Structure 5.4',
      'pay 3 | 0 | advance 3.6, next Structure 2.4',
      'bill Structure | 2.4 | payable 12.4, earned 12.4',
    ],
  ],
  [
    'at item rates "Billed" is what the bills come to, not the share of their stages',
    ['item rates | 0', 'share 50 | 0', 'schedule | 0', 'bill Plinth | 4 | billed 4'],
  ],
  [
    'what was paid for an accepted extra is no advance once the work is done',
    [
      'schedule | 0',
      'extra 1 | 0',
      'bill Plinth | 4',
      'bill Structure | 11',
      'pay 11 | 0 | advance 0',
    ],
  ],
])('%s', async (_, lines) => {
  // The cost method is fixed when the price is agreed, so it is read from the first line before
  // any step runs.
  const job = await start(lines[0]?.startsWith('item') ? 'item' : 'lumpsum');
  const { builder, client, p_project } = job;
  // Work is logged on activities, so a stage's name leads to the id of its activity. At these
  // rates 100 units come to 4 and 6 lakhs.
  const work: Record<string, string> = {
    Plinth: await job.stage('Plinth', 40, 4000),
    Structure: await job.stage('Structure', 60, 6000),
  };
  // A missing text becomes NaN, so a line without its sum due fails instead of passing unnoticed.
  const lakhs = (text?: string) => Number(text) * 100_000;
  const list = () => ok(client.rpc('list_milestones', { p_project }));
  // Finds the first milestone with that title, so titles should differ within a job. Without a
  // name it gives undefined, which makes a payment one on account.
  const idOf = async (name?: string) => (await list()).find(({ title }) => title === name)?.id;
  // The first word of a step picks the entry, and the remaining words are its arguments.
  const STEPS: Record<string, (...words: string[]) => Promise<unknown>> = {
    // Does nothing, since the method was chosen at the start. The line still checks the figures of
    // the untouched job.
    item: async () => undefined,
    schedule: () => job.schedule(true),
    extra: (sum) => job.extra(lakhs(sum)),
    // Gives every stage the same percentage and leaves the activities alone. At 50, Plinth goes
    // from 4 to 5 lakhs, so 1 is open again after 4 were paid.
    share: async (percent) => {
      for (const { id: p_id, name, parent_id } of await job.plan())
        if (!parent_id) await ok(job.setNode(name, { p_id, p_cost_pct: Number(percent) }));
    },
    // In "pay 4 for Plinth" the second argument only takes up the word "for".
    pay: async (sum, _for, name) => job.pay(lakhs(sum), await idOf(name)),
    call: async (name) =>
      ok(builder.rpc('update_milestone', { p_id: (await idOf(name)) ?? '', p_status: 'due' })),
    uncall: async (name) =>
      ok(builder.rpc('update_milestone', { p_id: (await idOf(name)) ?? '', p_status: 'pending' })),
    // The number of milestones so far becomes the order, so those added by hand follow one
    // another: 0, then 1.
    add: async (p_title = '', sum) => {
      const milestone = {
        p_project,
        p_title,
        p_amount: lakhs(sum),
        p_order: (await list()).length,
      };
      await ok(builder.rpc('add_payment_milestone', milestone));
    },
    /** It is finished, but has a crack. */
    hold: (name = '') => ok(job.work(work[name] ?? '', 100, day(), false)),
    // The percentage is passed on as units and may go beyond 100: 120 units of Plinth at 4000 make
    // 4.8 lakhs. Without a name no work is logged, and the bill asks for what is already open.
    bill: async (name, percent = '100') => {
      if (name) await ok(job.work(work[name] ?? '', Number(percent)));
      await job.bill();
    },
  };
  // The steps share one job, so each line's figures depend on all the lines above it.
  for (const line of lines) {
    const [step = '', due, schedule] = line.split(' | ');
    const [move = '', ...words] = step.split(' ');
    // Names the whole line, so a misspelt step is easy to find in the table.
    if (!STEPS[move]) throw new Error(`No such step: ${line}`);
    await STEPS[move](...words);
    // Object() drops the type and turns a null dashboard into an empty object, so the check of the
    // sum fails with the line as its message.
    const { next_milestone: next, ...sums } = Object(await job.dashboard());
    expect(sums.due_total, line).toBe(lakhs(due));
    // Everything a line may claim is put into words in lakhs, and the claims are then looked up
    // among them.
    const told = (await list()).map((one) => `${one.title} ${one.status} ${one.unpaid / 100_000}`);
    told.push(`payable ${sums.payable_total / 100_000}`, `earned ${sums.earned_value / 100_000}`);
    // The advance is what was paid beyond the earned value: 7 paid against 6.4 earned gives
    // "advance 0.6".
    told.push(
      `advance ${sums.advance_remaining / 100_000}`,
      `billed ${sums.billed_total / 100_000}`,
    );
    if (next) told.push(`next ${next.title} ${next.amount / 100_000}`);
    // Each claim must match one phrase exactly, in whatever order. What a line does not mention is
    // not checked, and a line without a third part only checks the sum due.
    expect(told, line).toEqual(expect.arrayContaining(schedule?.split(', ') ?? []));
  }
});
