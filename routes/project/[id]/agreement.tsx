/*
 * Shows a project's agreement under two tabs, cost and escalation. The screen loads the agreement,
 * the locked rates, the escalation events and the cost proposals in one go and hands them to one
 * of two sides, picked by role: the builder gets forms, everybody else a reading view. The chosen
 * tab lives in the screen, above both sides, so a change of tab redraws the side without mounting
 * it anew.
 */
import { useState } from 'react';
import { type Agreement, agreementOf } from '#/construction/agreement/agreement';
import { BuilderCost } from '#/construction/agreement/cost/BuilderCost';
import { ProposedCost, StillSigned } from '#/construction/agreement/cost/CostStanding';
import { useCostForm } from '#/construction/agreement/cost/costForm';
import { EscalationModal } from '#/construction/agreement/escalation/EscalationModal';
import { Escalations } from '#/construction/agreement/escalation/Escalations';
import { useRateList } from '#/construction/agreement/materials/rateRows';
import { type Proposal, proposalsOfKind } from '#/construction/agreement/proposals';
import {
  type EscalationEvent,
  escalationsOf,
  type LockedMaterialRate,
  lockedRatesOf,
} from '#/construction/agreement/rates';
import { useProject } from '#/construction/useProject';
import { reload, useData } from '#/shell/data/queries';
import { useMembership } from '#/shell/session/membership';
import { Screen, SkeletonCard, Tabs } from '#/ui/kit';

const TABS = [
  { key: 'cost', label: 'Project cost' },
  { key: 'escalation', label: 'Escalation & deviation' },
];

type Props = {
  tab: string;
  agreement: Agreement | null;
  rates: LockedMaterialRate[];
  events: EscalationEvent[];
  proposals: Proposal[];
};

export default function AgreementScreen() {
  const { id, role } = useProject();
  // Until this is true a skeleton stands in for the side. Choosing earlier could mount the reading
  // view for a builder whose role has not arrived.
  const { ready } = useMembership();
  const [tab, setTab] = useState('cost');
  const data = useData({
    agreement: agreementOf(id),
    rates: lockedRatesOf(id),
    events: escalationsOf(id),
    proposals: proposalsOfKind(id, 'cost'),
  });
  // A missing role also lands on the reading side. The side is keyed by project id below, so what
  // was typed for one project cannot carry over into another.
  const Side = role === 'builder' ? BuilderSide : ReaderSide;
  return (
    <Screen
      // The change requests load by themselves, and a pull is for them too.
      data={{ ...data, refetch: () => reload() }}
      top={<Tabs options={TABS} value={tab} onChange={setTab} />}
    >
      {(loaded) => (ready ? <Side key={id} tab={tab} {...loaded} /> : <SkeletonCard />)}
    </Screen>
  );
}

/**
 * Takes the first match, so it is the latest only while the list comes newest first. Gives
 * undefined when there is no cost proposal.
 */
const latestCost = (proposals: Proposal[]) => proposals.find((one) => one.kind === 'cost');

function ReaderSide({ tab, agreement, events, proposals }: Props) {
  return tab === 'cost' ? (
    <>
      <StillSigned agreement={agreement} />
      <ProposedCost proposal={latestCost(proposals)} locked={!!agreement?.signed_at} />
    </>
  ) : (
    <Escalations events={events} currency={agreement?.currency ?? 'INR'} />
  );
}

/** Holds what is typed, so that it outlasts a look at the other tab. */
function BuilderSide({ tab, agreement, rates, events, proposals }: Props) {
  const { id } = useProject();
  const cost = useCostForm(id, agreement);
  // The last argument turns true once the agreement has a signing date.
  const list = useRateList(id, rates, !!agreement?.signed_at);
  const [adding, setAdding] = useState(false);
  // Read from the form and not from the saved agreement, so the escalation list and the modal
  // follow the form's currency.
  const { currency } = cost.value;
  // Must stay below the hooks above, which have to run on every render in the same order.
  if (!cost.ready || !list.ready) return <SkeletonCard />;
  return (
    <>
      {tab === 'cost' ? (
        <BuilderCost
          agreement={agreement}
          proposal={latestCost(proposals)}
          rates={rates}
          cost={cost}
          list={list}
        />
      ) : (
        <Escalations events={events} currency={currency} onAdd={() => setAdding(true)} />
      )}
      <EscalationModal
        visible={adding}
        rates={rates}
        currency={currency}
        onClose={() => setAdding(false)}
      />
    </>
  );
}
