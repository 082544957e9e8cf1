/*
 * Defines what a checklist template looks like and how its points are read. The shapes check data
 * at run time and also yield the types, so the two can't drift apart. A point may be a bare string
 * or an object; code that needs one form passes the items through normalizeSectionItems.
 */
import * as v from '@badrap/valita';
import { sum } from '#/i18n/numbers';

const point = v.object({
  text: v.string(),
  /** How to check it on site. */
  method: v.string().optional(),
  /** What is accepted. */
  tolerance: v.string().optional(),
});
export type ChecklistPoint = v.Infer<typeof point>;
export type ChecklistItem = string | ChecklistPoint;

const section = v.object({ label: v.string(), items: v.array(v.union(v.string(), point)) });
export type ChecklistSection = v.Infer<typeof section>;

export const templateShape = v.object({
  id: v.string(),
  title: v.string(),
  icon: v.string(),
  group: v.string().optional(),
  /** For engineers: before, during and, for most works, after. */
  sections: v.array(section),
  /** Fewer and plainer points, for contractors and supervisors. */
  basicSections: v.array(section).optional(),
});
export type ChecklistTemplate = v.Infer<typeof templateShape>;

/**
 * Falls back to the full sections for another level or a missing basic variant. An empty basic
 * list is still a list, and is returned as it is.
 */
export const templateSections = (template: ChecklistTemplate, level: string): ChecklistSection[] =>
  (level === 'basic' && template.basicSections) || template.sections;

export const normalizeSectionItems = (items: readonly ChecklistItem[]): ChecklistPoint[] =>
  items.map((item) =>
    typeof item === 'string'
      ? { text: item }
      : { text: item.text, method: item.method, tolerance: item.tolerance },
  );

/**
 * Counts the variant that is shown, unlike checklistProgress.
 */
export const countPoints = (template: ChecklistTemplate, level: string): number =>
  sum(templateSections(template, level), ({ items }) => items.length);
