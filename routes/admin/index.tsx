/*
 * Lets administrators go through the accounts by tab, search them and move on to batches or
 * notifications. All accounts are loaded at once and portalLists sorts them into lists on each
 * render, using the search text. The chosen tab normally names the list on show, except that a
 * super admin's search among the admins brings up the accounts that can be promoted.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { ConsoleGate } from '#/accounts/console/ConsoleGate';
import { useTranslation } from '#/i18n';
import { AccountCard } from '#/learning/class/AccountCard';
import { allBatches } from '#/learning/class/batches';
import { allAccounts, PORTAL_TABS, type PortalTab, portalLists } from '#/learning/class/portal';
import { useChanges } from '#/shell/data/live';
import { useData } from '#/shell/data/queries';
import { useAuth } from '#/shell/session/session';
import { Inline, ListScreen, SearchField, Tabs, TextButton, Txt } from '#/ui/kit';

/**
 * Text for an empty list, by the list on show and not by the tab, which is why promotable has an
 * entry. The const assertion keeps the exact keys for the translator.
 */
const EMPTY = {
  requests: 'admin.emptyRequests',
  approved: 'admin.emptyApproved',
  revoked: 'admin.emptyRevoked',
  admin: 'admin.emptyAdmins',
  promotable: 'admin.emptyPromotable',
} as const;

export default function AdminPortalScreen() {
  return (
    <ConsoleGate otherwise="/">
      <AdminPortal />
    </ConsoleGate>
  );
}

function AdminPortal() {
  const { t } = useTranslation();
  const { profile } = useAuth();
  const data = useData({ accounts: allAccounts(), batches: allBatches() });
  // The star takes in every kind of change to profiles, since an insert, update or delete can each
  // alter the lists.
  useChanges('admin-all', [{ table: 'profiles', event: '*' }], { settle: 300 });
  const [tab, setTab] = useState<PortalTab>('requests');
  const [search, setSearch] = useState('');

  // Without data the lists are built from no accounts, so the tab labels below show "…" instead of
  // a misleading 0.
  const lists = portalLists(data.data?.accounts ?? [], search);
  const promotes = tab === 'admin' && profile?.app_role === 'super_admin';
  // On the admin tab a super admin who types "ann" sees promotable accounts, while an empty or
  // blank search keeps the admins. An ordinary admin typing the same stays on the admin list.
  const list = promotes && search.trim() ? 'promotable' : tab;

  return (
    <ListScreen
      data={data}
      top={
        <>
          <Tabs
            tight
            options={PORTAL_TABS.map((key) => ({
              key,
              label: t(`admin.tabs.${key}`, { n: data.data ? lists[key].length : '…' }),
            }))}
            value={tab}
            onChange={(key) => {
              // The search is emptied along with the change of tab; otherwise text typed under
              // requests would turn a super admin's admin tab straight into the promotable list.
              setTab(key);
              setSearch('');
            }}
          />
          <SearchField
            placeholder={t(promotes ? 'admin.searchPromote' : 'admin.searchPlaceholder')}
            value={search}
            onChange={setSearch}
          />
          <Inline between wrap gap="xs">
            <TextButton
              label={t('admin.manageBatches')}
              onPress={() => router.push('/admin/batches')}
            />
            <TextButton
              label={t('admin.sendNotification')}
              onPress={() => router.push('/admin/notify')}
            />
          </Inline>
          {list === 'promotable' && <Txt kind="muted">{t('admin.promoteHint')}</Txt>}
        </>
      }
      rows={() => lists[list]}
      row={(account, { batches }) => (
        <AccountCard account={account} list={list} batches={batches} />
      )}
      empty={t(EMPTY[list])}
    />
  );
}
