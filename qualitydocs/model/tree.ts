import { todayStr } from '#/i18n/days';
import { timestamp } from '#/platform/clock';
import type { FloorV2, ProjectV2, Segment, SubProject, Tombstones } from './document';
import { stamped, uid } from './stamps';

// Document → sub-projects → floors → segments. The merge goes by the time of each node, so an edit
// stamps only what it changed. The document itself is stamped when it is saved.

export const newProjectV2 = (
  name: string,
  projectType = '',
  location = '',
  client = '',
): ProjectV2 => ({
  id: uid(),
  name,
  projectType,
  location,
  client,
  date: todayStr(),
  subProjects: [],
  schemaVersion: 2,
  updatedAt: timestamp(),
  profileAt: '',
});

export const newLinkedProjectV2 = (
  id: string,
  linkedProjectId: string,
  name: string,
  projectType = '',
  location = '',
): ProjectV2 => ({ ...newProjectV2(name, projectType, location), id, linkedProjectId });

const newNode = (name: string) => ({ id: uid(), name, updatedAt: timestamp() });
export const newSubProject = (name: string): SubProject => ({ ...newNode(name), floors: [] });
export const newFloorV2 = (name: string): FloorV2 => ({ ...newNode(name), segments: [] });

export const patchById = <T extends { id: string }>(
  list: readonly T[],
  id: string,
  change: (item: T) => T,
): T[] => list.map((item) => (item.id === id ? change(item) : item));

/** These have times of their own: a tick or a new floor is no reason to undo a colleague's new name. */
const PARTS = new Set([
  ...['floors', 'segments', 'stages', 'openIssues'],
  ...['beforeCheck', 'duringChecks', 'afterCheck', 'beforeApproved', 'afterApproved'],
]);

const patchNode = <T extends { id: string; updatedAt: string }>(
  nodes: readonly T[],
  id: string,
  change: (node: T) => T,
): T[] =>
  patchById(nodes, id, (node) => {
    const next = change(node);
    const same = (key: string) => PARTS.has(key) || next[key as keyof T] === node[key as keyof T];
    return Object.keys(next).every(same) ? next : stamped(next);
  });

export const patchSubProject = (
  doc: ProjectV2,
  spId: string,
  change: (sp: SubProject) => SubProject,
): ProjectV2 => ({ ...doc, subProjects: patchNode(doc.subProjects, spId, change) });

export const patchFloor = (
  doc: ProjectV2,
  spId: string,
  floorId: string,
  change: (floor: FloorV2) => FloorV2,
): ProjectV2 =>
  patchSubProject(doc, spId, (sp) => ({ ...sp, floors: patchNode(sp.floors, floorId, change) }));

export const patchSegment = (
  doc: ProjectV2,
  spId: string,
  floorId: string,
  segId: string,
  change: (segment: Segment) => Segment,
): ProjectV2 =>
  patchFloor(doc, spId, floorId, (floor) => ({
    ...floor,
    segments: patchNode(floor.segments, segId, change),
  }));

export const addFloors = (doc: ProjectV2, spId: string, floors: FloorV2[]): ProjectV2 =>
  patchSubProject(doc, spId, (sp) => ({ ...sp, floors: [...sp.floors, ...floors] }));

/** Their `order` counts on from the number of activities that the floor has. */
export const addSegments = (doc: ProjectV2, spId: string, floorId: string, added: Segment[]) =>
  patchFloor(doc, spId, floorId, (floor) => ({
    ...floor,
    segments: [
      ...floor.segments,
      ...added.map((segment, at) => ({ ...segment, order: floor.segments.length + at })),
    ],
  }));

/** The nodes on a path, as far as they are there. */
export function findSegment(
  doc: ProjectV2 | null | undefined,
  spId: string,
  floorId?: string,
  segId?: string,
) {
  const sp = doc?.subProjects.find(({ id }) => id === spId);
  const floor = sp?.floors.find(({ id }) => id === floorId);
  return { sp, floor, segment: floor?.segments.find(({ id }) => id === segId) };
}

export const segmentsOf = (doc: ProjectV2): Segment[] =>
  doc.subProjects.flatMap((sp) => sp.floors.flatMap((floor) => floor.segments));

/** Stamps no node: for what a merge takes over from either copy. */
export const changeSegments = (
  doc: ProjectV2,
  change: (segment: Segment) => Segment,
): ProjectV2 => ({
  ...doc,
  subProjects: doc.subProjects.map((sp) => ({
    ...sp,
    floors: sp.floors.map((floor) => ({ ...floor, segments: floor.segments.map(change) })),
  })),
});

export const KEPT_TOMBSTONES = 500;
const NO_TOMBSTONES: Tombstones = { subProjects: [], floors: [], segments: [], drawingFolders: [] };

export function addTombstone(doc: ProjectV2, kind: keyof Tombstones, id: string): ProjectV2 {
  const all = doc.tombstones ?? NO_TOMBSTONES;
  const ids = [...all[kind].filter((other) => other !== id), id].slice(-KEPT_TOMBSTONES);
  return stamped({ ...doc, tombstones: { ...all, [kind]: ids } });
}

/** The document without all that its tombstones name. */
export function withoutDeleted(doc: ProjectV2): ProjectV2 {
  const alive = (kind: keyof Tombstones) => {
    const dead = new Set(doc.tombstones?.[kind]);
    return <T extends { id: string }>(nodes: T[]) => nodes.filter(({ id }) => !dead.has(id));
  };
  const [floors, segments] = [alive('floors'), alive('segments')];
  return {
    ...doc,
    drawings: doc.drawings && alive('drawingFolders')(doc.drawings),
    subProjects: alive('subProjects')(doc.subProjects).map((sp) => ({
      ...sp,
      floors: floors(sp.floors).map((floor) => ({ ...floor, segments: segments(floor.segments) })),
    })),
  };
}

/** Deletes a sub-project, floor, segment or drawing folder so that it stays deleted. */
export const deleteNode = (doc: ProjectV2, kind: keyof Tombstones, id: string): ProjectV2 =>
  withoutDeleted(addTombstone(doc, kind, id));
