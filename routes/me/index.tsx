import { MobileInput, NameInput } from '#/accounts/profile/inputs';
import { LanguageDropdown } from '#/accounts/profile/LanguagePicker';
import { useProfileForm } from '#/accounts/profile/useProfileForm';
import { WithProfile } from '#/accounts/profile/WithProfile';
import { Alert } from '#/platform/alert';
import { humanError } from '#/shell/errors/humanError';
import { useMembership } from '#/shell/session/membership';
import { useAuth } from '#/shell/session/session';
import {
  Avatar,
  Badge,
  Card,
  Field,
  GhostButton,
  Inline,
  PrimaryButton,
  Row,
  Rows,
  Screen,
  SectionTitle,
  TextField,
  Txt,
} from '#/ui/kit';

export default function Profile() {
  const { signOut } = useAuth();
  const { isBuilder, ownerOrg, projects } = useMembership();
  const form = useProfileForm(['city'], (error) =>
    Alert.alert('Could not save', humanError(error)),
  );
  const { profile, fields, type } = form;
  const isAdmin = profile?.app_role === 'admin' || profile?.app_role === 'super_admin';

  const save = () => {
    if (fields.name.trim()) form.save();
    else Alert.alert('Name required', 'Please enter your name.');
  };
  const logOut = () =>
    Alert.alert('Log out', 'Are you sure you want to log out?', [
      { text: 'Cancel', style: 'cancel' },
      { text: 'Log out', style: 'destructive', onPress: signOut },
    ]);

  return (
    <Screen>
      <Card style={{ alignItems: 'center' }}>
        <Avatar name={fields.name || profile?.full_name} size={76} />
        <Txt kind="heading" center>
          {profile?.full_name || 'Your profile'}
        </Txt>
        <Inline>
          <Badge label={roleLabel(profile?.app_role, isBuilder)} tone="primary" />
        </Inline>
        {ownerOrg ? (
          <Txt tone="neutral" center>
            {ownerOrg.organizations.name}
          </Txt>
        ) : null}
      </Card>

      <Card>
        <Rows>
          {isBuilder || projects.length > 0 ? (
            <Row icon="home" title="Home" meta="Your organisation and projects" to="/home" />
          ) : null}
          <Row icon="school" title="My Progress" to="/me/progress" />
          <Row icon="badge" title="My Profile" meta="State, district and town" to="/me/profile" />
          {profile?.role === 'student' ? (
            <Row icon="engineering" title="Choose your role" to="/auth/onboarding" />
          ) : null}
        </Rows>
      </Card>

      <SectionTitle title="Personal details" />
      <Card>
        <WithProfile>
          <NameInput
            label="Full name"
            onChange={(name) => type({ name })}
            placeholder="Your name"
            value={fields.name}
          />
          <MobileInput
            label="Mobile"
            onChange={(mobile) => type({ mobile })}
            placeholder="10-digit number"
            value={fields.mobile}
          />
          <TextField
            label="City"
            onChange={(city) => type({ city })}
            placeholder="Your city"
            value={fields.city}
          />
          <Field label="Email">
            <Txt>{profile?.email || '—'}</Txt>
          </Field>
          <PrimaryButton label="Save changes" loading={form.saving} onPress={save} />
          {form.saved ? (
            <Txt role="status" kind="label" tone="success" center>
              Saved
            </Txt>
          ) : null}
        </WithProfile>
      </Card>

      <SectionTitle title="Language / भाषा" />
      <Card>
        <LanguageDropdown />
      </Card>

      {isAdmin ? (
        <>
          <SectionTitle title="Admin" />
          <Card>
            <Rows>
              <Row icon="settings" title="Admin console" to="/console" />
              <Row icon="notifications" title="Send notification" to="/admin/notify" />
              <Row icon="groups" title="Admin Portal" meta="Batches and lectures" to="/admin" />
            </Rows>
          </Card>
        </>
      ) : null}

      <GhostButton label="Log out" onPress={logOut} tone="error" />
    </Screen>
  );
}

function roleLabel(appRole: string | undefined, isBuilder: boolean): string {
  if (appRole === 'super_admin') return 'Super Admin';
  if (appRole === 'admin') return 'Admin';
  return isBuilder ? 'Builder' : 'Member';
}
