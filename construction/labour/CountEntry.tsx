/*
 * Shows one labour count with its day, status and heads, and lets a supervisor decide it. Which
 * extra parts appear depends on who looks: a reader who decides gets the two buttons, while the
 * sub-contractor who owns the count gets a line telling him what happens next. Both depend on the
 * status, so an approved count shows just the record. The wording built here for the day, the
 * total and the gang is handed on to the confirmation, so the question names the same entry as the
 * row.
 */
import { prettyDate } from '#/i18n/days';
import { joined } from '#/i18n/words';
import { useAction } from '#/shell/data/useAction';
import {
  Buttons,
  GhostButton,
  IconLine,
  Inline,
  PrimaryButton,
  Stack,
  StatusBadge,
  type StatusTable,
  Txt,
} from '#/ui/kit';
import { labourTotal } from './crew';
import { decideLabourAttendance, type LabourAttendance } from './gangs';
import { labourErr } from './wording';

const STATUS: StatusTable = { approved: 'success', pending: 'warning', rejected: 'error' };

/** One head count in the attendance log. */
export function CountEntry(props: {
  count: LabourAttendance;
  gang?: string;
  decides: boolean;
  /** The approved heads of its gang and day. */
  held: number;
  /** The count is of the sub-contractor who reads it. */
  own: boolean;
}) {
  const { count, gang, decides, held, own } = props;
  const { status, skilled, unskilled, mason, others, notes } = count;
  const day = prettyDate(count.work_date);
  const workers = `${labourTotal(count)} workers`;
  // Gates both the buttons and the waiting line, so a count that has been decided offers no second
  // decision.
  const pending = status === 'pending';
  return (
    <>
      <Stack gap="xs">
        <Inline>
          <Txt kind="strong">{day}</Txt>
          <Inline grow>
            <StatusBadge status={status} table={STATUS} />
          </Inline>
          <Txt kind="strong">{workers}</Txt>
        </Inline>
        <Txt kind="muted">
          Skilled {skilled} · Unskilled {unskilled} · Mason {mason} · Others {others}
        </Txt>
        {gang ? <IconLine icon="subdirectory_arrow_right" text={gang} /> : null}
        {notes ? (
          <Txt kind="muted" style={{ fontStyle: 'italic' }}>
            {notes}
          </Txt>
        ) : null}
      </Stack>
      {decides && pending && (
        <Decision count={count} about={joined(day, workers, gang)} held={held} />
      )}
      {own && pending && (
        <IconLine
          icon="schedule"
          tone="warning"
          text="Supervisor approval ka intezaar — approve hote hi DPR me judega."
        />
      )}
      {own && status === 'rejected' && (
        <IconLine
          icon="close"
          tone="error"
          text="Reject hua — sahi count se dobara entry banaiye."
        />
      )}
    </>
  );
}

/**
 * Holds both actions for one pending count. It is mounted only while the count is pending, so its
 * hooks do not run for the decided entries of a long log.
 */
function Decision(props: { count: LabourAttendance; about: string; held: number }) {
  const { count, about, held } = props;
  // Supervisor and gang may both have written down the same people.
  const adds =
    held > 0 &&
    `Is din ${held} workers pehle se approved hain — ye jod kar ${held + labourTotal(count)} ho jayenge.`;
  // The question adds a warning when heads are already approved for that gang and day. With 12
  // held and a count of 5 it says that the day will come to 17. With none held, adds is false and
  // filter drops it, leaving just the description.
  const approve = useAction(() => decideLabourAttendance(count, true), {
    confirm: {
      title: 'Attendance approve karein?',
      message: [about, adds].filter(Boolean).join('\n\n'),
      label: 'Approve',
    },
    failed: 'Failed',
    explain: labourErr,
  });
  // Rejecting adds nothing to the day's heads, so the question leaves out the total that approving
  // warns about.
  const reject = useAction(() => decideLabourAttendance(count, false), {
    confirm: { title: 'Attendance reject karein?', message: about, label: 'Reject', danger: true },
    failed: 'Failed',
    explain: labourErr,
  });
  // Each button is disabled while the other's action is busy, so one count cannot be sent as
  // approved and rejected at the same time.
  return (
    <Buttons>
      <PrimaryButton label="Approve" tone="success" action={approve} disabled={reject.busy} />
      <GhostButton
        label="Reject"
        icon="close"
        tone="error"
        action={reject}
        disabled={approve.busy}
      />
    </Buttons>
  );
}
