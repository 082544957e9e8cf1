/*
 * Shows one account's contact details, status and role, with buttons to approve, make a builder,
 * ban or unban. Each button has its own useAction, and closing is left to the after callbacks,
 * which is why a failure keeps the sheet open. Giving access and unbanning both call approveUser
 * and differ only in their messages.
 */
import { Alert } from '#/platform/alert';
import { useAction } from '#/shell/data/useAction';
import { approveBuilder } from '#/shell/session/organizations';
import { useAuth } from '#/shell/session/session';
import { GhostButton, Inline, PrimaryButton, Sheet, Stack, StatusBadge, Txt } from '#/ui/kit';
import { ACCOUNT_STATUS, APP_ROLE_LABEL, approveUser, rejectUser, type User } from './users';

/** One account, and what an administrator can do with it. It stays open after a failure. */
export function UserSheet({ user, onClose }: { user: User; onClose: () => void }) {
  const { userId } = useAuth();
  const name = user.full_name || 'User';
  const role = APP_ROLE_LABEL[user.app_role];
  // Returns a function instead of acting at once, so the sheet closes and the alert appears only
  // when the action has succeeded.
  const closeSaying = (title: string, text?: string) => () => {
    onClose();
    Alert.alert(title, text);
  };

  const giveAccess = useAction(() => approveUser(user.id), {
    failed: 'Could not give access',
    after: closeSaying('Access diya'),
  });
  const makeBuilder = useAction(() => approveBuilder(user.id), {
    failed: 'Could not make builder',
    after: closeSaying('Done', `${name} ab builder hai`),
  });
  // Banning and unbanning close the sheet without a message. Neither button is offered on the
  // administrator's own account, so he cannot ban himself here.
  const banUser = useAction(() => rejectUser(user.id), { failed: 'Could not ban', after: onClose });
  const unbanUser = useAction(() => approveUser(user.id), {
    failed: 'Could not unban',
    after: onClose,
  });
  // One running action disables all the buttons, so that, for example, a ban cannot be sent while
  // an approval is still under way.
  const busy = [giveAccess, makeBuilder, banUser, unbanUser].some((action) => action.busy);

  return (
    <Sheet visible busy={busy} title={name} onClose={onClose}>
      <Stack gap="xs">
        {user.email ? <Txt selectable>{`✉️  ${user.email}`}</Txt> : null}
        {user.mobile ? <Txt selectable>{`📱  ${user.mobile}`}</Txt> : null}
        <Inline wrap>
          <Txt>Status:</Txt>
          <StatusBadge status={user.status} table={ACCOUNT_STATUS} />
          {role && <Txt>· {role}</Txt>}
        </Inline>
      </Stack>
      <Stack gap="sm">
        <PrimaryButton label="Give access" action={giveAccess} disabled={busy} />
        <GhostButton label="Make builder" action={makeBuilder} disabled={busy} />
        {user.id === userId ? null : user.status === 'rejected' ? (
          <GhostButton label="Unban" tone="success" action={unbanUser} disabled={busy} />
        ) : (
          <GhostButton label="Ban user" tone="error" action={banUser} disabled={busy} />
        )}
        <GhostButton label="Close" tone="neutral" onPress={onClose} disabled={busy} />
      </Stack>
    </Sheet>
  );
}
