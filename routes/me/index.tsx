/*
 * Shows the signed-in user's account page: who they are, links to other pages, a form for personal
 * details, the language choice and the way to log out. The form hook holds the edited fields and
 * writes them, while the session supplies the stored profile, so the two can differ until a save.
 * Links for admins appear only when the session says so.
 */
import { MobileInput, NameInput } from '#/accounts/profile/inputs';
import { LanguageDropdown } from '#/accounts/profile/LanguagePicker';
import { useProfileForm } from '#/accounts/profile/useProfileForm';
import { WithProfile } from '#/accounts/profile/WithProfile';
import { Alert } from '#/platform/alert';
import { useAction } from '#/shell/data/useAction';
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
  // The profile may be absent, hence the optional reads below. It carries two separate roles:
  // app_role picks the badge, while role decides whether the link for choosing a role is offered.
  const { profile, isAdmin, signOut } = useAuth();
  const { isBuilder, ownerOrg } = useMembership();
  // Only the city is asked for by name. The name and mobile fields used below come from the hook
  // without being listed.
  const { fields, field, write, saved } = useProfileForm(['city']);

  // A name of spaces only is refused with this title and message before write is called. Mobile
  // and city are not checked at this point.
  const save = useAction(write, {
    check: () => !fields.name.trim() && ['Name required', 'Please enter your name.'],
    failed: 'Could not save',
  });
  // The button only opens the question; signOut hangs on the destructive choice, so Cancel leaves
  // the session as it is.
  const logOut = () =>
    Alert.alert('Log out', 'Are you sure you want to log out?', [
      { text: 'Cancel', style: 'cancel' },
      { text: 'Log out', style: 'destructive', onPress: signOut },
    ]);

  // The avatar follows the name while it is being typed and falls back to the stored one when the
  // field is empty. The heading below it reads the stored profile only, so it does not change with
  // each keystroke.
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
          {/* For everybody: a tradesman who is in no project yet finds the work board there. */}
          <Row icon="home" title="Home" meta="Projects, Work Board, Labour Khata" to="/home" />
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
          <NameInput label="Full name" placeholder="Your name" {...field('name')} />
          <MobileInput label="Mobile" placeholder="10-digit number" {...field('mobile')} />
          <TextField label="City" placeholder="Your city" {...field('city')} />
          <Field label="Email">
            <Txt>{profile?.email || '—'}</Txt>
          </Field>
          <PrimaryButton label="Save changes" action={save} />
          {saved ? (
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

/**
 * The order decides: an app role wins over being a builder, so an admin who is also a builder
 * reads as Admin. An undefined or other role falls through to Builder or Member.
 */
function roleLabel(appRole: string | undefined, isBuilder: boolean): string {
  if (appRole === 'super_admin') return 'Super Admin';
  if (appRole === 'admin') return 'Admin';
  return isBuilder ? 'Builder' : 'Member';
}
