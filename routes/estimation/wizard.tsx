import { useLocalSearchParams } from 'expo-router';
import { openedEstimate } from '#/pricing/estimate/estimates';
import { Frame } from '#/pricing/estimate/wizard/Frame';
import { EstimationWizardProvider } from '#/pricing/estimate/wizard/state';
import { useData } from '#/shell/data/queries';
import { useOpenFailure } from '#/shell/errors/failures';
import { useAuth } from '#/shell/session/session';
import { Screen } from '#/ui/kit';

export default function EstimationWizard() {
  const { id } = useLocalSearchParams<{ id?: string }>();
  const owner = useAuth().session?.user.id;
  const opening = useData({ opened: openedEstimate(owner, id) });
  useOpenFailure(opening.error);
  if (!opening.data) return <Screen data={opening}>{() => null}</Screen>;

  const { opened } = opening.data;
  return (
    <EstimationWizardProvider key={id} opened={opened}>
      <Frame notice={opened.notice} />
    </EstimationWizardProvider>
  );
}
