/*
 * Shows how a project's work goes day by day, above a list of its daily reports. The outer
 * component settles who may look; the inner one loads the data and holds the chosen day, which the
 * stepper, the day's section and the report form share. Live changes to checks and issues reload
 * the day's work.
 */
import { useLocalSearchParams } from 'expo-router';
import { dashboardOf } from '#/construction/bills/dashboard';
import { Only } from '#/construction/Only';
import { ReportRow, SubmitReport } from '#/construction/progress/DailyReport';
import { DaySection } from '#/construction/progress/DaySection';
import { ProgressCard } from '#/construction/progress/ProgressCard';
import { dailyReportsOf } from '#/construction/progress/reports';
import { reloadWorkDay } from '#/construction/progress/workDay';
import { useProject } from '#/construction/useProject';
import { dayLabel } from '#/i18n/days';
import { useChanges } from '#/shell/data/live';
import { reload, useData } from '#/shell/data/queries';
import { SITE_TEAM } from '#/shell/session/projects';
import { DayStepper, ListScreen, SectionTitle, ShowMore, SkeletonCard, useDay } from '#/ui/kit';

export default function ProgressScreen() {
  const { has } = useProject();
  const canEdit = has(...SITE_TEAM);
  return (
    <Only when={canEdit || has('client')} text="Aapke role ke liye ye screen available nahi hai">
      <Progress canEdit={canEdit} />
    </Only>
  );
}

/**
 * Kept apart from the screen so that its queries and its live subscription start only once `Only`
 * renders it.
 */
function Progress({ canEdit }: { canEdit: boolean }) {
  const { id } = useProject();
  const { seg } = useLocalSearchParams<{ seg?: string }>();
  const day = useDay();
  const date = day.value;
  const data = useData({ dashboard: dashboardOf(id), reports: dailyReportsOf(id) });
  const dashboard = data.data?.dashboard;
  // An error ends the loading state too, or the skeleton would stay on screen after a failed load.
  const loading = !data.data && !data.error;

  // Two tables times two events give four subscriptions, each narrowed to this project's rows.
  // Deletions are not among them.
  useChanges(
    `dpr:${id}`,
    ['work_quality_checks', 'work_issues'].flatMap((table) =>
      (['INSERT', 'UPDATE'] as const).map((event) => ({
        table,
        event,
        filter: `project_id=eq.${id}`,
      })),
    ),
    { settle: 800, onChange: reloadWorkDay },
  );

  // `seg` from the address is the key of the day's section, so opening another segment mounts that
  // section afresh instead of keeping its old state.
  return (
    <ListScreen
      // A pull also loads the tab that is shown.
      data={{ ...data, refetch: () => reload() }}
      top={
        <>
          {dashboard && <ProgressCard dashboard={dashboard} />}
          {loading && <SkeletonCard />}
          <DayStepper {...day} label={dayLabel(date)} backLabel="Jump to today" />
          <DaySection key={seg} day={day} canEdit={canEdit} seg={seg} />
          {canEdit && <SubmitReport date={date} />}
          <SectionTitle title="Daily reports" />
        </>
      }
      divided
      rows={({ reports }) => reports.rows}
      footer={({ reports }) => <ShowMore of={reports} />}
      row={(report) => <ReportRow report={report} />}
      empty="No reports yet."
    />
  );
}
