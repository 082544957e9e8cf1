import { router } from 'expo-router';
import { useState } from 'react';
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { updateProfile } from '#/accounts/profile/profile';
import { messageOf } from '#/shell/errors/failures';
import { requestBuilder } from '#/shell/session/organizations';
import { useAuth } from '#/shell/session/session';
import { Icon } from '#/ui/Icon';
import { Screen, ui } from '#/ui/kit';
import { colors, font, radius, spacing } from '#/ui/theme';

const ROLES = [
  { role: 'builder', title: 'Builder', hint: 'Create projects & add your team', icon: '🏗️' },
  { role: 'client', title: 'Client / Owner', hint: 'Track progress & payments', icon: '🏠' },
  {
    role: 'engineer',
    title: 'Engineer / Supervisor',
    hint: 'Quality, labour & site work',
    icon: '👷',
  },
  {
    role: 'consultant',
    title: 'Consultant / Designer',
    hint: 'Drawings & revisions',
    icon: '📐',
  },
  { role: 'supplier', title: 'Material Supplier', hint: 'Material requests & supply', icon: '📦' },
];

export default function Onboarding() {
  const { session, refreshProfile } = useAuth();
  const { top } = useSafeAreaInsets();
  const [saving, setSaving] = useState<string | null>(null);
  const [error, setError] = useState('');

  const choose = async (role: string) => {
    if (!session || saving) return;
    setSaving(role);
    setError('');
    try {
      // A builder's account has to be opened by an administrator, who is told by the request.
      if (role === 'builder') {
        await requestBuilder();
        void refreshProfile();
      } else await updateProfile(session.user.id, { role });
      router.dismissTo('/');
    } catch (failure) {
      setError(messageOf(failure, 'Could not save. Please try again.'));
      setSaving(null);
    }
  };

  return (
    <Screen contentStyle={{ paddingTop: top + spacing.xl }}>
      <Text role="heading" style={styles.title}>
        Welcome 👋
      </Text>
      <Text style={styles.intro}>Tell us who you are so we can set up your space.</Text>
      {ROLES.map(({ role, title, hint, icon }) => (
        <Pressable
          key={role}
          role="button"
          aria-label={`${title}. ${hint}`}
          android_ripple={{ color: colors.ripple }}
          disabled={saving !== null}
          onPress={() => choose(role)}
          style={({ pressed }) => [styles.card, pressed && { borderColor: colors.primary }]}
        >
          <Text style={styles.icon}>{icon}</Text>
          <View style={styles.words}>
            <Text style={styles.role}>{title}</Text>
            <Text style={ui.muted}>{hint}</Text>
          </View>
          {saving === role ? (
            <ActivityIndicator color={colors.primary} />
          ) : (
            <Icon color={colors.textFaint} name="chevron_right" />
          )}
        </Pressable>
      ))}
      {error ? (
        <Text role="alert" style={styles.error}>
          {error}
        </Text>
      ) : null}
      <Text style={[ui.hint, styles.note]}>You can change details later from your profile.</Text>
    </Screen>
  );
}

const styles = StyleSheet.create({
  title: font('bold', 'xl', 'textMax'),
  intro: { ...font('regular', 'md', 'textMuted'), marginBottom: spacing.lg },
  card: {
    alignItems: 'center',
    backgroundColor: colors.surface,
    borderColor: colors.border,
    borderRadius: radius.lg,
    borderWidth: 1,
    flexDirection: 'row',
    gap: spacing.md,
    marginBottom: spacing.md,
    overflow: 'hidden',
    padding: spacing.lg,
  },
  icon: { fontSize: 28 },
  words: { flex: 1 },
  role: font('semibold', 'md'),
  error: { ...font('medium', 'sm', 'error'), textAlign: 'center' },
  note: { textAlign: 'center' },
});
