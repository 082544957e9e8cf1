/*
 * Draws one work order as a card: its terms, the pace of its crew, its account and, once unfolded,
 * its history. The reader's rights decide which buttons appear, and a single state value decides
 * which sheet is open. Account and open instructions are fetched for the whole project, and the
 * card picks out its own part. Terms and pace draw from the order and the counts passed in, so
 * they show before those queries answer.
 */
import { useState } from 'react';
import { useProject } from '#/construction/useProject';
import { formatQty } from '#/i18n/numbers';
import { Alert } from '#/platform/alert';
import { useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import {
  Badge,
  Buttons,
  Card,
  CardTitle,
  Divider,
  GhostButton,
  IconLine,
  Inline,
  Notice,
  NotLoaded,
  Panel,
  PrimaryButton,
  Stack,
  TextButton,
  Txt,
  useToday,
} from '#/ui/kit';
import { AccountBar, ProfitStrip } from './AccountBar';
import { subAccountsOf } from './account';
import { BillModal } from './BillModal';
import { crewThatCame, crewTotal, predictTimeline } from './crew';
import { gangName, type LabourAttendance } from './gangs';
import { Earnings, Instructions, Payments } from './OrderHistory';
import { PlanModal } from './PlanModal';
import { useOrderRights } from './useOrderRights';
import { acceptAsShown, basisLabel, openInstructionsOf, type WorkOrder } from './workOrders';

/** `counts` are those of the order's own gang. */
export function WorkOrderCard({ order, counts }: { order: WorkOrder; counts: LabourAttendance[] }) {
  const { id } = useProject();
  const { pays, manages, own } = useOrderRights(order);
  // Each loads by itself: the card stands without them.
  const money = useData({ accounts: subAccountsOf(id) });
  const told = useData({ instructions: openInstructionsOf(id) });
  const [expanded, setExpanded] = useState(false);
  // One value for both sheets, so they cannot be open together. Closing unmounts the sheet, and
  // opening it again starts a new form from the order or account as it then is.
  const [sheet, setSheet] = useState<'plan' | 'bill'>();
  const close = () => setSheet(undefined);

  // Undefined while loading, after a failure, or when the project's accounts have no entry for
  // this order. The bar, the bill button and the bill sheet all wait for it.
  const account = money.data?.accounts[order.id];
  // Profit and billing are for the sub-contractor himself and for those who may pay him.
  const bills = own || pays;
  // The list covers the project, so it is narrowed to this order. Until it has loaded the number
  // is 0, and the reminder line stays away. It is also hidden while unfolded, when the
  // instructions themselves are in view.
  const open =
    told.data?.instructions.filter((one) => one.subcontractor_id === order.id).length ?? 0;

  return (
    <Card>
      <Terms order={order} />
      <Pace order={order} counts={counts} />
      {account && <AccountBar order={order} account={account} />}
      {!account && !!money.error && (
        <NotLoaded text="Hisaab load nahi hua. Dobara try karein." retry={money.refetch} />
      )}
      {!expanded && open > 0 && (
        <IconLine
          icon="checklist"
          tone="warning"
          text={`${open} open instruction${open > 1 ? 's' : ''} — neeche dekhein`}
        />
      )}
      {(manages || own) && (
        <Buttons>
          {manages && (
            <GhostButton
              label={order.planned_days || order.rate ? 'Terms & plan' : 'Set terms & plan'}
              onPress={() => setSheet('plan')}
            />
          )}
          {bills && account && <GhostButton label="Raise bill" onPress={() => setSheet('bill')} />}
        </Buttons>
      )}
      <TextButton
        label={expanded ? 'Kam dikhao' : 'Hisaab & history'}
        icon={expanded ? 'expand_less' : 'expand_more'}
        onPress={() => setExpanded(!expanded)}
      />
      {expanded && (
        <>
          <Divider />
          {bills && account && <ProfitStrip account={account} />}
          <Earnings order={order} />
        </>
      )}
      {/* These two stay mounted, so that what is typed outlasts folding the card. */}
      <Payments order={order} shown={expanded} />
      <Instructions order={order} shown={expanded} />
      {sheet === 'plan' && <PlanModal order={order} onClose={close} />}
      {sheet === 'bill' && account && <BillModal order={order} account={account} onClose={close} />}
    </Card>
  );
}

/**
 * Shows what was agreed, and lets the sub-contractor accept it. The badge appears only when the
 * order has a linked user, as otherwise there is nobody who could accept.
 */
function Terms({ order }: { order: WorkOrder }) {
  const { id, price } = useProject();
  const { manages, own } = useOrderRights(order);
  // A rate of 0 and a missing one are treated alike: both show the hint that no rate is set,
  // worded by whether the reader can set it himself.
  const { rate, accepted_by_sub: accepted } = order;
  // Passes the whole order as it stands on the screen, so the acceptance is tied to the terms that
  // were read and not merely to the order's id.
  const accept = useAction(() => acceptAsShown(id, order), {
    failed: 'Failed',
    // A falsy answer is not an error: the request went through, but nothing was accepted since the
    // terms had changed. The alert tells the user to read them again.
    after: (done) =>
      done ||
      Alert.alert(
        'Terms badal gaye hain',
        'Work order abhi accept nahi hua. Naye terms padh kar dobara accept karein.',
      ),
    // Gives no success message in that same case, so the alert does not appear next to a claim
    // that the order is locked.
    done: (done) =>
      done &&
      'Work order lock ho gaya — ab rate/scope pe dispute ka scope nahi. Terms badle to dobara approval aayegi.',
  });
  return (
    <>
      <Stack gap="xs">
        <Inline between>
          <CardTitle>{gangName(order)}</CardTitle>
          {order.subcontractor_user_id !== null && (
            <Badge
              label={accepted ? 'Agreement' : 'Acceptance pending'}
              tone={accepted ? 'success' : 'warning'}
            />
          )}
        </Inline>
        {order.scope_of_work ? <Txt kind="muted">{order.scope_of_work}</Txt> : null}
      </Stack>
      {rate ? (
        <IconLine
          icon="description"
          text={`Agreed rate: ${price(rate)} ${basisLabel(order.rate_basis)}`.trim()}
        />
      ) : (
        <Txt kind="small" tone="warning">
          Rate set nahi hua —{' '}
          {manages ? '"Terms & plan" se set karein.' : 'builder se set karwaiye.'}
        </Txt>
      )}
      {own && !accepted && (
        <PrimaryButton label="Work order accept karo (digital agreement)" action={accept} />
      )}
    </>
  );
}

/** How far the work is, and whether the crew that comes will end it in time. */
function Pace({ order, counts }: { order: WorkOrder; counts: LabourAttendance[] }) {
  const { own } = useOrderRights(order);
  const { node_name, node_unit, node_qty_done: qtyDone, node_total_qty: totalQty } = order;
  const { planned_crew: plannedCrew, planned_days: plannedDays } = order;
  // Two figures from the same counts: the heads of today are held against the promise, while the
  // recent average feeds the forecast.
  const { today, recent } = crewThatCame(counts, useToday());
  const promise = crewTotal(plannedCrew);
  // The forecast is null when it cannot be made, and the panel then asks for daily labour.
  // Otherwise it is compared with the planned days: 14 left against 10 planned shows in red, while
  // exactly 10 still shows as good.
  const { predictedDaysLeft: left, remainingQty } = predictTimeline({
    totalQty,
    qtyDone,
    plannedCrew,
    plannedDays,
    recentDailyCrew: recent,
  });
  // Needs a total above 0, so an order without a measured item does not pass for finished. A
  // finished order gets no warning about a small crew, as nobody has to come any more.
  const finished = !!totalQty && remainingQty === 0;
  // The unit goes with the total alone, so it is not written twice in the pair.
  const progress = `${formatQty(qtyDone)}/${formatQty(totalQty, node_unit)}`;
  return (
    <>
      {node_name ? (
        <IconLine icon="grid_view" text={`${node_name}: ${progress} verified`} />
      ) : (
        <Txt kind="muted">No work item linked yet.</Txt>
      )}
      {plannedDays ? (
        <Panel>
          <Stack gap="xs">
            <Txt kind="small">
              Promise: {promise} labour/din · {plannedDays} din
            </Txt>
            <Txt kind="small">Recent crew/day: {recent.toFixed(1)}</Txt>
            <Txt kind="strong" tone={left !== null && left > plannedDays ? 'error' : 'success'}>
              {left === null
                ? 'Add daily labour to predict'
                : `~${left} din aur lagenge is pace pe`}
            </Txt>
          </Stack>
        </Panel>
      ) : null}
      {today < promise && !finished && (
        <Notice
          tone="warning"
          icon="warning"
          text={`Aaj ${today} labour (promise ${promise}) — ${own ? 'labour badhana hoga, warna' : 'is pace pe'} kaam time pe khatam nahi hoga.`}
        />
      )}
    </>
  );
}
