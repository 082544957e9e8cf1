/*
 * Shows one bill as a card that folds open to its lines, its sums and a PDF export, and lets the
 * client approve or reject it. Whether it is open is kept by the parent, which gets `onToggle` on
 * a press. The amounts are shown as they stand in the bill; nothing is worked out here. A decision
 * goes to the proposal that belongs to the bill, not to the bill itself.
 */
import { Pressable } from 'react-native';
import { decideProposal } from '#/construction/agreement/proposals';
import { agreementErr } from '#/construction/agreement/wording';
import { useProject } from '#/construction/useProject';
import { prettyDate } from '#/i18n/days';
import { joined } from '#/i18n/words';
import { useAction } from '#/shell/data/useAction';
import { share } from '#/shell/share';
import {
  Buttons,
  Card,
  Fact,
  GhostButton,
  Inline,
  Panel,
  PrimaryButton,
  Stack,
  StatusBadge,
  type StatusTable,
  type Tone,
  Txt,
} from '#/ui/kit';
import { BillLines } from './BillLines';
import { exportBillPdf } from './billPdf';
import { BILL_PATTERN_LABEL, type BillStatus, type RaBill } from './bills';

/**
 * Typed over `BillStatus`, so a new status does not compile until it has a tone.
 */
const BILL_STATUS_TONE: Record<BillStatus, Tone> = {
  draft: 'neutral',
  sent: 'secondary',
  approved: 'success',
  rejected: 'error',
  superseded: 'neutral',
};

export function BillCard({
  bill,
  open,
  onToggle,
}: {
  bill: RaBill;
  open: boolean;
  onToggle: () => void;
}) {
  const { project, has, money } = useProject();
  // The same `sent` status reads differently on each side: the client is told that approval is
  // needed, the others that the client is awaited. The tone stays the same.
  const statuses: StatusTable = {
    ...BILL_STATUS_TONE,
    sent: [has('client') ? 'Approval chahiye' : 'Awaiting client', BILL_STATUS_TONE.sent],
  };
  // A bill without the name of its maker gives an empty entry here instead of "by …".
  const meta = [
    prettyDate(bill.created_at),
    bill.created_name && `by ${bill.created_name}`,
    BILL_PATTERN_LABEL[bill.pattern],
  ];
  // The project may not be there yet, in which case both fields are undefined.
  const options = { projectName: project?.name, currency: project?.currency };
  // Exporting changes no stored data, so `reloads` is off.
  const sharePdf = useAction(() => share('Could not export', () => exportBillPdf(bill, options)), {
    failed: 'Could not export',
    reloads: false,
  });
  return (
    <Card>
      <Pressable role="button" aria-expanded={open} onPress={onToggle}>
        <Stack gap="xs">
          <Inline between>
            <Txt kind="strong">{`RA Bill #${bill.bill_no}`}</Txt>
            <StatusBadge status={bill.status} table={statuses} />
          </Inline>
          <Txt kind="muted">
            <Txt kind="strong">{`${money(bill.net)} payable`}</Txt>
            {` · ${joined(...meta)}`}
          </Txt>
          {bill.note ? <Txt kind="muted">{bill.note}</Txt> : null}
          <Txt kind="label" tone="primary">
            {open ? 'Details chhupao ▴' : 'Details dekhein ▾'}
          </Txt>
        </Stack>
      </Pressable>
      {open && (
        <>
          <BillLines lines={bill.lines} />
          <Panel>
            <Fact label="Work value till date:" value={money(bill.gross)} />
            <Fact label="Less previous bills:" value={`−${money(bill.prev_billed)}`} />
            <Fact label="Payable this bill:" value={money(bill.net)} strong />
          </Panel>
          <GhostButton icon="picture_as_pdf" label="PDF share karein" action={sharePdf} />
        </>
      )}
      {has('client') && bill.status === 'sent' && bill.proposal_id ? (
        <Decide bill={bill} proposal={bill.proposal_id} />
      ) : null}
    </Card>
  );
}

/**
 * Rendered just for a client, while the bill is `sent` and has a proposal. The id is passed as its
 * own prop because that check has already ruled out an empty one, which the type of `bill` does
 * not show.
 */
function Decide({ bill, proposal }: { bill: RaBill; proposal: string }) {
  const { money } = useProject();
  const title = `RA Bill #${bill.bill_no}`;
  // Approval makes the amount payable and invoices milestones, so the user must first solve a
  // small addition. That guards against a stray tap.
  const approve = useAction(() => decideProposal(proposal, true), {
    sum: {
      op: '+',
      title: `${title} approve?`,
      message: `${money(bill.net)} payable ho jayega aur milestone invoice ho jayenge. Confirm karne ke liye solve kijiye.`,
      label: 'Approve',
    },
    failed: 'Could not approve',
    explain: agreementErr,
    done: `${title} approve ho gaya.`,
  });
  // The reason the user types arrives as `why` and is sent as the feedback, without which a
  // rejection is not accepted. `missing` is the message for an empty one.
  const reject = useAction((why) => decideProposal(proposal, false, why), {
    reason: {
      title: 'Bill reject?',
      message: `${title} · ${money(bill.net)}`,
      placeholder: 'Kya galat hai — feedback (zaroori)',
      missing: ['Feedback', 'Reject karne ka kaaran likhna zaroori hai.'],
    },
    failed: 'Could not reject',
    explain: agreementErr,
  });
  // Each button is disabled while the other's action runs, so that an approval and a rejection of
  // the same bill are not sent side by side.
  return (
    <Buttons>
      <GhostButton label="Reject" tone="error" action={reject} disabled={approve.busy} />
      <PrimaryButton label="Approve bill" tone="success" action={approve} disabled={reject.busy} />
    </Buttons>
  );
}
