/*
 * Asks a new user for their role and returns to the start of the app once it is stored. Most roles
 * are simply written to the profile; builder goes through a request instead. Either way a single
 * action does the work, so its busy state drives the spinner and the back button, and a failure
 * keeps the user here with an error.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { updateProfile } from '#/accounts/profile/profile';
import { useAction } from '#/shell/data/useAction';
import { messageOf } from '#/shell/errors/failures';
import { requestBuilder } from '#/shell/session/organizations';
import { useAuth } from '#/shell/session/session';
import { Card, Notice, Row, Rows, Screen, Spinner, TextButton, Txt } from '#/ui/kit';
import { spacing } from '#/ui/theme';

/**
 * Each role except builder is saved to the profile exactly as spelled here, so these strings are
 * data and not just labels.
 */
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
  // Remembers which row was pressed, as the action knows only that it is busy. It keeps its value
  // after a failure, but the spinner goes because busy ends.
  const [chosen, setChosen] = useState('');
  const [error, setError] = useState('');

  const choose = useAction(
    async (role: string) => {
      // Without a session there is no user to save for, so the press ends here without leaving the
      // page.
      if (!session) return;
      setChosen(role);
      setError('');
      // A builder's account has to be opened by an administrator, who is told by the request.
      if (role === 'builder') {
        // The request is awaited, so a refusal shows its error and skips the navigation. Reading
        // the profile again is not, so it does not delay leaving the page.
        await requestBuilder();
        void refreshProfile();
      } else await updateProfile(session.user.id, { role });
      // Goes back to the start route if it lies below in the stack and replaces this page if it
      // does not.
      router.dismissTo('/');
    },
    { failed: (failure) => setError(messageOf(failure, 'Could not save. Please try again.')) },
  );

  return (
    <Screen contentStyle={{ paddingTop: top + spacing.xl }}>
      <Txt kind="title">Welcome 👋</Txt>
      <Txt tone="neutral">Tell us who you are so we can set up your space.</Txt>
      <Card>
        <Rows>
          {ROLES.map(({ role, title, hint, icon }) => (
            <Row
              key={role}
              icon={icon}
              title={title}
              meta={hint}
              end={choose.busy && chosen === role && <Spinner />}
              onPress={() => choose.run(role)}
            />
          ))}
        </Rows>
      </Card>
      {error ? <Notice tone="error" text={error} /> : null}
      <Txt kind="muted" center>
        You can change details later from your profile.
      </Txt>
      {/* The page has no header, and a student finds no card here. */}
      <TextButton label="← Back" disabled={choose.busy} onPress={() => router.back()} />
    </Screen>
  );
}
