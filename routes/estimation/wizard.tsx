/*
 * Opens the estimation wizard, on a saved estimate if the route has an id. The provider is mounted
 * only after the estimate has been read, so its state can start from it.
 */
import { useLocalSearchParams } from 'expo-router';
import { openedEstimate } from '#/pricing/estimate/estimates';
import { EstimationWizardProvider } from '#/pricing/estimate/wizard/state';
import { WizardInner } from '#/pricing/estimate/wizard/WizardInner';
import { useData } from '#/shell/data/queries';
import { useOpenFailure } from '#/shell/errors/failures';
import { useAuth } from '#/shell/session/session';
import { Screen } from '#/ui/kit';

export default function EstimationWizard() {
  const { id } = useLocalSearchParams<{ id?: string }>();
  const owner = useAuth().session?.user.id;
  const opening = useData({ opened: openedEstimate(owner, id) });
  useOpenFailure(opening.error);
  // Stands after the hooks, which must run on every render. Screen gets the query, but has no
  // content of its own.
  if (!opening.data) return <Screen data={opening}>{() => null}</Screen>;

  // The id is the provider's key, so another estimate starts with fresh state.
  const { opened } = opening.data;
  return (
    <EstimationWizardProvider key={id} opened={opened}>
      <WizardInner notice={opened.notice} />
    </EstimationWizardProvider>
  );
}
