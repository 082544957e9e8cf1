/*
 * Plays a seeded random course of one building project against the real RPCs: a builder plans,
 * works and bills while a client accepts, rejects and pays. Alongside, the walk keeps its own
 * small ledger of `price`, `extras` and `acceptances`, which `decide` alone changes. After a step,
 * `check` compares the dashboard with that ledger, and some steps add expectations of their own.
 * The start needs an accepted price before the plan is built. The end completes the plan and the
 * work, sends a last bill and pays it, so that nothing may remain due.
 */
import * as v from '@badrap/valita';
import { expect } from 'vitest';
import { computeBillDraft, isPayable } from '#/construction/bills/draft';
import { ok } from './people';
import { day, newProject } from './project';
import { newWalk, testWalks } from './walk';

const METHODS = ['lumpsum', 'slab', 'item'] as const;
const Sums = v.object({
  payable_total: v.number(),
  earned_value: v.number(),
  billed_total: v.number(),
  paid_total: v.number(),
  due_total: v.number(),
  next_milestone: v.object({ amount: v.number() }).nullable(),
});
/**
 * Slightly more than 0.01, so that a difference of exactly one cent still passes `toBeLessThan` in
 * spite of floating point.
 */
const CENT = 0.011;
/**
 * Rounds down so that a payment never exceeds what is due: of 1234.62 due, 1234 is paid. The walk
 * still expects a due total of exactly 0 after its last payment.
 */
const inRupees = Math.floor;

/** Honest people, and a project that changes while it runs. What the client is asked for must stay what he accepted. */
async function walk(seed: number, steps: number) {
  const { random, upTo, pick, told, story, done, wander } = newWalk(seed);
  const project = await newProject();
  const { builder, client, p_project, setNode, setCost, propose, plan } = project;
  // Consecutive seeds take turns: 0 is lumpsum, 1 is slab, 2 is item, 3 is lumpsum again.
  const method = METHODS[seed % 3] ?? 'lumpsum';
  // True for lumpsum and slab. The limits that tie bills to the accepted price are checked for
  // these two methods alone.
  const fixed = method !== 'item';
  told.push(method);
  let [price, extras, acceptances] = [0, 0, 0];

  // The dashboard returns more than the walk needs; strip mode drops the other fields instead of
  // failing on them.
  const sums = async () => Sums.parse(await project.dashboard(), { mode: 'strip' });
  const pending = () => ok(client.rpc('list_proposals', { p_project, p_status: 'pending' }));
  const approved = async () => {
    const bills = await ok(client.rpc('list_bills', { p_project }));
    return bills.reduce((total, { status, net }) => total + (status === 'approved' ? net : 0), 0);
  };

  // Both floors get half of total / 2000 × 2, and the two rates add up to 2000, so the terms
  // multiply out to the total. For 1,000,000 each area is 500, which gives 600,000 + 400,000.
  const termsAt = (total: number) => ({
    cost_method: method,
    floors: [
      { name: 'Ground', area: String(total / 2000), rate: '1200' },
      { name: 'First', area: String(total / 2000), rate: '800' },
    ],
  });
  // Proposes the new price only if the builder was allowed to set it. `price` stays as it was
  // until `decide` accepts the proposal.
  async function offer(total: number) {
    told.push(`offer ${total}`);
    if (await done(setCost(total, termsAt(total))))
      await done(propose('cost', { ...termsAt(total), total }, total));
  }
  // Pushing to `told` first makes its length grow with every call, so a later stage gets a higher
  // sort order.
  async function addStage(p_name: string, p_cost_pct: number, p_floor_label?: string) {
    told.push(`stage ${p_name} ${p_cost_pct}`);
    const p_parent = await ok(
      setNode(p_name, { p_cost_pct, p_floor_label, p_sort_order: told.length }),
    );
    // Under a fixed price both activities may have a share of 0, a plan that leaves open how the
    // stage is divided. The item method keeps 50 each.
    const shares = pick([50, 50, 0]) ?? 50;
    for (const name of ['Digging', 'Concrete'])
      await ok(
        setNode(name, {
          p_parent,
          p_cost_pct: fixed ? shares : 50,
          p_total_qty: 10,
          p_rate: pick([null, 9000]),
        }),
      );
  }
  /** Splits the whole anew among the stages of each floor. */
  async function share() {
    const stages = (await plan()).filter(({ parent_id }) => !parent_id);
    for (const floor of new Set(stages.map(({ floor_label }) => floor_label))) {
      const own = stages.filter(({ floor_label }) => floor_label === floor);
      // The last stage takes whatever is left, so each floor adds up to exactly 100. With three
      // stages and draws of 4 and 5, the first gets 40, the second 30 of the remaining 60, and the
      // last 30.
      let left = 100;
      for (const [i, stage] of own.entries()) {
        const pct = i === own.length - 1 ? left : Math.round((left * upTo(9)) / 10);
        left -= pct;
        told.push(`${stage.name} becomes ${pct} %`);
        // Stages are saved one at a time, so the sum of a floor can differ from 100 until its last
        // stage is saved.
        await ok(
          setNode(stage.name, {
            p_id: stage.id,
            p_cost_pct: pct,
            p_floor_label: floor,
            p_sort_order: stage.sort_order,
          }),
        );
      }
    }
  }
  async function bill() {
    const billed = await ok(builder.rpc('get_billed_by_node', { p_project }));
    // What was billed so far goes in as the lines of a single approved bill, from which the draft
    // works out its previous amount and its net.
    const draft = computeBillDraft(await plan(), method, [{ status: 'approved', lines: billed }]);
    if (!isPayable(draft.net)) return;
    told.push(`bill ${draft.net}`);
    const sent = await done(
      builder.rpc('create_bill', {
        p_project,
        p_pattern: method,
        p_lines: draft.lines,
        p_gross: draft.gross,
        p_prev: draft.prev,
        p_net: draft.net,
        p_milestone_ids: draft.milestoneIds,
      }),
    );
    const [newest] = await ok(client.rpc('list_bills', { p_project }));
    // After a refusal the first bill in the list is an older one, to which the expectations below
    // do not apply.
    if (!sent || !newest) return;
    expect(newest.gross - newest.prev_billed, story()).toBeCloseTo(newest.net);
    // Holds only while the new bill is itself not yet approved; otherwise its own net would be
    // counted here.
    expect(newest.prev_billed, story()).toBeCloseTo(await approved());
    if (fixed) expect(newest.gross, story()).toBeLessThan(price + 1);
  }
  async function decide(p_accept = random() < 0.7) {
    const proposal = pick(await pending());
    if (!proposal) return;
    const { id: p_id, kind, amount } = proposal;
    told.push(`${p_accept ? 'accepts' : 'rejects'} ${kind} ${amount}`);
    // Has to be read before the decision, as both the rejection and the bill checks compare
    // against it.
    const before = await sums();
    if (!(await done(client.rpc('decide_proposal', { p_id, p_accept, p_feedback: 'No' })))) return;
    // A rejection must leave every sum of the dashboard untouched.
    if (!p_accept) return expect(await sums(), story()).toEqual(before);
    acceptances++;
    // An accepted cost replaces the whole price, while escalations add up and may be negative.
    if (kind === 'cost') price = amount ?? 0;
    if (kind === 'escalation') extras += amount ?? 0;
    if (kind === 'bill') {
      const { due_total, earned_value } = await sums();
      // Accepting a bill may also make accepted extras due. A bill of 200,000 with extras of
      // 30,000 may raise the due total by about 230,000; negative extras do not lower this limit.
      const most = (amount ?? 0) + Math.max(extras, 0);
      expect(due_total - before.due_total, story()).toBeLessThan(most + 1);
      if (fixed) expect(await approved(), story()).toBeLessThan(earned_value + 1);
    }
    // After the schedule is accepted, each stage must have a milestone of exactly its own amount,
    // without tolerance.
    if (kind === 'wbs_schedule') {
      const milestones = new Map((await project.milestones()).map((one) => [one.id, one.amount]));
      for (const stage of (await plan()).filter(({ parent_id }) => !parent_id))
        expect(milestones.get(stage.milestone_id ?? ''), story()).toBe(stage.amount);
    }
  }
  // Sends the plan back as a replacement, with stages renamed by `change` or dropped when it
  // returns null. No ids are sent, only names and values, and the activities travel inside their
  // stage.
  async function importPlan(change: (name: string) => string | null) {
    const nodes = await plan();
    const p_stages = nodes.flatMap((stage) => {
      const name = stage.parent_id ? null : change(stage.name);
      if (!name) return [];
      const activities = nodes
        .filter(({ parent_id }) => parent_id === stage.id)
        .map((node) => ({
          name: node.name,
          pct: node.cost_pct,
          qty: node.total_qty,
          rate: node.rate,
        }));
      return [{ name, pct: stage.cost_pct, floor_label: stage.floor_label, activities }];
    });
    await done(builder.rpc('import_wbs', { p_project, p_stages, p_mode: 'replace' }));
  }

  const STEPS = {
    work: async () => {
      const node = pick((await plan()).filter(({ parent_id }) => parent_id));
      if (node) await ok(project.work(node.id, upTo(8), day(-upTo(6)), random() < 0.8));
    },
    deleteWork: async () => {
      const entry = pick(await ok(builder.rpc('list_work_log', { p_project })));
      if (entry) await done(builder.rpc('delete_work_log', { p_id: entry.id }));
    },
    crack: async () => {
      const entry = pick(await ok(builder.rpc('list_work_log', { p_project })));
      const crack = { p_project, p_title: 'Crack', p_work_log_id: entry?.id };
      if (entry) await ok(client.rpc('raise_issue', crack));
    },
    release: async () => {
      const issues = await ok(builder.rpc('list_work_issues', { p_project }));
      for (const { id: p_id } of issues) await done(builder.rpc('resolve_work_issue', { p_id }));
    },
    share,
    // The share of 0 leaves the split of the floor at its old sum until `share` runs.
    addStage: async () =>
      addStage(`Stage ${told.length}`, 0, fixed && method === 'slab' ? 'First' : undefined),
    removeNode: async () => {
      const node = pick(await plan());
      told.push(`  ${node?.name}`);
      if (node) await done(builder.rpc('delete_wbs_node', { p_id: node.id }));
    },
    // Renames one stage, such as Plinth to Plinths, and imports the others unchanged.
    respell: async () => {
      const wrong = pick((await plan()).filter(({ parent_id }) => !parent_id))?.name;
      await importPlan((name) => (name === wrong ? `${name}s` : name));
    },
    open: async () => {
      const p_kind = pick(['edit', 'edit', 'delete']) ?? 'edit';
      const asked = { p_project, p_kind };
      if (!(await done(builder.rpc('request_agreement_change', asked)))) return;
      const [request] = await ok(client.rpc('list_agreement_changes', { p_project }));
      await ok(client.rpc('decide_agreement_change', { p_id: request?.id ?? '', p_approve: true }));
    },
    // One offer in three ends in 0.62, so that amounts which are not whole rupees run through
    // bills and payments too.
    offer: () => offer(100_000 * (4 + upTo(12)) + (pick([0, 0, 0.62]) ?? 0)),
    schedule: async () => {
      await ok(builder.rpc('sync_wbs_milestones', { p_project }));
      await ok(propose('wbs_schedule'));
    },
    // The factor 50 makes an advance of 5,000,000, far above the opening price of 1,000,000, to
    // test that `next_milestone` stays within what is owed.
    milestone: async () => {
      const advance = {
        p_project,
        p_title: 'Advance',
        p_amount: 100_000 * (pick([1, 2, 50]) ?? 1),
      };
      await ok(builder.rpc('add_payment_milestone', advance));
    },
    tap: async () => {
      const milestone = pick(await project.milestones());
      const p_status = pick(['pending', 'due', 'invoiced']);
      told.push(`  ${milestone?.title} ${p_status}`);
      if (milestone) await done(builder.rpc('update_milestone', { p_id: milestone.id, p_status }));
    },
    // Pays all that is due in whole rupees, about half the time without naming a milestone.
    pay: async () => {
      const { due_total } = await sums();
      const milestone = pick(
        (await project.milestones()).filter(({ status }) => status !== 'paid'),
      );
      told.push(`  ${due_total}`);
      if (due_total > 0)
        await project.pay(inRupees(due_total), random() < 0.5 ? milestone?.id : null);
    },
    extra: async () => {
      const p_new = pick([80, 95, 110, 130]) ?? 0;
      const change = { p_project, p_material_key: 'steel', p_old: 100, p_new, p_qty: 1000 };
      const event = await ok(builder.rpc('add_escalation', change));
      // The proposed amount is the price difference times the quantity: 130 gives 30,000 and 80
      // gives -20,000.
      await ok(propose('escalation', { event_ids: [event] }, (p_new - 100) * 1000));
    },
    bill,
    decide,
  };
  const often = [
    'work',
    'work',
    'work',
    'bill',
    'bill',
    'decide',
    'decide',
    'decide',
    'pay',
  ] as const;

  async function check() {
    const now = await sums();
    // A lower price may be accepted after more was paid: 900,000 payable and 950,000 paid means 0
    // owed, not -50,000.
    const owed = Math.max(0, now.payable_total - now.paid_total);
    expect(now.payable_total, story()).toBeCloseTo(price + extras);
    if (fixed) {
      expect(now.billed_total, story()).toBeLessThan(now.payable_total + CENT);
      expect(now.due_total, story()).toBeLessThan(owed + CENT);
    }
    if (now.next_milestone) {
      expect(now.next_milestone.amount, story()).toBeGreaterThan(0);
      expect(now.next_milestone.amount, story()).toBeLessThan(owed + CENT);
    }
    return now;
  }

  await offer(1_000_000);
  await decide(true);
  const floor = method === 'slab' ? 'Ground' : undefined;
  // The shares add up to 100 on each floor: 40 and 60 here, and for slab a further 100 on the
  // other floor.
  await addStage('Plinth', 40, floor);
  await addStage('Structure', 60, floor);
  if (floor) await addStage('Roof', 100, 'First');
  let { due_total } = await check();
  let accepted = acceptances;
  await wander(steps, STEPS, often, async (step) => {
    const now = await check();
    // What the builder calls due by a tap is a part of the price that the client has accepted.
    if (acceptances === accepted && step !== 'tap')
      expect(now.due_total, story()).toBeLessThan(due_total + CENT);
    // The baseline moves on even after a tap, so the next step is measured against the raised
    // amount.
    ({ due_total } = now);
    accepted = acceptances;
  });

  told.push('the end');
  await STEPS.release();
  // Shares are split per floor, so a floor that lost all its stages needs a new one to carry its
  // part of the price.
  if (floor && !(await plan()).some(({ floor_label }) => floor_label === 'First'))
    await addStage('Attic', 100, 'First');
  if (
    !(await plan()).some(
      ({ parent_id, floor_label }) => !parent_id && floor_label === (floor ?? null),
    )
  )
    await addStage('House', 100, floor);
  await share();
  const nodes = await plan();
  for (const stage of nodes.filter(({ parent_id }) => !parent_id)) {
    const own = nodes.filter(({ parent_id }) => parent_id === stage.id);
    // A stage without activities gets one to work on. It has no id, so `setNode` receives null and
    // creates it.
    if (own.length === 0) own.push({ ...stage, id: '', name: 'All' });
    for (const { id, name, rate } of own) {
      const activity = {
        p_parent: stage.id,
        p_cost_pct: 100 / own.length,
        p_total_qty: 10,
        p_rate: fixed ? null : rate, // a stage without a share would come on top of the price
      };
      const node = await ok(setNode(name, { ...activity, p_id: id || null }));
      await ok(project.work(node, 10, day(-9)));
    }
  }
  // With nothing else pending, `decide(true)` below can only pick the final bill.
  for (const { id: p_id } of await pending()) await ok(builder.rpc('withdraw_proposal', { p_id }));
  await bill();
  await decide(true);
  const last = await check();
  // All work is done and billed, so paid and due together must reach the full price, give or take
  // one rupee.
  if (fixed)
    expect(last.paid_total + last.due_total, story()).toBeGreaterThan(last.payable_total - 1);
  if (last.due_total > 0) await project.pay(inRupees(last.due_total));
  const settled = await sums();
  expect(settled.due_total, story()).toBe(0);
  if (fixed) expect(settled.next_milestone, story()).toBeNull();
}

testWalks('through all changes the client is asked for what he accepted, once', walk);
