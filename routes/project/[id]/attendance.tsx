/*
 * Shows who is on site today and lets people record their own day. The role decides both which
 * cards are drawn and which queries are sent, so the two have to be changed together. The site
 * fence is worked out from the project and goes to the warning, to the builder's fence card and
 * into the site actions, which the day card and the fence card share.
 */
import { attendanceOf, attendanceSummaryOf, myAttendanceOf } from '#/construction/staff/attendance';
import { fenceOf } from '#/construction/staff/fence';
import { DayReport } from '#/construction/staff/site/DayReport';
import { FenceCard } from '#/construction/staff/site/FenceCard';
import { MyDay } from '#/construction/staff/site/MyDay';
import { MyMonth } from '#/construction/staff/site/MyMonth';
import { useSiteActions } from '#/construction/staff/site/useSiteActions';
import { useProject } from '#/construction/useProject';
import { reload, useData } from '#/shell/data/queries';
import { useMembership } from '#/shell/session/membership';
import { projectOf } from '#/shell/session/projects';
import { useAuth } from '#/shell/session/session';
import { Card, Columns, Notice, Row, Screen, StatTile } from '#/ui/kit';

export default function AttendanceScreen() {
  const { id, project, role, has } = useProject();
  const { ready } = useMembership(); // before that a builder would be told to ask the builder
  const userId = useAuth().userId ?? '';
  // An administrator who is a member keeps that role's cards, but reads everybody's day.
  const builder = role === 'builder';
  const manager = has('builder');
  // These roles read the day report as the manager does, and also get the card for their own
  // month.
  const staff = has('supervisor', 'engineer');
  // Decides the personal shift query and the day card together. Without the query the card would
  // have no shift to show.
  const checksIn = builder || staff || has('subcontractor');

  // A condition that fails leaves false in place of a query, and the card that needs it is skipped
  // below. The project's result is not read from here: the fence comes from the project that
  // useProject gives.
  const data = useData({
    project: projectOf(id),
    summary: attendanceSummaryOf(id),
    shift: checksIn && myAttendanceOf(id, userId),
    rows: (manager || staff) && attendanceOf(id),
  });
  // Null both when there is no project yet and when fenceOf finds no fence, and null is what
  // brings up the warning.
  const fence = project ? fenceOf(project) : null;
  const actions = useSiteActions(id, fence);

  // While membership is not ready the data is withheld even if it has loaded, so no card is drawn
  // for a role that may still change.
  return (
    <Screen
      data={ready ? data : { ...data, data: undefined }}
      refresh={{ refetch: () => reload() }}
    >
      {({ summary, shift, rows }) => (
        <>
          <Card>
            <Columns>
              <StatTile label="On site now" value={summary.on_site} tone="success" />
              <StatTile label="Checked in" value={summary.checked_in} />
              <StatTile label="Checked out" value={summary.checked_out} />
            </Columns>
          </Card>
          {!fence && (
            <Notice
              tone="warning"
              icon="location_off"
              text={
                builder
                  ? 'Set the site location below so attendance can verify on-site presence.'
                  : 'The site location isn’t set yet — ask the builder to set it.'
              }
            />
          )}
          {builder && (
            <Card>
              <Row
                icon="badge"
                title="Staff & Payroll"
                meta="Salaries, daily attendance, leave approvals & monthly pay"
                to={`/project/${id}/staff`}
              />
            </Card>
          )}
          {checksIn && <MyDay shift={shift} actions={actions} />}
          {staff && <MyMonth userId={userId} />}
          {builder && <FenceCard fence={fence} actions={actions} />}
          {rows && <DayReport rows={rows} manager={manager} />}
        </>
      )}
    </Screen>
  );
}
