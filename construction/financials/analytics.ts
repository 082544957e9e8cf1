import * as v from '@badrap/valita';
import { call } from '#/shell/data/call';
import { query } from '#/shell/data/queries';

const amount = v.number().nullable();
const AnalyticsPoint = v.object({ period: v.string(), pv: amount, ev: amount, ac: amount });
const ProjectAnalytics = v.object({ series: v.array(AnalyticsPoint) });

/** Totals to date at the end of a period. */
export type AnalyticsPoint = v.Infer<typeof AnalyticsPoint>;
export type ProjectAnalytics = v.Infer<typeof ProjectAnalytics>;

/** Oldest first. Null where there is nothing to show, and on a backend that is too old to know. */
export const getProjectAnalytics = (p_project: string, p_bucket: 'week' | 'month' = 'month') =>
  call('get_project_analytics', { p_project, p_bucket }, ProjectAnalytics.nullable()).catch(
    (error) => {
      if (isMissingFn(error)) return null;
      throw error;
    },
  );
export const analyticsOf = query('analytics', getProjectAnalytics);

const isMissingFn = ({ code = '', message = '' }: { code?: string; message?: string }) =>
  ['PGRST202', '42883'].includes(code) ||
  /get_project_analytics|find the function|does not exist/i.test(message);
