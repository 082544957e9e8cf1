/*
 * Shows a signed-in person's start page: a greeting, the organizations they own, their projects
 * and the features open to them. Organizations and projects come from useMembership, which is
 * refreshed when the screen opens and again when the user refreshes it. The project list also
 * keeps loading, failed and empty apart, so that "no projects" is not claimed too early.
 */
import { router } from 'expo-router';
import { useEffect, useEffectEvent } from 'react';
import { featuresFor, greeting, monogram } from '#/accounts/home';
import { dateOf } from '#/i18n/days';
import { joined } from '#/i18n/words';
import { useMembership } from '#/shell/session/membership';
import type { OrgMembership } from '#/shell/session/organizations';
import { type ProjectMembership, roleLabel } from '#/shell/session/projects';
import { useAuth } from '#/shell/session/session';
import {
  Badge,
  Card,
  EmptyState,
  Hero,
  IconLine,
  Loaded,
  PrimaryButton,
  Row,
  Rows,
  Screen,
  SectionTitle,
  SkeletonCard,
  Stack,
  useToday,
} from '#/ui/kit';

/**
 * The constant keeps the literal types that toLocaleDateString asks for; as plain strings these
 * options would not type-check.
 */
const TODAY = { weekday: 'long', day: 'numeric', month: 'long' } as const;

/**
 * The organization travels in the address, so the caller must already know which one the project
 * is for.
 */
const newProject = (orgId: string) => router.push(`/project/new?org=${orgId}`);

export default function TenantHome() {
  const { profile } = useAuth();
  const today = useToday();
  const { ready, error, orgs, projects, isBuilder, refresh } = useMembership();
  // Projects at hand are shown even while loading or after an error. An empty list counts as an
  // answer only once loading is done without an error; before that, Loaded gets undefined.
  const known = projects.length > 0 || (ready && !error);
  // Only active organizations with the role of owner get a card with "New project".
  const owned = orgs.filter((org) => org.org_role === 'owner' && org.status === 'active');

  // The event wrapper lets the effect call the current refresh without depending on it, so it runs
  // once on opening and not whenever refresh changes.
  const catchUp = useEffectEvent(refresh);
  useEffect(() => void catchUp(), []);

  return (
    <Screen refresh={{ refetch: refresh }}>
      <Hero
        title={greeting(profile?.full_name)}
        meta={[dateOf(today)?.toLocaleDateString('en-IN', TODAY)]}
      />

      {owned.length > 0 && <SectionTitle title="Your organization" />}
      {owned.map(({ org_id, organizations }) => (
        <Card key={org_id}>
          <Row icon="domain" title={organizations?.name || 'Organization'} oneLine>
            <Badge label="You are the builder" tone="primary" />
          </Row>
          <PrimaryButton label="+ New project" onPress={() => newProject(org_id)} />
        </Card>
      ))}

      <SectionTitle title="Projects" />
      <Loaded
        query={{ data: known ? projects : undefined, error, refetch: refresh }}
        loading={
          <>
            <SkeletonCard />
            <SkeletonCard />
          </>
        }
        empty={<NoProjects owned={owned} />}
      >
        {(memberships) => (
          <Card>
            <Rows>
              {memberships.map((membership) => (
                <Project key={membership.project_id} membership={membership} />
              ))}
            </Rows>
          </Card>
        )}
      </Loaded>

      <Card>
        <Rows>
          {featuresFor(isBuilder, projects).map(({ key, icon, title, subtitle, route }) => (
            <Row key={key} icon={icon} title={title} meta={subtitle} to={route} />
          ))}
        </Rows>
      </Card>
    </Screen>
  );
}

/**
 * Replaces the project list when it is empty. The text tells a builder to start a project and
 * anyone else to ask for an invitation.
 */
function NoProjects({ owned }: { owned: OrgMembership[] }) {
  const { isBuilder } = useMembership();
  // Set only for a builder with exactly one owned organization. With two, the right one is
  // unclear, so no action is passed and the buttons on the cards remain.
  const [only] = isBuilder && owned.length === 1 ? owned : [];
  return (
    <Card>
      <EmptyState
        icon="apartment"
        text={
          isBuilder
            ? 'No projects yet. Tap “New project” above to start your first one.'
            : 'Aap abhi kisi project me nahi ho. Apne builder se invite maango ya invite link/notification kholo.'
        }
        actionLabel="+ New project"
        onAction={only && (() => newProject(only.org_id))}
      />
    </Card>
  );
}

function Project({ membership }: { membership: ProjectMembership }) {
  const { project_id, project_role, projects: project } = membership;
  const name = project?.name || 'Project';
  // Shown once: beside a location icon if there is a location, otherwise as the row's meta, where
  // only the project type can be left.
  const about = joined(project?.location, project?.project_type);
  return (
    <Row
      icon={monogram(name)}
      title={name}
      meta={!project?.location && about}
      oneLine
      to={`/project/${project_id}`}
    >
      <Stack gap="xs">
        {project?.location ? <IconLine icon="location_on" text={about} oneLine /> : null}
        <Badge label={roleLabel(project_role)} tone="primary" />
      </Stack>
    </Row>
  );
}
