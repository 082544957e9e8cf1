/*
 * Shows one project, read live by the id in the route: its name, its drawing register and, while
 * the `edit` parameter is '1', a form for its profile. Whether the form is open is kept in the
 * route, so the button sets the parameter and a successful save clears it. The form and the
 * register write through the same `change` function.
 */
import { router, useLocalSearchParams } from 'expo-router';
import { Alert } from '#/platform/alert';
import { DrawingRegister } from '#/qualitydocs/hub/DrawingRegister';
import { ProfileFields } from '#/qualitydocs/hub/ProfileFields';
import { profileOf, withProfile } from '#/qualitydocs/hub/profileForm';
import type { ProjectV2 } from '#/qualitydocs/model/document';
import { OnlyHere } from '#/qualitydocs/page/OnlyHere';
import { type SaveChange, useLiveQualityDoc } from '#/qualitydocs/sync/useLiveQualityDoc';
import { useAction } from '#/shell/data/useAction';
import {
  Card,
  EmptyState,
  Inline,
  PrimaryButton,
  Screen,
  SectionTitle,
  TextButton,
  Txt,
  useForm,
} from '#/ui/kit';

export default function ProjectDetail() {
  const { id, edit } = useLocalSearchParams<{ id: string; edit?: string }>();
  const { doc, loading, change } = useLiveQualityDoc(id);
  // A missing document means either still loading or not found, and `loading` decides which text
  // shows. Below this return `doc` is known to be set.
  if (!doc) {
    return (
      <Screen centered>
        {loading ? (
          <EmptyState text="Loading…" />
        ) : (
          <EmptyState icon="search_off" text="Project not found." />
        )}
      </Screen>
    );
  }
  return (
    <Screen>
      <Inline>
        <Txt kind="heading" grow numberOfLines={1}>
          {doc.name}
        </Txt>
        {edit !== '1' && (
          <TextButton label="✏️ Edit profile" onPress={() => router.setParams({ edit: '1' })} />
        )}
      </Inline>
      <OnlyHere projectId={doc.linkedProjectId} />
      {edit === '1' && <ProfileCard doc={doc} change={change} />}
      <DrawingRegister doc={doc} change={change} />
    </Screen>
  );
}

/**
 * Mounted while `edit` is '1', so reopening it calls `useForm` afresh with the profile the
 * document has by then.
 */
function ProfileCard({ doc, change }: { doc: ProjectV2; change: SaveChange }) {
  const form = useForm(profileOf(doc));
  const saveProfile = useAction(
    async () => {
      // The inner `doc` shadows the prop: the typed values are laid over the document that
      // `change` hands in, not the one this card was drawn with. A falsy result stops here,
      // leaving the form open and the success message unshown.
      if (!(await change((doc) => withProfile(doc, form.values)))) return;
      router.setParams({ edit: undefined });
      Alert.alert('Saved', 'Project profile save ho gaya.');
    },
    { failed: 'Save nahi hua', reloads: false },
  );
  return (
    <>
      <SectionTitle title="Profile" />
      <Card>
        <ProfileFields form={form} />
        <PrimaryButton label="Save profile" action={saveProfile} />
      </Card>
    </>
  );
}
