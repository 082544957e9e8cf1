import { timestamp } from '#/platform/clock';
import { findCheck, isLocked, isOpenIssue, segmentChecks, syncIssuesForInstance } from './checks';
import type {
  CheckInstance,
  DrawingFolder,
  LineResponse,
  ProjectV2,
  Segment,
  Stage,
  Tombstones,
} from './document';
import { checkPhotos, checkWithUploads } from './photos';
import { KEPT_TOMBSTONES, withoutDeleted } from './tree';

type Node = { id: string };
type Stamped = { updatedAt: string };

const UNANSWERED: LineResponse = {
  checked: false,
  na: false,
  remark: '',
  photos: [],
  updatedAt: '',
};

/** All of the first list, each joined with its twin, then what only the second has. */
function union<T extends Node>(first: T[], second: T[], join: (first: T, second: T) => T): T[] {
  const rest = new Map(second.map((node) => [node.id, node]));
  const joined = first.map((node) => {
    const twin = rest.get(node.id);
    rest.delete(node.id);
    return twin ? join(node, twin) : node;
  });
  return [...joined, ...rest.values()];
}

const compare = (a: string, b: string) => Number(a > b) - Number(a < b);
const inIdOrder = <T extends Node>(nodes: T[]) => nodes.sort((a, b) => compare(a.id, b.id));

const eitherDeleted = <T extends { deleted?: boolean }>(mine: T, theirs: T): T =>
  theirs.deleted ? { ...mine, deleted: true } : mine;

const newerFirst = <T extends Stamped>(local: T, remote: T): [T, T] =>
  local.updatedAt >= remote.updatedAt ? [local, remote] : [remote, local];

/** A defect and its remedy count by the time of their own line. Else the kept check's answer stands. */
function mergeAnswers(kept = UNANSWERED, other = UNANSWERED): LineResponse {
  const [later, earlier] = newerFirst(kept, other);
  if (isOpenIssue(later) && isOpenIssue(earlier))
    return { ...later, photos: union(later.photos, earlier.photos, eitherDeleted) };
  if (isOpenIssue(later) || isOpenIssue(earlier)) return later;
  // An older copy may yet come with the defect that the other answer has ended.
  return { ...kept, updatedAt: later.updatedAt };
}

/** The first check whole, but for defects. It also learns where its photos have gone. */
function mergeChecks(kept: CheckInstance, other: CheckInstance): CheckInstance {
  const lines = new Set([...Object.keys(kept.responses), ...Object.keys(other.responses)]);
  const responses = Object.fromEntries(
    [...lines].map((id) => [id, mergeAnswers(kept.responses[id], other.responses[id])]),
  );
  return checkWithUploads({ ...kept, responses }, [...checkPhotos(kept), ...checkPhotos(other)]);
}

const mergeVisits = (local: CheckInstance, remote: CheckInstance) =>
  mergeChecks(...newerFirst(local, remote));

/** What was approved and signed stands, whatever a phone that had not heard of it wrote later. */
function mergeSingleChecks(local: Segment, remote: Segment, stage: 'before' | 'after') {
  const [mine, theirs] = [findCheck(local, stage), findCheck(remote, stage)];
  if (!mine || !theirs) return mine ?? theirs;
  if (isLocked(local, stage) === isLocked(remote, stage)) return mergeVisits(mine, theirs);
  return isLocked(local, stage) ? mergeChecks(mine, theirs) : mergeChecks(theirs, mine);
}

function mergeSegments(local: Segment, remote: Segment, winner: Segment): Segment {
  const other = winner === local ? remote : local;
  const points = (stage: Stage) => ({
    ...winner.stages[stage],
    items: union(winner.stages[stage].items, other.stages[stage].items, (point, twin) =>
      eitherDeleted(...newerFirst(point, twin)),
    ),
  });
  const merged = {
    ...winner,
    stages: { before: points('before'), during: points('during'), after: points('after') },
    beforeCheck: mergeSingleChecks(local, remote, 'before'),
    duringChecks: union(local.duringChecks, remote.duringChecks, mergeVisits),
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
  const winner = <T extends Stamped>(mine: T, theirs: T) =>
    (mine.updatedAt || local.updatedAt) >= (theirs.updatedAt || remote.updatedAt) ? mine : theirs;
  const subProjects = union(local.subProjects, remote.subProjects, (mine, theirs) => ({
    ...winner(mine, theirs),
    floors: union(mine.floors, theirs.floors, (mine, theirs) => ({
      ...winner(mine, theirs),
      segments: union(mine.segments, theirs.segments, (mine, theirs) =>
        mergeSegments(mine, theirs, winner(mine, theirs)),
      ),
    })),
  }));
  return inIdOrder(subProjects).map((sp) => ({ ...sp, floors: inIdOrder([...sp.floors]) }));
}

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
  if (remote?.id !== local.id) return local;
  const [newer, older] = newerFirst(local, remote);
  return withoutDeleted({
    ...newer,
    projectType: newer.projectType || older.projectType,
    location: newer.location || older.location,
    client: newer.client || older.client,
    date: newer.date || older.date,
    completionDate: newer.completionDate ?? older.completionDate,
    cost: newer.cost ?? older.cost,
    geo: newer.geo ?? older.geo,
    drawings: (newer.drawings ?? older.drawings) && mergeDrawings(newer.drawings, older.drawings),
    driveFolderId: newer.driveFolderId ?? older.driveFolderId,
    subProjects: mergeTrees(local, remote),
    tombstones: mergeTombstones(local.tombstones, remote.tombstones),
    linkedProjectId: local.linkedProjectId ?? remote.linkedProjectId,
    updatedAt: newer.updatedAt || timestamp(),
  });
}
