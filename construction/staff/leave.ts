/*
 * Lists, files, decides and cancels leave through backend procedures. Filing and deciding try the
 * "_v2" procedure first and turn to the older one only when the error says that the function is
 * missing; other errors reach the caller unchanged.
 */
import * as v from '@badrap/valita';
import { prettyDate } from '#/i18n/days';
import { call } from '#/shell/data/call';
import { history, NEWEST, paged } from '#/shell/data/history';
import { query } from '#/shell/data/queries';

export const LEAVE_TYPES = ['casual', 'sick', 'unpaid', 'other'] as const;
export type LeaveType = (typeof LEAVE_TYPES)[number];

/** Everybody's for the builder, his own for a supervisor or engineer; the newest first. */
export const listLeaveRequests = (p_project: string, page = NEWEST, status?: 'pending') =>
  call('list_leave_requests', { p_project, p_status: status ?? null, ...paged(page) });
export const leaveRequestsOf = history(
  'leaveRequests',
  (id: string) => (page) => listLeaveRequests(id, page),
);
/** However old they are. */
export const pendingLeavesOf = query('pendingLeaves', (id: string) =>
  listLeaveRequests(id, NEWEST, 'pending'),
);
export type LeaveRequest = Awaited<ReturnType<typeof listLeaveRequests>>[number];

/** 2026-03-10 → 2026-03-12 · sick */
export const leaveText = ({ from_date, to_date, leave_type }: LeaveRequest): string =>
  `${[...new Set([from_date, to_date])].map(prettyDate).join(' → ')} · ${leave_type}`;

const Failure = v.object({ code: v.unknown().optional(), message: v.string().optional() });

/**
 * Recognises PostgREST's code for an unknown function, or the wording of the message where the
 * code differs. An error that is no object, or whose message is not a string, counts as an
 * ordinary failure.
 */
function isMissingFn(error: unknown): boolean {
  const read = Failure.try(error, { mode: 'strip' });
  if (!read.ok) return false;
  const { code, message = '' } = read.value;
  return (
    code === 'PGRST202' || /could not find the function|function .* does not exist/i.test(message)
  );
}

/** An older backend has these procedures without "_v2". */
const ifMissing =
  <T>(older: () => Promise<T>) =>
  (error: unknown) =>
    isMissingFn(error) ? older() : Promise.reject(error);

/** Answers the request's id. */
export function requestLeave(leave: {
  projectId: string;
  from: string;
  to: string;
  type?: LeaveType;
  reason?: string | null;
}): Promise<string> {
  const args = {
    p_project: leave.projectId,
    p_from: leave.from,
    p_to: leave.to,
    p_type: leave.type ?? 'casual',
    p_reason: leave.reason ?? null,
  };
  // A missing function has filed nothing, so the second call cannot create a duplicate request.
  // The new procedure answers an object with the id, the older one the id itself, so only the
  // first answer is unpacked.
  return call('request_leave_v2', args, v.object({ id: v.string() })).then(
    ({ id }) => id,
    ifMissing(() => call('request_leave', args)),
  );
}

export async function decideLeave(p_leave: string, p_approve: boolean, note?: string) {
  const args = { p_leave, p_approve, p_note: note ?? null };
  // Both procedures take the same arguments; a missing note is sent as null.
  await call('decide_leave_v2', args).catch(ifMissing(() => call('decide_leave', args)));
}

export const cancelLeave = (p_leave: string) => call('cancel_leave', { p_leave });
