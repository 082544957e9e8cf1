/*
 * Shows payment claims: one that still waits as a card, a decided one as a row. The card offers
 * its two buttons to the side that has to answer and to admins, and tells anyone else whom the
 * claim waits for. Both buttons end in the same call, with true or false, and a rejection takes
 * its reason along.
 */
import { agreementErr } from '#/construction/agreement/wording';
import { useProject } from '#/construction/useProject';
import { prettyDate } from '#/i18n/days';
import { joined } from '#/i18n/words';
import { useAction } from '#/shell/data/useAction';
import { useAuth } from '#/shell/session/session';
import {
  Badge,
  Buttons,
  Card,
  GhostButton,
  Inline,
  Notice,
  PrimaryButton,
  Row,
  Txt,
} from '#/ui/kit';
import { decideReceipt, type PaymentReceipt } from './payments';

export function PendingClaim({ claim }: { claim: PaymentReceipt }) {
  const { role, money } = useProject();
  const { isAdmin } = useAuth();
  const { id, amount, receipt_date, method, ref_no, milestone_title, claimed_name, note } = claim;
  // Settles the badge, who may answer and whom the waiting text names. Any claiming role other
  // than 'client' is treated as the builder.
  const byClient = claim.claimed_role === 'client';
  const confirm = useAction(() => decideReceipt(id, true), {
    failed: 'Could not confirm',
    explain: agreementErr,
  });
  // The `reason` option has the user enter a text first, which arrives here as `why`.
  const reject = useAction((why) => decideReceipt(id, false, why), {
    reason: {
      title: 'Payment reject?',
      message: `${money(amount)} · ${milestone_title ?? 'Advance'}`,
      placeholder: 'Kaaran likhiye (zaroori)',
      missing: ['Reason', 'Reject karne ka kaaran likhna zaroori hai.'],
    },
    failed: 'Could not reject',
    explain: agreementErr,
  });
  const purpose = milestone_title ?? 'Advance / on-account';
  // A missing name stays an empty entry instead of reading "by null".
  const by = claimed_name && `by ${claimed_name}`;
  const meta = [prettyDate(receipt_date), method, ref_no, purpose, by];
  // The builder answers the client's claims and the client the builder's; an admin may answer
  // both. While one action is busy the other button is disabled, so that a claim doesn't get two
  // opposite answers at once.
  return (
    <Card>
      <Inline between wrap>
        <Txt kind="figure">{money(amount)}</Txt>
        <Badge tone="secondary" label={byClient ? 'Client ne diya' : 'Builder ne receive kiya'} />
      </Inline>
      <Txt kind="small">{joined(...meta)}</Txt>
      {note ? <Txt kind="muted">{note}</Txt> : null}
      {isAdmin || role === (byClient ? 'builder' : 'client') ? (
        <Buttons>
          <GhostButton label="Reject" tone="error" action={reject} disabled={confirm.busy} />
          <PrimaryButton label="Confirm" tone="success" action={confirm} disabled={reject.busy} />
        </Buttons>
      ) : (
        <Notice
          tone="neutral"
          icon="hourglass_empty"
          text={`${byClient ? 'Builder' : 'Client'} ki confirmation ka intezaar…`}
        />
      )}
    </Card>
  );
}

export function DecidedClaim({ claim }: { claim: PaymentReceipt }) {
  const { money } = useProject();
  const { amount, milestone_title, receipt_date, method, claimed_name, decided_name, reject_note } =
    claim;
  // Any status but 'accepted' reads as rejected here, so a claim that still waits must not be
  // passed in.
  const accepted = claim.status === 'accepted';
  const decided = decided_name && `${accepted ? 'confirmed' : 'rejected'} by ${decided_name}`;
  return (
    <Row
      title={`${money(amount)} · ${milestone_title ?? 'Advance'}`}
      meta={[prettyDate(receipt_date), method, claimed_name && `by ${claimed_name}`, decided]}
      end={
        accepted ? (
          <Badge label="Confirmed" tone="success" />
        ) : (
          <Badge label="Rejected" tone="error" />
        )
      }
    >
      {reject_note ? <Txt kind="small" tone="error">{`“${reject_note}”`}</Txt> : null}
    </Row>
  );
}
