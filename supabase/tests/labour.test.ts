/*
 * Checks attendance, work orders, bills and payments of sub-contractors against the real backend,
 * with a different person signed in for each role. `start` builds a project with two orders and
 * returns small helpers bound to it, so each test begins with empty accounts. A bill goes from
 * raised to approved to paid, or is rejected, and the account sets it against verified work,
 * advances and payments. Many tests share one pattern: `work` measures units on the wall, `raise`
 * claims them, and `account` tells what is owed and what remains unclaimed.
 */
import { expect, test } from 'vitest';
import { admin } from '#/backend/testing';
import { idOf, newPerson, ok, refusal } from './people';
import { day, newProject } from './project';

/** A site with a wall of 1,000 units, and an order on it for the site's sub-contractor. Another gang may `join` it. */
async function start(p_basis = 'per_sqft', p_qty_unit = 'sqft', p_rate = 10) {
  const project = await newProject();
  const { site, builder, p_project } = project;
  const sub = site.subcontractor.client;
  const node = await ok(project.setNode('Wall', { p_total_qty: 1000, p_qty_unit }));
  const plan = { p_wbs_node_id: node, p_planned_crew: { mason: 2 }, p_planned_days: 20 };
  // The address ties an order to a person. Without one, the order is only a name.
  const addOrder = async (p_name: string, p_email?: string) => {
    const terms = { p_project, p_name, p_email, p_rate, p_basis };
    return idOf(await ok(builder.rpc('add_subcontractor', terms)));
  };
  const other = await addOrder('Other');
  // The address is sent in capitals, so the order reaches its sub-contractor only if case is
  // ignored.
  const order = await addOrder('Own', site.subcontractor.session?.user.email?.toUpperCase());
  // Only the own order is put on the wall here. The other has no item until a test calls `join()`,
  // and until then the own gang counts as alone.
  const join = (p_id = other) => ok(builder.rpc('set_subcontractor_plan', { p_id, ...plan }));
  await join(order);
  const own = { p_project, p_subcontractor_id: order };
  const bills = () => ok(builder.rpc('list_subcontractor_bills', { p_project }));
  return {
    ...project,
    ...{ sub, node, plan, order, other, own, addOrder, join, bills },
    // The project's id in front keeps a short id unique between tests. Sending the same short id
    // again addresses the same count. The 1.7 masons are cut to 1, so a count is 3 + 1 = 4 people.
    count: (who: typeof sub, p_id: string, p_subcontractor_id?: string, p_date = day()) =>
      who.rpc('save_labour_attendance', {
        ...{ p_id: p_project + p_id, p_project, p_date, p_subcontractor_id },
        ...{ p_skilled: 3, p_mason: 1.7 },
      }),
    account: (p_subcontractor_id = order) =>
      ok(builder.rpc('get_sub_account', { p_subcontractor_id })),
    async raise(p_amount: number, p_qty: number, p_subcontractor_id = order) {
      const bill = { p_project, p_subcontractor_id, p_amount, p_qty };
      await ok(builder.rpc('raise_subcontractor_bill', bill));
      // The newest bill comes first, so this is the one just raised.
      const [newest] = await bills();
      if (!newest) throw new Error('no bill');
      return newest;
    },
    // `p_due` and `p_excess` tell the backend what the user saw. If either no longer holds, the
    // move is refused.
    move: (p_id: string, p_status: string, p_due?: number, p_excess?: string) =>
      builder.rpc('update_subcontractor_bill', { p_id, p_status, p_due, p_excess }),
    // A rate of 0 clears the agreed rate, and a basis that is left out stays as it was.
    agree: (p_rate: number, p_basis?: string, p_id = order) =>
      builder.rpc('update_work_order', { p_id, p_rate, p_basis }),
  };
}

type Site = Awaited<ReturnType<typeof start>>;

/** Raises a bill and pays it. It must pass as verified. */
async function settle({ raise, move }: Site, ...bill: Parameters<Site['raise']>) {
  const { id, checked_against_dpr } = await raise(...bill);
  expect(checked_against_dpr).toBe(true);
  // A bill can't skip a step: paying one that is only raised is refused.
  for (const step of ['approved', 'paid']) await ok(move(id, step));
}

test("an order's pace is told by its own newest approved days, however long ago", async () => {
  const { builder, sub, client, p_project, order, other, count, account } = await start();
  // A sub-contractor's own count waits for approval, so today's isn't among his days.
  await ok(count(sub, 'waits', order));
  await ok(count(builder, 'other', other));
  // Two counts share the day 20 days ago. With `p_days` at 2, the two newest days are 20 and 30
  // days ago, which makes three rows and leaves out the one of 40.
  for (const [i, ago] of [20, 20, 30, 40].entries())
    await ok(count(builder, `${i}`, order, day(-ago)));
  const days = async (who: typeof sub) =>
    (await ok(who.rpc('list_recent_crews', { p_project, p_days: 2 }))).map((one) => one.work_date);
  const own = [day(-20), day(-20), day(-30)];
  // The limit holds for each order by itself: today's count of the other order takes no day from
  // this one.
  expect(await days(builder)).toEqual([day(), ...own]);
  expect(await days(sub)).toEqual(own);
  expect(await days(client)).toEqual([]);
  // The accounts are keyed by order. The sub-contractor gets his own only, with the same content
  // as the single account.
  expect(await ok(sub.rpc('get_sub_accounts', { p_project }))).toEqual({
    [order]: await account(),
  });
  expect(await ok(client.rpc('get_sub_accounts', { p_project }))).toEqual({});
});

test("a sub-contractor counts his own gang only, and it counts once it's approved", async () => {
  const { site, sub, client, p_project, order, other, count } = await start();
  const [supervisor, engineer] = [site.supervisor.client, site.engineer.client];
  const heads = () => ok(client.rpc('get_day_headcount', { p_project }));
  // The decision carries the numbers that the decider had on screen, so a count that differs can't
  // be approved unseen.
  const decide = (who: typeof sub, p_mason?: number) => {
    const seen = { p_skilled: 3, p_unskilled: 0, p_mason, p_others: 0 };
    const verdict = { p_id: `${p_project}a`, p_approve: true, ...seen };
    return refusal(who.rpc('decide_labour_attendance', verdict));
  };

  expect(await ok(count(sub, 'a', order))).toMatchObject({
    status: 'pending',
    notification_ids: [expect.any(String), expect.any(String)],
  });
  // The same count again notifies nobody a second time.
  expect(await ok(count(sub, 'a', order))).toMatchObject({ notification_ids: [] });
  expect(await heads()).toMatchObject({ gang_total: 0 });
  expect(await decide(sub)).toMatch('permission denied');
  // The stored count has one mason, so a decision on two is refused and one on one passes.
  expect(await decide(supervisor, 2)).toMatch('the count has changed');
  expect(await decide(supervisor, 1)).toBeUndefined();
  expect(await decide(supervisor, 1)).toMatch('already decided');
  // A count of the general gang by the engineer needs no approval and adds to the day at once.
  await ok(count(engineer, 'b'));

  // In turn: another's order, the general gang by a sub-contractor, a sub-contractor's gang by the
  // engineer, anything by the client, and moving the existing count `b` to another day.
  for (const forbidden of [
    count(sub, 'c', other),
    count(sub, 'c'),
    count(engineer, 'c', order),
    count(client, 'c'),
    count(supervisor, 'b', undefined, day(-1)),
  ])
    expect(await refusal(forbidden)).toMatch('permission denied');
  await admin
    .from('staff_day_status')
    .insert({
      project_id: p_project,
      user_id: site.engineer.id,
      work_date: day(),
      status: 'half_day',
    })
    .throwOnError();
  // The approved count and the engineer's make 3 + 3 skilled and 1 + 1 masons, 8 in all. A half
  // day still counts as one member of staff present, apart from the gang total.
  expect(await heads()).toMatchObject({ staff_present: 1, skilled: 6, mason: 2, gang_total: 8 });
});

test("two people fill in the general gang's one count of a day, each his own trades", async () => {
  const { site, builder, p_project, count } = await start();
  // No id is sent, so the backend must find the general gang's count by project and date.
  const fill = (who: typeof builder, heads: object, p_date = day()) =>
    ok(who.rpc('save_labour_attendance', { p_project, p_date, ...heads }));
  await fill(builder, { p_mason: 4, p_others: 1 });
  // Trades that aren't named keep their value, so the 4 masons stay. A zero that is sent is a
  // value, and sets the others from 1 to 0.
  await fill(site.engineer.client, { p_skilled: 3, p_others: 0 });
  // This count was made under an id of its own. The next call must still land in it: 3 skilled
  // stay, and 1 mason becomes 2.
  await ok(count(builder, 'apart', undefined, day(-1)));
  await fill(builder, { p_mason: 2 }, day(-1));
  const rows = builder.from('labour_attendance').select('skilled, unskilled, mason, others');
  expect(await ok(rows.eq('project_id', p_project).order('work_date'))).toEqual([
    { skilled: 3, unskilled: 0, mason: 2, others: 0 },
    { skilled: 3, unskilled: 0, mason: 4, others: 0 },
  ]);
});

test('an order is read by the site team and its own sub-contractor, and by nobody else', async () => {
  const { site, builder, sub, p_project, order, other, raise } = await start();
  // Each order gets one bill, one instruction and one advance, so a reader of everything counts 2
  // in a list and a reader of one order counts 1.
  for (const p_subcontractor_id of [order, other]) {
    const about = { p_project, p_subcontractor_id };
    await raise(5, 1, p_subcontractor_id);
    await ok(builder.rpc('give_instruction', { ...about, p_text: 'Cure it' }));
    await ok(builder.rpc('add_sub_payment', { ...about, p_kind: 'advance', p_amount: 5 }));
  }
  const seenBy = async (who: typeof sub) => {
    const lists = [
      await ok(who.rpc('list_subcontractor_work', { p_project })),
      await ok(who.rpc('list_subcontractor_bills', { p_project })),
      await ok(who.rpc('list_instructions', { p_project })),
      (await ok(who.rpc('list_subcontractors', { p_project }))).filter(({ rate }) => rate),
      await ok(who.rpc('list_sub_payments', { p_subcontractor_id: other })),
      [await ok(who.rpc('get_sub_account', { p_subcontractor_id: other }))].filter(Boolean),
    ];
    return lists.map(({ length }) => length);
  };
  expect(await seenBy(site.supervisor.client)).toEqual([2, 2, 2, 2, 1, 1]);
  expect(await seenBy(site.engineer.client)).toEqual([2, 2, 2, 0, 1, 1]);
  expect(await seenBy(sub)).toEqual([1, 1, 1, 1, 0, 0]);
  expect(await ok(sub.rpc('list_subcontractors', { p_project }))).toMatchObject([{ id: order }]);
  for (const who of [site.client, site.supplier, site.consultant])
    expect(await seenBy(who.client)).toEqual([0, 0, 0, 0, 0, 0]);

  // Finds the instruction of each order by its id, as the order of the list isn't what matters
  // here.
  const [his, others] = await ok(builder.rpc('list_instructions', { p_project })).then((all) =>
    [order, other].map((id) => all.find((one) => one.subcontractor_id === id)?.id ?? ''),
  );
  const bill = await raise(5, 1);
  const paying = { p_project, p_subcontractor_id: order, p_kind: 'payment', p_amount: 1 };
  // Reading isn't acting: the supervisor sees payments but can't enter one, and even the builder
  // can't accept an order for its sub-contractor.
  for (const forbidden of [
    sub.rpc('accept_work_order', { p_id: other }),
    builder.rpc('accept_work_order', { p_id: order }),
    sub.rpc('update_work_order', { p_id: order, p_scope: '', p_rate: 99, p_basis: 'lumpsum' }),
    sub.rpc('raise_subcontractor_bill', { p_project, p_subcontractor_id: other, p_amount: 1 }),
    sub.rpc('update_subcontractor_bill', { p_id: bill.id, p_status: 'approved' }),
    sub.rpc('mark_instruction_done', { p_id: others ?? '' }),
    site.supervisor.client.rpc('add_sub_payment', paying),
  ])
    expect(await refusal(forbidden)).toMatch('permission denied');
  await ok(sub.rpc('mark_instruction_done', { p_id: his ?? '' }));
});

test('an address without a member is invited, and gets its order on joining', async () => {
  const { builder, p_project, addOrder, noticesOf } = await start();
  const newcomer = await newPerson('Newcomer');
  const id = await addOrder('New', newcomer.session?.user.email);
  const orders = () => ok(newcomer.client.rpc('list_subcontractor_work', { p_project }));
  // The order exists already but stays hidden until the invitation is accepted.
  expect(await orders()).toEqual([]);
  const [invitation] = await ok(builder.rpc('list_project_invitations', { p_project }));
  expect(await noticesOf(newcomer)).toMatchObject([{ route: `/invite/${invitation?.token}` }]);
  await ok(newcomer.client.rpc('accept_invitation', { p_token: invitation?.token ?? '' }));
  expect(await orders()).toMatchObject([{ id, user_name: 'Newcomer', accepted_by_sub: false }]);
});

test('any real change of terms or plan must be accepted again', async () => {
  const { builder, sub, p_project, order: p_id, plan } = await start();
  const terms = { p_id, p_scope: '', p_rate: 10, p_basis: 'per_sqft' };
  // Each change is laid over the plan from `start`, so a call differs from it only in what is
  // named.
  const replan = (change: object) =>
    builder.rpc('set_subcontractor_plan', { p_id, ...plan, ...change });
  // These requests are sent when they are awaited, not when the list is built, so each one follows
  // its own acceptance. The first two change nothing: an empty scope equals none, and zero helpers
  // equal no entry. The last repeats the crew of the one before, so that only the days differ.
  for (const [change, accepted] of [
    [builder.rpc('update_work_order', terms), true],
    [replan({ p_planned_crew: { mason: 2, maleHelper: 0 } }), true],
    [builder.rpc('update_work_order', { ...terms, p_rate: 9 }), false],
    [replan({ p_planned_crew: { mason: 1, maleHelper: 1 } }), false],
    [replan({ p_planned_crew: { mason: 1, maleHelper: 1 }, p_planned_days: 19 }), false],
  ] as const) {
    await ok(sub.rpc('accept_work_order', { p_id }));
    await ok<unknown>(change);
    const [order] = await ok(sub.rpc('list_subcontractor_work', { p_project }));
    expect(order?.accepted_by_sub).toBe(accepted);
  }
});

test("a change of terms or plan leaves a colleague's alone, and clears only what it empties", async () => {
  const { builder, p_project, node, order: p_id } = await start();
  const terms = (change: object) => ok(builder.rpc('update_work_order', { p_id, ...change }));
  const plan = (change: object) => ok(builder.rpc('set_subcontractor_plan', { p_id, ...change }));
  // Each call names a single field, as if two people had edited different parts. What a call
  // leaves out must survive.
  await terms({ p_rate: 12.5 });
  await terms({ p_scope: 'Wall' });
  // Crews are merged by trade: the two masons from `start` stay beside the three helpers.
  await plan({ p_planned_crew: { maleHelper: 3 } });
  await plan({ p_planned_days: 0 });
  const order = async () =>
    (await ok(builder.rpc('list_subcontractor_work', { p_project }))).find(({ id }) => id === p_id);
  expect(await order()).toMatchObject({
    ...{ scope_of_work: 'Wall', rate: 12.5, rate_basis: 'per_sqft', wbs_node_id: node },
    ...{ planned_crew: { mason: 2, maleHelper: 3 }, planned_days: 0 },
  });
  // An empty scope and a rate of 0 are stored as null, while the 0 planned days above stay a real
  // zero.
  await terms({ p_scope: '', p_rate: 0 });
  expect(await order()).toMatchObject({ scope_of_work: null, rate: null });
});

// Units are converted between areas: 100 sq m are 1076.39 sqft, and 100 sqft are 9.29 sq m. Volume
// and area can't be converted, so the quantity is taken as it is. A lump sum is earned in
// proportion, 100 of 1000 units of ₹10 being ₹1. Day wages are 4 people at ₹10, and their unbilled
// quantity is in days of work, not in units.
test.each([
  ['per_sqft', 'sqft', 1000, 100],
  ['per_sqft', 'Sq.m', 10_763.9, 100],
  ['per_sqm', 'sqft', 92.9, 100],
  ['per_cum', 'sqft', 1000, 100],
  ['lumpsum', 'sqft', 1, 100],
  ['per_day', 'sqft', 40, 4],
])('₹10 %s on 100 %s by four people is worth ₹%d', async (basis, unit, value, unbilled_qty) => {
  const { builder, sub, node, order, work, count, account } = await start(basis, unit);
  await ok(work(node, 100));
  // Work on hold and a count that waits must change neither the account nor the daily list.
  await ok(work(node, 50, day(-1), false));
  await ok(count(builder, 'approved', order));
  await ok(count(sub, 'pending', order));
  expect(await account()).toMatchObject({ verified_value: value, unbilled_qty, mandays: 4 });
  expect(await ok(sub.rpc('get_sub_daily_earnings', { p_subcontractor_id: order }))).toEqual([
    { work_date: day(), qty: 100, mandays: 4, value },
  ]);
});

test('work passes as verified only once, whoever bills it and however', async () => {
  const { sub, node, own, other, join, work, raise, move } = await start();
  await join();
  await ok(work(node, 100));
  expect(await refusal(sub.rpc('raise_subcontractor_bill', { ...own, p_amount: 0 }))).toBe(
    'invalid input: amount',
  );
  /** Tries a bill and takes it back. */
  const passes = async (...bill: Parameters<typeof raise>) => {
    // Rejecting the bill gives its work back, so each try starts from the same state.
    const { id, checked_against_dpr } = await raise(...bill);
    await ok(move(id, 'rejected'));
    return checked_against_dpr;
  };
  // Without a quantity the amount decides: 100 units at ₹10 cover ₹1000 and no more.
  expect([await passes(1000, 0), await passes(1001, 0)]).toEqual([true, false]);
  await raise(300, 30);
  // ₹200 without a quantity claims 20 units. With the 30 before, 50 units or ₹500 are left, and
  // they are the same 50 for both gangs.
  await raise(200, 0);
  for (const order of [undefined, other]) {
    expect([await passes(500, 50, order), await passes(500, 51, order)]).toEqual([true, false]);
    expect([await passes(500, 0, order), await passes(501, 0, order)]).toEqual([true, false]);
    // Both quantities are available, but the amounts are more than they are worth at ₹10.
    expect([await passes(501, 50, order), await passes(100, 5, order)]).toEqual([false, false]);
  }
});

test("a bill that waits is checked against the work as it stands, a settled one isn't", async () => {
  const { node, work, raise, move, bills } = await start();
  await ok(work(node, 100));
  const [paid, later] = [await raise(600, 60), await raise(400, 40)];
  for (const step of ['approved', 'paid']) await ok(move(paid.id, step));
  // The newest bill comes first, so the results stand for `later` and then `paid`.
  const checks = async () => (await bills()).map((bill) => bill.checked_against_dpr);
  expect(await checks()).toEqual([true, true]);
  // A second entry on the same day replaces the first, so 50 units are left. The settled bill has
  // used up 60, and nothing remains for the one that waits.
  await ok(work(node, 50));
  expect(await checks()).toEqual([false, true]);
  // The empty `p_excess` says that the user saw the bill as verified. The backend checks again and
  // refuses if that is no longer so.
  const asVerified = () => move(later.id, 'approved', undefined, '');
  expect(await refusal(asVerified())).toBe('not possible now: the verified work has changed');
  await ok(work(node, 100));
  await ok(asVerified());
  expect(await checks()).toEqual([true, true]);
});

test('the unbilled work of several gangs is nobody’s until a bill claims it', async () => {
  const { builder, node, own, other, join, work, raise, move, bills, account } = await start();
  await ok(builder.rpc('add_sub_payment', { ...own, p_kind: 'advance', p_amount: 2000 }));
  await ok(work(node, 560, day(-1)));
  // 560 units at ₹10 are ₹5600, less the advance of ₹2000.
  const alone = { balance_due: 3600, suggested_bill: 5600, unbilled_qty: 560, shared_qty: null };
  expect(await account()).toMatchObject(alone);
  const { id } = await raise(5600, 560);
  await ok(move(id, 'approved'));

  // The other gang joins after the first bill is approved, so the billed 560 units are no longer
  // open to it.
  await join();
  await ok(work(node, 300));
  const open = { suggested_bill: 0, unbilled_qty: 0, shared_qty: 300 };
  // The 300 new units could be either gang's, so they are shown as shared and owed to neither.
  expect(await account()).toMatchObject({ verified_value: 5600, balance_due: 3600, ...open });
  expect(await account(other)).toMatchObject({ verified_value: 0, balance_due: 0, ...open });
  // The other gang sees the work of both days, but at no value, as none of it is claimed by it.
  const days = await ok(builder.rpc('get_sub_daily_earnings', { p_subcontractor_id: other }));
  expect(days.map(({ qty, value }) => [qty, value])).toEqual([
    [300, 0],
    [560, 0],
  ]);
  expect(await bills()).toMatchObject([{ due: 3600 }]);
  await ok(move(id, 'paid', 3600));
  expect(await raise(3000, 300, other)).toMatchObject({ checked_against_dpr: true });
  expect(await account()).toMatchObject({ balance_due: 0, shared_qty: 0 });
  expect(await account(other)).toMatchObject({ verified_value: 3000, balance_due: 3000 });
  // Nothing is left to claim, and such a bill must not reduce what the first gang has earned.
  await raise(5000, 500, other);
  expect(await account()).toMatchObject({ balance_due: 0, shared_qty: 0 });
});

test('a gang on day wages did its work itself: one that follows at a rate is owed its own, in full', async () => {
  const site = await start('per_day', 'sqft', 700);
  const { builder, node, order, other, join, work, count, agree, account } = site;
  await ok(work(node, 200, day(-1)));
  await ok(count(builder, 'count', order));
  await ok(agree(14, 'per_sqft', other));
  await join();
  const nothing = { verified_value: 0, balance_due: 0, suggested_bill: 0 };
  // The 200 units appear as shared, but none of them is owed to the gang that came later.
  expect(await account(other)).toMatchObject({ ...nothing, shared_qty: 200 });
  // Four people at ₹700, whatever was measured on the wall.
  expect(await account()).toMatchObject({ balance_due: 2800, unbilled_qty: 4 });

  await ok(work(node, 300));
  // 300 units at ₹14 pass in full. The day wages of the first gang take nothing away from them.
  await settle(site, 4200, 300, other);
  expect(await account(other)).toMatchObject({ payment_total: 4200, balance_due: 0 });
});

test.each([
  ['₹12, billed at once', 12, true],
  ['₹12, billed with the next work', 12, false],
  ['₹9', 9, false],
])(
  'work billed at ₹10 is settled at %s, and takes nothing of the next gang’s',
  async (_, rate, atOnce) => {
    const site = await start();
    const { node, other, join, work, agree, account } = site;
    /** As the form fills it in. */
    async function settleSuggested() {
      const { suggested_bill, unbilled_qty } = Object(await account());
      // After a rise from ₹10 to ₹12 the 400 units are worth ₹800 more with no new quantity.
      // `unbilled_qty` is then 0, and the 400 units of the first bill are typed instead.
      await settle(site, suggested_bill, unbilled_qty || 400);
    }
    await ok(work(node, 400, day(-2)));
    await settleSuggested();
    await ok(agree(rate));
    // Either the rise is billed by itself, or it is included in the bill for the next 100 units.
    // Both ways must end with nothing due.
    if (atOnce) await settleSuggested();
    await ok(work(node, 100, day(-1)));
    await settleSuggested();
    const settled = { balance_due: 0, suggested_bill: 0 };
    expect(await account()).toMatchObject({ ...settled, unbilled_qty: 0 });

    await join();
    await ok(work(node, 100));
    // The next gang's 100 units must still be free: a bill for a mere rise in rate may not claim
    // any.
    await settle(site, 1000, 100, other);
    for (const gang of [undefined, other])
      expect(await account(gang)).toMatchObject({ ...settled, shared_qty: 0 });
  },
);

test('a gang that was paid before its rate was agreed owes nothing, alone or not', async () => {
  const site = await start();
  const { node, join, work, raise, move, agree, account } = site;
  // Clears the rate, so that the bills below can be checked by their quantity alone.
  await ok(agree(0));
  await ok(work(node, 100));
  await settle(site, 1000, 100);
  const { id, excess } = await raise(1000, 100);
  // The amount can't be judged without a rate, but the 100 units are already taken.
  expect(excess).toBe('qty');
  await ok(move(id, 'rejected'));
  // At ₹10 the 100 units come to the ₹1000 already paid, so the new rate leaves no balance either
  // way.
  await ok(agree(10));
  expect(await account()).toMatchObject({ balance_due: 0, unbilled_qty: 0 });
  await join();
  expect(await account()).toMatchObject({ balance_due: 0, shared_qty: 0 });
});

test.each([500, 0])(
  'a gang that finishes what another left has earned its lump sum, typed for %d',
  async (qty) => {
    const site = await start('lumpsum', 'sqft', 50_000);
    const { node, other, join, work, account } = site;
    await ok(work(node, 500, day(-1)));
    // Half of the 1000 units earn half of the lump sum of ₹50,000.
    await settle(site, 25_000, 500);
    await join();
    await ok(work(node, 500));
    // The second gang did only the other half, yet finishing the item earns its whole sum. A typed
    // quantity of 0 must lead to the same result.
    await settle(site, 50_000, qty, other);
    for (const gang of [undefined, other])
      expect(await account(gang)).toMatchObject({ balance_due: 0 });
  },
);

test('a bill takes as much of the work as its amount paid for, whatever is typed and agreed later', async () => {
  const { builder, node, order: p_id, join, work, raise, account } = await start();
  await join();
  await ok(work(node, 100));
  // ₹845 at ₹10 would be 84.5 units. The typed 84.56 differs by less than a rupee, so it is taken
  // as typed and 15.44 are left.
  await raise(845, 84.56);
  expect(await account()).toMatchObject({ verified_value: 845, shared_qty: 15.44 });
  // ₹50 pays for 5 units, whether 100 or nothing is typed. Two such bills bring 15.44 down to
  // 5.44.
  await raise(50, 100);
  await raise(50, 0);
  expect(await account()).toMatchObject({ verified_value: 945, shared_qty: 5.44 });
  // Bills keep the quantity that they took when raised, so a later rate changes neither figure.
  for (const p_rate of [20, 5]) {
    await ok(builder.rpc('update_work_order', { p_id, p_rate }));
    expect(await account()).toMatchObject({ verified_value: 945, shared_qty: 5.44 });
  }
  // The rate is now ₹5. ₹27 would be 5.4 units, but the rest of 0.04 comes from rounding to whole
  // rupees and must not stay open.
  await raise(27, 0); // for ₹27.20
  expect(await account()).toMatchObject({ verified_value: 972, shared_qty: 0 });
});

test('an order stays with the work that it was billed or paid for', async () => {
  const { builder, node, own, order: p_id, plan, setNode, raise, move, agree } = await start();
  const next = await ok(setNode('Roof', { p_total_qty: 10 }));
  const point = (p_wbs_node_id: string) =>
    refusal(builder.rpc('set_subcontractor_plan', { p_id, ...plan, p_wbs_node_id }));
  // With no bill or payment yet, the order moves freely to the other item and back.
  expect([await point(next), await point(node)]).toEqual([undefined, undefined]);
  const { id } = await raise(600, 60);
  expect(await point(next)).toMatch('billed or paid');
  // Naming the item that it already has is no move, and stays possible.
  expect(await point(node)).toBeUndefined();
  // Area to days is refused, as the billed quantity would lose its meaning. Square metres can be
  // converted, so that change passes.
  expect(await refusal(agree(10, 'per_day'))).toMatch('billed or paid');
  expect(await refusal(agree(10, 'per_sqm'))).toBeUndefined();
  // A rejected bill binds no longer. An advance doesn't bind either, as it is for no particular
  // work; a payment does.
  await ok(move(id, 'rejected'));
  for (const basis of ['per_day', 'per_sqft']) await ok(agree(10, basis));
  await ok(builder.rpc('add_sub_payment', { ...own, p_kind: 'advance', p_amount: 300 }));
  expect([await point(next), await point(node)]).toEqual([undefined, undefined]);
  await ok(builder.rpc('add_sub_payment', { ...own, p_kind: 'payment', p_amount: 300 }));
  expect(await point(next)).toMatch('billed or paid');
});

// It takes both money and work to keep the item: an advance is enough once there is work, and a
// payment without any work doesn't prevent the deletion.
test.each([
  ['payment', 100, 'paid work stays in the plan: Wall'],
  ['advance', 100, 'paid work stays in the plan: Wall'],
  ['payment', 0, undefined],
])('deleting the item of a gang with a %s and %d units done: %s', async (p_kind, done, refused) => {
  const { builder, own, node, work } = await start();
  if (done) await ok(work(node, done));
  await ok(builder.rpc('add_sub_payment', { ...own, p_kind, p_amount: 300 }));
  const answer = await refusal(builder.rpc('delete_wbs_node', { p_id: node }));
  // Where no refusal is expected, this stays undefined, which is also what `refusal` gives for a
  // success.
  expect(answer).toEqual(refused && expect.stringContaining(refused));
});

test('a bill counts as paid while its work is on hold, and also once it counts', async () => {
  const { node, work, raise, move, account } = await start();
  await ok(work(node, 100, day(-1), false));
  const { id } = await raise(1000, 100);
  for (const step of ['approved', 'paid']) await ok(move(id, step));
  // The work on hold is worth nothing yet, so the whole payment shows as overpaid.
  expect(await account()).toMatchObject({ payment_total: 1000, balance_due: -1000 });
  await ok(work(node, 100));
  // Verified work of the same value brings the balance back to zero, so the payment isn't counted
  // twice.
  expect(await account()).toMatchObject({ payment_total: 1000, balance_due: 0 });
});

test('an approved bill is booked once, and paying it pays no more than is due', async () => {
  const { site, builder, p_project, node, own, order, noticesOf, ...steps } = await start();
  const { work, raise, move, bills, account } = steps;
  await ok(work(node, 100));
  await ok(builder.rpc('add_sub_payment', { ...own, p_kind: 'advance', p_amount: 300 }));
  // The first two bills cover the 100 units. The third is for ₹50 more than the work is worth.
  const raised = [await raise(600, 60), await raise(400, 40), await raise(50, 5)];
  for (const { id, amount } of raised) {
    expect(await refusal(move(id, 'paid'))).toMatch('not possible now');
    await ok(move(id, 'approved'));
    const due = (await bills()).find((bill) => bill.id === id)?.due;
    // A due amount that differs from the backend's is refused, so nobody pays a sum other than the
    // one shown.
    expect(await refusal(move(id, 'paid', amount + 1))).toMatch('what is due has changed');
    // The dues are 600, 100 and 50: the advance of ₹300 is set against the second bill, as the
    // notices tell.
    await ok(move(id, 'paid', due ?? 0));
    expect(await refusal(move(id, 'paid'))).toMatch('not possible now');
  }
  const notices = (await noticesOf(site.subcontractor)).filter((one) => one.title === 'Bill paid');
  expect(notices.map(({ body }) => body)).toEqual(['₹600', '₹100 now, ₹300 settled before', '₹50']);
  const payments = await ok(builder.rpc('list_sub_payments', { p_subcontractor_id: order }));
  expect(payments.map(({ amount }) => amount)).toEqual([50, 100, 600, 300]);
  // ₹750 paid and ₹300 in advance stand against work worth ₹1000, which leaves ₹50 too much.
  expect(await account()).toMatchObject({
    balance_due: -50,
    billed_total: 1050,
    suggested_bill: 0,
  });
  const remove = (place: number) =>
    refusal(builder.rpc('delete_sub_payment', { p_id: payments[place]?.id ?? '' }));
  // The newest comes first, so place 0 paid the last bill and has to stay. Place 3 is the advance,
  // which may be deleted.
  expect([await remove(0), await remove(3)]).toEqual([
    'not possible now: it paid a bill',
    undefined,
  ]);
  const booked = admin.from('ledger_entries').select('amount').eq('project_id', p_project);
  // The ledger holds each bill once and at its full amount: 400, not the ₹100 that was left to
  // pay.
  expect(await ok(booked.order('amount'))).toEqual([
    { amount: 50 },
    { amount: 400 },
    { amount: 600 },
  ]);
});

test('what is sent again after a lost answer is recorded once', async () => {
  const { builder, sub, p_project, node, own, work, account } = await start();
  await ok(work(node, 100));
  // The caller chooses the id, and a repeated id is how the backend recognises a repeat. One id
  // can serve all four calls, as each creates another kind of record.
  const p_id = crypto.randomUUID();
  for (const _ of ['lost', 'again']) {
    await ok(builder.rpc('add_subcontractor', { p_id, p_project, p_name: 'Third' }));
    await ok(builder.rpc('add_sub_payment', { ...own, p_id, p_kind: 'advance', p_amount: 300 }));
    await ok(builder.rpc('give_instruction', { ...own, p_id, p_text: 'Cure it' }));
    const bill = sub.rpc('raise_subcontractor_bill', { ...own, p_id, p_amount: 1000, p_qty: 100 });
    // The repeated bill must not compete with itself for the 100 units, so the second answer is
    // still true.
    expect(await ok(bill)).toMatchObject({ checked_against_dpr: true });
  }
  expect(await account()).toMatchObject({ advance_total: 300, billed_total: 1000 });
  // The two orders from `start` and the third one, which was added once.
  expect(await ok(builder.rpc('list_subcontractors', { p_project }))).toHaveLength(3);
  expect(await ok(sub.rpc('list_instructions', { p_project }))).toHaveLength(1);
});
