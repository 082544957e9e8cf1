import { wbsClientViewOf } from '#/construction/plan/wbs';
import type { ProjectV2 } from '#/qualitydocs/model/document';
import { useData } from '#/shell/data/queries';

/** The plan of a linked document's project. Empty where it is out of reach: the checks go on without. */
export function usePlan(doc: ProjectV2 | null) {
  const project = doc?.linkedProjectId;
  return useData({ plan: !!project && wbsClientViewOf(project) }).data?.plan ?? [];
}
