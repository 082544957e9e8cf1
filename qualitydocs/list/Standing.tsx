/*
 * Reads the whole document behind a summary and turns it into tiles, a progress bar and a button
 * for open issues. A tile or the button sets `sheet`, a single value, so no two sheets are open
 * together. Picking a row in a sheet closes it and moves on to the segment or to the check.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { Pressable } from 'react-native';
import { counted } from '#/i18n/words';
import {
  allOpenIssues,
  allSegments,
  type OpenIssueRow,
  projectRollup,
  type SegmentRow,
} from '#/qualitydocs/model/progress';
import { getProjectV2, type ProjectV2Summary } from '#/qualitydocs/sync/store';
import { RollupBar } from '#/qualitydocs/tree/status';
import { query, useData } from '#/shell/data/queries';
import { Columns, GhostButton, StatTile, type Tone } from '#/ui/kit';
import { OpenIssuesModal, SegmentsModal } from './sheets';

/** Read once for each state of the document. Null where it can't be read. */
const standingOf = query('quality standing', async (id: string, _updatedAt: string) => {
  // The time isn't used in here. It is an argument so that a changed document counts as a new
  // query and is read again. All three results come from one reading, so they describe the same
  // state.
  const doc = await getProjectV2(id);
  return (
    doc && { rollup: projectRollup(doc), segments: allSegments(doc), issues: allOpenIssues(doc) }
  );
});

/** A document's figures, each the way to what it counts. */
export function Standing({ summary: { id: pid, updatedAt } }: { summary: ProjectV2Summary }) {
  const standing = useData({ standing: standingOf(pid, updatedAt) }).data?.standing;
  const [sheet, setSheet] = useState<'completed' | 'active' | 'issues' | null>(null);
  // Covers both a reading that is still under way and a document that can't be read. The hooks
  // stay above this return, since React needs them to run in the same order on every render.
  if (!standing) return null;
  const { rollup, segments, issues } = standing;
  const completed = segments.filter(({ status }) => status === 'completed');
  // A segment whose before check is approved is listed as active beside those in progress. One
  // with any status besides these and 'completed' is in neither list.
  const active = segments.filter(
    ({ status }) => status === 'in_progress' || status === 'before_approved',
  );

  const close = () => setSheet(null);
  const placeOf = (row: SegmentRow | OpenIssueRow) => ({
    pid,
    spid: row.spId,
    fid: row.floorId,
    segid: row.segId,
  });
  function openSegment(row: SegmentRow) {
    // The screen below stays in the stack after a push, so a sheet left open would still be there
    // on the way back.
    close();
    router.push({ pathname: '/quality2/segment', params: placeOf(row) });
  }
  function openIssue(row: OpenIssueRow) {
    close();
    // The stage alone can't tell one visit from another, so the id of the check that raised the
    // issue goes along.
    const { stage, raisedInCheckId: checkid } = row.issue;
    router.push({ pathname: '/quality2/check', params: { ...placeOf(row), stage, checkid } });
  }
  // `second` only tells whether there is a choice: one issue opens its check at once, two or more
  // open the list, and none leaves the button out.
  const [first, second] = issues;

  return (
    <>
      <Columns>
        <Stat
          n={rollup.completed}
          label="completed"
          tone="success"
          onPress={() => setSheet('completed')}
        />
        <Stat
          n={rollup.inProgress}
          label="active"
          tone="warning"
          onPress={() => setSheet('active')}
        />
        <Stat n={rollup.segments} label="segments" tone="neutral" />
      </Columns>
      <RollupBar rollup={rollup} />
      {first && (
        <GhostButton
          small
          tone="error"
          label={`● ${counted(issues.length, 'open issue')} — tap to view ›`}
          onPress={() => (second ? setSheet('issues') : openIssue(first))}
        />
      )}
      {sheet === 'issues' && <OpenIssuesModal issues={issues} onPick={openIssue} onClose={close} />}
      {sheet === 'completed' && (
        <SegmentsModal
          title="Completed segments"
          segments={completed}
          onPick={openSegment}
          onClose={close}
        />
      )}
      {sheet === 'active' && (
        <SegmentsModal
          title="Active segments"
          segments={active}
          onPick={openSegment}
          onClose={close}
        />
      )}
    </>
  );
}

function Stat(props: { n: number; label: string; tone: Tone; onPress?: () => void }) {
  const { n, label, tone, onPress } = props;
  // A count of zero has nothing to list, so its tile can't be pressed and lacks the "›". With 3
  // completed the label reads "completed ›", with 0 just "completed".
  if (!onPress || n === 0) return <StatTile value={n} label={label} tone={tone} />;
  return (
    <Pressable role="button" onPress={onPress}>
      <StatTile value={n} label={`${label} ›`} tone={tone} />
    </Pressable>
  );
}
