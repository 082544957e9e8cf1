// All screens of a project show one copy of it. So a keystroke shows before it is written, and a field
// that is saved as its screen closes is not undone by the screen below.

import { useLocalSearchParams } from 'expo-router';
import { useEffect, useSyncExternalStore } from 'react';
import { watchers } from '#/platform/watchers';
import { patchById } from '#/qualitydocs/model/tree';
import { showToast } from '#/shell/errors/toast';
import { useInView } from '#/ui/useInView';
import { type Change, patchWorks } from './edits';
import type { ProjectV1, WorkV1 } from './model';
import { deleteProject, getProject, saveProject } from './store';

export const NOT_SAVED = 'Save nahi hua';
export const NOT_FOUND = 'Ye is phone par nahi mila.';

/** `unsaved`: the last write failed. The next one that works stores all that is shown. */
type Opened = { project: ProjectV1 | null; unsaved?: boolean };

const opened = new Map<string, Opened>();
const { subscribe, tell } = watchers();

function show(id: string, next: Opened) {
  opened.set(id, next);
  tell();
}

async function open(id: string) {
  if (opened.get(id)?.project) return;
  const project = await getProject(id);
  if (!opened.get(id)?.project) show(id, { project });
}

/** Shows the change at once and saves it. A failure is told. */
export async function changeProject(id: string, change: Change<ProjectV1>): Promise<void> {
  const before = opened.get(id);
  if (!before?.project) return;
  const project = change(before.project);
  show(id, { ...before, project });
  const unsaved = !(await saveProject(project));
  const after = opened.get(id);
  if (!after || unsaved === !!after.unsaved) return;
  show(id, { ...after, unsaved });
  if (unsaved) showToast(NOT_SAVED, 'error');
}

export async function removeProject(id: string): Promise<void> {
  show(id, { project: null });
  if (!(await deleteProject(id))) showToast('Delete nahi hua', 'error');
}

export type Place = { pid: string; fid: string; wid: string };

export const changeWork = ({ pid, fid, wid }: Place, change: Change<WorkV1>): Promise<void> =>
  changeProject(pid, (project) =>
    patchWorks(project, fid, (works) => patchById(works, wid, change)),
  );

/** The project, floor and work that the screen's address names, as far as they exist. */
export function useOpenProject() {
  const { pid = '', fid = '', wid = '' } = useLocalSearchParams<Partial<Place>>();
  const shown = useSyncExternalStore(subscribe, () => opened.get(pid));
  const inView = useInView();
  useEffect(() => {
    if (inView) void open(pid);
  }, [pid, inView]);

  const place = { pid, fid, wid };
  const project = shown?.project;
  const floor = project?.floors.find(({ id }) => id === fid);
  const work = floor?.works.find(({ id }) => id === wid);
  return { place, project, floor, work, loading: !shown, unsaved: !!shown?.unsaved };
}
