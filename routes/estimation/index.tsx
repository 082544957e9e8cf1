/*
 * Lists the saved estimates below the ways to start a new one. A saved row opens the wizard with
 * its id, while the button above opens the same wizard without one. Deleting happens from the row
 * itself, as an action bound to the estimate and the signed-in user.
 */
import { router } from 'expo-router';
import { fmt, inr } from '#/i18n/numbers';
import { deleteEstimate, savedEstimates } from '#/pricing/estimate/estimates';
import { useData } from '#/shell/data/queries';
import { deletingSaved, type listEstimations } from '#/shell/data/saved';
import { useAction } from '#/shell/data/useAction';
import { useAuth } from '#/shell/session/session';
import { Card, IconButton, ListScreen, PrimaryButton, Row, SectionTitle, Txt } from '#/ui/kit';

export default function EstimationHome() {
  const data = useData({ estimates: savedEstimates() });
  return (
    <ListScreen
      data={data}
      top={<Ways />}
      rows={({ estimates }) => estimates}
      row={(estimate) => <SavedEstimate estimate={estimate} />}
      divided
      empty="No saved estimates yet. Create one above."
    />
  );
}

/**
 * Passed as the list's top, so the heading "Saved projects" has to stay last here to stand right
 * above the rows.
 */
function Ways() {
  return (
    <>
      <Txt kind="muted">
        Quick thumb-rule project cost + full BOQ for a bungalow or high-rise. Enter the plot, floors
        and quality specs — get an editable estimate you can save and share.
      </Txt>
      <PrimaryButton
        label="＋ New Estimate (Quick / Detailed)"
        onPress={() => router.navigate('/estimation/wizard')}
      />
      <Card>
        <Row
          icon="🎯"
          title={'Accurate Estimate\n(item-wise take-off)'}
          meta="Har element ke actual dimensions se real BOQ — zero-error"
          to="/estimation/accurate"
        />
      </Card>
      <SectionTitle title="Saved projects" />
    </>
  );
}

function SavedEstimate({
  estimate,
}: {
  /**
   * Taken from what listEstimations returns, so that the row's type follows the query.
   */
  estimate: Awaited<ReturnType<typeof listEstimations>>[number];
}) {
  // The area may be missing or 0. The double negation in the meta line turns both into false, so
  // that no "0 sqft" is written. A missing total is shown as 0.
  const { id, name, building_type, built_up_sqft, grand_total } = estimate;
  // Undefined without a session, and handed to deleteEstimate as it is.
  const owner = useAuth().session?.user.id;
  const remove = useAction(() => deleteEstimate(id, owner), deletingSaved('Delete estimate', name));
  return (
    <Row
      title={name}
      meta={[
        building_type === 'highrise' ? 'High-rise' : 'Bungalow',
        !!built_up_sqft && `${fmt(built_up_sqft, 0)} sqft`,
      ]}
      to={{ pathname: '/estimation/wizard', params: { id } }}
      arrow={false}
      end={
        <>
          <Txt kind="strong">{inr(grand_total ?? 0)}</Txt>
          <IconButton icon="delete" label={`Delete ${name}`} action={remove} />
        </>
      }
    />
  );
}
