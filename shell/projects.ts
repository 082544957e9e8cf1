/*
 * Reads and changes projects and their members through the backend, and holds the fixed lists of
 * project types and role labels. Failures reject through `throwOnError`. An update or delete that
 * matches no row is no error to the database, so those two ask for the touched ids and hand them
 * to `refuseIfUnchanged`.
 */
import { now } from '#/platform/clock';
import type { Database, Json } from '#/supabase/types';
import { backend, refuseIfUnchanged } from './backend';

export type OrgProject = Database['public']['Tables']['projects']['Row'];
export type ProjectMembership = Awaited<ReturnType<typeof listMyProjectMemberships>>[number];
/**
 * Follows the answer of the database function, as the type above follows its select.
 */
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

/**
 * The keys are the role values and make up `ProjectRole`; the labels are only for show. A label
 * can be reworded freely, a key can't.
 */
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

/**
 * A type or location that is left out goes as null. An empty text stays empty, since `??` replaces
 * only null and undefined.
 */
export async function createProject(project: {
  orgId: string;
  name: string;
  type?: string | null;
  location?: string | null;
}): Promise<string> {
  const { data } = await backend
    .rpc('create_project', {
      p_org: project.orgId,
      p_name: project.name,
      p_type: project.type ?? null,
      p_location: project.location ?? null,
    })
    .throwOnError();
  return data;
}

/**
 * Rejects when no row has this id, because `single` wants exactly one.
 */
export async function getProject(id: string): Promise<OrgProject> {
  const { data } = await backend.from('projects').select().eq('id', id).single().throwOnError();
  return data;
}

export const renameProject = (id: string, name: string): Promise<void> =>
  updateProject(id, { name });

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
  // Two fields have other names in the table; the rest pass through as they are. With only
  // `clientName` given, `project_type` is undefined and drops out of the JSON, so the row sent
  // holds `client_name` and `updated_at`.
  const { type: project_type, clientName: client_name, ...same } = changes;
  const { data } = await backend
    .from('projects')
    // A field that is undefined is not sent.
    .update({ ...same, project_type, client_name, updated_at: new Date(now()).toISOString() })
    .eq('id', id)
    .select('id')
    .throwOnError();
  // Without the `select` above there would be no rows here to tell a change from a miss.
  refuseIfUnchanged(data);
}

export async function deleteProject(id: string): Promise<void> {
  const { data } = await backend.from('projects').delete().eq('id', id).select('id').throwOnError();
  refuseIfUnchanged(data);
}

export async function listOrgProjects(orgId: string): Promise<OrgProject[]> {
  const { data } = await backend
    .from('projects')
    .select()
    .eq('org_id', orgId)
    .order('created_at', { ascending: false })
    .throwOnError();
  return data;
}

/**
 * Keeps active memberships only, but the project's own status isn't filtered.
 */
export async function listMyProjectMemberships(userId: string) {
  const { data } = await backend
    .from('project_members')
    .select(
      'project_id, project_role, status, projects(id, name, org_id, status, project_type, location)',
    )
    .eq('user_id', userId)
    .eq('status', 'active')
    .throwOnError();
  return data;
}

export async function listProjectMembers(projectId: string) {
  const { data } = await backend
    .rpc('list_project_members', { p_project: projectId })
    .throwOnError();
  return data;
}
