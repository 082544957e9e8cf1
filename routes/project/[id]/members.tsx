/*
 * Shows who belongs to a project and invites others by email or mobile. A successful invitation
 * returns a token, from which the link to share is made, and the same sharing step serves the
 * alert after sending and the rows of invitations already made. Project, members and invitations
 * load together, and the project supplies the name used in the message.
 */
import { useLocalSearchParams } from 'expo-router';
import {
  invitationsOf,
  inviteLink,
  inviteToProject,
  STAKEHOLDER_ROLES,
} from '#/accounts/invitations/invitations';
import { EmailInput } from '#/accounts/profile/inputs';
import { Alert } from '#/platform/alert';
import { shareMessage } from '#/platform/links';
import { useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import {
  membersOf,
  type ProjectMember,
  type ProjectRole,
  projectOf,
  roleLabel,
} from '#/shell/session/projects';
import {
  Avatar,
  Badge,
  Card,
  CardTitle,
  Choice,
  Inline,
  PrimaryButton,
  Row,
  Rows,
  Screen,
  SectionTitle,
  Stack,
  TextField,
  Txt,
  useForm,
} from '#/ui/kit';

/**
 * Built once when the module loads, since neither the roles nor their labels depend on the
 * project.
 */
const ROLES = STAKEHOLDER_ROLES.map((key) => ({ key, label: roleLabel(key) }));

type Invitee = { role: ProjectRole; email: string; mobile: string };

export default function ProjectMembers() {
  const { id } = useLocalSearchParams<{ id: string }>();
  const data = useData({
    project: projectOf(id),
    members: membersOf(id),
    invitations: invitationsOf(id),
  });
  const { values, field, reset } = useForm<Invitee>({ role: 'supervisor', email: '', mobile: '' });
  // Trimmed once for both the check and the request, so a field holding only spaces counts as
  // empty in both.
  const [email, mobile] = [values.email.trim(), values.mobile.trim()];

  // The fallback covers the time before the project has loaded, as well as an empty name.
  const name = data.data?.project.name || 'Project';
  const share = (token: string) =>
    shareMessage(`You're invited to "${name}" on Kol Vane. Open: ${inviteLink(token)}`);

  // Reads the form's values as they were at the last render. Both contacts are sent, even if one
  // of them is empty.
  const invite = useAction(
    () => inviteToProject({ projectId: id, role: values.role, email, mobile }),
    {
      // One contact is enough. With both empty this gives a title and a message, otherwise false,
      // which means there is nothing to object to.
      check: () => !email && !mobile && ['Contact required', 'Enter an email or mobile to invite.'],
      failed: 'Could not invite',
      // Clears the contacts but keeps the role, so several people can be invited to the same role
      // in a row. The token is kept by the button's callback, so sharing works after the form is
      // empty.
      after: ({ token, invitee_user_id }) => {
        reset('email', 'mobile');
        Alert.alert(
          'Invitation created',
          invitee_user_id
            ? 'They already have an account and were notified. You can also share the link.'
            : 'Share this invite link with them to join.',
          [{ text: 'Share link', onPress: () => share(token) }, { text: 'Done' }],
        );
      },
    },
  );

  // An invitation without an email has its role as the title. Pressing anywhere on the row shares
  // the link again with that row's own token.
  return (
    <Screen data={data}>
      {({ members, invitations }) => (
        <>
          <Card>
            <CardTitle>Invite a stakeholder</CardTitle>
            <Choice label="Role" options={ROLES} {...field('role')} />
            <EmailInput label="Email" placeholder="name@example.com" {...field('email')} />
            <TextField
              label="Mobile (optional)"
              placeholder="10-digit number"
              inputMode="tel"
              {...field('mobile')}
            />
            <PrimaryButton label="Send invite" action={invite} />
          </Card>

          <SectionTitle title={`Members (${members.length})`} />
          <Card>
            <Rows>
              {members.map((member) => (
                <Member key={member.user_id} member={member} />
              ))}
            </Rows>
          </Card>

          {invitations.length > 0 && (
            <>
              <SectionTitle title="Invitations" />
              <Card>
                <Rows>
                  {invitations.map(({ id, token, email, invited_role, status }) => (
                    <Row
                      key={id}
                      title={email || invited_role}
                      oneLine
                      meta={[roleLabel(invited_role), status]}
                      end={
                        <Txt kind="label" tone="primary">
                          Share
                        </Txt>
                      }
                      onPress={() => share(token)}
                    />
                  ))}
                </Rows>
              </Card>
            </>
          )}
        </>
      )}
    </Screen>
  );
}

function Member({ member: { full_name, email, project_role } }: { member: ProjectMember }) {
  // A name of only spaces is trimmed to nothing and passed over for the email, and then for the
  // plain word.
  const name = full_name?.trim() || email || 'Member';
  // Spreading the name splits it by code points, so a first character made of two UTF-16 units is
  // not cut in half. The name is never empty here, so there is always a first one.
  return (
    <Inline gap="md">
      <Avatar name={[...name][0]} size={40} />
      <Stack grow gap="xs">
        {/* On a narrow phone a long role goes under the name, and does not cut it off. */}
        <Inline wrap between gap="xs">
          <Txt kind="strong">{name}</Txt>
          <Badge label={roleLabel(project_role)} tone="primary" />
        </Inline>
        {email ? (
          <Txt kind="muted" numberOfLines={1}>
            {email}
          </Txt>
        ) : null}
      </Stack>
    </Inline>
  );
}
