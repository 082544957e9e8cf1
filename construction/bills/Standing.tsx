/*
 * Sums up a client dashboard: three tiles, a notice on the advance, then the next payment and the
 * approved extras where there are any. The notice is exported separately and takes its text for a
 * lasting advance from the caller, while the text for a used-up one is fixed. Nothing is
 * calculated here; the sums are shown as they come.
 */
import { useProject } from '#/construction/useProject';
import { prettyDate } from '#/i18n/days';
import { formatExtra } from '#/i18n/numbers';
import { Card, Columns, IconLine, Notice, Panel, Row, StatTile, Txt } from '#/ui/kit';
import type { ClientDashboard } from './dashboard';

/** Where builder and client stand with each other. */
export function Standing({ sums }: { sums: ClientDashboard }) {
  const { money } = useProject();
  const next = sums.next_milestone;
  // The line on extras tests for a total other than 0, so one that lowers the cost is shown too.
  return (
    <Card>
      <Columns>
        <StatTile label="Payable" value={money(sums.payable_total, 'compact')} />
        <StatTile
          label="Paid (confirmed)"
          value={money(sums.paid_total, 'compact')}
          tone="success"
        />
        <StatTile label="Due now" value={money(sums.due_total, 'compact')} tone="warning" />
      </Columns>
      <Advance
        sums={sums}
        whileLeft={`Diya ${money(sums.paid_total)} · kaam hua ${money(sums.earned_value)} · balance ${money(sums.advance_remaining)}`}
      />
      {next && (
        <Panel>
          <Txt kind="label">Next payment</Txt>
          <Row
            title={`${next.title} · ${money(next.amount)}`}
            meta={next.due_on && `Due ${prettyDate(next.due_on)}`}
          />
        </Panel>
      )}
      {sums.escalation_total !== 0 && (
        <Txt kind="muted">{`Includes ${formatExtra(sums.escalation_total, sums.currency)} approved escalation / extra work`}</Txt>
      )}
    </Card>
  );
}

/** Whether the client's payments still run ahead of the work; `whileLeft` is the text while they do. */
export function Advance({ sums, whileLeft }: { sums: ClientDashboard; whileLeft: string }) {
  const { money } = useProject();
  // An advance of exactly 0 counts as used up, so the warning starts there and not only below it.
  const left = sums.advance_remaining > 0;
  const usedUp = `Advance khatam — kaam ${money(sums.earned_value)}, paid ${money(sums.paid_total)}`;
  // The predicted date appears in both states, and is left out when there is none.
  return (
    <Notice
      tone={left ? 'success' : 'warning'}
      icon={left ? 'savings' : 'warning'}
      text={left ? whileLeft : usedUp}
    >
      {sums.predicted_next_due ? (
        <IconLine
          icon="event"
          tone="secondary"
          text={`Is raftaar par next payment ~${prettyDate(sums.predicted_next_due)}`}
        />
      ) : null}
    </Notice>
  );
}
