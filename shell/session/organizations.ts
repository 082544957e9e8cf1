/*
 * Reads and changes organisations and their members. Table reads go through `ask` and database
 * functions through `call`, so each export only names its query or its arguments. The active
 * memberships listed here feed the membership provider.
 */
import * as v from '@badrap/valita';
import { ask, backend } from '#/shell/data/backend';
import { call } from '#/shell/data/call';

export type OrgMembership = Awaited<ReturnType<typeof listMyOrgMemberships>>[number];

export const createOrganization = (name: string) => call('create_organization', { p_name: name });

/**
 * The shape handed to `call` for the answer of `onboard_builder`: the id must be there, while the
 * token may be null.
 */
const Onboarded = v.object({
  organization_id: v.string(),
  invitation_token: v.string().nullable(),
});

/** Makes an organisation for a builder. Without an account under this e-mail, a token invites. */
export const onboardBuilder = (orgName: string, ownerEmail: string, p_id?: string) =>
  call('onboard_builder', { p_org_name: orgName, p_owner_email: ownerEmail, p_id }, Onboarded);

export const listOrganizations = () =>
  ask(backend.from('organizations').select().order('created_at', { ascending: false }));

export const getOrganization = (id: string) =>
  ask(backend.from('organizations').select().eq('id', id).single());

/**
 * Filters on the membership's status only; a suspended organisation is still listed, with its
 * status.
 */
export const listMyOrgMemberships = (userId: string) =>
  ask(
    backend
      .from('organization_members')
      .select('org_id, org_role, status, organizations(id, name, status)')
      .eq('user_id', userId)
      .eq('status', 'active'),
  );

export const listOrgMembers = (orgId: string) => call('list_org_members', { p_org: orgId });

export const setAdminPowers = (target: string, powers: Record<string, boolean>) =>
  call('set_admin_powers', { target, p_powers: powers });

export const listBuilderRequests = () => call('list_builder_requests');

/**
 * `||` turns an empty name into null as well, so a blank field counts as no name given.
 */
export const approveBuilder = (target: string, orgName?: string) =>
  call('approve_builder', { target, p_org_name: orgName || null });

/** The signed-in user asks to become a builder. */
export const requestBuilder = () => call('request_builder');
