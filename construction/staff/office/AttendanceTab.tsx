/*
 * Shows the staff of one project on a chosen day and lets their attendance be marked. The day
 * selects the list that is loaded and is also the date each mark is saved under. Marking everybody
 * and marking one person picked in the sheet share one action, so its busy state also keeps the
 * sheet from opening while a save is running.
 */
import { useState } from 'react';
import {
  ATT_STATUS_LABEL,
  MARKABLE_STATUSES,
  markAttendance,
  type StaffDayStatus,
} from '#/construction/staff/register';
import { type StaffMember, staffName, staffOf, staffRole } from '#/construction/staff/staff';
import { useProject } from '#/construction/useProject';
import { dayLabel } from '#/i18n/days';
import { useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import {
  Badge,
  Card,
  DayStepper,
  EmptyState,
  GhostButton,
  Loaded,
  Row,
  Rows,
  Sheet,
  type Tone,
  Txt,
  useDay,
} from '#/ui/kit';

/**
 * Typed as a full record, so a new status does not compile until it has a tone here.
 */
const TONES: Record<StaffDayStatus, Tone> = {
  present: 'success',
  absent: 'error',
  half_day: 'warning',
  paid_leave: 'secondary',
  leave: 'error',
  week_off: 'neutral',
  holiday: 'secondary',
};

export function AttendanceTab() {
  const { id: projectId } = useProject();
  const day = useDay();
  const date = day.value;
  const data = useData({ staff: staffOf(projectId, date) });
  const [picked, setPicked] = useState<StaffMember | null>(null);
  const mark = useAction(
    async (people: StaffMember[], status: StaffDayStatus, unmarked: boolean) => {
      // One person at a time: the first failure ends the loop, those before it stay marked and
      // those after it are not tried.
      for (const { user_id } of people)
        await markAttendance({ projectId, userId: user_id, date, status, unmarked });
    },
    { failed: 'Could not save' },
  );
  // Leaves out whoever already has a status in the loaded list, so a day marked absent is not
  // overwritten. The final `true` passes on that these people were unmarked.
  const markAllPresent = (staff: StaffMember[]) =>
    mark.run(
      staff.filter(({ status }) => !status),
      'present',
      true,
    );
  // Closing the sheet first is harmless: `picked` keeps its value within this render, so the
  // person is still known on the next line. The `false` lets a status that is already there be
  // corrected.
  const choose = (status: StaffDayStatus) => {
    setPicked(null);
    if (picked) void mark.run([picked], status, false);
  };

  return (
    <>
      <DayStepper {...day} label={dayLabel(date)} backLabel="Jump to today" />
      <Loaded query={data}>
        {({ staff }) =>
          staff.length === 0 ? (
            <EmptyState icon="badge" text="No site staff yet." />
          ) : (
            <Card>
              <GhostButton
                label="Mark all unmarked as present"
                loading={mark.busy}
                onPress={() => markAllPresent(staff)}
              />
              <Rows>
                {staff.map((member) => (
                  <Row
                    key={member.user_id}
                    title={staffName(member)}
                    meta={staffRole(member)}
                    end={<DayBadge status={member.status} />}
                    onPress={() => mark.busy || setPicked(member)}
                  />
                ))}
              </Rows>
              <Txt kind="muted">
                Staff who GPS check-in are auto-marked present. Tap anyone to correct their day.
              </Txt>
            </Card>
          )
        }
      </Loaded>
      <Sheet
        dismissable
        visible={!!picked}
        title={`${picked?.full_name || 'Staff'} · ${dayLabel(date)}`}
        onClose={() => setPicked(null)}
      >
        <Rows style={{ marginVertical: 0 }}>
          {MARKABLE_STATUSES.map((status) => (
            <Row
              key={status}
              icon={
                <Txt aria-hidden tone={TONES[status]}>
                  ●
                </Txt>
              }
              title={ATT_STATUS_LABEL[status]}
              arrow={false}
              onPress={() => choose(status)}
            />
          ))}
        </Rows>
      </Sheet>
    </>
  );
}

/**
 * The status arrives as plain text, so it is looked up among the markable ones; null and an
 * unknown word both show "Tap to set".
 */
function DayBadge({ status }: { status: string | null }) {
  const known = MARKABLE_STATUSES.find((one) => one === status);
  return known ? (
    <Badge label={ATT_STATUS_LABEL[known]} tone={TONES[known]} />
  ) : (
    <Badge label="Tap to set" />
  );
}
