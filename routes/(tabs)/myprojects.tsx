/*
 * Lists the projects the user belongs to, each row linking to its project page, with a card on top
 * that depends on whether they are a builder. List, readiness and error all come from the shared
 * membership, so pulling down, retrying and coming into view run the same refresh. Asking for
 * builder access reloads the profile and then that membership, and the two together decide which
 * card stands on top.
 */
import { router } from 'expo-router';
import { useEffect, useEffectEvent } from 'react';
import { monogram } from '#/accounts/home';
import { joined } from '#/i18n/words';
import { Alert } from '#/platform/alert';
import { useAction } from '#/shell/data/useAction';
import { useMembership } from '#/shell/session/membership';
import { requestBuilder } from '#/shell/session/organizations';
import { type ProjectMembership, roleLabel } from '#/shell/session/projects';
import { useAuth } from '#/shell/session/session';
import {
  Card,
  CardTitle,
  EmptyState,
  Loaded,
  Notice,
  PrimaryButton,
  Row,
  Rows,
  Screen,
  Txt,
} from '#/ui/kit';
import { useInView } from '#/ui/useInView';

export default function MyProjects() {
  const { ready, error, projects, isBuilder, refresh } = useMembership();
  // An empty list counts as an answer only once loading has ended without an error. With 3
  // projects and a failed refresh, known is true, so the list stays and the error is withheld;
  // with 0 projects and an error, data is undefined and Loaded gets the error.
  const known = projects.length > 0 || (ready && !error);

  const inView = useInView();
  // An effect event calls the latest refresh without being a dependency, so the effect runs when
  // inView changes and not whenever refresh gets a new identity.
  const catchUp = useEffectEvent(refresh);
  useEffect(() => {
    if (inView) void catchUp();
  }, [inView]);

  return (
    <Screen refresh={{ refetch: refresh }}>
      {isBuilder ? (
        <PrimaryButton label="+ New project" onPress={() => router.push('/project/new')} />
      ) : (
        <BecomeBuilder />
      )}

      <Loaded
        query={{
          data: known ? projects : undefined,
          error: known ? null : error,
          refetch: refresh,
        }}
        empty={
          <EmptyState
            icon="apartment"
            text={
              isBuilder
                ? 'No projects yet. Tap “New project” to create your first one.'
                : 'You’re not part of any project yet. Ask your builder to add you, or open an invite link.'
            }
          />
        }
      >
        {(memberships) => (
          <Card>
            <CardTitle>Your projects</CardTitle>
            <Rows>
              {memberships.map((membership) => (
                <Project key={membership.project_id} membership={membership} />
              ))}
            </Rows>
          </Card>
        )}
      </Loaded>
    </Screen>
  );
}

function BecomeBuilder() {
  const { profile, refreshProfile } = useAuth();
  const { ready, error, refresh } = useMembership();
  // Each step waits for the one before: a rejected request leaves profile and membership unread.
  const request = useAction(() => requestBuilder().then(refreshProfile).then(refresh), {
    failed: 'Could not send',
    after: () =>
      Alert.alert('Request sent', 'An admin will review your request to become a builder.'),
  });

  // The parent renders this card only while isBuilder is false, so the role alone does not open
  // project creation; here it marks a request still awaiting approval.
  if (profile?.role === 'builder') {
    return (
      <Notice
        tone="warning"
        icon="hourglass_top"
        title="Builder approval pending"
        text="Your request is awaiting admin approval. Once approved you can create projects and add your team. Meanwhile you can use all the tools and the community."
      />
    );
  }
  // Before membership has loaded, isBuilder being false proves nothing, so the offer is held back
  // from somebody who may already be a builder.
  if (!ready || error) return null;
  return (
    <Card>
      <CardTitle>Want to create projects?</CardTitle>
      <Txt kind="muted">
        Builders create projects and add their team (supervisor, client, supplier…). Request builder
        access — an admin will approve you.
      </Txt>
      <PrimaryButton label="Request to become a builder" action={request} />
    </Card>
  );
}

function Project({ membership }: { membership: ProjectMembership }) {
  const { project_id, project_role, projects: project } = membership;
  // The nested project can be absent; the row then reads "Project" and still links by project_id.
  // An empty name falls back too, which ?? would let through.
  const name = project?.name || 'Project';
  return (
    <Row icon={monogram(name)} title={name} oneLine to={`/project/${project_id}`}>
      {project?.location ? (
        <Txt kind="muted" numberOfLines={1}>
          {project.location}
        </Txt>
      ) : null}
      <Txt kind="small">{joined(roleLabel(project_role), project?.project_type)}</Txt>
    </Row>
  );
}
