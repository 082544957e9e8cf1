/*
 * Translates a check and its segment into the calls its project takes: a work entry, a copy of the
 * check, or the resolving of an issue. callsFor makes them for a check that was submitted or
 * approved, copiesShowing makes new copies for given photos, and asItStands rebuilds an earlier
 * call from the current document. The check's id runs through all of it: entry and copy both carry
 * it, and asItStands finds the check again by it.
 */
import * as v from '@badrap/valita';
import { checkProgress, segmentChecks, wasClosed } from '#/qualitydocs/model/checks';
import {
  type CheckInstance,
  type Photo,
  type ProjectV2,
  type Segment,
  stageShape,
  verdictShape,
} from '#/qualitydocs/model/document';
import { answerPhotos, checkPhotos } from '#/qualitydocs/model/photos';
import { isShown } from '#/qualitydocs/model/segment';

// A check as its project's records take it. These wait on the phone, so they have shapes.

const text = v.string();
const textOrNull = text.nullable();

/**
 * A new field should be optional, as qtyAt is: calls already stored on a phone lack it and would
 * not fit the shape otherwise.
 */
const workEntryShape = v.object({
  id: text,
  projectId: text,
  date: text,
  title: text,
  qty: v.number(),
  qtyAt: text.optional(),
  unit: text,
  location: textOrNull,
  qualityStatus: v.union(v.literal('ok'), v.literal('issues')),
  openIssues: v.number(),
  segmentRef: text,
  wbsNodeId: textOrNull,
  note: textOrNull,
});
export type WorkEntry = v.Infer<typeof workEntryShape>;

const photoShape = v.object({ fileId: textOrNull, link: textOrNull, backend: text.optional() });

const snapshotShape = v.object({
  id: text,
  projectId: text,
  stage: stageShape,
  date: text,
  segmentRef: text,
  segmentName: text,
  floorName: text,
  workLogId: textOrNull,
  coverage: textOrNull,
  qty: v.number(),
  unit: text,
  note: textOrNull,
  lines: v.array(
    v.object({
      id: text,
      text,
      checked: v.boolean(),
      na: v.boolean(),
      remark: text,
      photos: v.array(photoShape),
      verdicts: v.array(verdictShape).optional(),
      deleted: v.boolean().optional(),
    }),
  ),
  issues: v.array(
    v.object({
      id: text,
      title: text,
      detail: textOrNull,
      resolved: v.boolean(),
      resolution: textOrNull,
      raised_on: textOrNull,
      work_log_id: textOrNull,
      check_id: text,
      verdicts: v.array(verdictShape).optional(),
    }),
  ),
});
export type CheckCopy = v.Infer<typeof snapshotShape>;

/**
 * The kind decides which payload a call has. asItStands relies on it, and takes whatever is
 * neither resolve nor work to be a check.
 */
export const projectCallShape = v.union(
  v.object({ kind: v.literal('work'), entry: workEntryShape }),
  v.object({ kind: v.literal('check'), snapshot: snapshotShape }),
  v.object({ kind: v.literal('resolve'), issueId: text }),
);
export type ProjectCall = v.Infer<typeof projectCallShape>;

type Closed = { projectId: string; floorName: string; segment: Segment; check: CheckInstance };

/**
 * The fields that the work entry and the copy have in common; an empty note becomes null.
 */
const shared = ({ projectId, segment, check }: Closed) => ({
  id: check.id,
  projectId,
  date: check.date,
  segmentRef: segment.id,
  qty: check.qtyCovered,
  unit: segment.qtyUnit,
  note: check.note || null,
});

function workEntry(closed: Closed): WorkEntry {
  const { segment, check, floorName } = closed;
  // This count comes from the check's progress, whereas the copy lists the issues of the whole
  // segment.
  const { issues } = checkProgress(segment, check);
  return {
    ...shared(closed),
    qtyAt: check.qtyAt,
    title: segment.name,
    location: check.coverage || floorName || null,
    qualityStatus: issues > 0 ? 'issues' : 'ok',
    openIssues: issues,
    wbsNodeId: segment.wbsNodeId,
  };
}

/**
 * Every item of the stage gets a line, answered or not; an unanswered one is unticked, without
 * remark or photos. Items that are no longer shown stay in, with deleted set. The issues are the
 * segment's, whichever check raised them, and their verdicts are looked up in that check's answer,
 * which gives undefined when either is gone.
 */
function snapshot(closed: Closed): CheckCopy {
  const { segment, check, floorName } = closed;
  return {
    ...shared(closed),
    stage: check.stage,
    segmentName: segment.name,
    floorName,
    workLogId: check.stage === 'during' ? check.id : null,
    coverage: check.coverage ?? null,
    lines: segment.stages[check.stage].items.map((line) => {
      const { id, text } = line;
      const answer = check.responses[id];
      const { checked = false, na = false, remark = '', verdicts = [] } = answer ?? {};
      // Queued photos are left out, as is an uploaded one with neither file id nor link, since
      // nothing would lead to it. The copies made by copiesShowing bring them in later.
      const photos = answerPhotos(answer)
        .filter((photo) => photo.status === 'uploaded' && (photo.driveFileId || photo.driveLink))
        .map(({ driveFileId: fileId, driveLink: link, backend }) => ({ fileId, link, backend }));
      const deleted = !isShown(segment, line);
      return { id, text, checked, na, remark, photos, verdicts, deleted };
    }),
    issues: segment.openIssues.map((issue) => ({
      id: issue.id,
      title: issue.itemText,
      detail: issue.remark || null,
      resolved: issue.resolved,
      resolution: issue.resolutionRemark || null,
      raised_on: issue.raisedAt.slice(0, 10) || null,
      work_log_id: issue.stage === 'during' ? issue.raisedInCheckId : null,
      check_id: issue.raisedInCheckId,
      verdicts: segmentChecks(segment).find(({ id }) => id === issue.raisedInCheckId)?.responses[
        issue.itemId
      ]?.verdicts,
    })),
  };
}

const copyOf = (closed: Closed): ProjectCall => ({ kind: 'check', snapshot: snapshot(closed) });

/** What a submitted or approved check tells its project, in order: only a visit is work. */
export function callsFor(closed: Closed): ProjectCall[] {
  // The entry comes before the copy because the copy's workLogId names it.
  const copy = copyOf(closed);
  return closed.check.stage === 'during'
    ? [{ kind: 'work', entry: workEntry(closed) }, copy]
    : [copy];
}

/** The checks of a linked document, as they are told to its project. */
function checksOf(doc: ProjectV2): Closed[] {
  // Without a linked project there are no checks to tell, so copiesShowing gives nothing and
  // asItStands returns the call as it was.
  const projectId = doc.linkedProjectId;
  if (!projectId) return [];
  return doc.subProjects
    .flatMap((sp) => sp.floors)
    .flatMap(({ name: floorName, segments }) =>
      segments.flatMap((segment) =>
        segmentChecks(segment).map((check) => ({ projectId, floorName, segment, check })),
      ),
    );
}

/** Fresh copies of the closed checks that hold these photos: the first ones went without them. */
export function copiesShowing(doc: ProjectV2, photos: readonly Photo[]): ProjectCall[] {
  // A check that was never closed is passed over: it has no earlier copy to replace, and its first
  // one will take in the photos uploaded by then.
  const ids = new Set(photos.map(({ id }) => id));
  return checksOf(doc)
    .filter(({ check }) => wasClosed(check) && checkPhotos(check).some(({ id }) => ids.has(id)))
    .map(copyOf);
}

/** A call as its check stands by now: colleagues may have changed that while the call waited. */
export function asItStands(call: ProjectCall, doc: ProjectV2): ProjectCall {
  // This call holds nothing but an issue id, so there is nothing to refresh.
  if (call.kind === 'resolve') return call;
  const { id } = call.kind === 'work' ? call.entry : call.snapshot;
  const closed = checksOf(doc).find(({ check }) => check.id === id);
  // Picks the fresh call of the same kind: a work call stored with qty 0 goes out with 4 if the
  // visit now says 4. The stored call is kept when the check is gone from the document or no
  // longer gives a call of that kind.
  return (closed && callsFor(closed).find(({ kind }) => kind === call.kind)) ?? call;
}
