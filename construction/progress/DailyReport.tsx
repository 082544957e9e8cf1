/*
 * Lets the signed-in user close a day of a project with a report, and draws one row for a stored
 * report. SubmitReport first asks hasReported whether this user has a verified report for the
 * date, then shows either the submit button or a success notice with a way to submit again. Both
 * run the same action, which saves with verified set, the flag hasReported matches on.
 */
import { useProject } from '#/construction/useProject';
import { dayLabel, prettyDate } from '#/i18n/days';
import { useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import { useAuth } from '#/shell/session/session';
import {
  Badge,
  Card,
  Inline,
  Notice,
  PrimaryButton,
  Stack,
  TextButton,
  Txt,
  useToday,
} from '#/ui/kit';
import { type DailyReport, hasReported, saveDailyReport } from './reports';

/** Closes the user's day. The report holds no figures: they stay in the day's records. */
export function SubmitReport({ date }: { date: string }) {
  const { id: projectId } = useProject();
  const userId = useAuth().userId ?? '';
  const today = useToday();
  const label = dayLabel(date);
  // The id is built from project, date and the first eight characters of the user id, so a second
  // submission for the day sends the same id and replaces the first.
  const submit = useAction(
    () =>
      saveDailyReport({
        id: `dprday_${projectId}_${date}_${userId.slice(0, 8)}`,
        projectId,
        date,
        summary: `DPR for ${label} — see today’s work, labour & material.`,
        verified: true,
      }),
    {
      failed: 'Could not submit',
      sound: 'submission',
      done: 'DPR submitted — today’s report is saved and visible to the client.',
    },
  );
  const { data, error } = useData({ submitted: hasReported(projectId, date, userId) });
  // Waits for the answer, so the submit button doesn't flash up for someone who has already
  // reported. After an error there is no data, and the submit button shows.
  if (!data && !error) return null;
  return (
    <Card>
      {data?.submitted ? (
        <>
          <Notice
            tone="success"
            icon="check_circle"
            text={`DPR submitted${date === today ? ' (aaj)' : ` — ${label}`}`}
          />
          <TextButton label="Dobara submit karein" action={submit} />
        </>
      ) : (
        <PrimaryButton label={`Submit ${label} report`} icon="check" action={submit} />
      )}
    </Card>
  );
}

export function ReportRow({ report }: { report: DailyReport }) {
  // SubmitReport passes no earnedCost, so saveDailyReport sends 0 for it; the value line needs an
  // amount above 0.
  const { has, money } = useProject();
  return (
    <Stack gap="xs">
      <Inline between>
        <Txt kind="strong">{prettyDate(report.report_date)}</Txt>
        {report.verified ? <Badge label="Verified" tone="success" /> : <Badge label="Draft" />}
      </Inline>
      {report.summary ? <Txt kind="small">{report.summary}</Txt> : null}
      {has('builder', 'client') && report.earned_cost > 0 && (
        <Txt kind="strong" tone="success">
          Value: {money(report.earned_cost)}
        </Txt>
      )}
    </Stack>
  );
}
