// One store for all users of the phone, and no copy anywhere else. A write answers whether it
// worked. Calls take effect in their order.

import { succeeded } from '#/platform/succeeded';
import { stamped } from '#/qualitydocs/model/stamps';
import { query } from '#/shell/data/queries';
import { latestFirst, phoneTable } from '#/shell/storage/phone';
import { type ProjectV1, type ProjectV1Summary, projectShape, summaryShape } from './model';

const INDEX = 'quality.projects';

const table = phoneTable({
  index: INDEX,
  keyOf: (id) => `quality.project.${id}`,
  shape: projectShape,
  summary: ({ id, name, location, updatedAt }) => ({ id, name, location, updatedAt }),
  summaryShape,
});

/** The last saved first. A store that can't be read throws: that is no empty list. */
export const listProjects = async (): Promise<ProjectV1Summary[]> =>
  (await table.list()).sort(latestFirst);

/** Under the index's name, so that every write loads it again. */
export const olderProjects = query(INDEX, listProjects);

export const getProject = (id: string): Promise<ProjectV1 | null> =>
  table.get(id).catch(() => null);

export const saveProject = (project: ProjectV1): Promise<boolean> =>
  succeeded(table.save(stamped(project)));

export const deleteProject = (id: string): Promise<boolean> => succeeded(table.remove(id));
