/*
 * Joins two copies of a project document, from the profile and drawings down to single answers,
 * photos and signatures. Lists are matched by id through union, and each kind of node brings its
 * own rule for what happens to a pair. Several lists are then put in id order, so that their order
 * does not depend on which copy was local. Issues are worked out after the checks are merged, and
 * deletions are applied last, to the finished tree.
 */
import { timestamp } from '#/platform/clock';
import { mergeVerdicts, saidBy } from './answers';
import { findCheck, isLocked, segmentChecks, syncIssuesForInstance } from './checks';
import type {
  CheckInstance,
  DrawingFolder,
  LineResponse,
  Photo,
  ProjectV2,
  Segment,
  Stage,
  StageItem,
  Tombstones,
} from './document';
import { headway } from './photos';
import { compare } from './stamps';
import { KEPT_TOMBSTONES, withoutDeleted } from './tree';

type Node = { id: string };
type Stamped = { updatedAt: string };

/** All of the first list, each joined with its twin, then what only the second has. */
function union<T extends Node>(first: T[], second: T[], join: (first: T, second: T) => T): T[] {
  // Twins are taken out of the map as they are found, so what is left belongs to the second list
  // alone: [a, b] and [b, c] give a, the joined b, then c.
  const rest = new Map(second.map((node) => [node.id, node]));
  const joined = first.map((node) => {
    const twin = rest.get(node.id);
    rest.delete(node.id);
    return twin ? join(node, twin) : node;
  });
  return [...joined, ...rest.values()];
}

/**
 * Sorts in place, so pass it a fresh array such as the one union returns, never a list that
 * belongs to an input document.
 */
const inIdOrder = <T extends Node>(nodes: T[]) => nodes.sort((a, b) => compare(a.id, b.id));

const eitherDeleted = <T extends { deleted?: boolean }>(mine: T, theirs: T): T =>
  theirs.deleted ? { ...mine, deleted: true } : mine;

/**
 * Times compare as text, so an empty one loses to any other. On a tie the first argument comes
 * first.
 */
const newerFirst = <T extends Stamped>(local: T, remote: T): [T, T] =>
  local.updatedAt >= remote.updatedAt ? [local, remote] : [remote, local];

/**
 * Upload progress decides, not time. At equal headway the first photo stays, and a deletion on
 * either side is carried over to the one that wins.
 */
const mergePhotos = (mine: Photo, theirs: Photo): Photo =>
  headway(theirs) > headway(mine) ? eitherDeleted(theirs, mine) : eitherDeleted(mine, theirs);

/**
 * The order of the spreads matters: the newer answer gives the remaining fields, what the joined
 * verdicts say overrides them, and the joined lists go in last.
 */
function mergeAnswers(mine: LineResponse, theirs: LineResponse): LineResponse {
  const [newer] = newerFirst(mine, theirs);
  const verdicts = inIdOrder(union(mine.verdicts, theirs.verdicts, mergeVerdicts));
  const photos = inIdOrder(union(mine.photos, theirs.photos, mergePhotos));
  return { ...newer, ...saidBy(verdicts, newer.remark), verdicts, photos };
}

/** The first check, with the answers and signatures of both. */
function mergeChecks(kept: CheckInstance, other: CheckInstance): CheckInstance {
  const responses = { ...other.responses, ...kept.responses };
  for (const [id, theirs] of Object.entries(other.responses)) {
    const mine = kept.responses[id];
    if (mine) responses[id] = mergeAnswers(mine, theirs);
  }
  // The quantity has a time of its own, so a later edit elsewhere in the check does not replace a
  // quantity entered on the other phone.
  const { qtyCovered, qtyAt } = kept.qtyAt >= other.qtyAt ? kept : other;
  // An empty date sorts before a real one, so of '' and '2026-05-10' the second is taken, even if
  // the newer signature lacks it.
  const signatures = inIdOrder(
    union(kept.signatures, other.signatures, (mine, theirs) => ({
      ...newerFirst(mine, theirs)[0],
      date: [mine.date, theirs.date].sort()[1] ?? '',
    })),
  );
  return { ...kept, responses, qtyCovered, qtyAt, signatures };
}

const mergeVisits = (local: CheckInstance, remote: CheckInstance) =>
  mergeChecks(...newerFirst(local, remote));

/** What was approved stands, whatever a phone that had not heard of it wrote later. */
function mergeSingleChecks(local: Segment, remote: Segment, stage: 'before' | 'after') {
  const [mine, theirs] = [findCheck(local, stage), findCheck(remote, stage)];
  if (!mine || !theirs) return mine ?? theirs;
  // With the same lock state on both sides the newer check is the kept one. Otherwise it is the
  // locked one, whatever the times say.
  if (isLocked(local, stage) === isLocked(remote, stage)) return mergeVisits(mine, theirs);
  return isLocked(local, stage) ? mergeChecks(mine, theirs) : mergeChecks(theirs, mine);
}

function mergeSegments(local: Segment, remote: Segment, winner: Segment): Segment {
  // Compared by identity: winner must be one of the two objects passed in, not a copy.
  const other = winner === local ? remote : local;
  const points = (stage: Stage) => {
    // The newer list sets the order and points found only in the older one go to the end. Each
    // shared point is still decided by its own time.
    const [lines, older] = newerFirst(local.stages[stage], remote.stages[stage]);
    const join = (point: StageItem, twin: StageItem) => eitherDeleted(...newerFirst(point, twin));
    return { ...lines, items: union(lines.items, older.items, join) };
  };
  // This has to be complete before the loop below, which reads the merged points and checks and
  // passes each check's issue list on to the next.
  const merged = {
    ...winner,
    stages: { before: points('before'), during: points('during'), after: points('after') },
    beforeCheck: mergeSingleChecks(local, remote, 'before'),
    duringChecks: inIdOrder(union(local.duringChecks, remote.duringChecks, mergeVisits)),
    afterCheck: mergeSingleChecks(local, remote, 'after'),
    openIssues: union(winner.openIssues, other.openIssues, (issue, twin) =>
      twin.resolved && !issue.resolved ? twin : issue,
    ),
    beforeApproved: local.beforeApproved || remote.beforeApproved,
    afterApproved: local.afterApproved || remote.afterApproved,
  };
  // The answers say which issues are open: an older copy's list would bring ended ones back.
  for (const check of segmentChecks(merged))
    merged.openIssues = syncIssuesForInstance(merged, check);
  return merged;
}

function mergeTrees(local: ProjectV2, remote: ProjectV2): ProjectV2['subProjects'] {
  // The document's time is also that of a tick: it says nothing against a node that has its own.
  const winner = <T extends Stamped>(mine: T, theirs: T) => {
    // If only one node has a time, that node wins. Only when both are empty do the documents'
    // times decide.
    const [a, b] = mine.updatedAt || theirs.updatedAt ? [mine, theirs] : [local, remote];
    return a.updatedAt >= b.updatedAt ? mine : theirs;
  };
  const subProjects = union(local.subProjects, remote.subProjects, (mine, theirs) => ({
    ...winner(mine, theirs),
    floors: union(mine.floors, theirs.floors, (mine, theirs) => ({
      ...winner(mine, theirs),
      segments: union(mine.segments, theirs.segments, (mine, theirs) =>
        mergeSegments(mine, theirs, winner(mine, theirs)),
      ),
    })),
  }));
  // The floors are copied first because a sub-project found in one copy only still holds that
  // document's own array.
  return inIdOrder(subProjects).map((sp) => ({ ...sp, floors: inIdOrder([...sp.floors]) }));
}

/**
 * Folder and title fields come from the newer document. An uploaded revision replaces one that is
 * not, even from the older document, and the sort puts the latest uploadedAt last.
 */
const mergeDrawings = (newer: DrawingFolder[] = [], older: DrawingFolder[] = []) =>
  union(newer, older, (folder, twin) => ({
    ...folder,
    titles: union(folder.titles, twin.titles, (title, twin) => ({
      ...title,
      // The last revision is the one to build from, on every phone.
      revisions: union(title.revisions, twin.revisions, (revision, twin) =>
        revision.status !== 'uploaded' && twin.status === 'uploaded' ? twin : revision,
      ).sort((a, b) => compare(a.uploadedAt, b.uploadedAt)),
    })),
  }));

/**
 * The cut is made from the front, so local ids go first: with a limit of 500, 400 local and 300
 * remote ids leave the last 200 local ones and all the remote ones.
 */
function mergeTombstones(local?: Tombstones, remote?: Tombstones): Tombstones {
  const both = (kind: keyof Tombstones) =>
    [...new Set([...(local?.[kind] ?? []), ...(remote?.[kind] ?? [])])].slice(-KEPT_TOMBSTONES);
  return {
    subProjects: both('subProjects'),
    floors: both('floors'),
    segments: both('segments'),
    drawingFolders: both('drawingFolders'),
  };
}

/**
 * Joins two copies of a document. What either side added stays, what either deleted goes, and of
 * what both changed the newer wins; the local side wins every tie.
 */
export function mergeQualityDocs(local: ProjectV2, remote?: ProjectV2 | null): ProjectV2 {
  // Also covers a missing remote. The very same local object is returned.
  if (remote?.id !== local.id) return local;
  const [newer, older] = newerFirst(local, remote);
  // Profile fields follow profileAt, so a later tick does not bring back an old client. Empty text
  // is filled from the other copy, while cost and the like are filled only when null or undefined.
  const [profile, other] = newer.profileAt >= older.profileAt ? [newer, older] : [older, newer];
  return withoutDeleted({
    ...newer,
    name: profile.name,
    projectType: profile.projectType || other.projectType,
    location: profile.location || other.location,
    client: profile.client || other.client,
    date: profile.date || other.date,
    completionDate: profile.completionDate ?? other.completionDate,
    cost: profile.cost ?? other.cost,
    geo: profile.geo ?? other.geo,
    profileAt: profile.profileAt,
    drawings: (newer.drawings ?? older.drawings) && mergeDrawings(newer.drawings, older.drawings),
    driveFolderId: newer.driveFolderId ?? older.driveFolderId,
    subProjects: mergeTrees(local, remote),
    tombstones: mergeTombstones(local.tombstones, remote.tombstones),
    linkedProjectId: local.linkedProjectId ?? remote.linkedProjectId,
    updatedAt: newer.updatedAt || timestamp(),
  });
}
