/*
 * Reads a project's supervisors and engineers, words their names, roles and pay periods, sets
 * their terms and invites new ones by email. Reads and changes go to the backend as named calls,
 * and addressesIn makes from typed text the kind of list inviteStaff takes.
 */
import { inviteToProject } from '#/accounts/invitations/invitations';
import { call } from '#/shell/data/call';
import { query } from '#/shell/data/queries';

/** The project's supervisors and engineers, with their terms and their status on a day. */
export const listStaff = (p_project: string, p_date: string | null = null) =>
  call('list_staff', { p_project, p_date });
export const staffOf = query('staff', listStaff);
export type StaffMember = Awaited<ReturnType<typeof listStaff>>[number];

/**
 * An empty name falls through to the email as null does.
 */
export const staffName = ({ full_name, email }: StaffMember) => full_name || email || 'Staff';
export const staffRole = ({ project_role }: StaffMember) =>
  project_role === 'engineer' ? 'Engineer' : 'Supervisor';
export const salaryPeriod = (salaryType: string) => (salaryType === 'monthly' ? 'month' : 'day');

export const setStaffEmployment = (terms: {
  projectId: string;
  userId: string;
  salaryType: string;
  salaryAmount: number;
  joinedOn?: string | null;
  /** 0 is Sunday. */
  weeklyOff?: number | null;
  /**
   * Left out, it is sent as true, so pass false again when changing other terms of inactive staff.
   */
  active?: boolean;
}) =>
  call('set_staff_employment', {
    p_project: terms.projectId,
    p_user: terms.userId,
    p_salary_type: terms.salaryType,
    p_salary_amount: terms.salaryAmount,
    p_joined_on: terms.joinedOn ?? null,
    p_weekly_off: terms.weeklyOff ?? null,
    p_active: terms.active ?? true,
  });

export type StaffRole = 'supervisor' | 'engineer';

/**
 * Splits at spaces, line breaks, commas and semicolons; pieces without an @ are dropped silently.
 */
export const addressesIn = (text: string): string[] =>
  text.split(/[\s,;]+/).filter((piece) => piece.includes('@'));

/** Invites one after another, and answers the addresses that failed. */
export async function inviteStaff(projectId: string, role: StaffRole, addresses: string[]) {
  const failed: string[] = [];
  // The catch sits inside the loop, so one failure doesn't stop the later invitations.
  for (const email of addresses)
    await inviteToProject({ projectId, role, email }).catch(() => failed.push(email));
  return failed;
}
