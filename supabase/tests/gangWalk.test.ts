/*
 * Runs a random but repeatable series of moves on one wall and keeps a simple model of it beside
 * the backend. The model consists of `gangs`, `log` and `bills`; each move changes the backend and
 * the model together. After a payment, and whenever `check` runs, the backend's account is held
 * against what the model says a gang has earned. At the end everything open is billed, approved
 * and paid, to show that nobody is left short. Each move is written to `told`, from which a failed
 * check gets its story.
 */
import * as v from '@badrap/valita';
import { expect } from 'vitest';
import { sum } from '#/i18n/numbers';
import { idOf, ok } from './people';
import { day, newProject } from './project';
import { newWalk, testWalks } from './walk';

/**
 * `agreed` is false while the backend knows no rate for the gang; `rate` is then what the gang
 * itself reckons with.
 */
type Gang = { id: string; name: string; rate: number; agreed: boolean; daily: boolean };
/**
 * `held` work is recorded but not verified, so it earns nothing until `release`.
 */
type Work = { gang: Gang; date: string; qty: number; held: boolean };
/**
 * A `qty` of 0 marks a bill for something other than measured work. `status` follows the
 * backend's.
 */
type Bill = { gang: Gang; id: string; amount: number; qty: number; status: string };

/**
 * `shared_qty` is null for a gang that is alone on its item, which is how `bill` tells whether to
 * follow the suggestion.
 */
const Account = v.object({
  verified_value: v.number(),
  advance_total: v.number(),
  payment_total: v.number(),
  deduction_total: v.number(),
  balance_due: v.number(),
  suggested_bill: v.number(),
  unbilled_qty: v.number(),
  shared_qty: v.number().nullable(),
});
const RATES = [10, 11, 12] as const;
const RUPEE = 1.01; // the form suggests whole ones

/**
 * Honest gangs follow each other on one wall, and each bills what it did. It must be paid for that, once. A gang on day
 * wages brings as many people as it does units.
 */
async function walk(seed: number, steps: number) {
  const { random, upTo, pick, told, story, done, wander } = newWalk(seed);
  const { builder, p_project, site, setNode, work } = await newProject();
  const node = await ok(setNode('Wall', { p_total_qty: 10_000, p_qty_unit: 'sqft' }));
  const gangs: Gang[] = [];
  const log: Work[] = [];
  const bills: Bill[] = [];
  let clean = true; // until a bill is for more than measured work, or work is deleted

  // Compares by identity, so a gang must be changed in place and not copied.
  const of = <T extends { gang: Gang }>(gang: Gang, list: T[]) =>
    list.filter((one) => one.gang === gang);
  const qtyOf = (list: { qty: number }[]) => sum(list, ({ qty }) => qty);
  const verified = () => log.filter(({ held }) => !held);
  // A rejected bill gives its work back to be billed again.
  const valid = () => bills.filter(({ status }) => status !== 'rejected');
  // Deleted work can leave a gang with more billed than verified, hence the floor at zero.
  const unbilled = (gang: Gang) =>
    Math.max(0, qtyOf(of(gang, verified())) - qtyOf(of(gang, valid())));
  /** A new rate holds for all that the gang did, but takes nothing from a bill. */
  function earned(gang: Gang) {
    // Takes the better of two sums. With 40 units billed at ₹10 and 20 unbilled, a new rate of ₹12
    // gives 400 + 240 = 640 one way and 60 × 12 = 720 the other, so 720 is earned. Billed at ₹12
    // and then lowered to ₹10, it is 480 + 200 = 680 against 600, and the bill keeps its value.
    // Bills without a quantity are added to both.
    const own = of(gang, valid());
    const [all, extra] = [own, own.filter(({ qty }) => !qty)].map((list) =>
      sum(list, ({ amount }) => amount),
    );
    const atThisRate = qtyOf(of(gang, verified())) * gang.rate + (extra ?? 0);
    return Math.max((all ?? 0) + unbilled(gang) * gang.rate, atThisRate);
  }
  async function accountOf({ id }: Gang) {
    const account = await ok(builder.rpc('get_sub_account', { p_subcontractor_id: id }));
    const sums = Account.parse(account, { mode: 'strip' });
    // Advances and deductions settle what is owed just as payments do, so all three count as
    // received.
    return { ...sums, got: sums.advance_total + sums.payment_total + sums.deduction_total };
  }
  const listed = () => ok(builder.rpc('list_subcontractor_bills', { p_project }));

  async function follow() {
    if (gangs.length === 3) return;
    const [name, rate] = [`gang ${gangs.length + 1}`, pick(RATES) ?? 10];
    const daily = random() < 0.3;
    // The rates of day wages are the same small numbers, as one person stands for one unit. That
    // lets one model serve both kinds of gang.
    const p_basis = daily ? 'per_day' : 'per_sqft';
    const agreed = daily || random() < 0.8; // else the first new rate is its first
    const terms = { p_project, p_name: name, p_rate: agreed ? rate : undefined, p_basis };
    const id = idOf(await ok(builder.rpc('add_subcontractor', terms)));
    // Every gang is put on the same item, which is what makes them compete for its work.
    await ok(builder.rpc('set_subcontractor_plan', { p_id: id, p_wbs_node_id: node }));
    gangs.push({ id, name, rate, agreed, daily });
    told.push(`  ${name} at ${rate} ${p_basis}${agreed ? '' : ', not agreed'}`);
  }
  // `qty` is what the model notes, `p_qty` what the form would send; undefined means that the
  // field was left blank.
  async function raise(gang: Gang, amount: number, qty: number, p_qty?: number) {
    told.push(`  ${gang.name}: ${amount} for ${qty}, typed ${p_qty}`);
    const bill = { p_project, p_subcontractor_id: gang.id, p_amount: amount, p_qty };
    await ok(builder.rpc('raise_subcontractor_bill', bill));
    // The list begins with the newest bill, so its first entry is the one just raised.
    const [newest] = await listed();
    bills.push({ gang, id: newest?.id ?? '', amount, qty, status: 'raised' });
    return newest?.checked_against_dpr;
  }
  async function bill(gang = pick(gangs)) {
    if (!gang) return;
    // The form suggests the bill of a gang that is alone. One of several knows what it did.
    const { shared_qty, suggested_bill, unbilled_qty } = await accountOf(gang);
    const suggested = shared_qty === null && gang.agreed;
    const qty = suggested ? unbilled_qty : unbilled(gang);
    const amount = Math.round(suggested ? suggested_bill : qty * gang.rate);
    if (amount === 0) return;
    // Without an agreed rate an amount doesn't tell how much work it is for, so the quantity is
    // then typed.
    const passes = await raise(gang, amount, qty, gang.agreed ? pick([qty, undefined]) : qty);
    // An honest bill must pass as verified, but only while no extra bill or deletion has upset the
    // sums.
    if (clean) expect(passes, story()).toBe(true);
  }
  async function move(bill: Bill | undefined, p_status: string) {
    if (!bill) return;
    told.push(`  ${bill.gang.name}: ${bill.amount} ${p_status}`);
    const before = await accountOf(bill.gang);
    // The amount due is read just before and sent along, because the backend compares it with what
    // it finds itself.
    const p_due = (await listed()).find(({ id }) => id === bill.id)?.due;
    if (!(await done(builder.rpc('update_subcontractor_bill', { p_id: bill.id, p_status, p_due }))))
      return;
    bill.status = p_status;
    const { got } = await accountOf(bill.gang);
    // An advance may already exceed what was earned, so the limit is the higher of the two: a move
    // may not raise the sum received beyond both.
    expect(got, story()).toBeLessThan(Math.max(before.got, earned(bill.gang)) + RUPEE);
  }
  const inState = (status: string) => pick(bills.filter((one) => one.status === status));
  const count = ({ gang, date, qty }: Work) =>
    ok(
      site.supervisor.client.rpc('save_labour_attendance', {
        ...{ p_id: `${gang.id} ${date}`, p_project, p_date: date },
        ...{ p_subcontractor_id: gang.id, p_skilled: qty },
      }),
    );
  async function release() {
    // Held work leaves an open issue behind. Once all issues are resolved, all held work in the
    // model counts as verified.
    const open = await ok(builder.rpc('list_work_issues', { p_project, p_status: 'open' }));
    for (const { id: p_id } of open) await ok(builder.rpc('resolve_work_issue', { p_id }));
    for (const entry of log) entry.held = false;
  }

  const MOVES = {
    follow,
    bill: () => bill(),
    release,
    approve: () => move(inState('raised'), 'approved'),
    reject: () => move(inState('raised'), 'rejected'),
    pay: () => move(inState('approved'), 'paid'),
    work: async () => {
      // Only the last two gangs work, so an earlier one leaves while its bills may still be open.
      const gang = pick(gangs.slice(-2));
      if (!gang) return;
      const held = !gang.daily && random() < 0.2;
      // This move adds a line to `told` itself, so the next entry falls on another date.
      // `deleteWork` relies on that when it finds a row by its date alone.
      const entry = { gang, date: day(-told.length), qty: upTo(60), held };
      told.push(`  ${gang.name}: ${entry.qty}${entry.held ? ' on hold' : ''}`);
      await ok(work(node, entry.qty, entry.date, !entry.held));
      if (gang.daily) await count(entry);
      log.push(entry);
    },
    deleteWork: async () => {
      // Gangs on day wages are left out: their work is also recorded as a count of people, which
      // deleting the log entry wouldn't undo.
      const entry = pick(log.filter(({ gang }) => !gang.daily));
      if (!entry) return;
      told.push(`  ${entry.gang.name}: ${entry.qty}`);
      const [row] = await ok(builder.rpc('list_work_log', { p_project, p_date: entry.date }));
      await ok(builder.rpc('delete_work_log', { p_id: row?.id ?? '' }));
      log.splice(log.indexOf(entry), 1);
      clean = false;
    },
    extra: async () => {
      const gang = pick(gangs);
      clean = false;
      // ₹100 for no measured work. The quantity is left blank or, with an agreed rate, typed as
      // all work ever logged, which must not let the bill claim that work.
      if (gang) await raise(gang, 100, 0, pick([undefined, gang.agreed ? qtyOf(log) : undefined]));
    },
    newRate: async () => {
      const gang = pick(gangs);
      if (!gang) return;
      gang.rate = pick(RATES) ?? 10;
      // For a gang that began without a rate, this is its first agreement.
      gang.agreed = true;
      told.push(`  ${gang.name}: ${gang.rate}`);
      await ok(builder.rpc('update_work_order', { p_id: gang.id, p_rate: gang.rate }));
    },
    handOver: async () => {
      const gang = pick(gangs);
      if (!gang) return;
      const [p_kind, p_amount] = [pick(['advance', 'deduction', 'payment']) ?? '', 50 * upTo(6)];
      told.push(`  ${gang.name}: ${p_kind} ${p_amount}`);
      const payment = { p_project, p_subcontractor_id: gang.id, p_kind, p_amount };
      await ok(builder.rpc('add_sub_payment', payment));
    },
  };

  async function check() {
    const accounts = await Promise.all(gangs.map(accountOf));
    for (const [i, gang] of gangs.entries()) {
      const { balance_due = 0, got = 0 } = accounts[i] ?? {};
      expect(balance_due, story()).toBeLessThan(earned(gang) - got + RUPEE);
    }
    // All verified work at the highest rate is the most that the wall can be worth. If two gangs
    // were credited with the same units, their sum could pass it. Gangs on day wages are valued by
    // people, so they are left out of the sum.
    const most = qtyOf(verified()) * Math.max(...RATES);
    const measured = accounts.filter((_, i) => !gangs[i]?.daily);
    const together = sum(measured, ({ verified_value }) => verified_value);
    expect(together, story()).toBeLessThan(most + RUPEE);
  }

  await follow();
  await wander(
    steps,
    MOVES,
    ['work', 'work', 'work', 'bill', 'bill', 'approve', 'approve', 'pay', 'pay'],
    check,
  );

  told.push('the end');
  // The order matters: held work must count before it can be billed, and a bill must be approved
  // before it can be paid.
  await release();
  for (const gang of gangs) await bill(gang);
  for (const one of bills.filter(({ status }) => status === 'raised')) await move(one, 'approved');
  // Filtered only after the loop above, so it finds the bills just approved as well as older ones.
  for (const one of bills.filter(({ status }) => status === 'approved')) await move(one, 'paid');
  for (const gang of gangs) {
    const { got, verified_value, shared_qty } = await accountOf(gang);
    const asked = sum(of(gang, valid()), ({ amount }) => amount);
    // The lower limit to match the upper ones: each bill that wasn't rejected has been settled in
    // full, give or take a rupee.
    expect(got, story()).toBeGreaterThan(asked - RUPEE);
    if (clean && shared_qty !== null)
      expect(verified_value, story()).toBeGreaterThan(asked - RUPEE);
  }
}

testWalks('each of several gangs is paid for its own work, once', walk);
