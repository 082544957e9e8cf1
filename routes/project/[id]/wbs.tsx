import { PlanEditor } from '#/construction/plan/editor/PlanEditor';
import { ClientView, ProgressView } from '#/construction/plan/views';
import { useProject } from '#/construction/useProject';
import { SITE_TEAM } from '#/shell/session/projects';

/** The work plan: the builder edits it, the site's staff follow it, all others see how far it is. */
export default function WbsScreen() {
  const { id, role, has } = useProject();
  if (role === 'builder') return <PlanEditor />;
  // An administrator who is a member in another role counts as staff.
  if (has(...SITE_TEAM)) return <ProgressView projectId={id} />;
  return <ClientView projectId={id} />;
}
