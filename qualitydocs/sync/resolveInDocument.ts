import { openIssues, resolveIssue } from '#/qualitydocs/model/checks';
import { changeSegments } from '#/qualitydocs/model/tree';
import { pullLinkedDoc } from './pull';
import { changeProjectV2 } from './store';

/** For an issue that its project has resolved: else the document would still hold up the activity. */
export async function resolveInDocument(id: string, issueId: string): Promise<void> {
  await pullLinkedDoc(id);
  await changeProjectV2(id, (doc) =>
    changeSegments(doc, (segment) =>
      openIssues(segment).some((issue) => issue.id === issueId)
        ? resolveIssue(segment, issueId)
        : segment,
    ),
  );
}
