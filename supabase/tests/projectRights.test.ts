/*
 * Checks, person by person, who may read and who may change the records of one project. The top of
 * the file fills that project once, in an order where later rows need earlier ones, and keeps the
 * ids. Groups of roles then serve as the expected answers in tables of tests, and one helper lets
 * everybody try and compares who succeeded. All tests share these rows and some use them up, so
 * the reading tests come before the changing ones and the deletion of the project comes last.
 */
import type { SupabaseClient } from '@supabase/supabase-js';
import { describe, expect, test } from 'vitest';
import type { Database } from '#/supabase/types';
import { newPerson, newSite, ok, refusal } from './people';
import { approvedBill, day, newProject } from './project';

// One project with a row in every table of its agreement, plan, progress and money.
const { site, builder, client, p_project, ...project } = await newProject();
/**
 * What remains in team after the organisation and the project id are taken out are the site's
 * people, keyed by role.
 */
const { org: p_org, project: _, ...team } = site;
const own = { p_project };
const report = { ...own, p_date: day() };
const escalation = { ...own, p_material_key: 'sand', p_old: 1, p_new: 2, p_qty: 3 };
const milestone = { ...own, p_title: 'Roof', p_amount: 5 };
const entry = { ...own, p_kind: 'stage', p_name: 'Porch' };
/**
 * The share of the floor's cost decides the amount, 50 % of 800 = 400, and not the 9 units at a
 * rate of 7, which would be 63.
 */
const stage = { p_cost_pct: 50, p_total_qty: 9, p_rate: 7, p_floor_label: 'G', p_floor_cost: 800 };

await ok(builder.rpc('set_locked_rates', { ...own, p_rates: [{ material_key: 'sand', rate: 1 }] }));
await project.sign(1000);
await ok(builder.rpc('add_escalation', escalation));
await ok(builder.rpc('save_daily_report', { ...report, p_id: p_project }));
await ok(client.rpc('request_agreement_change', { ...own, p_kind: 'edit' }));
await project.pay(5);
await approvedBill(p_project, 5);
/**
 * The id is chosen here, so that the tests can later send the same entry again and delete it by
 * that id.
 */
const expense = { ...own, p_id: `lg-${p_project}`, p_direction: 'expense', p_amount: 3 };
await ok(builder.rpc('add_ledger_entry', expense));
/**
 * The properties are awaited one after another. The rate is read without a project filter:
 * single() fails unless exactly one row comes back, which holds because the client sees the rates
 * of his own project alone.
 */
const id = {
  node: await ok(project.setNode('Frame', stage)),
  milestone: await ok(builder.rpc('add_payment_milestone', milestone)),
  template: await ok(builder.rpc('save_material_template', { p_org, p_name: 'Basic' })),
  entry: await ok(builder.rpc('upsert_wbs_catalog_entry', entry)),
  proposal: await ok(project.propose('wbs_schedule')),
  claim: await ok(builder.rpc('claim_payment', { ...own, p_amount: 9 })),
  request: (await ok(client.rpc('list_agreement_changes', own)))[0]?.id,
  rate: (await ok(client.from('locked_material_rates').select().single())).id,
};
await ok(project.work(id.node, 1));
// A second day with a failed checklist adds the row in work_issues. It also makes the quantity 2
// while one unit earns nothing yet.
await ok(project.work(id.node, 1, day(-1), false));

/**
 * Beside the team there are an administrator who is no member, the builder of a different site and
 * a person whose account was rejected. The last two appear in no list of allowed people.
 */
const people = {
  ...team,
  admin: await newPerson('Admin', { app_role: 'admin' }),
  rival: (await newSite()).builder,
  banned: await newPerson('Banned', { status: 'rejected' }),
};
type Who = keyof typeof people;
const BUILDER: Who[] = ['builder', 'admin'];
/**
 * The lists build on each other, and their order matters, because the people who succeed are
 * compared with them in sequence.
 */
const MONEY: Who[] = [...BUILDER, 'client'];
const SITE_TEAM: Who[] = [...BUILDER, 'supervisor', 'engineer'];
const MEMBERS: Who[] = [...SITE_TEAM, 'client', 'consultant', 'supplier', 'subcontractor'];
const everybody: Who[] = [...MEMBERS, 'rival', 'banned'];

/** Lets each try, and expects exactly the `allowed` to succeed. They go last: they may use the record up. */
async function expectOnly(allowed: Who[], succeeds: (api: typeof client) => Promise<boolean>) {
  const succeeded: Who[] = [];
  // One at a time, not in parallel: the result then has the order of the allowed list, and a
  // record that the first allowed person uses up was still there for those who must fail.
  for (const who of [...everybody.filter((one) => !allowed.includes(one)), ...allowed])
    if (await succeeds(people[who].client)) succeeded.push(who);
  expect(succeeded).toEqual(allowed);
}

type Table = keyof Database['public']['Tables'];
type Procedure = keyof Database['public']['Functions'];

describe('who reads', () => {
  // An empty list means that the table is closed to direct reading, even for the builder, and its
  // content is reached through procedures instead.
  test.each<[Table, Who[]]>([
    ['agreements', MONEY],
    ['payment_milestones', MONEY],
    ['locked_material_rates', MONEY],
    ['rate_escalation_events', MONEY],
    ['daily_reports', [...SITE_TEAM, 'client']],
    ['project_wbs_nodes', MEMBERS],
    ['work_issues', MEMBERS],
    ['material_rate_templates', []],
    ['proposals', []],
    ['agreement_change_requests', []],
    ['wbs_catalog_entries', []],
    ['work_log', []],
    ['payment_receipts', []],
    ['ra_bills', []],
    ['ledger_entries', []],
  ])('%s, which nobody writes directly', async (table, readers) => {
    // Templates belong to the organisation and not to a project, so they are found by another
    // column.
    const column = table === 'material_rate_templates' ? 'org_id' : 'project_id';
    const row = { [column]: column === 'org_id' ? p_org : p_project };
    await expectOnly(readers, async (api) => {
      const { data, error } = await api.from(table).select(column).match(row);
      // Two ways to get nothing: a closed table answers everybody with an error, while an open one
      // gives a person without the right an empty result and no error.
      expect(Boolean(error)).toBe(readers.length === 0);
      return Boolean(data?.length);
    });
    // With the typed client an empty insert would not compile for these tables. The builder is the
    // one who tries, so a refusal shows that even he must go through the procedures.
    const untyped: SupabaseClient = builder;
    const rows = untyped.from(table);
    for (const write of [rows.insert({}), rows.update(row).match(row), rows.delete().match(row)])
      expect(await refusal(write)).toMatch('permission denied');
  });

  // Phones load several lists at once, so a member without the right gets nothing rather than an error.
  test.each<[Procedure, Who[]]>([
    ['list_proposals', MONEY],
    ['list_agreement_changes', MONEY],
    ['list_receipts', MONEY],
    ['list_bills', MONEY],
    ['list_ledger', BUILDER],
    ['get_pl_summary', BUILDER],
    ['get_project_analytics', BUILDER],
    ['list_material_templates', BUILDER],
    ['get_client_dashboard', [...SITE_TEAM, 'client']],
    ['list_wbs', MEMBERS],
    ['get_wbs_client_view', MEMBERS],
    ['list_wbs_catalog', MEMBERS],
    ['validate_wbs_pct', MEMBERS],
  ])('%s', async (name, readers) => {
    const read = (api: typeof client) =>
      api.rpc(name, name === 'list_material_templates' ? { p_org } : own);
    // The procedures return rows, an object or a plain number. Wrapping and flattening turns each
    // into a list, and null into an empty one, so one length check serves them all.
    await expectOnly(readers, async (api) => [(await read(api)).data ?? []].flat().length > 0);
    // The supplier gets no error even from the lists that he may not see. The banned person does,
    // since his account as a whole is refused.
    expect(await refusal(read(people.supplier.client))).toBeUndefined();
    expect(await refusal(read(people.banned.client))).toBe('account is not active');
  });

  test.each(MEMBERS)('the money of the plan, as %s', async (who) => {
    // One unit of 9 has earned 400 / 9 = 44.44; the second is held by its open issue, though the
    // quantity says 2. People without the right to money get zeros and nulls in the same row.
    const money = MONEY.includes(who)
      ? { amount: 400, earned_amount: 44.44, rate: 7, floor_cost: 800 }
      : { amount: 0, earned_amount: 0, rate: null, floor_cost: null };
    expect(await project.plan(people[who])).toMatchObject([{ qty_done: 2, ...money }]);
    // The column is closed to everyone, the builder included, so list_wbs is the single way to the
    // amounts and can blank them by role.
    const direct = people[who].client.from('project_wbs_nodes').select('amount');
    expect(await refusal(direct)).toMatch('permission denied');
  });
});

describe('who changes', () => {
  const work = { p_node_id: id.node, p_report_id: 'r', p_date: day(), p_qty_today: 1 };
  // Success here means any answer but code 42501, PostgreSQL's insufficient privilege. An allowed
  // person may thus meet another error, for example when the builder has already deleted the
  // record and the administrator tries next. The rows run from top to bottom, so the node is
  // deleted after the calls that work on it.
  test.each<[Procedure, Who[], object]>([
    ['set_agreement', BUILDER, { ...own, p_total: 1 }],
    ['add_payment_milestone', BUILDER, milestone],
    ['update_milestone', BUILDER, { p_id: id.milestone, p_status: 'due' }],
    ['set_locked_rates', BUILDER, { ...own, p_rates: [] }],
    ['delete_locked_rate', BUILDER, { p_id: id.rate }],
    ['add_escalation', BUILDER, escalation],
    ['save_material_template', BUILDER, { p_org, p_name: 'More' }],
    ['delete_material_template', BUILDER, { p_id: id.template }],
    ['decide_proposal', ['client'], { p_id: id.proposal, p_accept: true }],
    ['withdraw_proposal', BUILDER, { p_id: id.proposal }],
    ['create_proposal', BUILDER, { ...own, p_kind: 'wbs_schedule' }],
    ['request_agreement_change', MONEY, { ...own, p_kind: 'edit' }],
    ['cancel_agreement_change', ['client'], { p_id: id.request }],
    ['decide_agreement_change', BUILDER, { p_id: id.request, p_approve: true }],
    ['claim_payment', MONEY, { ...own, p_amount: 1 }],
    ['decide_receipt', ['client', 'admin'], { p_id: id.claim, p_accept: true }],
    [
      'create_bill',
      BUILDER,
      { ...own, p_pattern: 'item', p_lines: [], p_gross: 1, p_prev: 0, p_net: 1 },
    ],
    ['add_ledger_entry', BUILDER, expense],
    ['delete_ledger_entry', BUILDER, { p_id: expense.p_id }],
    ['record_wbs_progress', SITE_TEAM, work],
    ['log_work', SITE_TEAM, { ...report, p_id: p_project, p_title: 'Curing' }],
    ['save_daily_report', SITE_TEAM, { ...report, p_id: p_project }],
    ['set_wbs_node', BUILDER, { ...own, p_name: 'Walls', p_type: 'stage' }],
    ['reorder_wbs_nodes', BUILDER, { ...own, p_ids: [id.node] }],
    ['import_wbs', BUILDER, { ...own, p_stages: [], p_mode: 'append' }],
    ['recalc_wbs_amounts', BUILDER, own],
    ['sync_wbs_milestones', BUILDER, own],
    ['delete_wbs_node', BUILDER, { p_id: id.node }],
    ['upsert_wbs_catalog_entry', BUILDER, entry],
    ['delete_wbs_catalog_entry', BUILDER, { p_id: id.entry }],
  ])('%s', (name, allowed, args) =>
    expectOnly(allowed, async (api) => (await api.rpc(name, args)).error?.code !== '42501'),
  );
});

// Must stay last, since it removes the project that the tests above share. By now it has payments,
// bills, work and an agreement, and none of these may block the deletion.
test('a project with all of this can still be deleted', async () => {
  const deleted = builder.from('projects').delete().eq('id', p_project).select('id');
  expect(await ok(deleted)).toEqual([{ id: p_project }]);
});
