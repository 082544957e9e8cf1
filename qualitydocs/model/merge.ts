import { timestamp } from '#/platform/clock';
import { findCheck, isLocked, isOpenIssue, segmentChecks } from './checks';
import type {
  CheckInstance,
  DrawingFolder,
  Issue,
  ProjectV2,
  Segment,
  Tombstones,
} from './document';
import { checkPhotos, checkWithUploads } from './photos';
import { KEPT_TOMBSTONES, withoutDeleted } from './tree';

type Node = { id: string };
type Stamped = { updatedAt: string };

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

const newerFirst = <T extends Stamped>(local: T, remote: T): [T, T] =>
  local.updatedAt >= remote.updatedAt ? [local, remote] : [remote, local];

/** The newer check whole: answers are never mixed. It only learns where its photos have gone. */
function mergeChecks(local: CheckInstance, remote: CheckInstance): CheckInstance {
  const [newer, older] = newerFirst(local, remote);
  return checkWithUploads(newer, checkPhotos(older));
}

/** What was approved and signed stands, whatever a phone that had not heard of it wrote later. */
function mergeSingleChecks(local: Segment, remote: Segment, stage: 'before' | 'after') {
  const [mine, theirs] = [findCheck(local, stage), findCheck(remote, stage)];
  if (!mine || !theirs) return mine ?? theirs;
  if (isLocked(local, stage) === isLocked(remote, stage)) return mergeChecks(mine, theirs);
  const [approved, draft] = isLocked(local, stage) ? [mine, theirs] : [theirs, mine];
  return checkWithUploads(approved, checkPhotos(draft));
}

function mergeSegments(local: Segment, remote: Segment, winner: Segment): Segment {
  const merged = {
    ...winner,
    beforeCheck: mergeSingleChecks(local, remote, 'before'),
    duringChecks: union(local.duringChecks, remote.duringChecks, mergeChecks),
    afterCheck: mergeSingleChecks(local, remote, 'after'),
    beforeApproved: local.beforeApproved || remote.beforeApproved,
    afterApproved: local.afterApproved || remote.afterApproved,
  };
  const issues = union(local.openIssues, remote.openIssues, (mine, theirs) => {
    const mineWins = mine.resolved === theirs.resolved ? winner === local : mine.resolved;
    return mineWins ? mine : theirs;
  });
  // Issues have no tombstones: the older copy would bring back each one whose line was put right.
  const putRight = ({ resolved, raisedInCheckId, itemId }: Issue) => {
    const check = segmentChecks(merged).find(({ id }) => id === raisedInCheckId);
    const answer = check?.responses[itemId];
    return !resolved && answer !== undefined && !isOpenIssue(answer);
  };
  return { ...merged, openIssues: issues.filter((issue) => !putRight(issue)) };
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
