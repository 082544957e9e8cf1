/*
 * Draws one issue of a segment as a row, with a button that resolves it in the document and then
 * passes the news to the linked project, if there is one.
 */
import { prettyDate } from '#/i18n/days';
import { resolveIssue } from '#/qualitydocs/model/checks';
import type { Issue } from '#/qualitydocs/model/document';
import { tellProject } from '#/qualitydocs/sync/projectCalls';
import { useAction } from '#/shell/data/useAction';
import { GhostButton, Row } from '#/ui/kit';
import type { OpenSegment } from './useSegment';

const QUESTION = {
  title: 'Resolve issue',
  message: 'Issue theek ho gaya — resolved mark karein?',
  label: 'Resolved ✓',
};

/** An open issue. During a visit it is `onSite`: shorter, and resolved without a question. */
export function IssueRow(props: { open: OpenSegment; issue: Issue; onSite?: boolean }) {
  const { open, issue, onSite } = props;
  const resolve = useAction(
    async () => {
      // The edit comes first, and only its true answer lets the call go out: after a failed save
      // the project must not hear of an issue that is still open here.
      const saved = await open.edit((segment) => resolveIssue(segment, issue.id));
      if (saved && open.doc?.linkedProjectId)
        await tellProject({ kind: 'resolve', issueId: issue.id });
    },
    { confirm: !onSite && QUESTION, failed: 'Save nahi hua', reloads: false },
  );
  return (
    <Row
      title={issue.itemText}
      meta={[!onSite && issue.stage, prettyDate(issue.raisedAt), issue.remark]}
      end={<GhostButton small label="Resolve" tone="success" action={resolve} />}
    />
  );
}
