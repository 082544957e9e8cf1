import { useProject } from '#/construction/useProject';
import { useData } from '#/shell/data/queries';
import { membersOf } from '#/shell/session/projects';

const NO_CLIENT =
  'No client has joined yet, so it waits. Invite the client under “Members & invites”.';

/** What the builder must know of all that he sends before a client has joined; null from then on. */
export function useNoClient(): string | null {
  const { id } = useProject();
  const members = useData({ all: membersOf(id) }).data?.all;
  const waits = members?.every(({ project_role }) => project_role !== 'client');
  return waits ? NO_CLIENT : null;
}
