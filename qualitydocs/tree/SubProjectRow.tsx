/*
 * Shows a sub-project in the tree and the field for renaming it. The row works out its progress
 * from the sub-project itself, and leaves renaming and deleting to the caller. A press on the row
 * opens the sub-project, a press on its badge goes straight to the first activity with an open
 * issue. Both pass on the same route parameters.
 */
import { router } from 'expo-router';
import { openIssues } from '#/qualitydocs/model/checks';
import type { SubProject } from '#/qualitydocs/model/document';
import { subProjectRollup } from '#/qualitydocs/model/progress';
import { IconButton, Inline, TextField, useForm } from '#/ui/kit';
import { RollupRow } from './RollupRow';

type Place = { pid: string; spid: string; home?: string };

/** Opens three screens one over the other, so that the way back leads through each. */
function openFirstIssue({ floors }: SubProject, params: Place) {
  for (const { id: fid, segments } of floors) {
    // Floors and activities are searched in their stored order. If the first floor has no open
    // issue and the second has one in its third activity, that activity is opened. If none has
    // any, nothing is.
    const segid = segments.find((segment) => openIssues(segment).length > 0)?.id;
    if (!segid) continue;
    // The order matters: the last push is the screen the user sees, and each needs the ids of
    // those before it.
    router.push({ pathname: '/quality2/subproject', params });
    router.push({ pathname: '/quality2/floor', params: { ...params, fid } });
    router.push({ pathname: '/quality2/segment', params: { ...params, fid, segid } });
    return;
  }
}

/** A sub-project with its progress. `home` is where the breadcrumbs of its screens begin. */
export function SubProjectRow(props: {
  subProject: SubProject;
  pid: string;
  home?: string;
  onRename: () => void;
  onDelete: () => void;
}) {
  const { subProject, pid, home, onRename, onDelete } = props;
  const { id: spid, name, floors } = subProject;
  const rollup = subProjectRollup(subProject);
  const params = { pid, spid, home };
  return (
    <RollupRow
      icon="home_work"
      name={name}
      meta={`${floors.length} floors · ${rollup.completed}/${rollup.segments} activities complete`}
      rollup={rollup}
      to={{ pathname: '/quality2/subproject', params }}
      onIssues={() => openFirstIssue(subProject, params)}
      onRename={onRename}
      onDelete={onDelete}
    />
  );
}

/** Stands under the sub-project whose name is being changed. */
export function RenameRow(props: {
  name: string;
  /**
   * Gets the trimmed name, which may be empty. Saving doesn't call onClose, so the caller also has
   * to take the row away.
   */
  onSave: (name: string) => void;
  onClose: () => void;
}) {
  const { values, field } = useForm({ name: props.name });
  const save = () => props.onSave(values.name.trim());
  return (
    <Inline>
      <TextField
        grow
        autoFocus
        selectTextOnFocus
        placeholder="Sub-project ka naam"
        onSubmitEditing={save}
        {...field('name')}
      />
      <IconButton filled icon="check" label="Save name" onPress={save} />
      <IconButton icon="close" label="Keep the old name" onPress={props.onClose} />
    </Inline>
  );
}
