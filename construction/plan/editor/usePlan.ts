import { useState } from 'react';
import { agreementOf } from '#/construction/agreement/agreement';
import { proposalsOfKind } from '#/construction/agreement/proposals';
import { catalogOf, mergeCatalog } from '#/construction/plan/catalog/catalog';
import { formulasOf } from '#/construction/plan/formulas';
import { floorsOf, groupStages } from '#/construction/plan/stages';
import { wbsOf } from '#/construction/plan/wbs';
import { useProject } from '#/construction/useProject';
import { useData } from '#/shell/data/queries';
import { projectOf } from '#/shell/session/projects';

export type Plan = ReturnType<typeof usePlan>;

/** All that the pieces of the editor share. */
export function usePlan() {
  const { id, project, money } = useProject();
  const type = project?.project_type ?? null;
  const main = useData({
    project: projectOf(id),
    nodes: wbsOf(id),
    proposals: proposalsOfKind(id, 'wbs_schedule'),
  });
  // The plan can be worked on without these three.
  const agreement = useData({ row: agreementOf(id) });
  const catalog = useData({ lists: !!project && catalogOf(id, type) }).data?.lists;
  const formulas = useData({ all: formulasOf() }).data?.all;
  const [running, setRunning] = useState(0);

  const terms = agreement.data?.row?.terms;
  const nodes = main.data?.nodes ?? [];
  return {
    id,
    money,
    data: {
      ...main,
      // Floors change what the page checks: it waits to hear of them.
      data: agreement.data || agreement.error ? main.data : undefined,
      refetch: () => Promise.all([main.refetch(), agreement.refetch()]),
    },
    name: project?.name ?? '',
    total: project?.total_cost ?? 0,
    currency: project?.currency ?? 'INR',
    terms,
    floors: floorsOf(terms),
    nodes,
    groups: groupStages(nodes),
    proposal: main.data?.proposals.find((one) => one.kind === 'wbs_schedule'),
    catalog: catalog ?? mergeCatalog(type, []),
    formulas: formulas ?? [],
    /** Whether some work is held: one change is made after the other. */
    busy: running > 0,
    hold<T>(work: Promise<T>): Promise<T> {
      setRunning((count) => count + 1);
      return work.finally(() => setRunning((count) => count - 1));
    },
  };
}
