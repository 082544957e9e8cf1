/*
 * Builds segments from checklist templates and edits the lines of their three stages. Edits go
 * through changeLines, which copies the segment and stamps the stage; a patched line gets a stamp
 * of its own too. Deletion only marks a line, so what is to be displayed comes from stageLines,
 * which filters the stored items.
 */
import { timestamp } from '#/platform/clock';
import {
  type ChecklistTemplate,
  normalizeSectionItems,
  templateSections,
} from '#/qualitydocs/templates/template';
import type { Issue, Level, Segment, Stage, StageItem } from './document';
import { lineId, stamped, uid } from './stamps';
import { patchById } from './tree';

/** The segment owns these lines: a later change of the template leaves them alone. */
export function buildStagesFromTemplate(
  template: ChecklistTemplate,
  level: Level = 'advanced',
): Segment['stages'] {
  const sections = templateSections(template, level);
  // Sections belong to stages by their place: 0 is before, 1 during, 2 after. A section that isn't
  // there leaves the label undefined.
  const stage = (at: number) => ({
    label: sections[at]?.label,
    updatedAt: '',
    items: normalizeSectionItems(sections[at]?.items ?? []).map((point) => ({
      id: lineId(),
      ...point,
      updatedAt: '',
    })),
  });
  return { before: stage(0), during: stage(1), after: stage(2) };
}

type NewSegment = Pick<Segment, 'name' | 'level' | 'qtyUnit' | 'totalQty'> &
  Partial<Pick<Segment, 'order' | 'wbsNodeId' | 'wbsNodeName'>> & { template: ChecklistTemplate };

export const newSegment = ({
  template,
  order = 0,
  wbsNodeId = null,
  wbsNodeName = null,
  ...given
}: NewSegment): Segment => ({
  id: uid(),
  ...given,
  order,
  checklistId: template.id,
  checklistTitle: template.title,
  icon: template.icon,
  stages: buildStagesFromTemplate(template, given.level),
  wbsNodeId,
  wbsNodeName,
  beforeCheck: null,
  duringChecks: [],
  afterCheck: null,
  openIssues: [],
  beforeApproved: false,
  afterApproved: false,
  updatedAt: timestamp(),
});

/** The issue that keeps a line in its stage: the line can't be deleted before that has ended. */
export const openIssueOf = (segment: Segment, itemId: string): Issue | undefined =>
  segment.openIssues.find((issue) => issue.itemId === itemId && !issue.resolved);

export const isShown = (segment: Segment, { id, deleted }: StageItem): boolean =>
  !deleted || !!openIssueOf(segment, id);

export const stageLines = (segment: Segment, stage: Stage): StageItem[] =>
  segment.stages[stage].items.filter((line) => isShown(segment, line));

const changeLines = (
  segment: Segment,
  stage: Stage,
  change: (items: StageItem[]) => StageItem[],
): Segment => {
  // The old stage, with its own updatedAt, goes into the stamp, so the new time comes after the
  // old one even if that was ahead of this clock.
  const lines = segment.stages[stage];
  return {
    ...segment,
    stages: { ...segment.stages, [stage]: stamped({ ...lines, items: change(lines.items) }) },
  };
};

export function addStageLine(
  segment: Segment,
  stage: Stage,
  text: string,
  method = '',
  tolerance = '',
  id = lineId(),
): Segment {
  // Blank text gives back the same segment object, with no new stamp.
  if (!text.trim()) return segment;
  const line = {
    id,
    text: text.trim(),
    method: method.trim() || undefined,
    tolerance: tolerance.trim() || undefined,
    updatedAt: '',
  };
  return changeLines(segment, stage, (items) => [...items, line]);
}

export const updateStageLine = (
  segment: Segment,
  stage: Stage,
  itemId: string,
  patch: Partial<Omit<StageItem, 'id'>>,
): Segment =>
  changeLines(segment, stage, (items) =>
    patchById(items, itemId, (line) => stamped({ ...line, ...patch })),
  );

/**
 * The line stays in the stored items with its id, so an issue can still refer to it.
 */
export const deleteStageLine = (segment: Segment, stage: Stage, itemId: string): Segment =>
  updateStageLine(segment, stage, itemId, { deleted: true });

/** Swaps a line with the one `delta` places away: -1 is up. */
export function moveStageLine(
  segment: Segment,
  stage: Stage,
  itemId: string,
  delta: number,
): Segment {
  // Neighbours are sought among the shown lines, so a move jumps over hidden ones: with A, a
  // hidden B and C, moving C by -1 stores C, B, A.
  const lines = stageLines(segment, stage);
  const at = lines.findIndex(({ id }) => id === itemId);
  const [line, other] = [lines[at], lines[at + delta]];
  // An unknown id gives -1, and a move past either end finds no neighbour; both leave the segment
  // as it was.
  if (!line || !other) return segment;
  const swapped = new Map([
    [line, other],
    [other, line],
  ]);
  // The map is keyed by the line objects themselves. That works because stageLines filters the
  // stored items without copying them.
  return changeLines(segment, stage, (items) => items.map((item) => swapped.get(item) ?? item));
}
