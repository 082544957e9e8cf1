import * as v from '@badrap/valita';
import { call } from '#/shell/data/call';
import { lenient } from '#/shell/data/lenient';
import { query } from '#/shell/data/queries';

export type WorkIssue = Awaited<ReturnType<typeof listWorkIssues>>[number];

/** Newest first. With both a segment and a work entry, the issues of either. */
export const listWorkIssues = (
  p_project: string,
  filter: { segmentRef?: string; workLogId?: string; status?: 'open' | 'resolved' } = {},
) =>
  call('list_work_issues', {
    p_project,
    p_segment_ref: filter.segmentRef ?? null,
    p_status: filter.status ?? null,
    p_work_log_id: filter.workLogId ?? null,
  });
export const workIssuesOf = query('workIssues', listWorkIssues);

const RaisedId = v.union(
  v.string(),
  v.object({ id: lenient(v.string(), '') }).map(({ id }) => id),
);

/** Answers the new issue's id. On a work entry it holds that entry's value back. */
export const raiseIssue = (issue: {
  id?: string;
  projectId: string;
  title: string;
  detail?: string | null;
  workLogId?: string | null;
  segmentRef?: string | null;
}) =>
  call(
    'raise_issue',
    {
      p_project: issue.projectId,
      p_title: issue.title,
      p_detail: issue.detail ?? null,
      p_work_log_id: issue.workLogId ?? null,
      p_segment_ref: issue.segmentRef ?? null,
      p_id: issue.id ?? null,
    },
    RaisedId,
  );

export async function resolveWorkIssue(
  p_id: string,
  p_resolution: string | null = null,
): Promise<void> {
  await call('resolve_work_issue', { p_id, p_resolution });
}
