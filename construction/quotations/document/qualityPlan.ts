/*
 * Turns the built-in checklists into what a quotation needs: a short list to pick works from, and
 * the stages and points to print for the picked ids at the chosen level. An id that matches no
 * checklist, or a stage without items, simply yields nothing.
 */
import { QUALITY_CHECKLISTS } from '#/qualitydocs/templates/builtIn';
import { normalizeSectionItems, templateSections } from '#/qualitydocs/templates/template';

export const qualityPickList = () =>
  QUALITY_CHECKLISTS.map(({ id, title, icon, group }) => ({ id, title, icon, group }));

/** What is checked of each work, without how: that is for the site, not for the client. */
export const buildQualityBlocks = (ids: readonly string[], level: string) =>
  ids
    .flatMap((id) => QUALITY_CHECKLISTS.find((checklist) => checklist.id === id) ?? [])
    .map((checklist) => ({
      id: checklist.id,
      title: checklist.title,
      icon: checklist.icon,
      stages: templateSections(checklist, level)
        .filter(({ items }) => items.length > 0)
        .map(({ label, items }) => ({
          label,
          points: normalizeSectionItems(items).map(({ text, tolerance }) => ({ text, tolerance })),
        })),
    }));
/**
 * Derived from the builder, so a field added there reaches the printing code's types by itself.
 */
export type QualityBlock = ReturnType<typeof buildQualityBlocks>[number];
