import { ask, backend } from '#/shell/data/backend';
import { call } from '#/shell/data/call';
import { query } from '#/shell/data/queries';
import type { StatusTable } from '#/ui/kit';

/** A new account works at once, so one that nobody has approved yet is "Active". */
export const ACCOUNT_STATUS: StatusTable = {
  rejected: ['Banned', 'error'],
  pending: ['Active', 'success'],
  approved: ['Approved', 'success'],
};

export const APP_ROLE_LABEL: Record<string, string> = {
  admin: 'Admin',
  super_admin: 'Super admin',
};

const LISTED = 50;

/** The newest accounts whose e-mail contains the text. */
export function loadUsers(text: string) {
  const users = backend
    .from('profiles')
    .select('id, full_name, email, mobile, status, app_role, role, created_at')
    .order('created_at', { ascending: false })
    .limit(LISTED);
  return ask(text ? users.ilike('email', `%${text.replace(/[\\%_]/g, '\\$&')}%`) : users);
}
export const usersLike = query('users', loadUsers);
export type User = Awaited<ReturnType<typeof loadUsers>>[number];

/** Also lifts a ban. Without a batch a student stays in the one he has. */
export const approveUser = (target: string, batch?: string) =>
  call('approve_user', { target, batch });

export const rejectUser = (target: string) => call('reject_user', { target });
