import { useLocalSearchParams } from 'expo-router';
import { currencySign, formatCurrency, formatRate } from '#/i18n/numbers';
import { useData } from '#/shell/data/queries';
import { useMembership } from '#/shell/session/membership';
import { isProjectRole, type ProjectRole, projectOf } from '#/shell/session/projects';
import { useAuth } from '#/shell/session/session';

/** The project of a screen under /project/[id], and what the user is in it. */
export function useProject() {
  const { id } = useLocalSearchParams<{ id: string }>();
  const { isAdmin } = useAuth();
  const own = useMembership().projects.find((one) => one.project_id === id)?.project_role;
  const role = isProjectRole(own) ? own : isAdmin ? 'builder' : null;
  const project = useData({ project: projectOf(id) }).data?.project;
  return {
    id,
    /** Undefined until it is loaded. A screen that can't do without it asks for `projectOf(id)`. */
    project,
    /** The membership's; an administrator without one is a builder. */
    role,
    /** Whether the user has one of these roles. An administrator always counts as a builder too. */
    has: (...roles: ProjectRole[]): boolean =>
      roles.some((one) => one === role || (one === 'builder' && isAdmin)),
    /** An amount in the project's currency. */
    money: (amount: number | null | undefined, form?: 'compact'): string =>
      formatCurrency(amount, project?.currency, form),
    /** The price of one unit, with its paise. */
    price: (rate: number): string => formatRate(rate, project?.currency),
    /** What the project's amounts are typed in: ₹, AED. */
    sign: currencySign(project?.currency),
  };
}
