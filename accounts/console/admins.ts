import * as v from '@badrap/valita';
import { ask, backend } from '#/shell/data/backend';
import { call } from '#/shell/data/call';
import { query } from '#/shell/data/queries';

export const ADMIN_POWERS = [
  { key: 'can_create_orgs', label: 'Onboard builders / create organizations' },
  { key: 'can_suspend_orgs', label: 'Suspend organizations' },
] as const;

/** A power that is absent is off. */
const Powers = v.record(v.boolean());
export type Powers = v.Infer<typeof Powers>;

export async function loadAdmins() {
  const admins = await ask(
    backend
      .from('profiles')
      .select('id, full_name, email, app_role, admin_powers')
      .neq('app_role', 'user')
      .order('created_at', { ascending: false }),
  );
  return admins.map((admin) => ({ ...admin, admin_powers: Powers.parse(admin.admin_powers) }));
}
export const allAdmins = query('admins', loadAdmins);
export type Admin = Awaited<ReturnType<typeof loadAdmins>>[number];

export const setAppRole = (target: string, new_role: 'admin' | 'user') =>
  call('set_app_role', { target, new_role });

/** Makes an administrator of the account with this e-mail; false when there is none. */
export async function promoteToAdmin(email: string): Promise<boolean> {
  // Profiles hold their addresses in lower case.
  const [account] = await ask(
    backend.from('profiles').select('id').eq('email', email.toLowerCase()).limit(1),
  );
  if (account) await setAppRole(account.id, 'admin');
  return account !== undefined;
}
