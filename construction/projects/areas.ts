/*
 * Holds the menu of a project as a table of areas, each with the roles it is offered to. `area`
 * builds a row and its route, and `areasFor` picks a role's rows in the table's order. A new row
 * or a changed role list also changes the counts per role that project.test.ts expects.
 */
import type { Href } from 'expo-router';
import { type ProjectRole, SITE_TEAM } from '#/shell/session/projects';

/**
 * The two sides of the contract pages: agreement, proposals, payments and bills.
 */
const PARTIES: ProjectRole[] = ['builder', 'client'];

type ProjectArea = {
  /**
   * Also the last part of the route, so it must be the name of the screen's path.
   */
  key: string;
  label: string;
  icon: string;
  roles: readonly ProjectRole[];
  route: (projectId: string) => Href;
};

const area = (
  key: string,
  label: string,
  icon: string,
  roles: readonly ProjectRole[],
): ProjectArea => ({
  key,
  label,
  icon,
  roles,
  // Area 'wbs' of project 'p1' leads to `/project/p1/wbs`.
  route: (projectId) => `/project/${projectId}/${key}`,
});

/** The menu of a project's home. It only offers: each screen and the backend keep their own rules. */
export const PROJECT_AREAS = [
  area('wbs', 'Project plan (WBS)', 'account_tree', [...SITE_TEAM, 'client']),
  area('members', 'Members & invites', 'group', ['builder']),
  area('attendance', 'Site attendance', 'location_on', [...SITE_TEAM, 'client', 'subcontractor']),
  area('staff', 'Staff & Payroll', 'badge', ['builder']),
  area('progress', 'Daily progress', 'trending_up', [...SITE_TEAM, 'client']),
  area('inventory', 'Material inventory', 'inventory_2', SITE_TEAM),
  area('quality', 'Quality checks', 'check_circle', SITE_TEAM),
  area('agreement', 'Agreement & cost', 'description', PARTIES),
  area('project-cost', 'Project cost', 'track_changes', SITE_TEAM),
  area('proposals', 'Proposals', 'handshake', PARTIES),
  area('payments', 'Payments', 'payments', PARTIES),
  area('bills', 'Bills (RA)', 'receipt_long', PARTIES),
  area('ledger', 'Ledger & P&L', 'menu_book', ['builder']),
  area('drawings', 'Drawings & revisions', 'architecture', [...SITE_TEAM, 'client', 'consultant']),
  area('material', 'Material requests', 'inventory_2', ['builder', 'supervisor', 'supplier']),
  area('labour', 'Labour & attendance', 'engineering', [...SITE_TEAM, 'subcontractor']),
  area('subcontractor', 'Sub-contractor work', 'construction', [...SITE_TEAM, 'subcontractor']),
  area('community', 'Project community', 'forum', [
    ...SITE_TEAM,
    'client',
    'consultant',
    'supplier',
    'subcontractor',
  ]),
];

/**
 * A role that no row names gets an empty menu.
 */
export const areasFor = (role: ProjectRole) =>
  PROJECT_AREAS.filter(({ roles }) => roles.includes(role));
