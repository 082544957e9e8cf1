import type { WorkIssue } from '#/construction/progress/issues';
import { resolveIssue } from '#/qualitydocs/model/checks';
import type { Issue, Segment } from '#/qualitydocs/model/document';
import { changeSegments } from '#/qualitydocs/model/tree';
import { pullLinkedDoc } from './pull';
import { changeProjectV2 } from './store';

type Resolved = Pick<
  WorkIssue,
  'id' | 'title' | 'detail' | 'segment_ref' | 'check_id' | 'work_log_id' | 'raised_on'
>;

/** The issue as the document would have raised it. */
function raisedIn({ stages }: Segment, issue: Resolved): Issue {
  const checkId = issue.check_id ?? '';
  const itemId = issue.id.slice(checkId.length + 1);
  const isBefore = stages.before.items.some(({ id }) => id === itemId);
  return {
    id: issue.id,
    stage: issue.work_log_id ? 'during' : isBefore ? 'before' : 'after',
    itemId,
    itemText: issue.title,
    raisedInCheckId: checkId,
    raisedAt: issue.raised_on,
    remark: issue.detail ?? '',
    resolved: false,
    resolvedAt: null,
    resolutionRemark: '',
  };
}

/**
 * For an issue that its project has resolved: else the document would still hold up the activity. One
 * that the document lacks is put there: else it would be raised anew when its point fails again, and
 * the project, where it stays resolved, would know of no defect.
 */
export async function resolveInDocument(id: string, issue: Resolved): Promise<void> {
  await pullLinkedDoc(id);
  await changeProjectV2(id, (doc) =>
    changeSegments(doc, (segment) => {
      if (segment.id !== issue.segment_ref) return segment;
      const known = segment.openIssues.find((one) => one.id === issue.id);
      if (known?.resolved) return segment;
      const openIssues = [...segment.openIssues, ...(known ? [] : [raisedIn(segment, issue)])];
      return resolveIssue({ ...segment, openIssues }, issue.id);
    }),
  );
}
