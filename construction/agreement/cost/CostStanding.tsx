/*
 * Puts the state of a cost into words and tones, chosen by the `status` of its latest proposal.
 * `StillSigned` reads the agreement instead and speaks up only during a revision. `ProposalNote`
 * addresses the builder, `ProposedCost` the other side, with a button to the proposals page while
 * an answer is due.
 */
import { router } from 'expo-router';
import type { Agreement } from '#/construction/agreement/agreement';
import { ChangeCard } from '#/construction/agreement/ChangeCard';
import type { ProposalOf } from '#/construction/agreement/proposals';
import { useNoClient } from '#/construction/agreement/useNoClient';
import { proposalTimes } from '#/construction/agreement/wording';
import { useProject } from '#/construction/useProject';
import { formatCurrency } from '#/i18n/numbers';
import { Card, CardTitle, Notice, PrimaryButton, Txt } from '#/ui/kit';

// How the latest cost proposal stands, in the words for each side.

/** While a signed agreement is revised, for both sides: the form and the latest proposal show another cost. */
export function StillSigned({ agreement }: { agreement: Agreement | null }) {
  // A draft is what marks a revision. The amount below is taken from the agreement itself and not
  // from its draft, since the draft holds the cost that isn't accepted yet.
  if (!agreement?.draft) return null;
  const cost = formatCurrency(agreement.total_cost, agreement.currency);
  return (
    <Notice
      icon="lock"
      text={`The signed cost of ${cost} holds until the client accepts a new one.`}
    />
  );
}

export function ProposalNote({ proposal }: { proposal: ProposalOf<'cost'> }) {
  const { status, feedback } = proposal;
  const { noClient } = useNoClient();
  const text = proposalTimes(proposal).join('  ·  ');
  // Only while an answer is awaited does `noClient` matter; if it is set, it goes on a line of its
  // own above the times.
  if (status === 'pending')
    return (
      <Notice
        tone="warning"
        icon="hourglass_top"
        title="Awaiting client approval."
        text={noClient ? `${noClient}\n${text}` : text}
      />
    );
  if (status === 'accepted')
    return <Notice tone="success" title="✓ Client accepted this cost." text={text} />;
  // Pending and accepted have returned by now, so whatever isn't 'rejected' reads as withdrawn. A
  // new status would need its own branch before this one.
  if (status !== 'rejected')
    return <Notice tone="neutral" title="Previous proposal withdrawn." text={text} />;
  const title = `✗ Client rejected${feedback ? `: ${feedback}` : '.'} Revise and resend.`;
  return <Notice tone="error" title={title} text={text} />;
}

/**
 * Other statuses, such as a rejected one, fall back to the plain "Project cost" in `ProposedCost`,
 * as their amount is neither on offer nor agreed.
 */
const TITLES: Record<string, string> = {
  pending: 'Project cost (proposed)',
  accepted: 'Project cost (agreed)',
};

/** What everybody but the builder sees. */
export function ProposedCost({
  proposal,
  locked,
}: {
  proposal?: ProposalOf<'cost'>;
  locked: boolean;
}) {
  const { id, role } = useProject();
  // Returning here also leaves out the `ChangeCard`, so a client sees that card only once there is
  // a proposal.
  if (!proposal)
    return (
      <Card>
        <CardTitle>Project cost</CardTitle>
        <Txt tone="neutral">
          No proposal yet. Your builder hasn’t sent a project cost for approval.
        </Txt>
      </Card>
    );
  // At most one of the three endings below is drawn. A status that is neither pending, rejected
  // nor accepted shows just the amount and the times.
  const { status, amount, payload } = proposal;
  return (
    <>
      <Card>
        <CardTitle>{TITLES[status] ?? 'Project cost'}</CardTitle>
        {/* In its own currency: the builder may have saved another since. */}
        <Txt kind="title">{formatCurrency(amount, payload.currency)}</Txt>
        <Txt kind="muted">{proposalTimes(proposal).join('\n')}</Txt>
        {status === 'pending' && (
          <PrimaryButton
            label="Review & respond →"
            onPress={() => router.push(`/project/${id}/proposals`)}
          />
        )}
        {status === 'rejected' && <Txt>You rejected this. Awaiting a revised proposal.</Txt>}
        {status === 'accepted' && (
          <Txt kind="strong" tone="success">
            ✓ You approved this cost.
          </Txt>
        )}
      </Card>
      {role === 'client' && <ChangeCard locked={locked} />}
    </>
  );
}
