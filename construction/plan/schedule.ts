import { createProposal, type ProposalOf } from '#/construction/agreement/proposals';
import { counted } from '#/i18n/words';
import { getProject } from '#/shell/session/projects';
import { listWbs, syncWbsMilestones, type WbsNode } from './wbs';

type Stage = Pick<WbsNode, 'parent_id' | 'floor_label' | 'name' | 'cost_pct' | 'amount'>;

const milestonesOf = (nodes: readonly Stage[]) =>
  nodes
    .filter(({ parent_id }) => !parent_id)
    .map(({ floor_label, name, cost_pct, amount }) => ({
      title: floor_label ? `${floor_label} · ${name}` : name,
      pct: cost_pct,
      amount,
    }));

/** Whether what the client was asked to approve is still the plan's. The order may differ. */
export function isCurrent({ payload }: ProposalOf<'wbs_schedule'>, nodes: readonly Stage[]) {
  const [sent, now] = [payload.milestones, milestonesOf(nodes)].map((milestones) =>
    milestones
      .map(({ title, amount }) => `${title} ${amount}`)
      .sort()
      .join('\n'),
  );
  return sent === now;
}

/** Makes each stage a milestone and proposes them to the client. Answers how many they are. */
export async function sendSchedule(projectId: string): Promise<number> {
  const count = await syncWbsMilestones(projectId);
  // Read anew: the client must see the amounts of the milestones, not those of the screen.
  const [project, nodes] = await Promise.all([getProject(projectId), listWbs(projectId)]);
  const milestones = milestonesOf(nodes);
  const total = project.total_cost ?? 0;
  await createProposal({
    projectId,
    kind: 'wbs_schedule',
    title: `Payment schedule · ${counted(milestones.length, 'stage')}`,
    payload: { milestones, total, currency: project.currency },
    amount: total,
  });
  return count;
}
