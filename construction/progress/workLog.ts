import * as v from '@badrap/valita';
import { call } from '#/shell/data/call';
import { lenient } from '#/shell/data/lenient';

/** `earned` is its whole value, `earned_held` the part on hold; both 0 for those who see no money. */
export type WorkLogEntry = Awaited<ReturnType<typeof listWorkLog>>[number];

const amount = lenient(v.union(v.number(), v.string()), 0).map((value) => Number(value) || 0);
const Logged = v.object({ id: lenient(v.string(), null), earned: amount, held: amount }).nullable();

/** A known id replaces its entry. A manual entry with issues opens an issue, which holds its value. */
export async function logWork(entry: {
  id: string;
  projectId: string;
  date: string;
  title: string;
  qty?: number;
  unit?: string | null;
  location?: string | null;
  qualityStatus?: 'ok' | 'issues' | 'pending';
  openIssues?: number;
  segmentRef?: string | null;
  wbsNodeId?: string | null;
  note?: string | null;
  source?: 'manual' | 'quality';
  /** When a check's quantity was typed: an older one doesn't replace a newer. */
  qtyAt?: string;
}) {
  const logged = await call(
    'log_work',
    {
      p_id: entry.id,
      p_project: entry.projectId,
      p_date: entry.date,
      p_title: entry.title,
      p_qty: entry.qty ?? 0,
      p_unit: entry.unit ?? null,
      p_location: entry.location ?? null,
      p_quality_status: entry.qualityStatus ?? 'pending',
      p_open_issues: entry.openIssues ?? 0,
      p_segment_ref: entry.segmentRef ?? null,
      p_wbs_node_id: entry.wbsNodeId ?? null,
      p_note: entry.note ?? null,
      p_source: entry.source ?? 'manual',
      p_qty_at: entry.qtyAt ?? null,
    },
    Logged,
  );
  return { id: logged?.id ?? entry.id, earned: logged?.earned ?? 0, held: logged?.held ?? 0 };
}

/** Of one day, or of all. */
export const listWorkLog = (p_project: string, p_date: string | null = null) =>
  call('list_work_log', { p_project, p_date });

/** For manual entries only. Its automatic material and its open issues go with it. */
export const deleteWorkLog = (p_id: string) => call('delete_work_log', { p_id });
