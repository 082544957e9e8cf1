/*
 * Shows a project's sub-contractors with their work orders, and their bills below. A bill goes
 * from raised to approved or rejected, and from approved to paid; only the builder gets the
 * buttons for it. All bills share one action, and the loaded orders give the bills their names and
 * units.
 */
import {
  type SubcontractorBill,
  subBillsOf,
  updateSubcontractorBill,
} from '#/construction/labour/account';
import { gangLabel, recentCrewsOf } from '#/construction/labour/gangs';
import { WorkOrderCard } from '#/construction/labour/WorkOrderCard';
import { labourErr } from '#/construction/labour/wording';
import { billUnit, type WorkOrder, workOrdersOf } from '#/construction/labour/workOrders';
import { useProject } from '#/construction/useProject';
import { formatQty } from '#/i18n/numbers';
import { reload, useData } from '#/shell/data/queries';
import { type Runner, useAction } from '#/shell/data/useAction';
import {
  Badge,
  EmptyState,
  IconButton,
  IconLine,
  Inline,
  ListScreen,
  PrimaryButton,
  SectionTitle,
  ShowMore,
  Stack,
  type Tone,
  Txt,
} from '#/ui/kit';

export default function SubcontractorScreen() {
  const { id, has, money } = useProject();
  const data = useData({
    orders: workOrdersOf(id),
    bills: subBillsOf(id),
    counts: recentCrewsOf(id),
  });
  // Asks only before a payment, and only if less is due than billed. A bill of 10,000 with 7,000
  // due asks to pay 7,000 and says that 3,000 is already covered. If `due` is null or equals the
  // amount, the payment goes ahead without this question, as do approval and rejection.
  const move = useAction(updateSubcontractorBill, {
    // Advances and deductions may have covered a part of the bill, or all of it.
    confirm: ({ amount, due }, step) =>
      step === 'paid' &&
      due !== null &&
      due < amount && {
        title: `Ab ${money(due)} dena hai`,
        message: `Bill ${money(amount)} ka hai. Baaki ${money(amount - due)} advance, payment ya deduction me pehle hi aa chuka hai.`,
        label: 'Pay',
      },
    failed: 'Failed',
    explain: labourErr,
  });
  const noOrders = has('builder', 'supervisor')
    ? 'No sub-contractors assigned. Add one from the Labour tab, then plan the work here.'
    : 'No work assigned yet.';

  // Orders and bills can each be empty on their own: the header has its own empty state for
  // orders, while `empty` speaks for the bills. Each card gets just the crew counts of its own
  // sub-contractor.
  return (
    <ListScreen
      // A pull also loads the cards' accounts.
      data={{ ...data, refetch: () => reload() }}
      header={({ orders, counts }) => (
        <>
          <SectionTitle title={has('subcontractor') ? 'My work' : 'Sub-contractors'} />
          {orders.length === 0 && <EmptyState icon="construction" text={noOrders} />}
          {orders.map((order) => (
            <WorkOrderCard
              key={order.id}
              order={order}
              counts={counts.filter((count) => count.subcontractor_id === order.id)}
            />
          ))}
          <SectionTitle title="Bills" />
        </>
      )}
      divided
      rows={({ bills }) => bills.rows}
      footer={({ bills }) => <ShowMore of={bills} />}
      row={(bill, { orders }) => {
        // A bill's order may not be among the loaded ones. Then the name kept on the bill is used,
        // and `Bill` has a general word if that is missing too.
        const order = orders.find(({ id }) => id === bill.subcontractor_id);
        const name = order ? gangLabel(order, orders) : bill.sub_name;
        return (
          <Bill bill={bill} order={order} name={name} move={has('builder') ? move : undefined} />
        );
      }}
      empty="No bills yet. Verified kaam se bill auto-suggest hota hai — inflated bill ka scope nahi."
    />
  );
}

/**
 * A status without an entry here gets a badge with no tone of its own.
 */
const BILL_TONES: Record<string, Tone> = {
  raised: 'warning',
  approved: 'primary',
  rejected: 'error',
  paid: 'success',
};

/**
 * Which buttons show depends on the status: approve and reject for a raised bill, pay for an
 * approved one, none otherwise.
 */
function Bill(props: {
  bill: SubcontractorBill;
  order?: WorkOrder;
  name: string | null;
  /**
   * Left out for those who may not decide, which hides the buttons. As the runner is shared, its
   * `busy` disables the buttons of all bills while one is moving.
   */
  move?: Runner<Parameters<typeof updateSubcontractorBill>>;
}) {
  const { bill, order, name, move } = props;
  const { money } = useProject();
  const { qty, status, checked_against_dpr: verified } = bill;
  // Used only for a bill that does not match the verified work: it says whether the amount or the
  // quantity goes beyond it.
  const beyond = bill.excess === 'amount' ? 'amount verified kaam' : 'verified qty';
  // A bill without a quantity gets no prefix. Otherwise quantity and unit come before the verdict,
  // as in "12 … · verified DPR se match". The order may be undefined here.
  const claimed = qty === null ? '' : `${formatQty(qty, billUnit(order))} · `;
  return (
    <Inline>
      <Stack gap="xs" grow>
        <Txt>{name || 'Sub-contractor'}</Txt>
        <Inline>
          <Txt kind="figure">{money(bill.amount)}</Txt>
          <Badge label={status} tone={BILL_TONES[status]} />
        </Inline>
        <IconLine
          icon={verified ? 'check_circle' : 'warning'}
          tone={verified ? 'success' : 'warning'}
          text={claimed + (verified ? 'verified DPR se match' : `${beyond} se zyada`)}
        />
      </Stack>
      {move && status === 'raised' && (
        <>
          <IconButton
            filled
            label="Approve"
            icon="check"
            tone="success"
            disabled={move.busy}
            onPress={() => move.run(bill, 'approved')}
          />
          <IconButton
            filled
            label="Reject"
            icon="close"
            tone="error"
            disabled={move.busy}
            onPress={() => move.run(bill, 'rejected')}
          />
        </>
      )}
      {move && status === 'approved' && (
        <PrimaryButton
          small
          label="Pay"
          disabled={move.busy}
          onPress={() => move.run(bill, 'paid')}
        />
      )}
    </Inline>
  );
}
