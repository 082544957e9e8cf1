import type { Href } from 'expo-router';
import type { ProjectRole } from '#/shell/session/projects';

const SITE: ProjectRole[] = ['builder', 'supervisor', 'engineer'];
const PARTIES: ProjectRole[] = ['builder', 'client'];

type ProjectArea = {
  key: string;
  label: string;
  icon: string;
  roles: ProjectRole[];
  route: (projectId: string) => Href;
};

const area = (key: string, label: string, icon: string, roles: ProjectRole[]): ProjectArea => ({
  key,
  label,
  icon,
  roles,
  route: (projectId) => `/project/${projectId}/${key}`,
});

/** The menu of a project's home. It only offers: each screen and the backend keep their own rules. */
export const PROJECT_AREAS = [
  area('wbs', 'Project plan (WBS)', 'account_tree', [...SITE, 'client']),
  area('members', 'Members & invites', 'group', ['builder']),
  area('attendance', 'Site attendance', 'location_on', [...SITE, 'client', 'subcontractor']),
  area('staff', 'Staff & Payroll', 'badge', ['builder']),
  area('progress', 'Daily progress', 'trending_up', [...SITE, 'client']),
  area('inventory', 'Material inventory', 'inventory_2', SITE),
  area('quality', 'Quality checks', 'check_circle', SITE),
  area('agreement', 'Agreement & cost', 'description', PARTIES),
  area('project-cost', 'Project cost', 'track_changes', SITE),
  area('proposals', 'Proposals', 'handshake', PARTIES),
  area('payments', 'Payments', 'payments', PARTIES),
  area('bills', 'Bills (RA)', 'receipt_long', PARTIES),
  area('ledger', 'Ledger & P&L', 'menu_book', ['builder']),
  area('drawings', 'Drawings & revisions', 'architecture', [...SITE, 'client', 'consultant']),
  area('material', 'Material requests', 'inventory_2', ['builder', 'supervisor', 'supplier']),
  area('labour', 'Labour & attendance', 'engineering', [...SITE, 'subcontractor']),
  area('subcontractor', 'Sub-contractor work', 'construction', [...SITE, 'subcontractor']),
  area('community', 'Project community', 'forum', [
    ...SITE,
    'client',
    'consultant',
    'supplier',
    'subcontractor',
  ]),
];

export const areasFor = (role: ProjectRole) =>
  PROJECT_AREAS.filter(({ roles }) => roles.includes(role));
