import { router } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from '#/i18n';
import { useAuth } from '#/shell/session/session';
import { GhostButton, Stack, TextButton, Txt, ui } from '#/ui/kit';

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
    <Stack style={ui.center}>
      <Txt aria-hidden style={{ fontSize: 56 }}>
        {rejected ? '🚫' : '⏳'}
      </Txt>
      <Txt kind="title" center>
        {t(rejected ? 'pending.titleRejected' : 'pending.titlePending')}
      </Txt>
      <Txt tone="neutral" center>
        {t(rejected ? 'pending.bodyRejected' : 'pending.bodyPending')}
      </Txt>
      {profile?.full_name ? (
        <Txt tone="neutral" center>
          {t('pending.signedInAs', { name: profile.full_name })}
        </Txt>
      ) : null}
      {profile?.email ? <Txt kind="muted">{profile.email}</Txt> : null}
      {rejected ? null : (
        <GhostButton label={t('pending.checkStatus')} loading={checking} onPress={check} />
      )}
      <TextButton label={t('common.signOut')} onPress={leave} />
    </Stack>
  );
}
