/*
 * Lists the accounts that match the search and opens a sheet for the one tapped. The sheet is
 * mounted only while an account is selected, so its action state starts fresh each time.
 */
import { useState } from 'react';
import { useData } from '#/shell/data/queries';
import { ListCard, Row, StatusBadge, Txt } from '#/ui/kit';
import { Contact } from './Contact';
import { UserSheet } from './UserSheet';
import { ACCOUNT_STATUS, APP_ROLE_LABEL, type User, usersLike } from './users';

export function UsersTab({ search }: { search: string }) {
  const data = useData({ users: usersLike(search) });
  // Keeps the tapped row's object, not its id, so an open sheet goes on showing those values even
  // if the list reloads.
  const [shown, show] = useState<User>();
  return (
    <>
      <ListCard
        data={data}
        rows={({ users }) => users}
        row={(user) => <UserRow user={user} onPress={() => show(user)} />}
        empty={search ? 'Is email se koi user nahi mila.' : 'Abhi koi user nahi.'}
      />
      {shown && <UserSheet user={shown} onClose={() => show(undefined)} />}
    </>
  );
}

function UserRow({ user, onPress }: { user: User; onPress: () => void }) {
  // Undefined for an ordinary user, who then gets no role line.
  const role = APP_ROLE_LABEL[user.app_role];
  return (
    <Row
      title={user.full_name || 'No name'}
      end={<StatusBadge status={user.status} table={ACCOUNT_STATUS} />}
      onPress={onPress}
    >
      <Contact of={user} />
      {role && (
        <Txt kind="label" tone="primary">
          {role}
        </Txt>
      )}
    </Row>
  );
}
