import * as v from '@badrap/valita';
import { backend } from '#/shell/data/backend';
import { call } from '#/shell/data/call';
import { query } from '#/shell/data/queries';
import type { ProjectRole } from '#/shell/session/projects';

/** The roles that a builder can invite. */
export const STAKEHOLDER_ROLES = [
  'supervisor',
  'engineer',
  'client',
  'consultant',
  'supplier',
  'subcontractor',
] as const satisfies ProjectRole[];

export const inviteLink = (token: string) => `tarnwick://invite/${token}`;

const textOrNull = v.string().nullable();

const Invited = v.object({
  invitation_id: v.string(),
  token: v.string(),
  /** Set when the invited person has an account, and so was notified. */
  invitee_user_id: textOrNull.optional(),
  notification_id: textOrNull.optional(),
});

/** The invitation stands whether or not its push and its e-mail get through. */
export async function inviteToProject(invitation: {
  projectId: string;
  role: ProjectRole;
  email?: string | null;
  mobile?: string | null;
}) {
  const { projectId, role, email, mobile } = invitation;
  const invited = await call(
    'invite_to_project',
    { p_project: projectId, p_role: role, p_email: email || null, p_mobile: mobile || null },
    Invited,
  );
  const { invitation_id } = invited;
  if (email?.trim()) await backend.functions.invoke('invite-email', { body: { invitation_id } });
  return invited;
}

export const listProjectInvitations = (p_project: string) =>
  call('list_project_invitations', { p_project });
export const invitationsOf = query('invitations', listProjectInvitations);
export type ProjectInvitation = Awaited<ReturnType<typeof listProjectInvitations>>[number];

const InvitationInfo = v.object({
  status: v.string(),
  expired: v.boolean(),
  /** Null when the invitation is to own an organisation. */
  project_id: textOrNull,
  project_name: textOrNull,
  org_name: textOrNull,
  role: v.string(),
  inviter: textOrNull,
});
export type InvitationInfo = v.Infer<typeof InvitationInfo>;

/** Null for a token that matches nothing. */
export const getInvitationInfo = (p_token: string) =>
  call('invitation_info', { p_token }, InvitationInfo.nullable());
// Once, or the screen would say "Already accepted" to whoever has just accepted.
export const invitationWith = query('invitation', getInvitationInfo, { once: true });

export const acceptInvitation = (p_token: string) =>
  call('accept_invitation', { p_token }, v.object({ project_id: textOrNull.optional() }));
