/*
 * Shares the signed-in user's memberships with the components below the provider. `useLive` gets
 * the loader, a key for the copy on the phone and the two tables to watch; the provider derives
 * `ownerOrg` and `ready` from what comes back. Components read it all through `useMembership`.
 */
import { createContext, type ReactNode, useContext } from 'react';
import { useLive } from '#/shell/data/live';
import { listMyOrgMemberships, type OrgMembership } from './organizations';
import { listMyProjectMemberships, type ProjectMembership } from './projects';
import { useAuth } from './session';

type Memberships = { orgs: OrgMembership[]; projects: ProjectMembership[] };

type Membership = Memberships & {
  /** False until the lists are known, from this phone or from the backend. */
  ready: boolean;
  /** Why the lists are unknown, and so empty: the backend failed and this phone holds no copy. */
  error: unknown;
  /** The user owns an active organisation: `ownerOrg`. */
  isBuilder: boolean;
  ownerOrg: OrgMembership | null;
  refresh: () => Promise<void>;
};

/**
 * Null stands for no provider above, so that a misplaced `useMembership` throws and isn't taken
 * for a user without memberships.
 */
const MembershipContext = createContext<Membership | null>(null);

export function useMembership(): Membership {
  const membership = useContext(MembershipContext);
  if (!membership) throw new Error('useMembership must be used within MembershipProvider');
  return membership;
}

/**
 * Both lists load side by side, and if either fails the whole load fails. Half an answer would
 * look like a user without projects or organisations.
 */
async function loadMemberships(userId: string): Promise<Memberships> {
  const [orgs, projects] = await Promise.all([
    listMyOrgMemberships(userId),
    listMyProjectMemberships(userId),
  ]);
  return { orgs, projects };
}

/**
 * Checks that both lists are arrays and looks at none of their rows. A copy with older row fields
 * would still fit, so a change to the selected columns calls for a new cache key.
 */
const isMemberships = (value: unknown): value is Memberships =>
  typeof value === 'object' &&
  value !== null &&
  'orgs' in value &&
  Array.isArray(value.orgs) &&
  'projects' in value &&
  Array.isArray(value.projects);

/** Holds the organisations and projects that the signed-in user belongs to. */
export function MembershipProvider({ children }: { children: ReactNode }) {
  const auth = useAuth();
  const userId = auth.session?.user.id ?? null;
  // Limits the watched changes to this user's own rows in both tables.
  const own = { event: '*', filter: `user_id=eq.${userId}` } as const;
  const { data, error, settled, refresh } = useLive<Memberships>({
    name: 'membership',
    userId,
    load: loadMemberships,
    copy: { key: `membership.cache.v1:${userId}`, fits: isMemberships },
    changes: [
      { table: 'organization_members', ...own },
      { table: 'project_members', ...own },
    ],
  });

  const { orgs, projects } = data ?? { orgs: [], projects: [] };
  const ownerOrg = orgs.find(ownsActive) ?? null;
  // When signed out there is nothing to load, so only the session has to be ready.
  const ready = auth.ready && (userId === null || settled);
  return (
    <MembershipContext
      value={{
        ready,
        error: data ? null : error,
        orgs,
        projects,
        isBuilder: ownerOrg !== null,
        ownerOrg,
        refresh,
      }}
    >
      {children}
    </MembershipContext>
  );
}

/**
 * A membership can be active in a suspended organisation, so both statuses are looked at.
 */
const ownsActive = (org: OrgMembership) =>
  org.org_role === 'owner' && org.status === 'active' && org.organizations.status !== 'suspended';
