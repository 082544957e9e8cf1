// Earned value: what was planned (PV), done (EV) and spent (AC) by now, against the budget (BAC).

import type { Milestone } from '#/construction/agreement/milestones';
import type { ClientDashboard } from '#/construction/bills/dashboard';
import type { PlSummary } from '#/construction/ledger/ledger';
import { clamp, sum } from '#/i18n/numbers';
import { DAY, now } from '#/platform/clock';
import type { OrgProject } from '#/shell/session/projects';

type Due = Pick<Milestone, 'due_on' | 'amount'>;
/**
 * Null for dash, pl or project is valid input: computeEvm then falls back to another source or
 * gives null or 0.
 */
type Inputs = {
  dash: Pick<
    ClientDashboard,
    'payable_total' | 'total_cost' | 'scheduled_total' | 'earned_value'
  > | null;
  pl: Pick<PlSummary, 'expense'> | null;
  milestones: readonly Due[];
  project: Pick<
    OrgProject,
    'total_cost' | 'start_date' | 'created_at' | 'target_completion'
  > | null;
  today?: number;
};
type Verdict = { tone: 'success' | 'warning' | 'error' | 'neutral'; label: string };

export type EvmMetrics = ReturnType<typeof computeEvm>;

/**
 * Settles the budget first, since buildPlannedValue and most ratios need it, then derives the rest
 * through `less` and `ratio`, which pass null on. Null means unknown and is not the same as 0:
 * without `pl`, cv and eac are null, while an expense of 0 still yields both.
 */
export function computeEvm({ dash, pl, milestones, project, today = now() }: Inputs) {
  // The project's total_cost is looked at just when there is no dash. A dash with neither cost
  // above zero goes on to its scheduled_total.
  const costs = [dash?.payable_total, (dash ?? project)?.total_cost];
  const bac = costs.find((cost) => cost && cost > 0) ?? dash?.scheduled_total ?? 0;
  const ev = dash?.earned_value ?? 0;
  const ac = pl?.expense ?? null;
  const start = project?.start_date ?? project?.created_at ?? null;
  const { pv, mode } = buildPlannedValue(
    milestones,
    bac,
    start,
    project?.target_completion ?? null,
    today,
  );
  const cpi = ratio(ev, ac);
  const spi = ratio(ev, pv);
  // At the present cost rate the whole budget costs bac / cpi: 1000 / 0.5 = 2000. While nothing is
  // earned or spent there is no rate, so the remaining work is added at its budgeted price.
  const eac = ac === null ? null : cpi && cpi > 0 ? bac / cpi : ac + (bac - ev);
  return {
    bac,
    pv,
    ev,
    ac,
    pvMode: mode,
    cv: less(ev, ac),
    sv: less(ev, pv),
    cpi,
    spi,
    eac,
    etc: less(eac, ac),
    vac: less(bac, eac),
    tcpi: ratio(bac - ev, less(bac, ac)),
    pctComplete: ratio(ev, bac) ?? 0,
    pctSpent: ratio(ac, bac),
    cost: verdict(cpi, 'No cost data', 'On / under budget', 'Slightly over', 'Over budget'),
    schedule: verdict(spi, 'No schedule data', 'On / ahead', 'Slightly behind', 'Behind schedule'),
  };
}

type Figure = number | null;
const less = (a: Figure, b: Figure) => (a === null || b === null ? null : a - b);
/**
 * A divisor of zero or less gives null, so neither Infinity nor NaN from 0 / 0 gets into the
 * figures.
 */
const ratio = (a: Figure, b: Figure) => (a === null || b === null || b <= 0 ? null : a / b);

/**
 * Both limits belong to the better verdict: exactly 1 is good and exactly 0.95 is near.
 */
function verdict(index: Figure, unknown: string, good: string, near: string, bad: string): Verdict {
  if (index === null) return { tone: 'neutral', label: unknown };
  if (index >= 1) return { tone: 'success', label: good };
  return index >= 0.95 ? { tone: 'warning', label: near } : { tone: 'error', label: bad };
}

/** A day counts from midnight in UTC. What is no date is NaN, and so fails every comparison. */
const momentOf = (text: string | null) => Date.parse(text ?? '');

/** By the milestones' dates where any has one; else the budget spread evenly from start to end. */
export function buildPlannedValue(
  milestones: readonly Due[],
  bac: number,
  start: string | null,
  end: string | null,
  today: number,
): { pv: Figure; mode: 'milestone' | 'linear' | 'none' } {
  // One milestone with a date text is enough to choose this mode. Those without a date then add
  // nothing, and if none is due yet the planned value is 0, not null.
  if (milestones.some(({ due_on }) => due_on)) {
    const due = milestones.filter(({ due_on }) => momentOf(due_on) <= today);
    return { pv: sum(due, ({ amount }) => amount), mode: 'milestone' };
  }
  const [from, to] = [momentOf(start), momentOf(end)];
  // Written as a negation so that a NaN from a missing date ends here too; testing `to <= from`
  // would let it through.
  if (!(to > from && bac > 0)) return { pv: null, mode: 'none' };
  // The clamp holds the value at 0 before the start and at the full budget after the end.
  return { pv: bac * clamp((today - from) / (to - from), 0, 1), mode: 'linear' };
}

/** The moment at which the budget is earned at the present rate per day. */
export function predictFinish(bac: number, ev: number, rate: Figure, today = now()): Figure {
  // Work at or beyond the budget finishes today, as the remainder never goes below 0. A rate that
  // is null, zero or negative gives null.
  return rate && rate > 0 ? today + Math.ceil(Math.max(0, bac - ev) / rate) * DAY : null;
}
