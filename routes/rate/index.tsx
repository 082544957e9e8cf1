/*
 * Lists the saved rate areas and leads to the editor in two ways: by creating a new draft for the
 * current owner, or by opening an area from the list. Both end in the same `edit` step.
 */
import { router } from 'expo-router';
import { newDraft } from '#/pricing/rates/draft';
import { AreaList } from '#/pricing/rates/screens/AreaList';
import { useOwner } from '#/pricing/rates/useRateDraft';
import { useAction } from '#/shell/data/useAction';
import { PrimaryButton, SectionTitle, Txt } from '#/ui/kit';

/**
 * Takes no arguments, so it can serve both as `after` and as `onOpened`, whatever those callbacks
 * are given.
 */
const edit = () => router.navigate('/rate/edit');

export default function RateAreasManager() {
  const owner = useOwner();
  // The editor is opened from `after`, once `newDraft` is done, because that screen renders
  // nothing without a draft.
  const create = useAction(() => newDraft(owner), {
    failed: 'Could not create',
    reloads: false,
    after: edit,
  });
  return (
    <AreaList
      top={
        <>
          <Txt kind="muted">
            Alag-alag area/region ke rate yahan save kijiye. Estimation banate waqt jo area chahiye
            use select kar ke uske rate se project cost ban jayega.
          </Txt>
          <PrimaryButton label="＋ Create rate area" action={create} />

          <SectionTitle title="Saved areas" />
        </>
      }
      empty='Abhi koi saved area nahi. "Create rate area" se naya banaiye — usme 3 parts: Materials, Contractor, Analysis.'
      arrow
      onOpened={edit}
    />
  );
}
