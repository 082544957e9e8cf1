/*
 * Shows two searchable lists, users and builders, behind ConsoleGate, with links to further pages
 * below them. The chosen tab and the typed text live in one form state, and the text is trimmed
 * and settled before the visible list receives it as its search.
 */
import { BuildersTab } from '#/accounts/console/BuildersTab';
import { requestsLike } from '#/accounts/console/builders';
import { ConsoleGate } from '#/accounts/console/ConsoleGate';
import { UsersTab } from '#/accounts/console/UsersTab';
import { reload, useData } from '#/shell/data/queries';
import { useSettled } from '#/shell/data/useSettled';
import { useAuth } from '#/shell/session/session';
import { Card, Row, Rows, Screen, SearchField, Tabs, useForm } from '#/ui/kit';

export default function ConsoleScreen() {
  return (
    <ConsoleGate otherwise="/">
      <Console />
    </ConsoleGate>
  );
}

function Console() {
  const { profile } = useAuth();
  // One state for both, so that a change of tab empties the search field in the same update and
  // the next list does not start with the other's text.
  const { values, field, set } = useForm({ tab: 'users', typed: '' });
  const search = useSettled(values.typed.trim());
  // Asked for without the typed text, so the number in the tab label does not move with the
  // search. Until it arrives the label is plain "Builders".
  const { data } = useData({ requests: requestsLike('') });

  return (
    <Screen refresh={{ refetch: reload }}>
      <Tabs
        options={[
          { key: 'users', label: 'All Users' },
          { key: 'builders', label: data ? `Builders (${data.requests.length})` : 'Builders' },
        ]}
        value={values.tab}
        onChange={(tab) => set({ tab, typed: '' })}
      />
      <SearchField
        placeholder={values.tab === 'users' ? 'Search users by email' : 'Search builders by email'}
        inputMode="email"
        {...field('typed')}
      />

      {values.tab === 'users' ? <UsersTab search={search} /> : <BuildersTab search={search} />}

      <Card>
        <Rows>
          {profile?.app_role === 'super_admin' && (
            <Row title="Manage admins & powers" to="/console/admins" />
          )}
          <Row title="🔊 App sounds" to="/console/sounds" />
          <Row title="Open the app (tabs)" to="/" />
        </Rows>
      </Card>
    </Screen>
  );
}
