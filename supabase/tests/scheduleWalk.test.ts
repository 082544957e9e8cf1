/*
 * Takes random steps through a job of 1,000,000 and after each step compares the payment schedule
 * with the totals of the dashboard. The seed decides how the job is paid. The moves leave notes in
 * shared variables (which milestone was paid by name, which was called due, whether money came
 * ahead), and the check after the move reads them to know which rules apply. It then clears the
 * first two and keeps the total due for the next round. Moves choose from the rows as the last
 * check loaded them.
 */
import { expect } from 'vitest';
import { sum } from '#/i18n/numbers';
import { ok } from './people';
import { billing, newProject } from './project';
import { newWalk, testWalks } from './walk';

type Sums = {
  due_total: number;
  paid_total: number;
  next_milestone: { title: string; amount: number } | null;
};

/** A job whose plan stays as it is, paid by bills, by calling milestones due, and by both. The schedule must tell what is due. */
async function walk(seed: number, steps: number) {
  const { random, pick, upTo, told, story, done, wander } = newWalk(seed);
  const project = await newProject();
  const { builder, client, p_project } = project;
  const price = 1_000_000;
  await project.sign(price);
  const sums = async () => (await project.dashboard()) as unknown as Sums;
  const list = () => ok(client.rpc('list_milestones', { p_project }));

  // Seeds 0, 1 and 2 give bills, stages and by hand, and then it starts over: seed 4 is stages
  // again.
  const way = ['bills', 'stages', 'by hand'][seed % 3] ?? '';
  told.push(way);
  const work: { node: string; left: number }[] = [];
  let rows = await list();
  const add = async (p_title: string, p_amount: number) => {
    told.push(`  ${p_title} ${p_amount}`);
    const milestone = { p_project, p_title, p_amount, p_order: (await list()).length };
    await ok(builder.rpc('add_payment_milestone', milestone));
  };
  // By hand, the shares become milestones of 200,000, 300,000 and 500,000, which add up to the
  // price. Otherwise each share is a stage with one activity of 4 units, so a unit of the first is
  // worth 50,000.
  for (const [i, pct] of [20, 30, 50].entries()) {
    if (way === 'by hand') {
      await add(`M${i}`, (price * pct) / 100);
      continue;
    }
    const p_parent = await ok(project.setNode(`S${i}`, { p_cost_pct: pct, p_sort_order: i }));
    const activity = { p_parent, p_cost_pct: 100, p_total_qty: 4 };
    work.push({ node: await ok(project.setNode(`Work ${i}`, activity)), left: 4 });
  }
  // Bills need no schedule.
  if (way === 'stages' || (way === 'bills' && random() < 0.7))
    await ok(project.accept(await ok(project.propose('wbs_schedule'))));
  const { draft, send } = billing(project, 'lumpsum');

  let extras = 0;
  let named: string | undefined;
  let called: string | undefined;
  // Once set, this stays set for the rest of the walk, because money paid ahead can cover any
  // milestone that is called due later.
  let paidAhead = false;
  const pay = async (amount: number, milestone?: (typeof rows)[number]) => {
    told.push(`  ${amount} ${milestone?.title ?? 'on account'}`);
    named = milestone?.id;
    if (amount > 0) await project.pay(amount, milestone?.id);
  };
  const MOVES = {
    bill: async () => {
      for (const one of way === 'bills' ? work : []) {
        const qty = Math.min(one.left, upTo(4) - 2);
        if (qty <= 0) continue;
        await ok(project.work(one.node, qty));
        one.left -= qty;
      }
      const { p_lines, p_net } = await draft();
      // What was billed and corrected since is paid ahead.
      if (p_lines.some(({ this_bill }) => this_bill < 0)) paidAhead = true;
      if (p_net >= 1) await ok(project.accept(await send()));
    },
    tap: async () => {
      const one = pick(rows.filter(({ status }) => status !== 'paid'));
      // The status goes round in a circle: pending, due, invoiced and back to pending. With no
      // unpaid milestone left there is nothing to pick, and no call is made.
      const p_status = { pending: 'due', due: 'invoiced', invoiced: 'pending' }[one?.status ?? ''];
      told.push(`  ${one?.title} ${p_status}`);
      if (one && (await done(builder.rpc('update_milestone', { p_id: one.id, p_status }))))
        called = p_status === 'due' ? one.id : undefined;
      // What was paid for one that is taken back is free again.
      if (p_status === 'pending') paidAhead = true;
    },
    more: async () => {
      if (way !== 'stages' && extras++ < 4) await add(`X${extras}`, 50_000 * upTo(3));
    },
    payDue: async () => {
      const { due_total } = await sums();
      await pay(random() < 0.3 ? Math.floor(due_total / 2) : due_total);
    },
    payNext: async () => {
      const { due_total, next_milestone: next } = await sums();
      // The dashboard gives only a title and an amount, so the row, and with it the id to pay
      // against, is found by title.
      const one = rows.find(({ title }) => title === next?.title);
      if (due_total > 0 && one) await pay(one.due, one);
    },
    payAhead: async () => {
      const left = price - (await sums()).paid_total;
      if (seed % 2 && random() < 0.3 && left > 0) {
        paidAhead = true;
        await pay(Math.min(left, 50_000));
      }
    },
  };
  let wasDue = 0;
  await wander(steps, MOVES, ['bill', 'tap', 'payDue', 'payNext'], async (move) => {
    const before = rows;
    rows = await list();
    const { due_total, paid_total, next_milestone: next } = await sums();
    const schedule = rows.map((m) => `${m.title} ${m.status} ${m.paid_amount}/${m.amount}`);
    told.push(`    ${due_total} due, next ${next?.title} ${next?.amount}: ${schedule.join(', ')}`);

    if (due_total > 0 && next) expect(next.amount, story()).toBeLessThanOrEqual(due_total);
    // A bill and a milestone made by hand may ask for the same money.
    if (way !== 'bills' || (rows.length > 0 && extras === 0)) {
      // The price caps what is due: with 150,000 open but 900,000 of the price already paid, only
      // 100,000 may be asked.
      const open = sum(rows, ({ due }) => due);
      expect(due_total, story()).toBe(Math.min(open, price - paid_total));
    }
    const paidFor = rows.find(({ id }) => id === named);
    for (const was of before) {
      const now = rows.find(({ id }) => id === was.id);
      // Whoever notes an advance early may still ask for it late.
      if (was.id === called && was.title[0] === 'X' && !paidAhead) {
        expect(now?.due, `${was.title}\n${story()}`).toBe(was.unpaid);
        expect(due_total, story()).toBe(Math.min(wasDue + was.unpaid, price - paid_total));
      }
      if (was.status === 'paid') expect(now?.status, `${was.title}\n${story()}`).toBe('paid');
      // Money that names a milestone pays no other one of its list.
      if (move === 'payNext' && was.id !== named && was.title[0] === paidFor?.title[0])
        expect(now?.paid_amount, `${was.title}\n${story()}`).toBe(was.paid_amount);
    }
    [named, called, wasDue] = [undefined, undefined, due_total];
  });
}

testWalks('the schedule tells what is due, and what is paid stays paid', walk);
