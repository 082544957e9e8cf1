/*
 * Runs a project's agreement through its life in the database: cost and rates are saved, offered
 * as proposals, accepted by the client, locked, and opened again by an approved request. Each test
 * makes its own project with start or newProject, so none depends on rows left by another. Calls
 * go through one person's login, so a result also shows what that side may do. A call that has to
 * succeed is wrapped in ok, which gives its data; refusal gives the error text, or undefined when
 * the call went through.
 */
import * as v from '@badrap/valita';
import { expect, test } from 'vitest';
import { admin } from '#/backend/testing';
import { newPerson, ok, refusal } from './people';
import { approvedBill, newProject } from './project';

/**
 * Adds readers bound to this one project. They are functions, so each call reads the present
 * state; rates and events come oldest first, which lets the tests compare rows by position.
 * Reading uses the client's login, setting rates the builder's.
 */
async function start() {
  const project = await newProject();
  const { builder, client, p_project } = project;
  const own = { project_id: p_project };
  return {
    ...project,
    agreement: () => ok(client.from('agreements').select().match(own).single()),
    rates: () => ok(client.from('locked_material_rates').select().match(own).order('locked_at')),
    events: () => ok(client.from('rate_escalation_events').select().match(own).order('created_at')),
    proposals: () => ok(client.rpc('list_proposals', { p_project })),
    setRates: (p_rates: { material_key: string; rate: number | string }[]) =>
      builder.rpc('set_locked_rates', { p_project, p_rates }),
    // Takes the first row as the newest request, so call it after the request was made and before
    // another follows.
    async requestId() {
      const [newest] = await ok(client.rpc('list_agreement_changes', { p_project }));
      return newest?.id ?? '';
    },
  };
}
const cement = { material_key: 'cement', rate: 380 };

test('the client signs what he saw, not what the builder has saved since', async () => {
  const { site, p_project, setCost, propose, accept, agreement, noticesOf } = await start();
  // from_quotation is only in this saved draft and not in the offer below, yet the signed terms
  // must carry it next to the offer's own scope.
  await ok(setCost(0, { from_quotation: 'Q-7', scope: 'draft' }));
  const outdated = await ok(propose('cost', { total: 900 }, 900));
  const offer = { total: 1_250_000, currency: 'USD', cost_method: 'item', scope: 'as sent' };
  const current = await ok(propose('cost', offer, 1_250_000));
  // Saved after the offer went out. Neither the 2,000,000, the changed scope nor the nine months
  // may reach the signature; toEqual on the terms would also fail on a leftover timeline.
  await ok(setCost(2_000_000, { scope: 'changed', timeline: { months: '9' } }));

  // Sending the second cost proposal has already closed the first, so accepting the older one must
  // not sign 900.
  expect(await refusal(accept(outdated))).toBe('not possible now: already decided');
  await ok(accept(current));
  expect(await refusal(accept(current))).toBe('not possible now: already decided');
  const signed = await agreement();
  expect(signed).toMatchObject({ total_cost: 1_250_000, currency: 'USD', status: 'signed' });
  expect(signed.terms).toEqual({ cost_method: 'item', scope: 'as sent', from_quotation: 'Q-7' });
  expect(
    await ok(admin.from('projects').select('total_cost, currency').eq('id', p_project)),
  ).toEqual([{ total_cost: 1_250_000, currency: 'USD' }]);
  const pushed = { route: `/project/${p_project}/proposals`, backend_push: true };
  // Two offers give the client two notices. The builder gets one, for the single acceptance that
  // went through; the two refused ones must add nothing.
  expect(await noticesOf(site.client)).toMatchObject([pushed, pushed]);
  expect(await noticesOf(site.builder)).toMatchObject([{ ...pushed, title: 'Proposal accepted' }]);
});

test('a signed agreement is locked until the other side approves a change', async () => {
  const { site, builder, client, p_project, ...project } = await start();
  const { setCost, setRates, propose, accept } = project;
  const ask = () => builder.rpc('request_agreement_change', { p_project, p_kind: 'edit' });
  expect(await refusal(ask())).toBe('not possible now: the agreement is open');
  // The list must be proposed before signing, because proposing one afterwards is itself refused,
  // as the last of the writes below shows.
  const list = await ok(propose('material_list', { items: [cement] }));
  await project.sign(1000);
  await ok(accept(list)); // sent with the cost, so it passes the lock
  const [rate] = await project.rates();
  // The same five writes are tried while locked and again after the approval. Each gives its
  // refusal or undefined, so one comparison covers all five. They run in turn, since each is
  // awaited before the next starts.
  const writes = async () => [
    await refusal(builder.rpc('delete_locked_rate', { p_id: rate?.id ?? '' })),
    await refusal(setCost(5)),
    await refusal(setRates([cement])),
    await refusal(propose('cost', { total: 5 }, 5)),
    await refusal(propose('material_list', { items: [] })),
  ];
  expect(await writes()).toEqual(Array(5).fill(expect.stringContaining('AGREEMENT_LOCKED')));

  expect(await ok(ask())).toMatchObject({ notification_ids: [expect.any(String)] });
  expect(await refusal(ask())).toBe('not possible now: a request is already pending');
  const approve = { p_id: await project.requestId(), p_approve: true };
  // The approval is awaited before the builder's notices are read, so the last notice is the one
  // this decision made, and its id must be the one returned.
  expect(await ok(client.rpc('decide_agreement_change', approve))).toEqual({
    notification_ids: [(await project.noticesOf(site.builder)).at(-1)?.id],
  });
  expect(await refusal(client.rpc('decide_agreement_change', approve))).toMatch('already decided');
  expect(await writes()).toEqual(Array(5).fill(undefined));
  // An approved edit leads to 'revised', whereas an approved delete, tested further down, leads
  // back to 'draft'.
  expect(await project.agreement()).toMatchObject({ status: 'revised', signed_at: null });
});

test('the client hears of what waits for him, of each decision, and who made it', async () => {
  const { site, builder, p_project, propose, ...project } = await start();
  const terms = { total: 1000, timeline: { start: '2026-01-31', months: '13' } };
  const offer = await ok(propose('cost', terms, 1000));
  const wife = await newPerson('Wife');
  const invitation = { p_project, p_role: 'client', p_email: wife.email };
  const invited = v.object({ token: v.string() });
  // By default valita refuses keys the schema doesn't name; strip drops them, so the invitation
  // may return more than the token.
  const { token } = invited.parse(await ok(builder.rpc('invite_to_project', invitation)), {
    mode: 'strip',
  });
  // The offer was sent before she joined, so joining itself has to tell her what still waits.
  await ok(wife.client.rpc('accept_invitation', { p_token: token }));
  expect((await project.noticesOf(wife)).at(-1)).toMatchObject({
    title: 'Project cost',
    body: '₹1,000 · Waiting for your approval.',
    route: `/project/${p_project}/proposals`,
  });

  await ok(wife.client.rpc('decide_proposal', { p_id: offer, p_accept: true }));
  await ok(builder.rpc('request_agreement_change', { p_project, p_kind: 'edit' }));
  const approval = { p_id: await project.requestId(), p_approve: true };
  await ok(wife.client.rpc('decide_agreement_change', approval));
  // The first client decided nothing here but must still learn of both decisions and that Wife
  // made them. The last three notices are taken because the one for the offer itself came earlier.
  expect((await project.noticesOf(site.client)).slice(-3)).toMatchObject([
    { title: 'Proposal accepted', body: 'Project cost · by Wife', backend_push: true },
    { title: 'The builder asks to edit the agreement' },
    { title: 'The request to edit the agreement was approved', body: 'by Wife' },
  ]);
  // The dates come from the accepted timeline: 13 months after 31 January 2026 falls in February
  // 2027, which has no 31st, so the target becomes the 28th.
  expect(
    await ok(builder.from('projects').select('start_date, target_completion').eq('id', p_project)),
  ).toEqual([{ start_date: '2026-01-31', target_completion: '2027-02-28' }]);
});

test('only an approved delete request makes it a draft again, and withdraws its proposals', async () => {
  const { builder, client, p_project, sign, agreement, proposals, requestId } = await start();
  await sign(1000);
  // Used three times: one request is cancelled, one refused, one approved. Each must be closed
  // before the next, as a second pending request is refused.
  const ask = async () => {
    await ok(client.rpc('request_agreement_change', { p_project, p_kind: 'delete' }));
    return requestId();
  };
  await ok(client.rpc('cancel_agreement_change', { p_id: await ask() }));
  await ok(builder.rpc('decide_agreement_change', { p_id: await ask(), p_approve: false }));
  expect(await agreement()).toMatchObject({ status: 'signed' });
  await ok(builder.rpc('decide_agreement_change', { p_id: await ask(), p_approve: true }));
  // The total of 1000 survives the return to draft, while the cost proposal that had been accepted
  // ends as withdrawn.
  expect(await agreement()).toMatchObject({ status: 'draft', signed_at: null, total_cost: 1000 });
  expect(await proposals()).toMatchObject([{ status: 'withdrawn' }]);
});

test('an administrator who is the client cannot accept what he proposed himself', async () => {
  const { p_project } = await start();
  const both = await newPerson('Both', { app_role: 'admin' });
  const membership = { project_id: p_project, user_id: both.id, project_role: 'client' };
  await ok(admin.from('project_members').insert(membership));
  const offer = { p_project, p_kind: 'cost', p_payload: { total: 5 }, p_amount: 5 };
  // Creating the proposal has to succeed, so that the refusal that follows concerns the decision
  // alone: being client and administrator doesn't let him decide on his own offer.
  const p_id = await ok(both.client.rpc('create_proposal', offer));
  expect(await refusal(both.client.rpc('decide_proposal', { p_id, p_accept: true }))).toMatch(
    'permission denied',
  );
});

test('what could not be accepted cannot be saved or proposed', async () => {
  const { p_project, setCost, propose, proposals } = await start();
  // Each entry breaks one rule. Terms must be an object and not a list, a cost offer needs a total
  // equal to its amount (100 against 101 fails), and an escalation needs at least one event. A
  // total of 0 can be saved as a draft, as the first test does, but not proposed.
  const attempts = [
    setCost(-1),
    setCost(1, []),
    setCost(1, { cost_method: 'guess' }),
    setCost(1, { floors: 'two' }),
    propose('bill'),
    propose('cost', { total: 0 }, 0),
    propose('cost', { total: 100 }, 101),
    propose('cost', {}, 100),
    propose('cost', { total: 100, currency: 'rupees' }, 100),
    propose('material_list', { items: [{ material_key: 'sand', rate: -1 }] }),
    propose('escalation', { event_ids: [] }, 0),
  ];
  for (const attempt of attempts) expect(await refusal(attempt)).toMatch(/^invalid input/);
  expect(await proposals()).toEqual([]);

  // An approved bill fixes the cost method: changing to 'slab' is refused, while saving with
  // 'lumpsum' still goes through.
  await approvedBill(p_project, 100);
  expect(await refusal(setCost(1, { cost_method: 'slab' }))).toMatch('cost method is fixed');
  await ok(setCost(1, { cost_method: 'lumpsum' }));
});

test('what a colleague has saved meanwhile is not replaced by an old copy', async () => {
  const { builder, p_project, agreement, rates } = await start();
  const changed = 'not possible now: changed since it was opened';
  // p_seen is the updated_at the caller last read. '-infinity' lies before every other timestamp,
  // so it stands for a caller who has seen no saved agreement.
  const save = (p_total: number, p_seen: string) =>
    refusal(builder.rpc('set_agreement', { p_project, p_total, p_seen }));
  expect(await save(1_500_000, '-infinity')).toBeUndefined();
  const { updated_at: seen } = await agreement();
  expect(await save(1_800_000, seen)).toBeUndefined();
  // Both stamps are older than the save of 1,800,000, so 1,500,000 must not come back. The same
  // old stamp passes below because there the total sent equals the stored one.
  expect([await save(1_500_000, seen), await save(1_500_000, '-infinity')]).toEqual([
    changed,
    changed,
  ]);
  expect(await save(1_800_000, seen)).toBeUndefined(); // its answer was lost
  expect(await agreement()).toMatchObject({ total_cost: 1_800_000 });

  const list = async (p_rates: (typeof cement)[], p_seen: string[]) =>
    refusal(builder.rpc('set_locked_rates', { p_project, p_rates, p_seen }));
  const steel = { material_key: 'steel', rate: 66 };
  expect(await list([cement], [])).toBeUndefined();
  const old = (await rates()).map(({ locked_at }) => locked_at);
  // The first pass adds steel; the second sends the same list with stamps that are now old and
  // must pass as a repeat. A different list with those stamps, or with none, is refused.
  for (const _ of ['lost', 'answered']) expect(await list([cement, steel], old)).toBeUndefined();
  expect([await list([cement], old), await list([cement], [])]).toEqual([changed, changed]);
});

test('a rate list is stored whole and in its order, or not at all', async () => {
  const { setRates, rates } = await start();
  const stored = async () => (await rates()).map((row) => `${row.material_key} ${row.locked_rate}`);
  const steel = { material_key: 'steel', rate: 66 };
  await ok(setRates([cement, { material_key: 'sand', rate: 58 }]));
  // The list replaces the old one, so sand goes. Cement is named twice and the last mention
  // counts, for both rate and place: two rows remain, steel 66 and then cement 400.
  expect(await ok(setRates([cement, steel, { ...cement, rate: 400 }]))).toBe(2);
  // Each bad value overrides one field of a good row. NaN is sent as text because JSON has no such
  // number. The stored list must be unchanged after all three refusals.
  for (const bad of [{ material_key: ' ' }, { rate: -1 }, { rate: 'NaN' }])
    expect(await refusal(setRates([{ ...steel, ...bad }]))).toMatch(/^invalid input/);
  expect(await stored()).toEqual(['steel 66', 'cement 400']);
});

test('only the client’s acceptance makes an escalation count; any other end removes it', async () => {
  const { builder, client, p_project, propose, accept, events, ...project } = await start();
  await project.sign(1000);
  // The builder sends 'approved', but the event must still be stored as 'pending'.
  const change = { p_project, p_material_key: 'steel', p_old: 66, p_qty: 10, p_status: 'approved' };
  const add = (p_new: number) => ok(builder.rpc('add_escalation', { ...change, p_new }));
  const send = (id: string, amount: number) => propose('escalation', { event_ids: [id] }, amount);

  await add(99); // its proposal was never sent
  // Adding this one must remove the unsent event at 99. The cost is (71 - 66) * 10 = 50, the
  // amount a proposal for it has to name.
  const event = await add(71);
  expect(await events()).toMatchObject([{ id: event, status: 'pending', delta_cost: 50 }]);
  expect(await refusal(send(event, 5))).toBe('invalid input: amount');
  const accepted = await ok(send(event, 50));
  expect(await refusal(send(event, 50))).toBe('invalid input: escalation');
  // (80 - 66) * 10 gives 140, and a fall in price counts too: (60 - 66) * 10 gives -60.
  const rejected = await ok(send(await add(80), 140));
  const withdrawn = await ok(send(await add(60), -60));

  const reject = (p_feedback: string) =>
    client.rpc('decide_proposal', { p_id: rejected, p_accept: false, p_feedback });
  expect(await refusal(reject(' '))).toBe('invalid input: reason');
  await ok(reject('Too much'));
  await ok(builder.rpc('withdraw_proposal', { p_id: withdrawn }));
  // At this point the escalation of 50 is still waiting, so the client owes the signed 1000;
  // accepting it makes that 1050.
  expect(await project.dashboard()).toMatchObject({ payable_total: 1000 });
  await ok(accept(accepted));
  expect(await refusal(builder.rpc('withdraw_proposal', { p_id: accepted }))).toMatch('decided');
  expect(await events()).toMatchObject([{ id: event, status: 'approved' }]);
  expect(await project.dashboard()).toMatchObject({ escalation_total: 50, payable_total: 1050 });
  // Newest first, with the reason in place of the status where there is one. The last 'accepted'
  // is the cost proposal from signing.
  expect((await project.proposals()).map(({ feedback, status }) => feedback ?? status)).toEqual([
    'withdrawn',
    'Too much',
    'accepted',
    'accepted',
  ]);
});

test('an escalation is shown in the currency that was signed', async () => {
  const { builder, client, p_project, propose, accept } = await newProject();
  await ok(accept(await ok(propose('cost', { total: 900, currency: 'USD' }, 900))));
  const rise = { p_project, p_material_key: 'sand', p_old: 1, p_new: 2, p_qty: 5 };
  const event_ids = [await ok(builder.rpc('add_escalation', rise))];
  // The payload claims INR, but the proposal must be stored with the signed USD.
  await ok(propose('escalation', { event_ids, currency: 'INR' }, 5));
  expect(await ok(client.rpc('list_proposals', { p_project, p_status: 'pending' }))).toMatchObject([
    { payload: { currency: 'USD' } },
  ]);
});

test('a rate template stays in its organisation', async () => {
  const [mine, other] = [await start(), await start()];
  const save = ({ builder, site }: typeof mine, p_name: string, p_id?: string) =>
    builder.rpc('save_material_template', { p_org: site.org, p_name, p_items: [cement], p_id });
  const id = crypto.randomUUID();
  // The caller chooses the id, so a second save under it renames the template instead of adding
  // one. The list is read after the other organisation's attempt and must still say Premium.
  for (const name of ['Basic', 'Premium']) expect(await ok(save(mine, name, id))).toBe(id);
  expect(await refusal(save(other, 'Taken', id))).toMatch('permission denied');
  expect(await ok(mine.builder.rpc('list_material_templates', { p_org: mine.site.org }))).toEqual([
    { id, name: 'Premium', slab_rate: null, items: [cement] },
  ]);
});
