/*
 * Switches between a button and a form for a new project. On Create the typed profile is laid over
 * a blank document, which is stored before the app moves to that project's page.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { newProjectV2 } from '#/qualitydocs/model/tree';
import { saveProjectV2 } from '#/qualitydocs/sync/store';
import { useAction } from '#/shell/data/useAction';
import { showToast } from '#/shell/errors/toast';
import { Buttons, Card, CardTitle, GhostButton, PrimaryButton, useForm } from '#/ui/kit';
import { ProfileFields } from './ProfileFields';
import { profileOf, withProfile } from './profileForm';

/** The button that opens the form of a stand-alone project, and that form. */
export function NewProfile() {
  const [open, setOpen] = useState(false);
  const form = useForm(profileOf());
  const { values } = form;
  // The form's state lives in this component, which stays mounted while the form is hidden;
  // without the reset, old entries would be back at the next opening.
  const close = () => {
    form.reset();
    setOpen(false);
  };
  const create = useAction(
    async () => {
      const blank = newProjectV2(values.name);
      // `withProfile` copies the date as it is, so an empty one would wipe the blank document's
      // own date.
      const doc = withProfile(blank, { ...values, date: values.date || blank.date });
      // Returns before `close`, so a failed save leaves the typed values in place.
      if (!(await saveProjectV2(doc))) return showToast('Save nahi hua', 'error');
      close();
      router.push({ pathname: '/projects/[id]', params: { id: doc.id } });
    },
    {
      check: () => !values.name.trim() && ['Project name', 'Project ka naam daalein.'],
      failed: 'Save nahi hua',
      reloads: false,
    },
  );

  if (!open) return <PrimaryButton label="＋ New project" onPress={() => setOpen(true)} />;
  return (
    <Card>
      <CardTitle>New project profile</CardTitle>
      <ProfileFields form={form} isNew />
      <Buttons>
        <GhostButton label="Cancel" tone="neutral" onPress={close} />
        <PrimaryButton label="Create" action={create} />
      </Buttons>
    </Card>
  );
}
