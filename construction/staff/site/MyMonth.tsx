/*
 * Sums up the user's current month and lists their leave requests, with a way to ask for more
 * leave or withdraw a request. Days and leaves load in one query: the days are reduced to three
 * figures, the leaves become rows. The request sheet is opened and closed by a flag and is never
 * unmounted by it, which lets it keep its input.
 */
import { useState } from 'react';
import {
  cancelLeave,
  type LeaveRequest,
  leaveRequestsOf,
  leaveText,
} from '#/construction/staff/leave';
import { countDays, type StaffDayRecord, staffDaysOf } from '#/construction/staff/register';
import { useProject } from '#/construction/useProject';
import { monthBounds } from '#/i18n/days';
import { useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import {
  Card,
  CardTitle,
  Columns,
  GhostButton,
  Loaded,
  Row,
  Rows,
  ShowMore,
  StatTile,
  StatusBadge,
  TextButton,
  Txt,
  useToday,
} from '#/ui/kit';
import { LeaveSheet } from './LeaveSheet';

/** A supervisor's or engineer's own days and leave. It loads apart, so that it never holds up a check-in. */
export function MyMonth({ userId }: { userId: string }) {
  const { id } = useProject();
  // Both bounds follow the current month, so the days asked for move on when the month does. The
  // leave list isn't bound to the month.
  const { from, to } = monthBounds(useToday('month'));
  const month = useData({ days: staffDaysOf(id, userId, from, to), leaves: leaveRequestsOf(id) });
  // Empty until the data arrives, so the leave section stays hidden while the button for a new
  // request can already be used.
  const leaves = month.data?.leaves.rows ?? [];
  const [asking, setAsking] = useState(false);
  return (
    <Card>
      <CardTitle>This month</CardTitle>
      <Loaded
        query={month}
        loading={<Txt tone="neutral">No attendance recorded yet this month.</Txt>}
      >
        {({ days }) => <Figures days={days} />}
      </Loaded>
      <GhostButton label="Request leave" icon="edit_calendar" onPress={() => setAsking(true)} />
      {leaves.length > 0 && (
        <>
          <Txt kind="label">My leave requests</Txt>
          <Rows>
            {leaves.map((leave) => (
              <MyLeave key={leave.id} leave={leave} />
            ))}
          </Rows>
          <ShowMore of={month.data?.leaves} />
        </>
      )}
      <LeaveSheet visible={asking} onClose={() => setAsking(false)} />
    </Card>
  );
}

/**
 * Three present days and one half day show as 3.5. Unpaid leave counts as absent, and weekly offs
 * and holidays appear in none of the tiles, so the three need not add up to the days recorded.
 */
function Figures({ days }: { days: StaffDayRecord[] }) {
  const { present, paidLeave, absent } = countDays(days);
  return (
    <Columns>
      <StatTile label="Present" value={present} tone="success" />
      <StatTile label="Paid leave" value={paidLeave} />
      <StatTile label="Absent" value={absent} />
    </Columns>
  );
}

/**
 * Only a pending request can be withdrawn. Once it is decided, a badge takes the button's place
 * and any decision note shows below the title.
 */
function MyLeave({ leave }: { leave: LeaveRequest }) {
  const cancel = useAction(() => cancelLeave(leave.id), { failed: 'Could not cancel' });
  return (
    <Row
      title={leaveText(leave)}
      meta={leave.decision_note}
      end={
        leave.status === 'pending' ? (
          <TextButton label="Cancel" tone="error" action={cancel} />
        ) : (
          <StatusBadge status={leave.status} table={{ approved: 'success', rejected: 'error' }} />
        )
      }
    />
  );
}
