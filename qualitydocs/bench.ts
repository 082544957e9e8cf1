/*
 * Measures how long a very large quality document takes to open, to read and save again, and to
 * merge. The document is built once with the model's own functions and turned into text. That text
 * gives the size and is the source of each parse that is timed.
 */
import type { Bench } from '#/e2e/measure';
import { answerLine, newCheckInstance, putCheck } from './model/checks';
import { documentShape, type ProjectV2, STAGES } from './model/document';
import { mergeQualityDocs } from './model/merge';
import { newSegment, stageLines } from './model/segment';
import { newFloorV2, newProjectV2, newSubProject } from './model/tree';
import { QUALITY_CHECKLISTS } from './templates/builtIn';

/** 200 activities of 25 lines each, every line answered. */
function largeDocument(): ProjectV2 {
  const points = QUALITY_CHECKLISTS.flatMap((t) => t.sections.flatMap(({ items }) => items));
  // 9 + 8 + 8 makes the 25 lines of an activity; with 20 activities on each of 10 floors that is
  // 5,000. Each slice starts from the first point, so the sections share their points, and the
  // built-in lists must hold at least nine between them.
  const sections = [9, 8, 8].map((count) => ({ label: 'Stage', items: points.slice(0, count) }));
  const template = { id: 'large', title: 'Large', icon: '🧱', sections };
  // The outer `reduce` carries the segment from stage to stage. The inner one starts from a fresh
  // check and ticks its lines one after another.
  const activity = (_: unknown, order: number) =>
    STAGES.reduce(
      (segment, stage) =>
        putCheck(
          segment,
          stageLines(segment, stage).reduce(
            (check, { id }) => answerLine(check, id, { checked: true }),
            newCheckInstance(stage),
          ),
        ),
      newSegment({ name: 'Wall', template, level: 'basic', qtyUnit: 'cum', totalQty: 9, order }),
    );
  const floor = () => ({ ...newFloorV2('Floor'), segments: Array.from({ length: 20 }, activity) });
  const tower = { ...newSubProject('Tower'), floors: Array.from({ length: 10 }, floor) };
  return { ...newProjectV2('Large'), subProjects: [tower] };
}

/**
 * Of 21 sorted times, index 10 has ten on either side, so a few slow runs don't move the figure.
 * `work` must be synchronous: of a promise only the start would be timed.
 */
function median(work: () => unknown): string {
  const times = Array.from({ length: 21 }, () => {
    const start = performance.now();
    work();
    return performance.now() - start;
  });
  return `${times.sort((a, b) => a - b)[10]?.toFixed(1)} ms`;
}

// The script's share of each step; the phone's disk comes on top.
export const bench: Bench = async () => {
  const text = JSON.stringify(largeDocument());
  const open = () => documentShape.parse(JSON.parse(text));
  // Parsed twice, so the merge gets two equal documents that share no objects.
  const [mine, theirs] = [open(), open()];
  return [
    {
      name: 'Quality document of 5,000 lines, size',
      figure: `${(text.length / 1e6).toFixed(1)} MB`,
    },
    { name: 'Quality document, open', figure: median(open) },
    { name: 'Quality document, read again and save', figure: median(() => JSON.stringify(open())) },
    { name: 'Quality document, merge', figure: median(() => mergeQualityDocs(mine, theirs)) },
  ];
};
