/*
 * Turns the checklist variants into one list of rows per stage, taken from a single variant or, on
 * merge, from the CPWD and NBC texts joined and passed through distinct.
 */
import { now } from '#/platform/clock';
import { distinct } from '#/qualitydocs/model/distinct';
import type { Stage } from '#/qualitydocs/model/document';
import type { ChecklistVariants } from './generateChecklist';

/** The id only tells the rows of the screen apart. */
export type Item = { id: string; text: string };
export type Variant = keyof ChecklistVariants | 'merge';

/**
 * Two rows made at the same clock reading still get different ids, because the count rises with
 * each call.
 */
let count = 0;
export const newItem = (text: string): Item => ({
  id: `it_${now().toString(36)}_${++count}`,
  text,
});

export const perStage = <T>(make: (stage: Stage) => T): Record<Stage, T> => ({
  before: make('before'),
  during: make('during'),
  after: make('after'),
});

export const itemsOf = (variants: ChecklistVariants, chosen: Variant) =>
  perStage((stage) =>
    (chosen === 'merge'
      ? distinct([...variants.cpwd[stage], ...variants.nbc[stage]])
      : variants[chosen][stage]
    ).map(newItem),
  );
