/*
 * Lists a project's proposals and lets the two sides act on them. While a proposal is pending, the
 * client can accept or reject it and the builder can withdraw it; after that the card just tells
 * the outcome. Each deed goes through `useAction`, which asks for a confirmation or a reason
 * first, and all of them word their errors with `agreementErr`.
 */
import { ProposalDetail } from '#/construction/agreement/ProposalDetail';
import {
  decideProposal,
  PROPOSAL_KIND_LABEL,
  type Proposal,
  proposalsOf,
  withdrawProposal,
} from '#/construction/agreement/proposals';
import { agreementErr, proposalTimes } from '#/construction/agreement/wording';
import { useProject } from '#/construction/useProject';
import { formatCurrency } from '#/i18n/numbers';
import { useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import {
  Buttons,
  Card,
  EmptyState,
  GhostButton,
  Inline,
  ListScreen,
  Notice,
  PrimaryButton,
  ShowMore,
  Stack,
  StatusBadge,
  type StatusTable,
  Txt,
} from '#/ui/kit';

/**
 * The badge's tone for each status a proposal can have; a new status needs its entry here.
 */
const STATUS: StatusTable = {
  pending: 'warning',
  accepted: 'success',
  rejected: 'error',
  withdrawn: 'neutral',
};

export default function ProposalsScreen() {
  const { id, has } = useProject();
  const data = useData({ proposals: proposalsOf(id) });
  // An empty list means something different to each side: the client waits for a proposal, while
  // the others are told where to send one from.
  const text = has('client')
    ? 'Your builder hasn’t sent any proposal yet. When they do, it will appear here for you to accept or reject.'
    : 'Send a project cost, material list, escalation or payment schedule from its section to propose it to the client.';
  return (
    <ListScreen
      data={data}
      rows={({ proposals }) => proposals.rows}
      footer={({ proposals }) => <ShowMore of={proposals} />}
      row={(proposal) => <ProposalCard proposal={proposal} />}
      empty={<EmptyState icon="inbox" title="No proposal yet" text={text} />}
    />
  );
}

/**
 * The amount is tested against null, not for truth, so an amount of 0 is still shown. Feedback
 * shows only on a rejected proposal that has some. The buttons need both the pending status and
 * the right role.
 */
function ProposalCard({ proposal }: { proposal: Proposal }) {
  const { has } = useProject();
  const { id, kind, status, title, amount, feedback, payload } = proposal;
  return (
    <Card>
      <Stack gap="xs">
        <Inline between>
          <Txt kind="label">{PROPOSAL_KIND_LABEL[kind]}</Txt>
          <StatusBadge status={status} table={STATUS} />
        </Inline>
        {title ? <Txt kind="strong">{title}</Txt> : null}
        <ProposalDetail proposal={proposal} />
      </Stack>
      <Stack gap="xs">
        {amount !== null && (
          <Txt kind="figure" tone="success">
            {formatCurrency(amount, payload.currency)}
          </Txt>
        )}
        <Txt kind="muted">{proposalTimes(proposal).join('\n')}</Txt>
      </Stack>
      {status === 'rejected' && feedback ? (
        <Notice tone="error" title="Client feedback" text={feedback} />
      ) : null}
      {status === 'pending' && has('client') && <Decide id={id} />}
      {status === 'pending' && has('builder') && <Withdraw id={id} />}
    </Card>
  );
}

/**
 * The two actions disable each other's button while they run, so that one proposal can't be
 * accepted and rejected at the same time from this card.
 */
function Decide({ id }: { id: string }) {
  // Accepting asks the client to solve an addition first, which a stray tap can't do.
  const accept = useAction(() => decideProposal(id, true), {
    sum: {
      op: '+',
      title: 'Confirm acceptance',
      message: 'Solve to confirm you accept this proposal.',
      label: 'Accept',
    },
    failed: 'Could not accept',
    explain: agreementErr,
    sound: 'acceptance',
  });
  // The reason typed in the prompt arrives as `feedback` and goes along with the rejection. It is
  // required: `missing` holds the message for an empty one.
  const reject = useAction((feedback) => decideProposal(id, false, feedback), {
    reason: {
      title: 'Reject proposal',
      message: 'Tell the builder what to change (required).',
      placeholder: 'Your feedback…',
      missing: ['Feedback required', 'Please write why you are rejecting.'],
    },
    failed: 'Could not reject',
    explain: agreementErr,
  });
  return (
    <Buttons>
      <GhostButton label="Reject" tone="error" action={reject} disabled={accept.busy} />
      <PrimaryButton label="Accept" tone="success" action={accept} disabled={reject.busy} />
    </Buttons>
  );
}

/**
 * The builder's side of a pending proposal: it says who is awaited and offers the way back, after
 * a confirmation.
 */
function Withdraw({ id }: { id: string }) {
  const withdraw = useAction(() => withdrawProposal(id), {
    confirm: {
      title: 'Withdraw proposal?',
      message: 'The client will no longer be able to act on it.',
      label: 'Withdraw',
      danger: true,
    },
    failed: 'Could not withdraw',
    explain: agreementErr,
  });
  return (
    <Inline between>
      <Txt tone="warning">Awaiting client</Txt>
      <GhostButton small label="Withdraw" tone="neutral" action={withdraw} />
    </Inline>
  );
}
