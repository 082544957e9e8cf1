import * as v from '@badrap/valita';
import { call } from '#/shell/data/call';
import { query } from '#/shell/data/queries';

const NextMilestone = v.object({
  title: v.string(),
  /** What is still open of it. */
  amount: v.number(),
  due_on: v.string().nullable(),
});

const ClientDashboard = v.object({
  currency: v.string(),
  total_cost: v.number(),
  escalation_total: v.number(),
  /** The cost and the approved escalations. */
  payable_total: v.number(),
  scheduled_total: v.number(),
  /** The value of the work done, without what is on hold. */
  earned_value: v.number(),
  earned_today: v.number(),
  billed_total: v.number(),
  paid_total: v.number(),
  due_total: v.number(),
  /** Zero or less: the work done has used up what was paid. */
  advance_remaining: v.number(),
  daily_earn_rate: v.number().nullable(),
  predicted_next_due: v.string().nullable(),
  progress_pct: v.number(),
  next_milestone: NextMilestone.nullable(),
});

export type NextMilestone = v.Infer<typeof NextMilestone>;
export type ClientDashboard = v.Infer<typeof ClientDashboard>;

/**
 * Null without agreement and plan. Site staff get the progress, `earned_today` as 1 or 0, and no
 * amount; the other roles get null.
 */
export const getClientDashboard = (p_project: string) =>
  call('get_client_dashboard', { p_project }, ClientDashboard.nullable());
export const dashboardOf = query('dashboard', getClientDashboard);
