/*
 * Lists the older projects, with a form above the list to create one and a delete button on each
 * row. Creating saves the project first, then clears the form and opens the project page, so a
 * failed save leaves the typed values in place. Rows and the create action open a project through
 * the same helper.
 */
import { router } from 'expo-router';
import { newProject, type ProjectV1Summary } from '#/qualitydocs/older/model';
import { NOT_SAVED, removeProject } from '#/qualitydocs/older/openProject';
import { olderProjects, saveProject } from '#/qualitydocs/older/store';
import { useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import { showToast } from '#/shell/errors/toast';
import {
  Card,
  IconButton,
  ListScreen,
  PrimaryButton,
  Row,
  SectionTitle,
  TextField,
  Txt,
  useForm,
} from '#/ui/kit';

/**
 * Pushes, so Back returns to this list. The id is all that is handed to the next page.
 */
const openProject = (pid: string) => router.push({ pathname: '/quality/project', params: { pid } });

export default function QualityProjects() {
  const data = useData({ projects: olderProjects() });
  const { values, field, reset } = useForm({ name: '', location: '' });
  const create = useAction(
    async () => {
      // The project has its id before it is saved, which is why it can be opened below without
      // reading it back.
      const project = newProject(values.name.trim(), values.location.trim());
      // A falsy result is a failed save that did not throw, so it gets its own toast. Returning
      // here skips the reset and the navigation.
      if (!(await saveProject(project))) return showToast(NOT_SAVED, 'error');
      reset();
      openProject(project.id);
    },
    {
      // The name is tested trimmed, so one made of spaces is refused. The location may stay empty.
      check: () => !values.name.trim() && ['Project name', 'Project ka naam daalein.'],
      failed: NOT_SAVED,
      reloads: false,
    },
  );
  return (
    <ListScreen
      divided
      data={data}
      rows={({ projects }) => projects}
      row={(project) => <ProjectRow project={project} />}
      empty="Abhi koi project nahi. Upar se naya project banaiye."
      top={
        <>
          <Txt kind="muted">
            Project banaiye → uske floors → har floor me works → har work me checklist aur executed
            units (footing #1, #2…) ek-ek check kijiye.
          </Txt>
          <Card>
            <SectionTitle title="New project" />
            <TextField placeholder="Project name" {...field('name')} />
            <TextField placeholder="Location (optional)" {...field('location')} />
            <PrimaryButton label="＋ Create project" action={create} />
          </Card>
          <SectionTitle title="Projects" />
        </>
      }
    />
  );
}

/**
 * The user stays on this list after a delete, and `reloads` keeps its default here; the create
 * action, which moves on to another page, turns it off.
 */
function ProjectRow({ project: { id, name, location } }: { project: ProjectV1Summary }) {
  const remove = useAction(() => removeProject(id), {
    confirm: {
      title: 'Delete project',
      message: `Delete "${name}"? Saare floors/works/checklists chale jayenge.`,
      label: 'Delete',
      danger: true,
    },
    failed: 'Could not delete',
  });
  // The row's own arrow is off because `end` draws a chevron next to the delete button. Both the
  // row and the chevron open the project.
  return (
    <Row
      oneLine
      arrow={false}
      icon="🏗️"
      title={name}
      meta={location}
      onPress={() => openProject(id)}
      end={
        <>
          <IconButton icon="delete" label={`Delete ${name}`} action={remove} />
          <IconButton icon="chevron_right" label={`Open ${name}`} onPress={() => openProject(id)} />
        </>
      }
    />
  );
}
