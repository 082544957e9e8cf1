// For tests: a small document.
import type { ProjectV2, Segment } from './document';
import { newSegment } from './segment';
import { newFloorV2, newLinkedProjectV2, newSubProject, patchSegment } from './tree';

/**
 * The template gives its three sections the same two points. With a total of 10, a visit that
 * covers 4 makes 40 percent.
 */
export const newWall = (): Segment =>
  newSegment({
    name: 'Wall',
    template: {
      id: 'wall',
      title: 'Wall',
      icon: '🧱',
      sections: ['Before', 'During', 'After'].map((label) => ({
        label,
        items: ['Plumb', 'Level'],
      })),
    },
    level: 'basic',
    qtyUnit: 'cum',
    totalQty: 10,
    order: 0,
  });

/** The linked document "villa" with the path "house", "ground", "wall". */
export function newVilla(wall = newWall()): ProjectV2 {
  // The fixed ids replace the generated ones, so that tests can name the path.
  const floor = { ...newFloorV2('Ground'), id: 'ground', segments: [{ ...wall, id: 'wall' }] };
  const house = { ...newSubProject('House'), id: 'house', floors: [floor] };
  return { ...newLinkedProjectV2('villa', 'project', 'Villa'), subProjects: [house] };
}

/**
 * Takes the change first and the document later. The document needs the ids that newVilla sets, or
 * no segment is changed.
 */
export const onWall = (change: (wall: Segment) => Segment) => (doc: ProjectV2) =>
  patchSegment(doc, 'house', 'ground', 'wall', change);
