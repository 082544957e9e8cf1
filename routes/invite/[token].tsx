/*
 * Lets a signed-in user accept an invitation opened by its link. The screen first waits for the
 * session, then asks for a sign-in or loads the invitation, and Invitation picks the view from its
 * state. Only a pending one that has not expired reaches Offer, where accepting joins, refreshes
 * the memberships and moves on.
 */
import { router, useLocalSearchParams } from 'expo-router';
import {
  acceptInvitation,
  type InvitationInfo,
  invitationWith,
} from '#/accounts/invitations/invitations';
import { useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import { useMembership } from '#/shell/session/membership';
import { roleLabel } from '#/shell/session/projects';
import { useAuth } from '#/shell/session/session';
import { Card, Fact, GhostButton, Loaded, Message, PrimaryButton, Screen, Spinner } from '#/ui/kit';

// Every way out replaces this screen, so that "back" never returns to a used invitation.
const goHome = () => router.replace('/home');
/**
 * Also the step after accepting, which hands it the joined project's id. An invitation without a
 * project leads home.
 */
const open = (projectId?: string | null) =>
  projectId ? router.replace(`/project/${projectId}`) : goHome();

export default function AcceptInvite() {
  const { token } = useLocalSearchParams<{ token: string }>();
  const { ready, userId } = useAuth();
  // With no user the query is replaced by false, so the invitation is not asked for before
  // sign-in.
  const data = useData({ invitation: userId !== null && invitationWith(token) });

  return (
    <Screen centered>
      {!ready ? (
        <Spinner />
      ) : userId === null ? (
        <Message
          emoji="🔑"
          title="Sign in to accept"
          text="Please sign in (or sign up), then open this invite link again."
        >
          <PrimaryButton label="Go to sign in" onPress={() => router.replace('/auth/login')} />
        </Message>
      ) : (
        <Loaded query={data} loading={<Spinner />}>
          {({ invitation }) => <Invitation token={token} invitation={invitation} />}
        </Loaded>
      )}
    </Screen>
  );
}

function Invitation({ token, invitation }: { token: string; invitation?: InvitationInfo | null }) {
  // Covers null as well as undefined, so a token that finds nothing ends here.
  if (!invitation) {
    return (
      <Message
        emoji="❌"
        title="Invalid invitation"
        text="This invite link is not valid. Ask the builder to send a new one."
      >
        <GhostButton label="Go home" onPress={goHome} />
      </Message>
    );
  }
  // Must come before the test for expiry: an accepted invitation whose time has since run out
  // should still open its project.
  if (invitation.status === 'accepted') {
    return (
      <Message emoji="✅" title="Already accepted">
        <PrimaryButton label="Open" onPress={() => open(invitation.project_id)} />
      </Message>
    );
  }
  // Expiry is a flag beside the status. An expired invitation can still have the status "pending",
  // so the title names the flag first and the status only without it.
  if (invitation.expired || invitation.status !== 'pending') {
    return (
      <Message
        emoji="⌛"
        title={`Invitation ${invitation.expired ? 'expired' : invitation.status}`}
        text="Ask the builder to send a fresh invitation."
      >
        <GhostButton label="Go home" onPress={goHome} />
      </Message>
    );
  }
  return <Offer token={token} invitation={invitation} />;
}

/**
 * Shows the terms and accepts them. "Not now" changes nothing on the invitation and is disabled
 * while accepting runs.
 */
function Offer({ token, invitation }: { token: string; invitation: InvitationInfo }) {
  const { role, project_id, project_name, org_name, inviter } = invitation;
  const { refresh } = useMembership();
  const accept = useAction(
    async () => {
      // Has to succeed first: if it throws, neither the refresh nor the move to the project
      // happens.
      const joined = await acceptInvitation(token);
      await refresh(); // the next screen asks for the new role at once
      return joined.project_id;
    },
    { failed: 'Could not accept', after: open },
  );

  return (
    <Message emoji="📨" title="You’re invited">
      <Card>
        <Fact label="Role:" value={roleLabel(role)} />
        <Fact
          label={project_id ? 'Project:' : 'Organization:'}
          value={project_name || org_name || 'a project'}
        />
        <Fact label="Invited by:" value={inviter} />
      </Card>
      <PrimaryButton label="Accept invitation" action={accept} />
      <GhostButton label="Not now" tone="neutral" disabled={accept.busy} onPress={goHome} />
    </Message>
  );
}
