/*
 * Checks whether the stages add up, sends them to the client as a payment schedule and shows how
 * the proposal stands. The checks are made on each render, and a single failed one disables the
 * button, as does a busy plan. The proposal comes from the plan and is compared with its present
 * nodes, so that an answer to an earlier state can be told apart.
 */
import type { ProposalOf } from '#/construction/agreement/proposals';
import { useNoClient } from '#/construction/agreement/useNoClient';
import { isCurrent, sendSchedule } from '#/construction/plan/schedule';
import { checkStages } from '#/construction/plan/stages';
import { useAction } from '#/shell/data/useAction';
import { Card, Notice, PrimaryButton, Stack, Txt } from '#/ui/kit';
import type { Plan } from './usePlan';

/** Whether the stages add up, the button that sends them to the client, and his answer. */
export function ScheduleCard({ plan }: { plan: Plan }) {
  const { floors, groups, proposal } = plan;
  // Affects only the icon and the wording; `checkStages` is given the floors themselves.
  const byFloor = floors.length > 0;
  const checks = checkStages(
    groups.map(({ stage }) => stage),
    floors,
  );
  const { stillNoClient } = useNoClient();
  const generate = useAction(() => plan.hold(sendSchedule(plan.id)), {
    failed: 'Could not generate',
    // Whatever `stillNoClient` returns, unless it is null or undefined, replaces the message that
    // the schedule went to the client.
    done: (count) =>
      stillNoClient() ??
      `${count} milestone(s) prepared and sent to the client to approve. See the Payments tab.`,
  });
  return (
    <Card>
      <Stack gap="xs">
        {checks.map(({ text, ok }) => (
          <Notice
            key={text}
            text={text}
            tone={ok ? 'success' : 'warning'}
            icon={byFloor ? 'apartment' : undefined}
          />
        ))}
      </Stack>
      <PrimaryButton
        label="Generate & send for approval"
        action={generate}
        disabled={plan.busy || checks.some(({ ok }) => !ok)}
      />
      <Txt kind="muted">
        {`Each work stage becomes a payment milestone (amount = its % of ${
          byFloor ? 'that floor’s cost). Every floor must total 100%.' : 'the project cost).'
        } The client approves the schedule before it’s final.`}
      </Txt>
      {proposal ? <Answer proposal={proposal} current={isCurrent(proposal, plan.nodes)} /> : null}
    </Card>
  );
}

function Answer(props: { proposal: ProposalOf<'wbs_schedule'>; current: boolean }) {
  const { status, feedback } = props.proposal;
  if (status === 'pending')
    return (
      <Notice
        tone="warning"
        icon="hourglass_top"
        text="Schedule sent — awaiting client approval."
      />
    );
  if (status === 'rejected')
    return (
      <Notice
        tone="error"
        text={`✗ Client rejected${feedback ? `: ${feedback}` : '.'} Revise and resend.`}
      />
    );
  // This test has to come after pending and rejected, which are shown whether or not the plan has
  // changed, and before accepted: otherwise an approval of the earlier plan would read as an
  // approval of the present one.
  if (!props.current)
    return (
      <Notice
        tone="warning"
        text="The plan has changed since the schedule was sent. Send it for approval again."
      />
    );
  // Any other status shows nothing.
  if (status !== 'accepted') return null;
  return <Notice tone="success" text="✓ Client approved the payment schedule." />;
}
