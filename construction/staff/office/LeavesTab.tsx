/*
 * Lets a manager decide leave requests and look back on the decided ones. Two queries load
 * together: the pending requests fill the upper card, where each row sends its own decision, and
 * the general list, less its pending rows, becomes the history. That list is extended through
 * ShowMore.
 */
import {
  decideLeave,
  type LeaveRequest,
  leaveRequestsOf,
  leaveText,
  pendingLeavesOf,
} from '#/construction/staff/leave';
import { useProject } from '#/construction/useProject';
import { useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import {
  Buttons,
  Card,
  GhostButton,
  ListCard,
  PrimaryButton,
  Row,
  Rows,
  SectionTitle,
  ShowMore,
  StatusBadge,
  Txt,
} from '#/ui/kit';

/**
 * Has no tone for pending, as the history filters those rows out before a badge is drawn.
 */
const OUTCOMES = { approved: 'success', rejected: 'error', cancelled: 'error' } as const;

export function LeavesTab() {
  const { id } = useProject();
  const data = useData({ leaves: leaveRequestsOf(id), pending: pendingLeavesOf(id) });
  // Empty until the data is there, which hides the whole History section, title included. Pending
  // rows are dropped because the card above already shows them.
  const decided = data.data?.leaves.rows.filter(({ status }) => status !== 'pending') ?? [];
  return (
    <>
      <ListCard
        title="Pending"
        data={data}
        rows={({ pending }) => pending}
        row={(leave) => <Pending leave={leave} />}
        empty="No pending leave requests."
      />
      {decided.length > 0 && (
        <>
          <SectionTitle title="History" />
          <Card>
            <Rows>
              {decided.map((leave) => (
                <Row
                  key={leave.id}
                  title={leave.user_name || 'Staff'}
                  meta={leaveText(leave)}
                  end={<StatusBadge status={leave.status} table={OUTCOMES} />}
                />
              ))}
            </Rows>
          </Card>
          <ShowMore of={data.data?.leaves} />
        </>
      )}
    </>
  );
}

/**
 * Approving and rejecting are separate actions with separate busy states. Each button is disabled
 * while the other action runs, so one request can't be sent both decisions at once from this row.
 */
function Pending({ leave }: { leave: LeaveRequest }) {
  const failed = 'Could not update';
  const approve = useAction(() => decideLeave(leave.id, true), { failed, sound: 'acceptance' });
  const reject = useAction(() => decideLeave(leave.id, false), { failed });
  return (
    <>
      <Row title={leave.user_name || 'Staff'} meta={leaveText(leave)}>
        {leave.reason ? (
          <Txt kind="small" style={{ fontStyle: 'italic' }}>
            “{leave.reason}”
          </Txt>
        ) : null}
      </Row>
      <Buttons>
        <GhostButton label="Reject" tone="error" action={reject} disabled={approve.busy} />
        <PrimaryButton label="Approve" tone="success" action={approve} disabled={reject.busy} />
      </Buttons>
    </>
  );
}
