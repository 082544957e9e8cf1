/*
 * Derives status, quantities and counts from a project's segments at each call and stores none of
 * them. A segment's status follows from its approvals and visits, and both the figures of one
 * segment and the rollups build on it. The row functions flatten the document and give each
 * segment or issue the ids and names of its path.
 */
import { sum } from '#/i18n/numbers';
import { openIssues } from './checks';
import type { FloorV2, ProjectV2, Segment, SubProject } from './document';
import { segmentsOf } from './tree';

const STATUS_LABELS = {
  not_started: 'Not started',
  before_approved: 'Start approved',
  in_progress: 'In progress',
  completed: 'Completed',
};
export type SegmentStatus = keyof typeof STATUS_LABELS;

export const statusLabel = (status: SegmentStatus): string => STATUS_LABELS[status];

/**
 * The furthest step wins, so the order of the tests matters: a visit makes the segment in progress
 * even if beforeApproved is false.
 */
export function deriveStatus(segment: Segment): SegmentStatus {
  if (segment.afterApproved) return 'completed';
  if (segment.duringChecks.length > 0) return 'in_progress';
  return segment.beforeApproved ? 'before_approved' : 'not_started';
}

/**
 * Callers rule out a whole of 0 first. Excess is capped: 12 of 10 gives 100.
 */
const percent = (part: number, whole: number) => Math.min(100, Math.round((part / whole) * 100));

export function segmentProgress(segment: Segment) {
  const qtyDone = sum(segment.duringChecks, (visit) => visit.qtyCovered || 0);
  const totalQty = segment.totalQty || 0;
  // Without a total there is no ratio to take, so the final approval alone decides.
  const withoutQuantity = segment.afterApproved ? 100 : 0;
  return {
    status: deriveStatus(segment),
    qtyDone,
    totalQty,
    pct: totalQty > 0 ? percent(qtyDone, totalQty) : withoutQuantity,
    openIssueCount: openIssues(segment).length,
    visits: segment.duringChecks.length,
  };
}

/**
 * The percentage counts completed segments, not quantities: 1 completed of 4 gives 25, however far
 * the other three are.
 */
function rollup(segments: Segment[]) {
  const count = (...statuses: SegmentStatus[]) =>
    segments.filter((segment) => statuses.includes(deriveStatus(segment))).length;
  const completed = count('completed');
  return {
    segments: segments.length,
    completed,
    inProgress: count('in_progress', 'before_approved'),
    openIssues: segments.flatMap(openIssues).length,
    pct: segments.length > 0 ? percent(completed, segments.length) : 0,
  };
}
export type QualityRollup = ReturnType<typeof rollup>;

export const floorRollup = (floor: FloorV2) => rollup(floor.segments);
export const subProjectRollup = (sp: SubProject) =>
  rollup(sp.floors.flatMap((floor) => floor.segments));
export const projectRollup = (doc: ProjectV2) => rollup(segmentsOf(doc));

const placedSegments = (doc: ProjectV2) =>
  doc.subProjects.flatMap((sp) =>
    sp.floors.flatMap((floor) =>
      floor.segments.map((segment) => ({
        segment,
        place: {
          spId: sp.id,
          spName: sp.name,
          floorId: floor.id,
          floorName: floor.name,
          segId: segment.id,
          segName: segment.name,
        },
      })),
    ),
  );

export const allSegments = (doc: ProjectV2) =>
  placedSegments(doc).map(({ segment, place }) => ({
    ...place,
    ...segmentProgress(segment),
    icon: segment.icon,
    qtyUnit: segment.qtyUnit,
  }));

export type SegmentRow = ReturnType<typeof allSegments>[number];

export const allOpenIssues = (doc: ProjectV2) =>
  placedSegments(doc).flatMap(({ segment, place }) =>
    openIssues(segment).map((issue) => ({ issue, ...place })),
  );

export type OpenIssueRow = ReturnType<typeof allOpenIssues>[number];
