// What a builder and a sub-contractor agree on, and what he is told in writing.

import * as v from '@badrap/valita';
import { call } from '#/shell/data/call';
import { history, NEWEST, paged } from '#/shell/data/history';
import { lenient } from '#/shell/data/lenient';
import { query } from '#/shell/data/queries';
import { type PlannedCrew, sameCrew } from './crew';

export type WorkOrder = Awaited<ReturnType<typeof listSubcontractorWork>>[number];
export type WorkInstruction = Awaited<ReturnType<typeof listInstructions>>[number];

export const RATE_BASES = [
  'per_sqft',
  'per_sqm',
  'per_cum',
  'per_rmt',
  'per_unit',
  'per_day',
  'lumpsum',
];
export const basisLabel = (basis: string | null) => basis?.replace('_', ' ') ?? '';

const heads = lenient(v.number(), 0);
const Crew = v
  .object({ mason: heads, maleHelper: heads, femaleHelper: heads, others: heads })
  .nullable();

/** All of the project for the site team, his own for a sub-contractor, none for anybody else. */
export async function listSubcontractorWork(p_project: string) {
  const orders = await call('list_subcontractor_work', { p_project });
  return orders.map((order) => ({ ...order, planned_crew: Crew.parse(order.planned_crew) }));
}
export const workOrdersOf = query('workOrders', listSubcontractorWork);

/** What an order's bills count in: man-days, or the unit of its work item, also where the rate is for another. */
export const billUnit = (order?: WorkOrder) =>
  order?.rate_basis === 'per_day' ? 'man-days' : order?.node_unit || 'qty';

/** Changes the terms that are given; '' and 0 clear one. After any change the order must be accepted again. */
export const updateWorkOrder = (terms: {
  assignmentId: string;
  scope?: string | null;
  rate?: number | null;
  basis?: string | null;
}) =>
  call('update_work_order', {
    p_id: terms.assignmentId,
    p_scope: terms.scope ?? null,
    p_rate: terms.rate ?? null,
    p_basis: terms.basis ?? null,
  });

/** The same for the plan, and for each kind of the crew. */
export const setSubcontractorPlan = (plan: {
  assignmentId: string;
  wbsNodeId?: string | null;
  plannedCrew?: PlannedCrew | null;
  plannedDays?: number | null;
}) =>
  call('set_subcontractor_plan', {
    p_id: plan.assignmentId,
    p_wbs_node_id: plan.wbsNodeId ?? null,
    p_planned_crew: plan.plannedCrew ?? null,
    p_planned_days: plan.plannedDays ?? null,
  });

export const acceptWorkOrder = (p_id: string) => call('accept_work_order', { p_id });

const sameTerms = (one: WorkOrder, other: WorkOrder) =>
  one.scope_of_work === other.scope_of_work &&
  one.rate === other.rate &&
  one.rate_basis === other.rate_basis &&
  one.wbs_node_id === other.wbs_node_id &&
  (one.planned_days ?? 0) === (other.planned_days ?? 0) &&
  sameCrew(one.planned_crew, other.planned_crew);

/** Accepts an order only if it still reads as it is shown, and answers whether it did. */
export async function acceptAsShown(projectId: string, shown: WorkOrder): Promise<boolean> {
  const now = (await listSubcontractorWork(projectId)).find(({ id }) => id === shown.id);
  if (!now || !sameTerms(now, shown)) return false;
  await acceptWorkOrder(shown.id);
  return true;
}

export const listInstructions = (
  p_project: string,
  assignmentId?: string,
  page = NEWEST,
  status?: 'open',
) =>
  call('list_instructions', {
    p_project,
    p_subcontractor_id: assignmentId ?? null,
    p_status: status ?? null,
    ...paged(page),
  });
export const instructionsOf = history(
  'instructions',
  (id: string, order: string) => (page) => listInstructions(id, order, page),
);
/** Of all orders, in one call. */
export const openInstructionsOf = query('openInstructions', (id: string) =>
  listInstructions(id, undefined, NEWEST, 'open'),
);

export const giveInstruction = (given: {
  id: string;
  projectId: string;
  text: string;
  assignmentId?: string;
  workLogId?: string;
}) =>
  call('give_instruction', {
    p_id: given.id,
    p_project: given.projectId,
    p_text: given.text,
    p_subcontractor_id: given.assignmentId ?? null,
    p_work_log_id: given.workLogId ?? null,
  });

export const markInstructionDone = (p_id: string, note?: string) =>
  call('mark_instruction_done', { p_id, p_note: note ?? null });
