/*
 * Shows the project's total cost, or that none is set while it is zero or missing, in which case a
 * builder also gets a button to the agreement page.
 */
import { router } from 'expo-router';
import { useProject } from '#/construction/useProject';
import { Card, Fact, TextButton } from '#/ui/kit';

export function CostCard() {
  const { id, project, role, money } = useProject();
  const total = project?.total_cost ?? 0;
  return (
    <Card>
      <Fact strong label="Project cost" value={total > 0 ? money(total) : 'Not set'} />
      {role === 'builder' && total <= 0 ? (
        <TextButton
          label="Set it in Agreement →"
          onPress={() => router.push(`/project/${id}/agreement`)}
        />
      ) : null}
    </Card>
  );
}
