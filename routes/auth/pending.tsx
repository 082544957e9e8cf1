/*
 * Tells a user that their account is waiting or was rejected, and names the account they are
 * signed in with. While it waits they can have the status checked again; signing out is offered in
 * both cases. The page does not act on a changed status itself beyond drawing the profile it gets
 * from the session.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from '#/i18n';
import { useAuth } from '#/shell/session/session';
import { GhostButton, Message, Screen, Stack, TextButton, Txt } from '#/ui/kit';

/** Shown instead of the app to somebody whose account is not open. */
export default function Pending() {
  const { t } = useTranslation();
  const { profile, refreshProfile, signOut } = useAuth();
  const [checking, setChecking] = useState(false);
  // Only this status gives the rejected text; another status, or a profile not yet there, reads as
  // pending.
  const rejected = profile?.status === 'rejected';

  const check = async () => {
    setChecking(true);
    // No result is used: the new profile arrives through useAuth, which draws the page again.
    await refreshProfile();
    setChecking(false);
  };
  const leave = async () => {
    // The session ends before the login page opens, and replace keeps this page out of the way
    // back.
    await signOut();
    router.replace('/auth/login');
  };

  return (
    <Screen centered>
      <Message
        emoji={rejected ? '🚫' : '⏳'}
        title={t(rejected ? 'pending.titleRejected' : 'pending.titlePending')}
        text={t(rejected ? 'pending.bodyRejected' : 'pending.bodyPending')}
      >
        <Stack gap="xs">
          {profile?.full_name ? (
            <Txt center>{t('pending.signedInAs', { name: profile.full_name })}</Txt>
          ) : null}
          {profile?.email ? (
            <Txt kind="muted" center>
              {profile.email}
            </Txt>
          ) : null}
        </Stack>
        {rejected ? null : (
          <GhostButton label={t('pending.checkStatus')} loading={checking} onPress={check} />
        )}
        <TextButton label={t('common.signOut')} onPress={leave} />
      </Message>
    </Screen>
  );
}
