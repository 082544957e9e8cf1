// What the site team asks of a consultant: a revised drawing, or the specification of a work.

import * as v from '@badrap/valita';
import { call } from '#/shell/data/call';
import { history, NEWEST, paged } from '#/shell/data/history';
import { lenient } from '#/shell/data/lenient';
import { query } from '#/shell/data/queries';

export type RequestStatus = 'open' | 'in_progress' | 'delivered' | 'closed';

/**
 * What both kinds of request have in common; each raise function adds the one link that is its
 * own.
 */
type NewRequest = {
  id?: string;
  projectId: string;
  title: string;
  message?: string | null;
  consultantUserId?: string | null;
  dueOn?: string | null;
};

/**
 * Names the shared fields as the backend's parameters, with null for those left out. A field added
 * to `NewRequest` reaches the backend only if it is added here too.
 */
const raising = (request: NewRequest) => ({
  p_project: request.projectId,
  p_title: request.title,
  p_message: request.message ?? null,
  p_consultant: request.consultantUserId ?? null,
  p_due_on: request.dueOn ?? null,
  p_id: request.id ?? null,
});

export type RevisionRequest = Awaited<ReturnType<typeof listRevisionRequests>>[number];

export const listRevisionRequests = (p_project: string, page = NEWEST) =>
  call('list_revision_requests', { p_project, ...paged(page) });
export const revisionRequestsOf = history(
  'revision requests',
  (id: string) => (page) => listRevisionRequests(id, page),
);

/**
 * `drawingId` is handled apart from `raising`, because `raise_work_spec` gets `p_wbs_node_id` in
 * its place.
 */
export const raiseRevision = (request: NewRequest & { drawingId?: string | null }) =>
  call('raise_revision', { ...raising(request), p_drawing_id: request.drawingId ?? null });

export const listRevisionFollowups = (p_request: string) =>
  call('list_revision_followups', { p_request });
export const revisionFollowupsOf = query('revision follow-ups', listRevisionFollowups);

/**
 * The id is the caller's, which lets a retry of the same reply carry the same one.
 */
export const addRevisionFollowup = (p_request: string, p_body: string, id?: string) =>
  call('add_revision_followup', { p_request, p_body, p_id: id ?? null });

export const respondRevision = (p_request: string, p_status: RequestStatus, note?: string) =>
  call('respond_revision', { p_request, p_status, p_note: note ?? null });

/**
 * Both a runtime check and, through `Infer`, the type that the delivery form works with, so the
 * two cannot drift apart.
 */
const DeliveredSpec = v.object({ summary: v.string(), items: v.array(v.string()) });
export type DeliveredSpec = v.Infer<typeof DeliveredSpec>;
export type WorkSpecRequest = Awaited<ReturnType<typeof listWorkSpecs>>[number];

/**
 * Covers just the one field that needs checking. Null is the fallback for a snapshot of another
 * shape, so such a request reads as one without a delivered spec.
 */
const Delivery = v.object({ spec_snapshot: lenient(DeliveredSpec, null) });

/**
 * By default valita refuses unknown keys, and a request has many besides the snapshot; 'strip'
 * ignores them. The parsed part is spread last, so it replaces the raw `spec_snapshot` while the
 * other fields stay as they came.
 */
export async function listWorkSpecs(p_project: string, page = NEWEST) {
  const requests = await call('list_work_specs', { p_project, ...paged(page) });
  return requests.map((request) => ({ ...request, ...Delivery.parse(request, { mode: 'strip' }) }));
}
export const workSpecsOf = history('work specs', (id: string) => (page) => listWorkSpecs(id, page));

export const raiseWorkSpec = (request: NewRequest & { wbsNodeId?: string | null }) =>
  call('raise_work_spec', { ...raising(request), p_wbs_node_id: request.wbsNodeId ?? null });

export const listSpecFollowups = (p_request: string) => call('list_spec_followups', { p_request });
export const specFollowupsOf = query('spec follow-ups', listSpecFollowups);

export const addSpecFollowup = (p_request: string, p_body: string, id?: string) =>
  call('add_spec_followup', { p_request, p_body, p_id: id ?? null });

/**
 * Changes the status alone. `deliverSpec` calls the same backend function but adds the spec, the
 * note and what was seen, so a change to its parameters concerns both.
 */
export const respondWorkSpec = (p_request: string, p_status: RequestStatus) =>
  call('respond_work_spec', { p_request, p_status });

/** Refused when the request has another spec by now than was `seen`. */
export const deliverSpec = (
  p_request: string,
  delivery: { spec: DeliveredSpec; note: string; seen: DeliveredSpec | null },
) =>
  call('respond_work_spec', {
    p_request,
    p_status: 'delivered',
    p_note: delivery.note,
    p_spec: delivery.spec,
    p_seen: delivery.seen ?? {},
  });
