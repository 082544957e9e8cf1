import { call } from '#/shell/data/call';
import { query } from '#/shell/data/queries';

/** Paid is also what came in on account, once it is its turn; `unpaid` is also what is still to come. */
export type Milestone = Awaited<ReturnType<typeof listMilestones>>[number];

export const listMilestones = (p_project: string) => call('list_milestones', { p_project });
export const milestonesOf = query('milestones', listMilestones);

export const addMilestone = (milestone: {
  id?: string;
  projectId: string;
  title: string;
  amount: number;
  stage?: string | null;
  triggerPct?: number | null;
  dueOn?: string | null;
  order?: number;
}) =>
  call('add_payment_milestone', {
    p_project: milestone.projectId,
    p_title: milestone.title,
    p_amount: milestone.amount,
    p_stage: milestone.stage ?? null,
    p_trigger_pct: milestone.triggerPct ?? null,
    p_due_on: milestone.dueOn ?? null,
    p_order: milestone.order ?? 0,
    p_id: milestone.id ?? null,
  });

/** Only confirmed payments pay a milestone: the backend refuses any other `paid` than their sum. */
export const updateMilestone = (
  p_id: string,
  { status, paid }: { status?: 'pending' | 'due' | 'invoiced'; paid?: number },
) => call('update_milestone', { p_id, p_status: status ?? null, p_paid: paid ?? null });
