import { ask, backend } from '#/shell/data/backend';
import { call } from '#/shell/data/call';
import { history, NEWEST } from '#/shell/data/history';
import { query } from '#/shell/data/queries';

export type DailyReport = Awaited<ReturnType<typeof listDailyReports>>[number];

export async function listDailyReports(projectId: string, page = NEWEST) {
  const reports = await ask(
    backend
      .from('daily_reports')
      .select()
      .eq('project_id', projectId)
      .order('report_date', { ascending: false })
      .order('place')
      .range(...page),
  );
  // Two authors may have used one id: a list would show only one of them.
  return reports.map((report) => ({ ...report, id: String(report.place) }));
}
export const dailyReportsOf = history(
  'dailyReports',
  (id: string) => (page) => listDailyReports(id, page),
);

/** Whether this person has closed that day with a report. */
export const hasReported = query(
  'hasReported',
  async (project_id: string, report_date: string, author_id: string) => {
    const own = { project_id, report_date, author_id, verified: true };
    return (await ask(backend.from('daily_reports').select('id').match(own).limit(1))).length > 0;
  },
);

/** The same id from the same author replaces the report. */
export const saveDailyReport = (report: {
  id: string;
  projectId: string;
  date: string;
  summary?: string | null;
  weather?: string | null;
  earnedCost?: number;
  verified?: boolean;
}) =>
  call('save_daily_report', {
    p_id: report.id,
    p_project: report.projectId,
    p_date: report.date,
    p_summary: report.summary ?? null,
    p_weather: report.weather ?? null,
    p_earned: report.earnedCost ?? 0,
    p_verified: report.verified ?? false,
  });
