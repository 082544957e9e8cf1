import { useRouter } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useTranslation } from '#/i18n';
import { useAuth } from '#/shell/session';
import { GhostButton, ui } from '#/ui/kit';
import { colors, fontSize, fonts, spacing } from '#/ui/theme';

/** Shown instead of the app to somebody whose account is not open. */
export default function Pending() {
  const { t } = useTranslation();
  const router = useRouter();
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
  title: {
    color: colors.textMax,
    fontFamily: fonts.bold,
    fontSize: fontSize.xl,
    textAlign: 'center',
  },
  text: {
    color: colors.textMuted,
    fontFamily: fonts.regular,
    fontSize: fontSize.md,
    lineHeight: 22,
    maxWidth: 420,
    textAlign: 'center',
  },
  signOut: {
    color: colors.primary,
    fontFamily: fonts.semibold,
    fontSize: fontSize.md,
    padding: spacing.md,
  },
});
