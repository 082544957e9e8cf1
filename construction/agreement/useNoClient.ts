import { useProject } from '#/construction/useProject';
import { queries, useData } from '#/shell/data/queries';
import { membersOf, type ProjectMember } from '#/shell/session/projects';

const NO_CLIENT =
  'No client has joined yet, so it waits. Invite the client under “Members & invites”.';

const among = (members?: ProjectMember[]) =>
  members?.every(({ project_role }) => project_role !== 'client') ? NO_CLIENT : null;

/** What the builder must know of all that he sends before a client has joined; null from then on. */
export function useNoClient() {
  const members = membersOf(useProject().id);
  return {
    noClient: among(useData({ all: members }).data?.all),
    /** The same for the end of an action: a client may have joined since it began. */
    stillNoClient: () => among(queries.getQueryData(members.queryKey)),
  };
}
