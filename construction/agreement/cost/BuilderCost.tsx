/*
 * Puts together the builder's cost screen and the ways its contents are saved and sent.
 * BuilderCost receives the form and the rate list as shared state objects and draws them, editable
 * or signed depending on the lock. useSending derives the offer and the items from that state on
 * each render, and builds the three actions behind the buttons. Saving comes before proposing in
 * each sending path, so what the client gets matches what is stored.
 */
import { useState } from 'react';
import type { Agreement } from '#/construction/agreement/agreement';
import { ChangeCard } from '#/construction/agreement/ChangeCard';
import { Contested } from '#/construction/agreement/Contested';
import { MaterialRateList } from '#/construction/agreement/materials/MaterialRateList';
import {
  itemsOf,
  proposeMaterials,
  type RateList,
  saveRows,
} from '#/construction/agreement/materials/rateRows';
import type { ProposalOf } from '#/construction/agreement/proposals';
import type { LockedMaterialRate } from '#/construction/agreement/rates';
import { useNoClient } from '#/construction/agreement/useNoClient';
import { agreementErr } from '#/construction/agreement/wording';
import { useProject } from '#/construction/useProject';
import { formatCurrency, num } from '#/i18n/numbers';
import { Alert } from '#/platform/alert';
import { useAction } from '#/shell/data/useAction';
import {
  type Action,
  Buttons,
  Card,
  Checkbox,
  GhostButton,
  Held,
  Notice,
  PrimaryButton,
} from '#/ui/kit';
import { askAboutLeftOut } from '#/ui/questions';
import { CostFields } from './CostFields';
import { ProposalNote, StillSigned } from './CostStanding';
import {
  agreementOfForm,
  type Cost,
  costFormOf,
  proposeCost,
  saveCost,
  waitingLine,
} from './costForm';
import { SignedCost } from './SignedCost';

/** The builder's side of the cost: its form, the material rates, and sending both. */
export function BuilderCost(props: {
  agreement: Agreement | null;
  proposal?: ProposalOf<'cost'>;
  rates: LockedMaterialRate[];
  cost: Cost;
  list: RateList;
}) {
  const { agreement, proposal, rates, cost, list } = props;
  // A signed agreement is locked: the form gives way to SignedCost, and both saving the draft and
  // sending the cost are disabled.
  const locked = !!agreement?.signed_at;
  const [includeList, setIncludeList] = useState(false);
  const { save, send, sendMaterialList } = useSending(cost, list, includeList);
  // The rate list gets a slab rate only under the slab method, taken from the first floor; another
  // method or an empty floor list gives 0.
  const { method, floors } = cost.value;
  // Held covers the whole screen while any of the three actions is busy. The buttons also disable
  // one another, so a save and a send can't be started side by side.
  return (
    <Held value={save.busy || send.busy || sendMaterialList.busy}>
      {cost.restored && !locked && <Notice icon="history" text="Unsaved draft restored." />}
      <ChangeCard locked={locked} />
      {!locked && agreement?.status === 'revised' && (
        <Notice tone="success" text="✓ Edit approved — ab badlav karke naya proposal bhejein" />
      )}
      <StillSigned agreement={agreement} />
      {locked ? <SignedCost form={cost.value} /> : <CostFields cost={cost} />}
      <Contested by={cost} saved={cost.colleagues} />
      <Card>
        <Buttons>
          <GhostButton label="Save draft" action={save} disabled={locked || send.busy} />
          <PrimaryButton label="Send to client" action={send} disabled={locked || save.busy} />
        </Buttons>
        {proposal && <ProposalNote proposal={proposal} />}
      </Card>
      <MaterialRateList
        list={list}
        rates={rates}
        locked={locked}
        slabRate={method === 'slab' ? num(floors[0]?.rate) : 0}
      />
      <Card>
        <Checkbox
          label="Include material rate list when I send the cost proposal"
          value={includeList}
          onChange={setIncludeList}
        />
        <GhostButton label="Send material list separately →" action={sendMaterialList} />
      </Card>
    </Held>
  );
}

function useSending(cost: Cost, list: RateList, includeList: boolean) {
  const { id } = useProject();
  const { stillNoClient } = useNoClient();
  const offer = agreementOfForm(cost.value);
  const items = itemsOf(list.value);
  // Ticking the box isn't enough: with no items the cost goes alone, and the client isn't told of
  // a list.
  const withList = includeList && items.length > 0;

  // Stores the offer and then tells the form what was saved. It is shared by "Save draft" and by
  // sending, and a refused save throws before the form is marked as saved.
  const store = async () => {
    // `cost.seen` names the state the form was based on, so the save is refused if somebody has
    // stored another since.
    await saveCost(id, offer, cost.seen);
    const { nextFloor, nextWork } = cost.value;
    // The form is rebuilt from the offer. If a line is still waiting to be added, its typed fields
    // are handed over too, so that saving doesn't lose them.
    cost.savedAs(costFormOf(offer), waitingLine(cost.value) ? { nextFloor, nextWork } : {});
  };
  const save = useAction(store, {
    failed: 'Could not save',
    explain: agreementErr,
    done: `Draft project cost saved: ${formatCurrency(offer.total_cost, offer.currency)}. Send it as a proposal when ready.`,
  });

  const saveList = useAction(() => saveRows(id, list), {
    confirm: {
      title: 'Pehle list save karein',
      message:
        "Aapne materials add/edit kiye hain par 'Save list' nahi dabaya — bina save kiye ye list client ko nahi jayegi.",
      label: '💾 Save karke bhejo',
    },
    failed: 'Could not save',
    explain: agreementErr,
  });
  // An unchanged list passes without a question. A changed one must be saved through the
  // confirmation first, and a falsy result stops the sending.
  const listIsSaved = async () => !list.dirty || (await saveList.run());

  const sendList = async () => {
    await saveRows(id, list); // unchanged, it is only refused when a colleague has changed it
    // Comes after the save, so a refused list is never proposed.
    await proposeMaterials(id, items, offer.currency);
  };
  const sendCostProposal = useAction(
    async () => {
      // The order matters: a refusal while storing the cost or the list throws before any proposal
      // has gone to the client.
      await store();
      if (withList) await saveRows(id, list); // refused when a colleague has changed it
      // `withList` is passed on so the cost proposal can say that a material list comes with it;
      // the list itself follows as its own proposal.
      await proposeCost(id, offer, withList);
      if (withList) await proposeMaterials(id, items, offer.currency);
    },
    {
      confirm: askAboutLeftOut(waitingLine(cost.value), 'project cost', 'Iske bina bhejein'),
      failed: 'Could not send',
      explain: agreementErr,
      // Worked out once sending is done. A message from stillNoClient takes the place of the usual
      // one, as nobody may be there to be notified.
      done: () =>
        stillNoClient() ??
        (withList
          ? 'Project cost + material list sent to the client.'
          : 'The client has been notified to review and approve the project cost.'),
    },
  );
  const sendItems = useAction(sendList, {
    // Stops an empty list with an alert text; any item at all gives false and lets the sending go
    // on.
    check: () => items.length === 0 && ['List empty', 'Add at least one material rate first.'],
    failed: 'Could not send',
    explain: agreementErr,
    done: () => stillNoClient() ?? 'Material rate list sent to the client.',
  });

  // Written by hand because it chains two actions: it counts as busy while either the list is
  // being saved or the proposal is being sent.
  const send: Action = {
    busy: saveList.busy || sendCostProposal.busy,
    async run() {
      // A total of 0 or less is turned away before anything is saved. The list is checked only
      // when it is to be included, so unsaved rates don't hold up a cost sent alone.
      if (offer.total_cost <= 0)
        Alert.alert('Cost required', 'Enter the project cost before sending.');
      else if (!includeList || (await listIsSaved())) await sendCostProposal.run();
    },
  };
  const sendMaterialList: Action = {
    busy: saveList.busy || sendItems.busy,
    // Needs no cost, and stays available on a locked agreement, unlike `send`.
    run: async () => (await listIsSaved()) && sendItems.run(),
  };
  return { save, send, sendMaterialList };
}
