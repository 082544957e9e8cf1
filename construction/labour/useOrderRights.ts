/*
 * Works out what the signed-in user may do with one work order: two answers come from his project
 * roles alone, while `own` also needs the order to carry his user id.
 */
import { useProject } from '#/construction/useProject';
import { useAuth } from '#/shell/session/session';
import type { WorkOrder } from './workOrders';

/** What the user is to a work order. */
export function useOrderRights(order: WorkOrder) {
  const { has } = useProject();
  const { userId } = useAuth();
  return {
    pays: has('builder'),
    manages: has('builder', 'supervisor'),
    own: has('subcontractor') && order.subcontractor_user_id === userId,
  };
}
