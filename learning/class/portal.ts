import { contains, titleCased } from '#/i18n/words';
import { ask, backend } from '#/shell/data/backend';
import { call } from '#/shell/data/call';
import { query } from '#/shell/data/queries';

async function listAccounts() {
  const accounts = await ask(
    backend
      .from('profiles')
      .select('id, full_name, email, mobile, status, app_role, role, role_other, enrollment_no')
      .order('created_at', { ascending: false })
      .order('id'),
  );
  // Housekeeping for a backend without nightly jobs.
  call('purge_old_notifications').catch(() => {});
  return accounts;
}
export const allAccounts = query('accounts', listAccounts);
export type Account = Awaited<ReturnType<typeof listAccounts>>[number];

export const PORTAL_TABS = ['requests', 'approved', 'revoked', 'admin'] as const;
export type PortalTab = (typeof PORTAL_TABS)[number];
/** `promotable` stands in the administrators' tab while a super administrator searches there. */
export type PortalList = PortalTab | 'promotable';

/** The accounts that match a search, in the portal's lists. */
export function portalLists(accounts: Account[], search: string): Record<PortalList, Account[]> {
  const wanted = search.trim();
  const found = accounts.filter(({ full_name, email, mobile }) =>
    [full_name, email, mobile].some((text) => contains(text, wanted)),
  );
  const approved = found.filter(({ status }) => status === 'approved');
  return {
    requests: found.filter(({ status }) => status === 'pending'),
    approved,
    revoked: found.filter(({ status }) => status === 'rejected'),
    admin: found.filter(({ app_role }) => app_role !== 'user'),
    promotable: approved.filter(({ app_role }) => app_role === 'user'),
  };
}

/** What somebody says he is: "Other (Site Clerk)". */
export function roleLine({ role, role_other }: Pick<Account, 'role' | 'role_other'>): string {
  const line = role === 'other' && role_other ? `${role} (${role_other})` : role || '—';
  return titleCased(line);
}
