/*
 * Lets super admins promote a user by email and switch the powers of each admin on or off.
 * Promotion stands above the loaded list, and each card gets its admin from that list. A switch
 * shows its new position at once, sends the change, then reloads the list and gives way to the
 * stored powers.
 */
import { useState } from 'react';
import {
  ADMIN_POWERS,
  type Admin,
  allAdmins,
  type Powers,
  promoteToAdmin,
} from '#/accounts/console/admins';
import { ConsoleGate } from '#/accounts/console/ConsoleGate';
import { Contact } from '#/accounts/console/Contact';
import { APP_ROLE_LABEL } from '#/accounts/console/users';
import { EmailInput } from '#/accounts/profile/inputs';
import { Alert } from '#/platform/alert';
import { reload, useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import { humanError } from '#/shell/errors/humanError';
import { setAdminPowers } from '#/shell/session/organizations';
import {
  Badge,
  Card,
  CardTitle,
  Inline,
  PrimaryButton,
  Row,
  Screen,
  SectionTitle,
  Stack,
  Toggle,
  Txt,
  useForm,
} from '#/ui/kit';

export default function ManageAdminsScreen() {
  return (
    <ConsoleGate superOnly otherwise="/console">
      <ManageAdmins />
    </ConsoleGate>
  );
}

function ManageAdmins() {
  const data = useData({ admins: allAdmins() });
  return (
    <Screen data={data} top={<Promotion />}>
      {({ admins }) => (
        <>
          <SectionTitle title={`Admins (${admins.length})`} />
          {admins.map((admin) => (
            <AdminCard key={admin.id} admin={admin} />
          ))}
        </>
      )}
    </Screen>
  );
}

function Promotion() {
  const { values, field, reset } = useForm({ email: '' });
  // Trimmed once for both uses, so an entry of blanks keeps the button disabled and stray spaces
  // are not sent.
  const email = values.email.trim();
  const promote = useAction(() => promoteToAdmin(email), {
    failed: 'Could not promote',
    // An unknown email is a normal, falsy result and not a failure. The typed address then stays
    // for correction, while a success empties the field.
    after: (found) =>
      found
        ? reset()
        : Alert.alert('Not found', 'No user with that email. They must sign up first.'),
  });
  return (
    <Card>
      <CardTitle>Promote a user to admin</CardTitle>
      <Inline>
        <EmailInput grow aria-label="Email" placeholder="user@example.com" {...field('email')} />
        <PrimaryButton label="Promote" action={promote} disabled={!email} />
      </Inline>
    </Card>
  );
}

function AdminCard({ admin }: { admin: Admin }) {
  // Super admins get a line of text in place of switches, since their powers are not set one by
  // one.
  const isSuper = admin.app_role === 'super_admin';
  const role = APP_ROLE_LABEL[admin.app_role] ?? 'Admin';
  return (
    <Card>
      <Row
        title={admin.full_name || admin.email || 'Admin'}
        end={<Badge label={role} tone={isSuper ? 'secondary' : 'primary'} />}
      >
        <Contact of={{ email: admin.email, mobile: null }} />
      </Row>
      {isSuper ? <Txt kind="muted">Super admins have all powers.</Txt> : <Switches admin={admin} />}
    </Card>
  );
}

/** A switch moves at the touch and takes the next one at once, which an action would not. */
function Switches({ admin }: { admin: Admin }) {
  // The powers as last touched here, or undefined when the stored ones are to be shown.
  const [unsaved, setUnsaved] = useState<Powers>();
  const powers = unsaved ?? admin.admin_powers;

  async function togglePower(key: string, on: boolean) {
    // Builds on the powers on show, so a second touch keeps a first one that is still being saved.
    const wanted = { ...powers, [key]: on };
    setUnsaved(wanted);
    // Only the touched key is sent. The catch turns a failure into an alert and lets the function
    // go on, so the reload brings the switch back to its stored position.
    await setAdminPowers(admin.id, { [key]: on }).catch((error) =>
      Alert.alert('Could not update', humanError(error)),
    );
    // Comes before unsaved is dropped, as the switch would otherwise jump back to the old value
    // until the new list arrived.
    await reload();
    // Compares objects by identity. If switch A is touched and then B before A is done, latest is
    // B's object when A finishes, so it stays; when B finishes it matches and is cleared.
    setUnsaved((latest) => (latest === wanted ? undefined : latest));
  }

  return (
    <Stack gap="xs">
      {ADMIN_POWERS.map(({ key, label }) => (
        <Toggle
          key={key}
          label={label}
          value={powers[key] ?? false}
          onChange={(on) => togglePower(key, on)}
        />
      ))}
    </Stack>
  );
}
