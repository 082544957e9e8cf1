/*
 * Follows payments from the claim to the ledger, the milestones and the dashboard. One side claims
 * a payment with claim_payment and the other accepts or rejects it with decide_receipt; until then
 * it counts for nothing. The tests also try the ways around this, such as confirming one's own
 * claim or setting a milestone to paid by hand, and read the errors. Most share start(), a project
 * of 1000 with two milestones that add up to it.
 */
import { expect, test } from 'vitest';
import { admin } from '#/backend/testing';
import { newPerson, newSite, ok, refusal } from './people';
import { approvedBill, day, newProject } from './project';

/**
 * Roof is created first but has the higher order, so a list that starts with Plinth proves that
 * the order number decides and not the time of creation.
 */
async function start() {
  const project = await newProject();
  const { builder, p_project } = project;
  await ok(project.setCost(1000));
  const add = (p_title: string, p_amount: number, p_order: number) =>
    ok(builder.rpc('add_payment_milestone', { p_project, p_title, p_amount, p_order }));
  return { ...project, roof: await add('Roof', 600, 2), plinth: await add('Plinth', 400, 1) };
}

test('a payment counts once, and only when the other side has confirmed it', async () => {
  const { site, builder, client, p_project, plinth, pay, ...project } = await start();
  const payment = {
    p_project,
    p_amount: 150,
    p_milestone: plinth,
    p_date: day(-3),
    p_ref: 'UTR 7',
  };
  // The caller chooses the id, so a claim can be sent again after a lost answer: the second call
  // returns the same id and adds no receipt.
  const p_id = crypto.randomUUID();
  const claim = () => ok(builder.rpc('claim_payment', { ...payment, p_id }));
  expect([await claim(), await claim()]).toEqual([p_id, p_id]);
  expect(await ok(client.rpc('list_receipts', { p_project }))).toHaveLength(1);
  // Without the id, the reference gives the duplicate away, even with other capitals, a trailing
  // space or no milestone.
  for (const again of [payment, { ...payment, p_milestone: null, p_ref: 'utr 7 ' }])
    expect(await refusal(client.rpc('claim_payment', again))).toMatch(/^already exists/);
  const confirm = (who: typeof client) =>
    refusal(who.rpc('decide_receipt', { p_id, p_accept: true }));
  expect(await confirm(builder)).toMatch('permission denied');
  expect(await project.dashboard()).toMatchObject({ paid_total: 0 });
  // Both confirmations are sent at once and only one may win. Sorting makes the result
  // predictable, because undefined always goes last.
  expect((await Promise.all([confirm(client), confirm(client)])).sort()).toEqual([
    'not possible now: already decided',
    undefined,
  ]);
  expect(await project.dashboard()).toMatchObject({
    paid_total: 150,
    next_milestone: { title: 'Plinth', amount: 250 },
  });

  // The odd amount shows up in the notice below with Indian digit grouping and two decimals.
  const wrong = await ok(client.rpc('claim_payment', { p_project, p_amount: 125_000.5 }));
  const reject = { p_id: wrong, p_accept: false };
  expect(await refusal(builder.rpc('decide_receipt', reject))).toBe('invalid input: reason');
  await ok(builder.rpc('decide_receipt', { ...reject, p_note: 'Never came' }));
  expect((await project.noticesOf(site.client)).at(-1)).toMatchObject({
    body: '₹1,25,000.50 · Never came',
    route: `/project/${p_project}/payments`,
    backend_push: true,
  });
  // 150 + 250 pays Plinth in full. The 30 that follow name no milestone, so its paid amount stays
  // at 400 and the ledger calls them an advance.
  await pay(250, plinth);
  await pay(30);

  expect((await project.milestones())[0]).toMatchObject({ paid_amount: 400, status: 'paid' });
  const ledger = admin.from('ledger_entries').select().eq('project_id', p_project);
  // Three rows in all: the rejected claim leaves none. The first keeps the date given in the
  // claim, not the day it was confirmed.
  expect(await ok(ledger.order('created_at'))).toMatchObject([
    { direction: 'revenue', amount: 150, label: 'Plinth', entry_date: day(-3) },
    { amount: 250, entry_date: day() },
    { amount: 30, label: 'Advance' },
  ]);
  expect(await ok(client.rpc('list_receipts', { p_project }))).toMatchObject([
    { amount: 30, milestone_title: null, claimed_name: 'Client', decided_name: 'Builder' },
    { amount: 250, milestone_title: 'Plinth' },
    { status: 'rejected', reject_note: 'Never came' },
    { amount: 150, claimed_role: 'builder' },
  ]);
});

test('a second client cannot confirm what the first says he paid', async () => {
  const [site, wife] = [await newSite(), await newPerson('Wife')];
  // Both people have the role of client, so being somebody else is not enough to confirm; it has
  // to be the other side.
  const member = { project_id: site.project, user_id: wife.id, project_role: 'client' };
  await ok(admin.from('project_members').insert(member));
  const claim = { p_project: site.project, p_amount: 500_000 };
  const p_id = await ok(site.client.client.rpc('claim_payment', claim));
  const confirmed = wife.client.rpc('decide_receipt', { p_id, p_accept: true });
  expect(await refusal(confirmed)).toMatch('permission denied');
});

test('nothing but confirmed payments pays a milestone', async () => {
  const { builder, client, p_project, plinth, roof, pay, milestones } = await start();
  const other = await start();
  await pay(400, plinth);
  const change = (p_id: string, to: object) => builder.rpc('update_milestone', { p_id, ...to });
  // The given fields come last and replace the defaults, so each attempt is wrong in one respect
  // only.
  const claim = (what: object) => client.rpc('claim_payment', { p_project, p_amount: 5, ...what });
  for (const [attempt, text] of [
    [change(roof, { p_status: 'paid' }), 'paid only by confirmed payments'],
    [change(roof, { p_paid: 600 }), 'paid only by confirmed payments'],
    [change(plinth, { p_status: 'pending' }), 'the milestone is paid'],
    [claim({ p_milestone: plinth }), 'the milestone is paid'],
    [claim({ p_milestone: other.roof }), 'invalid input: milestone'],
    [claim({ p_date: day(1) }), 'invalid input: date'],
    [claim({ p_amount: 0.004 }), 'invalid input: amount'],
    [claim({ p_amount: 'NaN' }), 'invalid input: amount'],
  ] as const)
    expect(await refusal(attempt)).toMatch(text);
  await ok(change(roof, { p_status: 'invoiced' }));
  // Writing the paid amount is accepted here because 0 is what Roof already has.
  await ok(change(roof, { p_paid: 0 }));
  expect(await milestones()).toMatchObject([{ status: 'paid' }, { status: 'invoiced' }]);
});

test('the dashboard adds up, and site staff see its progress without an amount', async () => {
  // Before a cost is agreed there is no dashboard at all.
  expect(await (await newProject()).dashboard()).toBeNull();
  const { site, builder, p_project, plinth, roof, setNode, work, pay, dashboard } = await start();
  // 80 percent of 1000 over 80 units makes 10 a unit. The 20 units logged below earn 200, and
  // today's 2 earn 20.
  const stage = await ok(setNode('Frame', { p_cost_pct: 80, p_total_qty: 80 }));
  await ok(setNode('Paint', { p_cost_pct: 20, p_total_qty: 5 }));
  await ok(work(stage, 10, day(-40)));
  await ok(work(stage, 8, day(-5)));
  await ok(work(stage, 2));
  await pay(290);
  await ok(builder.rpc('update_milestone', { p_id: plinth, p_status: 'invoiced' }));
  // With both milestones called in, all of the 1000 less the 290 paid is due. The advance is 290 -
  // 200 = 90.
  await ok(builder.rpc('update_milestone', { p_id: roof, p_status: 'due' }));
  await approvedBill(p_project, 450);

  const amounts = {
    total_cost: 1000,
    escalation_total: 0,
    payable_total: 1000,
    scheduled_total: 1000,
    earned_value: 200,
    billed_total: 450,
    paid_total: 290,
    due_total: 710,
    advance_remaining: 90,
  };
  expect(await dashboard()).toEqual({
    ...amounts,
    currency: 'INR',
    progress_pct: 20,
    earned_today: 20,
    daily_earn_rate: 20,
    predicted_next_due: day(5),
    next_milestone: { title: 'Plinth', amount: 110, due_on: null }, // the rest was paid on account
  });
  // Every amount is 0 for the supervisor, and earned_today is 1 instead of 20, while the progress
  // stays true. The exact comparison also fails if a new field appears.
  expect(await dashboard(site.supervisor)).toEqual({
    ...Object.fromEntries(Object.keys(amounts).map((name) => [name, 0])),
    currency: 'INR',
    progress_pct: 20,
    earned_today: 1,
    daily_earn_rate: null,
    predicted_next_due: null,
    next_milestone: null,
  });
});
