import { StyleSheet, Text, View } from 'react-native';
import { MobileInput, NameInput } from '#/accounts/inputs';
import { LinkRow } from '#/accounts/LinkRow';
import { LanguageDropdown } from '#/accounts/profile/LanguagePicker';
import { useProfileForm } from '#/accounts/profile/useProfileForm';
import { WithProfile } from '#/accounts/profile/WithProfile';
import { Alert } from '#/platform/alert';
import { humanError } from '#/shell/errors/humanError';
import { useMembership } from '#/shell/session/membership';
import { useAuth } from '#/shell/session/session';
import { Avatar } from '#/ui/Avatar';
import {
  Badge,
  Card,
  Field,
  GhostButton,
  PrimaryButton,
  Screen,
  SectionTitle,
  TextField,
} from '#/ui/kit';
import { font, spacing } from '#/ui/theme';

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
    <Screen keyboard>
      <Card style={styles.head}>
        <Avatar name={fields.name || profile?.full_name} size={76} />
        <Text role="heading" style={styles.name}>
          {profile?.full_name || 'Your profile'}
        </Text>
        <View>
          <Badge label={roleLabel(profile?.app_role, isBuilder)} tone="primary" />
        </View>
        {ownerOrg ? <Text style={styles.org}>{ownerOrg.organizations.name}</Text> : null}
      </Card>

      <Card style={styles.links}>
        {isBuilder || projects.length > 0 ? (
          <LinkRow icon="home" label="Home" hint="Your organisation and projects" to="/home" />
        ) : null}
        <LinkRow icon="school" label="My Progress" to="/me/progress" />
        <LinkRow icon="badge" label="My Profile" hint="State, district and town" to="/me/profile" />
        {profile?.role === 'student' ? (
          <LinkRow icon="engineering" label="Choose your role" to="/auth/onboarding" />
        ) : null}
      </Card>

      <SectionTitle title="Personal details" />
      <Card>
        <WithProfile>
          <NameInput
            label="Full name"
            onChangeText={(name) => type({ name })}
            placeholder="Your name"
            value={fields.name}
          />
          <MobileInput
            label="Mobile"
            onChangeText={(mobile) => type({ mobile })}
            placeholder="10-digit number"
            value={fields.mobile}
          />
          <TextField
            label="City"
            onChangeText={(city) => type({ city })}
            placeholder="Your city"
            value={fields.city}
          />
          <Field label="Email">
            <Text style={styles.email}>{profile?.email || '—'}</Text>
          </Field>
          <PrimaryButton
            label="Save changes"
            loading={form.saving}
            onPress={save}
            style={styles.save}
          />
          {form.saved ? (
            <Text role="status" style={styles.saved}>
              Saved
            </Text>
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
          <Card style={styles.links}>
            <LinkRow icon="settings" label="Admin console" to="/console" />
            <LinkRow icon="notifications" label="Send notification" to="/admin/notify" />
            <LinkRow icon="groups" label="Admin Portal" hint="Batches and lectures" to="/admin" />
          </Card>
        </>
      ) : null}

      <GhostButton label="Log out" onPress={logOut} style={styles.logOut} tone="error" />
    </Screen>
  );
}

function roleLabel(appRole: string | undefined, isBuilder: boolean): string {
  if (appRole === 'super_admin') return 'Super Admin';
  if (appRole === 'admin') return 'Admin';
  return isBuilder ? 'Builder' : 'Member';
}

const styles = StyleSheet.create({
  head: { alignItems: 'center', gap: spacing.xs, marginTop: -spacing.sm },
  name: { ...font('bold', 'lg', 'textMax'), marginTop: spacing.sm, textAlign: 'center' },
  org: font('medium', 'md', 'textMuted'),
  links: { paddingVertical: spacing.xs },
  email: { ...font('regular', 'md'), paddingVertical: spacing.sm },
  save: { marginTop: spacing.lg },
  saved: { ...font('medium', 'sm', 'success'), marginTop: spacing.sm, textAlign: 'center' },
  logOut: { marginTop: spacing.lg },
});
