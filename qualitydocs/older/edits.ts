// Each gives a new record and leaves its argument as it was.
import { patchById } from '#/qualitydocs/model/tree';
import {
  newItem,
  newUnit,
  type ProjectV1,
  UNANSWERED,
  type UnitResponse,
  type UnitV1,
  type WorkItem,
  type WorkV1,
} from './model';

/**
 * An edit as a function of the old value, so it needs no copy of that value beforehand.
 */
export type Change<T> = (old: T) => T;

export const without = <T extends { id: string }>(all: T[], id: string): T[] =>
  all.filter((one) => one.id !== id);

export const patchWorks = (
  project: ProjectV1,
  floorId: string,
  change: Change<WorkV1[]>,
): ProjectV1 => ({
  ...project,
  floors: patchById(project.floors, floorId, (floor) => ({ ...floor, works: change(floor.works) })),
});

/**
 * A unit gets its record with its first edit: patching unit 7 of an untouched work adds the key 7
 * alone.
 */
export const patchUnit = (work: WorkV1, n: number, change: Change<UnitV1>): WorkV1 => ({
  ...work,
  units: { ...work.units, [n]: change(work.units[n] ?? newUnit()) },
});

/**
 * The order of the spreads matters: defaults, then the stored answer, then the patch. A remark on
 * an unanswered point is stored with status null, and a remark on a 'yes' keeps the 'yes'.
 */
export const answerItem = (unit: UnitV1, itemId: string, patch: Partial<UnitResponse>): UnitV1 => ({
  ...unit,
  responses: {
    ...unit.responses,
    [itemId]: { ...UNANSWERED, ...unit.responses[itemId], ...patch },
  },
});

/**
 * `section` is an index; one out of range changes no section.
 */
const patchItems = (work: WorkV1, section: number, change: Change<WorkItem[]>): WorkV1 => ({
  ...work,
  sections: work.sections.map((one, at) =>
    at === section ? { ...one, items: change(one.items) } : one,
  ),
});

export const addWorkItem = (work: WorkV1, section: number, text: string): WorkV1 =>
  text.trim() ? patchItems(work, section, (items) => [...items, newItem(text.trim())]) : work;

/**
 * The id is kept because the units store their answers under it.
 */
export const rewordWorkItem = (work: WorkV1, section: number, id: string, text: string): WorkV1 =>
  patchItems(work, section, (items) => patchById(items, id, () => ({ id, text })));

/**
 * Answers already given to the point stay in the units; only the point goes.
 */
export const deleteWorkItem = (work: WorkV1, section: number, id: string): WorkV1 =>
  patchItems(work, section, (items) => without(items, id));

/** Swaps the point with the one `delta` places away, if there is one. */
export const moveWorkItem = (work: WorkV1, section: number, id: string, delta: number): WorkV1 =>
  patchItems(work, section, (items) => {
    const from = items.findIndex((item) => item.id === id);
    const [moved, other] = [items[from], items[from + delta]];
    // Both need the test: an unknown id gives `from` -1, and with a delta of 1 `other` would then
    // be the first item.
    if (!moved || !other) return items;
    return items.map((item) => (item === moved ? other : item === other ? moved : item));
  });
