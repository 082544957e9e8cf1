import { router, useNavigation } from 'expo-router';
import { Alert } from '#/platform/alert';
import { checkProgress, closeCheck, findCheck, openIssues } from '#/qualitydocs/model/checks';
import type { CheckInstance, Segment } from '#/qualitydocs/model/document';
import { findSegment } from '#/qualitydocs/model/tree';
import type { OpenSegment } from '#/qualitydocs/segment/useSegment';
import { catchUp } from '#/qualitydocs/sync/catchUp';
import { tellProject } from '#/qualitydocs/sync/projectCalls';
import { getProjectV2 } from '#/qualitydocs/sync/store';
import { useAction } from '#/shell/data/useAction';
import { useAuth } from '#/shell/session/session';
import { callsFor } from './results';
import { approvalQuestion, issuesPendingText, REFUSED, submittedText } from './texts';

/** The last step of a check: a visit is submitted, a before or after check approved. */
export function useCloseCheck(open: OpenSegment, segment: Segment, check: CheckInstance) {
  const { stage } = check;
  const userName = useAuth().profile?.full_name ?? '';
  const navigation = useNavigation();

  /** Null when the phone did not take it: the user is told, and stays. */
  async function close() {
    const saved = await open.edit((newest) =>
      closeCheck(newest, findCheck(newest, stage, check.id) ?? check, userName),
    );
    if (!saved) return null;

    // The project gets what is stored: that holds the last keystrokes too.
    const { pid, spid, fid, segid } = open.params;
    const stored = async () => {
      const doc = await getProjectV2(pid);
      const { floor, segment } = findSegment(doc, spid, fid, segid);
      const closed = segment && findCheck(segment, stage, check.id);
      if (!floor || !closed) throw new Error('The check is no longer on this phone');
      return { projectId: doc?.linkedProjectId, floorName: floor.name, segment, check: closed };
    };
    const { projectId, ...closed } = await stored();
    const booked = projectId ? await tellProject(...callsFor({ projectId, ...closed })) : undefined;
    if (projectId) void catchUp(pid);
    const refused = booked?.state === 'refused';
    // On the way it may have heard of a colleague's defect, which holds the money back.
    const now = await stored().catch(() => closed);
    return { booked, refused, issues: checkProgress(now.segment, now.check).issues };
  }

  const pending = stage === 'after' ? openIssues(segment).length : 0;
  return useAction(close, {
    check: () => pending > 0 && ['Issues pending', issuesPendingText(pending)],
    sum:
      stage !== 'during' &&
      approvalQuestion(stage === 'before' ? 'Approve start of work?' : 'Mark Completed?'),
    failed: 'Save nahi hua',
    reloads: false,
    sound: (result) =>
      result &&
      (result.refused || (stage === 'during' && result.issues > 0) ? 'issue' : 'submission'),
    after: (result) => {
      if (!result) return;
      if (result.refused) Alert.alert(...REFUSED);
      else if (stage === 'during')
        Alert.alert('Submitted', submittedText(result.issues, result.booked));
      // On a slow network the user may have gone on to another screen.
      if (navigation.isFocused() && router.canGoBack()) router.back();
    },
  });
}
