import * as v from '@badrap/valita';
import { sum } from '#/i18n/numbers';
import { joined } from '#/i18n/words';
import { ask, backend } from '#/shell/data/backend';
import { call } from '#/shell/data/call';
import { history, NEWEST } from '#/shell/data/history';
import { query } from '#/shell/data/queries';
import { type Heads, labourTotal, RECENT_DAYS } from './crew';

export type Subcontractor = Awaited<ReturnType<typeof listSubcontractors>>[number];
export type LabourAttendance = Awaited<ReturnType<typeof listLabourAttendance>>[number];

export const gangName = ({ name, user_name }: Pick<Subcontractor, 'name' | 'user_name'>) =>
  name || user_name || 'Sub-contractor';

type Named = Pick<Subcontractor, 'id' | 'name' | 'user_name' | 'scope_of_work'>;
/** For a choice or list of orders: two of one name get their scope. */
export const gangLabel = (gang: Named, all: readonly Named[]) =>
  all.some((one) => one.id !== gang.id && gangName(one) === gangName(gang))
    ? joined(gangName(gang), gang.scope_of_work)
    : gangName(gang);

/** A sub-contractor gets only his own. */
export const listSubcontractors = (p_project: string) => call('list_subcontractors', { p_project });
export const subcontractorsOf = query('subcontractors', listSubcontractors);

/** An e-mail links the order to that sub-contractor of the project, or invites him to it. */
export const addSubcontractor = (order: {
  id: string;
  projectId: string;
  name: string;
  email?: string | null;
  scope?: string | null;
  rate?: number | null;
  basis?: string | null;
}) =>
  call('add_subcontractor', {
    p_id: order.id,
    p_project: order.projectId,
    p_name: order.name,
    p_email: order.email || null,
    p_scope: order.scope || null,
    p_rate: order.rate || null,
    p_basis: order.basis || null,
  });

/** Of one day, or of all with the newest first. */
export function listLabourAttendance(projectId: string, date?: string, page = NEWEST) {
  const counts = backend.from('labour_attendance').select().eq('project_id', projectId);
  return ask(
    (date ? counts.eq('work_date', date) : counts)
      .order('work_date', { ascending: false })
      .order('created_at', { ascending: false })
      .order('id')
      .range(...page),
  );
}
export const labourOf = query('labour', (id: string, date: string) =>
  listLabourAttendance(id, date),
);
export const labourLogOf = history(
  'labourLog',
  (id: string) => (page) => listLabourAttendance(id, undefined, page),
);

/**
 * The approved heads that a gang's day already holds: each count adds to them. Of the log's newest
 * rows, which are the days that are still being written down.
 */
export const headsOn = (
  counts: readonly LabourAttendance[],
  gang: string | null,
  date: string,
): number =>
  sum(
    counts.filter(
      ({ subcontractor_id, work_date, status }) =>
        subcontractor_id === gang && work_date === date && status === 'approved',
    ),
    labourTotal,
  );

/** The approved counts that tell each work order's pace, newest first. */
export const recentCrewsOf = query('recentCrews', (p_project: string) =>
  call('list_recent_crews', { p_project, p_days: RECENT_DAYS }),
);

/**
 * Sets the counts that are given. Without an id it is the general gang's count of that day, whoever
 * began it; a known id is its own. The status "pending" waits for approval.
 */
export const saveLabourAttendance = (
  count: Partial<Heads> & {
    id?: string;
    projectId: string;
    date: string;
    subcontractorId?: string | null;
    notes?: string | null;
  },
) =>
  call(
    'save_labour_attendance',
    {
      p_project: count.projectId,
      p_date: count.date,
      p_subcontractor_id: count.subcontractorId ?? null,
      p_skilled: count.skilled ?? null,
      p_unskilled: count.unskilled ?? null,
      p_mason: count.mason ?? null,
      p_others: count.others ?? null,
      p_notes: count.notes || null,
      p_id: count.id ?? null,
    },
    v.object({ id: v.string(), status: v.string() }),
  );

/** Refused when the count no longer has the heads that were `seen`. */
export const decideLabourAttendance = (seen: LabourAttendance, p_approve: boolean) =>
  call('decide_labour_attendance', {
    p_id: seen.id,
    p_approve,
    p_skilled: seen.skilled,
    p_unskilled: seen.unskilled,
    p_mason: seen.mason,
    p_others: seen.others,
  });

const DayHeadcount = v.object({
  staff_present: v.number(),
  skilled: v.number(),
  unskilled: v.number(),
  mason: v.number(),
  others: v.number(),
  gang_total: v.number(),
});
/** The staff who were present, and the approved counts of all gangs. */
export type DayHeadcount = v.Infer<typeof DayHeadcount>;

export const getDayHeadcount = (p_project: string, date?: string) =>
  call('get_day_headcount', { p_project, p_date: date ?? null }, DayHeadcount);
export const headcountOf = query('headcount', getDayHeadcount);
