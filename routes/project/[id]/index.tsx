/*
 * The home page of one project: its facts, the areas open to the user's role, and rename and
 * delete for the builder. Membership and project load separately, so the code first sorts out
 * waiting, not found, roles that failed to load, and no access, in that order. Only then is the
 * project drawn, and a gate for the drive is added beside the screen.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { areasFor } from '#/construction/projects/areas';
import { DriveGate } from '#/construction/projects/DriveGate';
import { RenameSheet } from '#/construction/projects/RenameSheet';
import { Summary } from '#/construction/projects/Summary';
import { useProject } from '#/construction/useProject';
import { reload, useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import { useMembership } from '#/shell/session/membership';
import { deleteProject, isNoProject, projectOf, roleLabel } from '#/shell/session/projects';
import {
  Buttons,
  Card,
  EmptyState,
  GhostButton,
  Hero,
  IconLine,
  Row,
  Rows,
  Screen,
  Spinner,
  Stack,
  Txt,
} from '#/ui/kit';

export default function ProjectShell() {
  const { id, role } = useProject();
  const { ready, error, refresh } = useMembership();
  const data = useData({ project: projectOf(id) });
  // The rename sheet is mounted only while this is true, so it starts afresh each time it is
  // opened.
  const [renaming, setRenaming] = useState(false);

  // The membership is refreshed as part of the deletion, so the action stays busy until both are
  // done.
  const remove = useAction(() => deleteProject(id).then(refresh), {
    sum: {
      title: 'Delete this project?',
      message: 'This permanently deletes the project and all its data. Solve to confirm.',
      label: 'Delete',
      op: '+',
      danger: true,
    },
    failed: 'Could not delete',
    reloads: false,
    // Leaves the page before the reload, so that this screen is not the one asking for a project
    // that is gone.
    after: () => {
      router.replace('/');
      void reload('project');
    },
  });

  // A role already known is enough to go on, even if membership is not ready. The busy check comes
  // first: during a deletion the role may vanish with the refresh, and the page would otherwise
  // tell the builder that access is missing.
  if (remove.busy || (!ready && !role) || (!data.data && !data.error)) {
    return (
      <Screen centered>
        <Spinner />
      </Screen>
    );
  }
  // Comes before the role checks, because a project that does not exist gives nobody a role and
  // would read as a refusal.
  if (isNoProject(data.error)) return <Refusal icon="search_off" text="Project not found." />;
  // The roles could not be loaded, which is not the same as having none.
  if (!role && error)
    return <Screen data={{ data: undefined, error, refetch: refresh }}>{() => null}</Screen>;
  // Needs the project to have loaded. If it failed for another reason, the screen below gets the
  // error and shows that instead.
  if (data.data && !role)
    return <Refusal icon="lock" text="You don’t have access to this project." />;

  return (
    <>
      <Screen data={data} refresh={{ refetch: reload }}>
        {({ project }) =>
          role && (
            <>
              <Hero title={project.name} badge={roleLabel(role)}>
                {project.location ? <IconLine icon="location_on" text={project.location} /> : null}
                {project.project_type ? (
                  <IconLine icon="domain" text={project.project_type} />
                ) : null}
                <Stack>
                  <Txt kind="muted">Status: {project.status}</Txt>
                  <Summary project={project} role={role} />
                  {role === 'builder' && (
                    <Buttons>
                      <GhostButton
                        small
                        icon="edit"
                        label="Rename"
                        style={HALF}
                        onPress={() => setRenaming(true)}
                      />
                      <GhostButton
                        small
                        icon="delete"
                        label="Delete"
                        tone="error"
                        style={HALF}
                        action={remove}
                      />
                    </Buttons>
                  )}
                </Stack>
              </Hero>
              <Card>
                <Rows>
                  {areasFor(role).map(({ key, icon, label, route }) => (
                    <Row key={key} icon={icon} title={label} to={route(id)} />
                  ))}
                </Rows>
              </Card>
              {renaming && <RenameSheet project={project} onClose={() => setRenaming(false)} />}
            </>
          )
        }
      </Screen>
      {data.data && role && <DriveGate key={id} projectId={id} role={role} />}
    </>
  );
}

/**
 * Lets Rename and Delete grow equally to fill their row.
 */
const HALF = { flexGrow: 1 };

/**
 * Has no data to wait for, so it can be returned from any of the checks above.
 */
const Refusal = (props: { icon: string; text: string }) => (
  <Screen>
    <EmptyState {...props} />
  </Screen>
);
