/*
 * Works out how far each top-level stage of a plan is, and from these the whole project, in
 * percent.
 */
import type { WbsClientRow } from '#/construction/plan/wbs';
import { clamp, sum } from '#/i18n/numbers';

export type StageProgress = { name: string; pct: number; qty: number };

type PlanRow = Pick<
  WbsClientRow,
  'parent_id' | 'name' | 'status' | 'total_qty' | 'qty_done' | 'progress_pct'
>;

/**
 * The status beats the numbers, and a reported percentage beats the quantities; 2 of 8 done gives
 * 25. The result can exceed 100 until `stagesOf` clamps it.
 */
function pctOf({ status, progress_pct, total_qty, qty_done }: PlanRow): number {
  if (status === 'completed') return 100;
  if (progress_pct > 0) return progress_pct;
  return total_qty > 0 ? (qty_done / total_qty) * 100 : 0;
}

/** The top level of a plan. */
export const stagesOf = (plan: PlanRow[]): StageProgress[] =>
  plan
    .filter((row) => !row.parent_id)
    .map((row) => ({ name: row.name, pct: clamp(pctOf(row), 0, 100), qty: row.total_qty || 0 }));

/** The backend's own figure; without one the stages' mean, by their quantities where they have any. */
export function overallPct(stages: StageProgress[], reported = 0): number {
  if (reported > 0) return reported;
  const measured = stages.some(({ qty }) => qty > 0);
  // Once one stage has a quantity, those without weigh nothing.
  const weighed = stages.map(({ pct, qty }) => ({ pct, weight: measured ? qty : 1 }));
  const whole = sum(weighed, ({ weight }) => weight);
  // With no stages `whole` is 0 and is returned itself, which avoids 0 / 0.
  return whole && sum(weighed, ({ pct, weight }) => pct * weight) / whole;
}
