import { tally } from '#/qualitydocs/templates/singleChecklist';
import type { WorkV1 } from './model';

export const workItems = (work: WorkV1) => work.sections.flatMap(({ items }) => items);

export const unitProgress = (work: WorkV1, n: number) =>
  tally(workItems(work).map(({ id }) => work.units[n]?.responses[id]?.status));

/** Any answer counts, N/S too. A checklist without points completes nothing. */
export const isComplete = ({ done, total }: { done: number; total: number }): boolean =>
  total > 0 && done === total;

/** Only whole units are checked: 2.7 executed are units 1 and 2. */
export function workProgress(work: WorkV1) {
  const executedQty = Math.max(0, Math.floor(work.executedQty));
  const unitsComplete = Object.keys(work.units)
    .map(Number)
    .filter((n) => n <= executedQty && isComplete(unitProgress(work, n))).length;
  const pct = executedQty > 0 ? Math.round((unitsComplete * 100) / executedQty) : 0;
  return { totalQty: work.totalQty, executedQty, unitsComplete, pct };
}

/** 1, 2, … up to `last`. */
export const unitNumbers = (last: number): number[] =>
  Array.from({ length: last }, (_, at) => at + 1);

/** The sections, each with the running number of its first point. */
export function numbered<Section extends { items: readonly unknown[] }>(
  sections: readonly Section[],
) {
  let next = 1;
  return sections.map((section) => {
    const first = next;
    next += section.items.length;
    return { ...section, first };
  });
}
