import { timestamp } from '#/platform/clock';
import { ask, backend, refuseIfUnchanged } from '#/shell/data/backend';
import { call } from '#/shell/data/call';
import { query } from '#/shell/data/queries';
import type { Database, Json } from '#/supabase/types';

export type OrgProject = Database['public']['Tables']['projects']['Row'];
export type ProjectMembership = Awaited<ReturnType<typeof listMyProjectMemberships>>[number];
export type ProjectMember = Awaited<ReturnType<typeof listProjectMembers>>[number];

export const PROJECT_TYPES = [
  'Residential — Bungalow / Villa',
  'Residential — Independent House',
  'Apartment / Multi-storey',
  'Row Houses / Township',
  'Commercial — Shop / Showroom',
  'Commercial — Office',
  'Mixed-use',
  'Industrial — Factory / Warehouse',
  'Institutional — School / Hospital',
  'Farmhouse',
  'Renovation / Remodel',
  'Interior Fit-out',
  'Boundary Wall / Compound',
  'Infrastructure — Road / Drain',
] as const;

export const PROJECT_ROLE_LABEL = {
  builder: 'Builder',
  supervisor: 'Site Supervisor',
  engineer: 'Engineer',
  client: 'Client',
  consultant: 'Consultant / Designer',
  supplier: 'Material Supplier',
  subcontractor: 'Sub-contractor',
} as const;

export type ProjectRole = keyof typeof PROJECT_ROLE_LABEL;

/** Those who run the site, as `private.is_site_team` knows them. */
export const SITE_TEAM: readonly ProjectRole[] = ['builder', 'supervisor', 'engineer'];
export const isSiteTeam = (role: string | null) => SITE_TEAM.some((one) => one === role);

const LABELS: Record<string, string> = PROJECT_ROLE_LABEL;
/** A role that the app doesn't know shows as it came. */
export const roleLabel = (role: string): string => LABELS[role] ?? role;

export const isProjectRole = (text: string | undefined): text is ProjectRole =>
  text !== undefined && text in PROJECT_ROLE_LABEL;

/** Sent again with the same `id`, it makes no second project. */
export const createProject = (project: {
  id?: string;
  orgId: string;
  name: string;
  type?: string | null;
  location?: string | null;
}) =>
  call('create_project', {
    p_org: project.orgId,
    p_name: project.name,
    p_type: project.type ?? null,
    p_location: project.location ?? null,
    p_id: project.id ?? null,
  });

// Each by its name: the price isn't for every member. Who may read it finds it in the agreement.
const COLUMNS =
  'id, org_id, name, project_type, location, geo, client_name, status, currency, start_date, target_completion, profile, quality_project_id, created_by, created_at, updated_at, agreements(total_cost)';

type Read = Omit<OrgProject, 'total_cost'> & { agreements: Pick<OrgProject, 'total_cost'> | null };
const withPrice = ({ agreements, ...project }: Read): OrgProject => ({
  ...project,
  total_cost: agreements?.total_cost ?? 0,
});

export const getProject = async (id: string) =>
  withPrice(await ask(backend.from('projects').select(COLUMNS).eq('id', id).single()));

/** Whether `getProject` failed because the user has no such project, and not for want of a network. */
export const isNoProject = (error: unknown): boolean =>
  typeof error === 'object' &&
  error !== null &&
  'code' in error &&
  (error.code === 'PGRST116' || error.code === '22P02');

/** Kept on the phone, so that a project opens without a network. Every row of a list may ask for it. */
export const projectOf = query('project', getProject, { keep: true, fresh: 30_000 });

export const renameProject = (id: string, name: string) => updateProject(id, { name });

/** Changes what is given, also to null or empty, and leaves alone what is not. */
export async function updateProject(
  id: string,
  changes: {
    name?: string;
    type?: string | null;
    location?: string | null;
    geo?: Json;
    clientName?: string | null;
  },
): Promise<void> {
  const { type: project_type, clientName: client_name, ...same } = changes;
  // A field that is undefined is not sent.
  const row = { ...same, project_type, client_name, updated_at: timestamp() };
  refuseIfUnchanged(await ask(backend.from('projects').update(row).eq('id', id).select('id')));
}

export async function deleteProject(id: string): Promise<void> {
  refuseIfUnchanged(await ask(backend.from('projects').delete().eq('id', id).select('id')));
}

export async function listOrgProjects(orgId: string): Promise<OrgProject[]> {
  const rows = await ask(
    backend
      .from('projects')
      .select(COLUMNS)
      .eq('org_id', orgId)
      .order('created_at', { ascending: false }),
  );
  return rows.map(withPrice);
}

export const listMyProjectMemberships = (userId: string) =>
  ask(
    backend
      .from('project_members')
      .select(
        'project_id, project_role, status, projects(id, name, org_id, status, project_type, location)',
      )
      .eq('user_id', userId)
      .eq('status', 'active'),
  );

export const listProjectMembers = (projectId: string) =>
  call('list_project_members', { p_project: projectId });

export const membersOf = query('members', listProjectMembers);

export const memberLabel = ({ full_name, email }: ProjectMember): string =>
  full_name || email || '';

/** The members in one role, to choose from. */
export const memberOptions = (members: readonly ProjectMember[], role: ProjectRole) =>
  members
    .filter(({ project_role }) => project_role === role)
    .map((member) => ({ key: member.user_id, label: memberLabel(member) }));
