/*
 * Reads and changes organisations and their members through the backend. Plain reads go to the
 * tables, while changes and the lists of members and requests go through database functions. Each
 * call ends in `throwOnError`, so a failure rejects the promise and the callers get bare data with
 * no `error` to look at.
 */
import type { Database } from '#/supabase/types';
import { backend } from './backend';

type Organization = Database['public']['Tables']['organizations']['Row'];
/**
 * Taken from the query's own result, so it follows the columns selected there.
 */
export type OrgMembership = Awaited<ReturnType<typeof listMyOrgMemberships>>[number];

export async function createOrganization(name: string): Promise<string> {
  const { data } = await backend.rpc('create_organization', { p_name: name }).throwOnError();
  return data;
}

/** Makes an organisation for a builder. Without an account under this e-mail, a token invites. */
export async function onboardBuilder(orgName: string, ownerEmail: string) {
  const { data } = await backend
    .rpc('onboard_builder', { p_org_name: orgName, p_owner_email: ownerEmail })
    .throwOnError();
  return data;
}

export async function listOrganizations(): Promise<Organization[]> {
  const { data } = await backend
    .from('organizations')
    .select()
    .order('created_at', { ascending: false })
    .throwOnError();
  return data;
}

/**
 * `single` makes a missing row an error, so this rejects for an unknown id and doesn't answer
 * null.
 */
export async function getOrganization(id: string): Promise<Organization> {
  const { data } = await backend
    .from('organizations')
    .select()
    .eq('id', id)
    .single()
    .throwOnError();
  return data;
}

/**
 * Only the membership has to be active. The organisation's own status comes along unfiltered, for
 * the caller to judge.
 */
export async function listMyOrgMemberships(userId: string) {
  const { data } = await backend
    .from('organization_members')
    .select('org_id, org_role, status, organizations(id, name, status)')
    .eq('user_id', userId)
    .eq('status', 'active')
    .throwOnError();
  return data;
}

export async function listOrgMembers(orgId: string) {
  const { data } = await backend.rpc('list_org_members', { p_org: orgId }).throwOnError();
  return data;
}

export async function setAdminPowers(
  target: string,
  powers: Record<string, boolean>,
): Promise<void> {
  await backend.rpc('set_admin_powers', { target, p_powers: powers }).throwOnError();
}

export async function listBuilderRequests() {
  const { data } = await backend.rpc('list_builder_requests').throwOnError();
  return data;
}

/**
 * An empty `orgName` is sent as null, just like a missing one, because of the `||`.
 */
export async function approveBuilder(target: string, orgName?: string): Promise<string> {
  const { data } = await backend
    .rpc('approve_builder', { target, p_org_name: orgName || null })
    .throwOnError();
  return data;
}

/** The signed-in user asks to become a builder. */
export async function requestBuilder(): Promise<void> {
  await backend.rpc('request_builder').throwOnError();
}
