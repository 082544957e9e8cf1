import { useMembership } from '#/shell/session/membership';
import { isSiteTeam } from '#/shell/session/projects';
import { useAuth } from '#/shell/session/session';
import { Notice } from '#/ui/kit';

/** Warns a member whose changes the project won't take, before they spend an hour on a check. */
export function OnlyHere({ projectId }: { projectId: string | undefined }) {
  const { isAdmin } = useAuth();
  const own = useMembership().projects.find(({ project_id }) => project_id === projectId);
  if (!own || isAdmin || isSiteTeam(own.project_role)) return null;
  return (
    <Notice
      tone="warning"
      text="Aapke badlav sirf is phone me rahenge. Project ka quality record builder, supervisor aur engineer likhte hain."
    />
  );
}
