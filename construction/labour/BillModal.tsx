/*
 * Lets a bill be raised for one work order, starting from what the sub-contractor's account
 * suggests. Amount and quantity are worked out from the account on each render until the form
 * holds a value of its own. Sending first pins both into the form, then posts them with the note.
 * The answer says whether the claim matched the verified work, and that picks the closing message.
 */
import { useProject } from '#/construction/useProject';
import { formatQty, typedAmount } from '#/i18n/numbers';
import { useAction } from '#/shell/data/useAction';
import { FormSheet, NumberField, Panel, TextField, Txt, useForm } from '#/ui/kit';
import { raiseSubcontractorBill, type SubAccount } from './account';
import { billUnit, type WorkOrder } from './workOrders';

export function BillModal(props: { order: WorkOrder; account: SubAccount; onClose: () => void }) {
  const { order, account, onClose } = props;
  const { suggested_bill, unbilled_qty, shared_qty } = account;
  const unit = billUnit(order);
  const { id: projectId, money, sign } = useProject();
  // A field follows the account until it is typed in or sent.
  const { values, field, set } = useForm<{ amount?: string; qty?: string; note: string }>({
    note: '',
  });
  // With shared_qty null the quantity is the unbilled one, or the order's node_qty_done when
  // unbilled is 0. Otherwise it is null and the field starts empty, because the item's unbilled
  // work is not this gang's alone and the user must write his own part.
  const claimable = shared_qty === null ? unbilled_qty || order.node_qty_done : null;
  // These defaults hold just while a value is undefined, so a field emptied by the user stays
  // empty. A suggested bill of 1249.6 shows as "1250" and one of 0 as an empty field. A quantity
  // of 12.34567 shows as "12.346", and Number drops trailing zeros, so 12.5 stays "12.5".
  const {
    amount = String(Math.round(suggested_bill) || ''),
    qty = claimable === null ? '' : String(Number(claimable.toFixed(3))),
    note,
  } = values;

  const raise = useAction(
    () => {
      // A bill whose answer is lost changes the account all the same, and must be sent again as it was.
      set({ amount, qty });
      // An empty or unreadable entry is sent as 0, since typedAmount then falls through to the
      // default.
      return raiseSubcontractorBill({
        projectId,
        subcontractorId: order.id,
        amount: typedAmount(amount) ?? 0,
        qty: typedAmount(qty) ?? 0,
        note,
      });
    },
    {
      failed: 'Could not raise',
      after: onClose,
      // A claim that was not confirmed is still raised. The message names the amount when excess
      // is 'amount' and the quantity in the other cases, and goes out as 'info'.
      done: ({ checked_against_dpr, excess }) =>
        checked_against_dpr
          ? 'Bill raised — verified DPR se match karta hai.'
          : [
              `Bill raised — ${excess === 'amount' ? 'amount verified kaam' : 'claimed qty verified qty'} se zyada hai, builder ko warning dikhegi.`,
              'info',
            ],
    },
  );

  return (
    <FormSheet
      title="Raise a bill (verified work se)"
      saveLabel="Raise bill"
      action={raise}
      onClose={onClose}
    >
      <Panel tone="primary">
        <Txt kind="small">Verified value: {money(account.verified_value)}</Txt>
        <Txt kind="small">Pehle billed: {money(account.billed_total)}</Txt>
        <Txt kind="strong">
          Suggested bill: {money(suggested_bill)}
          {unbilled_qty > 0 && ` (${formatQty(unbilled_qty, unit)} unbilled)`}
        </Txt>
        {!!shared_qty && (
          <Txt kind="small">
            Is item ka {formatQty(shared_qty, unit)} unbilled hai — sirf apna kaam likhiye.
          </Txt>
        )}
      </Panel>
      <NumberField
        label={`Bill amount (${sign})`}
        placeholder={sign}
        {...field('amount')}
        value={amount}
      />
      <NumberField
        label="Claimed qty (verified DPR se check hoga)"
        placeholder="Qty"
        unit={unit}
        {...field('qty')}
        value={qty}
      />
      <TextField placeholder="Note (optional)" {...field('note')} />
    </FormSheet>
  );
}
