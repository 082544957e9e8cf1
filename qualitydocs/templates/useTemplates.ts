import { useData } from '#/shell/data/queries';
import { QUALITY_CHECKLISTS } from './builtIn';
import { customChecklists } from './custom';
import type { ChecklistTemplate } from './template';

/** The built-in checklists at once, followed by the user's own when they are read. */
export function useTemplates(): ChecklistTemplate[] {
  const { data } = useData({ own: customChecklists() });
  return [...QUALITY_CHECKLISTS, ...(data?.own ?? [])];
}

/** In the order in which they first occur. */
export const groupsOf = (templates: readonly ChecklistTemplate[]): string[] => [
  ...new Set(templates.flatMap(({ group }) => group || [])),
];
