/*
 * Checks the form for a new project and carries it out in steps: create, update, invite. Each step
 * needs the id from the first, and `made` carries that id over to another try.
 */
import { inviteToProject } from '#/accounts/invitations/invitations';
import type { Point } from '#/platform/point';
import { humanError } from '#/shell/errors/humanError';
import { createProject, updateProject } from '#/shell/session/projects';

export type ProjectForm = {
  orgId: string;
  name: string;
  type: string;
  pin: Point | null;
  address: string;
  clientName: string;
  clientEmail: string;
  clientMobile: string;
};

export const BLANK_PROJECT: ProjectForm = {
  orgId: '',
  name: '',
  type: '',
  pin: null,
  address: '',
  clientName: '',
  clientEmail: '',
  clientMobile: '',
};

/**
 * Title and text of the first fault found, or null if the form can be sent.
 */
export function faultOf({ orgId, name, clientEmail }: ProjectForm): [string, string] | null {
  if (!orgId) return ['No organization', 'You need a builder organization to create a project.'];
  if (!name.trim()) return ['Name required', 'Please enter a project name.'];
  if (clientEmail.trim() && !clientEmail.includes('@'))
    return ['Check client email', 'Enter a valid client email, or leave it empty to invite later.'];
  return null;
}

/**
 * Makes the project, stores its pin and client, and invites the client. `made.id` is the project of
 * an earlier try that failed half-way: it is finished, with what was corrected since. Else it gets `newId`.
 */
export async function startProject(
  form: ProjectForm,
  newId: string,
  made: { id: string | null; remember: (id: string) => void },
): Promise<{ id: string; inviteFailure?: string }> {
  const location = form.address.trim() || null;
  const basics = { name: form.name.trim(), type: form.type.trim() || null, location };
  const id = made.id ?? (await createProject({ id: newId, orgId: form.orgId, ...basics }));
  // Must come before the update: if that throws, the next try finds the id and doesn't create a
  // second project.
  made.remember(id);

  const geo = form.pin ? { ...form.pin, address: location } : undefined;
  const clientName = form.clientName.trim() || undefined;
  // A first try has just stored the basics, so it needs this only for a pin or a client's name.
  if (geo || clientName || made.id) await updateProject(id, { ...basics, geo, clientName });

  const [email, mobile] = [form.clientEmail.trim(), form.clientMobile.trim()];
  try {
    if (email || mobile) await inviteToProject({ projectId: id, role: 'client', email, mobile });
    return { id };
  } catch (error) {
    // The project exists by now, so a failed invitation is returned beside the id, not thrown.
    return { id, inviteFailure: humanError(error) };
  }
}
