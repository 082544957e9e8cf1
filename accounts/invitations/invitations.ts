import { z } from 'zod';
import { ask, backend } from '#/shell/data/backend';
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

export const invitationLink = (token: string) => `tarnwick://invite/${token}`;

const Invited = z.object({
  invitation_id: z.string(),
  token: z.string(),
  /** Set when the invited person has an account, and so was notified. */
  invitee_user_id: z.string().nullish(),
  notification_id: z.string().nullish(),
});

const InvitationInfo = z.object({
  status: z.string(),
  expired: z.boolean(),
  /** Null when the invitation is to own an organisation. */
  project_id: z.string().nullable(),
  project_name: z.string().nullable(),
  org_name: z.string().nullable(),
  role: z.string(),
  inviter: z.string().nullable(),
});

const Accepted = z.object({ project_id: z.string().nullish() });

export type InvitationInfo = z.infer<typeof InvitationInfo>;
export type ProjectInvitation = Awaited<ReturnType<typeof listProjectInvitations>>[number];

/** The invitation stands whether or not its push and its e-mail get through. */
export async function inviteToProject(invitation: {
  projectId: string;
  role: ProjectRole;
  email?: string | null;
  mobile?: string | null;
}) {
  const { projectId, role, email, mobile } = invitation;
  const invited = Invited.parse(
    await ask(
      backend.rpc('invite_to_project', {
        p_project: projectId,
        p_role: role,
        p_email: email || null,
        p_mobile: mobile || null,
      }),
    ),
  );
  const { invitation_id, notification_id } = invited;
  if (notification_id) await backend.functions.invoke('send-push', { body: { notification_id } });
  if (email?.trim()) await backend.functions.invoke('invite-email', { body: { invitation_id } });
  return invited;
}

/** Null for a token that matches nothing. */
export const getInvitationInfo = async (p_token: string) =>
  InvitationInfo.nullable().parse(await ask(backend.rpc('invitation_info', { p_token })));

export const acceptInvitation = async (p_token: string) =>
  Accepted.parse(await ask(backend.rpc('accept_invitation', { p_token })));

export const listProjectInvitations = (p_project: string) =>
  ask(backend.rpc('list_project_invitations', { p_project }));
