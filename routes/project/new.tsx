/*
 * Creates a project from a form, with an optional client to invite. A pin picked on the map fills
 * in the address, which can still be edited. On submit the form is checked, the project is
 * started, the memberships are refreshed and the new project's home replaces this screen. The id
 * of a project already made is remembered, so that another attempt carries on with it.
 */
import { router, useLocalSearchParams } from 'expo-router';
import { useEffect, useEffectEvent, useState } from 'react';
import { EmailInput } from '#/accounts/profile/inputs';
import { MapLocationPicker } from '#/construction/projects/map/MapLocationPicker';
import {
  BLANK_PROJECT,
  faultOf,
  type ProjectForm,
  startProject,
} from '#/construction/projects/startProject';
import { Alert } from '#/platform/alert';
import { addressAt } from '#/platform/location';
import { type Point, pointText } from '#/platform/point';
import { useAction } from '#/shell/data/useAction';
import { useRetryId } from '#/shell/data/useRetryId';
import { useMembership } from '#/shell/session/membership';
import { PROJECT_TYPES } from '#/shell/session/projects';
import {
  Card,
  CardTitle,
  Choice,
  Field,
  GhostButton,
  PrimaryButton,
  Screen,
  SearchableSelect,
  TextField,
  Txt,
  useForm,
} from '#/ui/kit';

export default function NewProject() {
  const { org = '' } = useLocalSearchParams<{ org?: string }>();
  const { orgs, projects, refresh } = useMembership();
  const { values, field, set } = useForm<ProjectForm>({ ...BLANK_PROJECT, orgId: org });
  const [picking, setPicking] = useState(false);
  // Set by `startProject` through `remember` and handed back to it on the next attempt. Once it is
  // set, the choice of organisation disappears.
  const [madeId, setMadeId] = useState<string | null>(null);
  const once = useRetryId();
  // A new pin overwrites the address in the form, even one typed by hand.
  useAddressOf(values.pin, (address) => set({ address }));

  // Projects can be started only for organisations that the user owns and where the membership is
  // active.
  const owned = orgs
    .filter(({ org_role, status }) => org_role === 'owner' && status === 'active')
    .map(({ org_id, organizations }) => ({ key: org_id, label: organizations.name }));
  // The organisation chosen or given in the address comes first, then the first one owned, else an
  // empty id. It is worked out on each render because the memberships may arrive after the form is
  // set up. Checking and saving use `form`, not `values`, or this default would be lost.
  const form = { ...values, orgId: values.orgId || (owned[0]?.key ?? '') };
  // Types used in the user's other projects are offered too. The empty array drops projects
  // without a type, and the set below removes duplicates.
  const usedTypes = projects.flatMap((one) => one.projects?.project_type || []);

  const create = useAction(
    async () => {
      // The screen makes one project: what is corrected after a lost answer belongs to that one.
      const started = await once(form.orgId, (newId) =>
        startProject(form, newId, { id: madeId, remember: setMadeId }),
      );
      await refresh(); // the project's home asks for the new role at once
      return started;
    },
    {
      check: () => faultOf(form),
      failed: 'Could not create project',
      // A failed invite doesn't undo the project: the user is told, and goes on to its home all
      // the same.
      after: ({ id, inviteFailure }) => {
        if (inviteFailure) {
          Alert.alert(
            'Project created',
            `But the client invite failed: ${inviteFailure}\nYou can invite them again from the project's Members screen.`,
          );
        }
        // Replaces the form instead of stacking on it, so that going back doesn't lead to a form
        // already sent.
        router.replace(`/project/${id}`);
      },
    },
  );

  return (
    <Screen>
      <Card>
        {/* A project that is made can't move to another organisation. */}
        {owned.length > 1 && !madeId && (
          <Choice label="Organization" options={owned} {...field('orgId')} value={form.orgId} />
        )}
        <TextField
          label="Project name *"
          placeholder="e.g. Sharma Residence"
          maxLength={200}
          {...field('name')}
        />
        <Field label="Type">
          <SearchableSelect
            label="Project type"
            placeholder="Select / search / add a type"
            options={[...new Set([...PROJECT_TYPES, ...usedTypes])]}
            allowFreeEntry
            {...field('type')}
          />
        </Field>
        <Field label="Location" hint={values.pin ? `Pin: ${pointText(values.pin)}` : undefined}>
          <GhostButton
            label={values.pin ? '📍 Change location on map' : '🗺️ Pick location on map'}
            onPress={() => setPicking(true)}
          />
        </Field>
        <TextField
          placeholder="Address (auto-filled from map — editable)"
          multiline
          {...field('address')}
        />
      </Card>

      <Card>
        <CardTitle>Client details</CardTitle>
        <Txt kind="muted">
          Add the client now and they’re invited to this project. Proposals (cost, payment schedule)
          from this project go only to this client.
        </Txt>
        <TextField
          label="Client name"
          placeholder="e.g. Anil Sharma"
          maxLength={200}
          {...field('clientName')}
        />
        <EmailInput
          label="Client email"
          placeholder="a@b.in (to invite + send proposals)"
          {...field('clientEmail')}
        />
        <TextField
          label="Client mobile"
          placeholder="Optional"
          inputMode="tel"
          {...field('clientMobile')}
        />
      </Card>

      <PrimaryButton label="Create project" action={create} />
      {picking && (
        <MapLocationPicker
          initial={values.pin}
          onPick={(pin) => set({ pin: { ...pin } })}
          onClose={() => setPicking(false)}
        />
      )}
    </Screen>
  );
}

/** Tells the address of each new pin, unless the pin has moved on before the answer comes. */
function useAddressOf(pin: Point | null, onAddress: (address: string) => void) {
  // The caller passes a new function on each render. As an effect event it is always the latest
  // one, yet needs no place in the effect's dependencies, where it would start a lookup on each
  // render.
  const found = useEffectEvent(onAddress);
  // Runs per pin object, not per position: the picker's result is copied into a new object, so
  // picking the same spot again looks it up again.
  useEffect(() => {
    if (!pin) return;
    // Belongs to this run of the effect alone. If pin B follows pin A, A's cleanup sets A's flag
    // and its late answer is dropped, while B's flag stays false. Leaving the screen does the
    // same.
    let moved = false;
    // An empty answer is ignored, so it can't wipe out an address that is already there.
    addressAt(pin).then(
      (address) => address && !moved && found(address),
      () => {}, // it can be typed
    );
    return () => {
      moved = true;
    };
  }, [pin]);
}
