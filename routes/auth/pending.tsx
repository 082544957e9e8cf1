import { router } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useTranslation } from '#/i18n';
import { useAuth } from '#/shell/session/session';
import { GhostButton, ui } from '#/ui/kit';
import { font, spacing } from '#/ui/theme';

/** Shown instead of the app to somebody whose account is not open. */
export default function Pending() {
  const { t } = useTranslation();
  const { profile, refreshProfile, signOut } = useAuth();
  const [checking, setChecking] = useState(false);
  const rejected = profile?.status === 'rejected';

  const check = async () => {
    setChecking(true);
    await refreshProfile();
    setChecking(false);
  };
  const leave = async () => {
    await signOut();
    router.replace('/auth/login');
  };

  return (
    <View style={[ui.center, styles.page]}>
      <Text aria-hidden style={styles.picture}>
        {rejected ? '🚫' : '⏳'}
      </Text>
      <Text role="heading" style={styles.title}>
        {t(rejected ? 'pending.titleRejected' : 'pending.titlePending')}
      </Text>
      <Text style={styles.text}>
        {t(rejected ? 'pending.bodyRejected' : 'pending.bodyPending')}
      </Text>
      {profile?.full_name ? (
        <Text style={styles.text}>{t('pending.signedInAs', { name: profile.full_name })}</Text>
      ) : null}
      {profile?.email ? <Text style={ui.muted}>{profile.email}</Text> : null}
      {rejected ? null : (
        <GhostButton label={t('pending.checkStatus')} loading={checking} onPress={check} />
      )}
      <Text role="button" onPress={leave} style={styles.signOut}>
        {t('common.signOut')}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.md },
  picture: { fontSize: 56 },
  title: { ...font('bold', 'xl', 'textMax'), textAlign: 'center' },
  text: {
    ...font('regular', 'md', 'textMuted'),
    lineHeight: 22,
    maxWidth: 420,
    textAlign: 'center',
  },
  signOut: { ...font('semibold', 'md', 'primary'), padding: spacing.md },
});
