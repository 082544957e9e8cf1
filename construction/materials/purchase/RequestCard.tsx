/*
 * Shows one material request as a foldable card and offers the step that fits its status and the
 * user's role. Suppliers quote, dispatch and invoice; builders and supervisors record receipts;
 * approving, paying and sharing the order are left to the builder. These steps, apart from
 * sharing, go through one stepper, so they share a busy state and one way of explaining refusals.
 * The forms live in the card above the fold, while Papers loads the quotations and invoices inside
 * it.
 */
import { useState } from 'react';
import { useProject } from '#/construction/useProject';
import { prettyDate } from '#/i18n/days';
import { capitalised } from '#/i18n/words';
import { useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import { useRetryId } from '#/shell/data/useRetryId';
import { memberLabel, membersOf } from '#/shell/session/projects';
import {
  Card,
  Columns,
  DatePickerField,
  Fold,
  GhostButton,
  Loaded,
  NumberField,
  Panel,
  PrimaryButton,
  Row,
  Spinner,
  Stack,
  StatusBadge,
  type StatusTable,
  TextField,
  Txt,
  useForm,
} from '#/ui/kit';
import { sharePO } from './purchaseOrder';
import { ReceiptBox, type Stepper, useReceiptForm } from './ReceiptBox';
import { typedOrZero } from './receipt';
import {
  approveQuotation,
  invoicesOf,
  itemsLine,
  type MaterialRequest,
  materialErr,
  payMaterialInvoice,
  quotationsOf,
  raiseInvoice,
  setRequestDispatched,
  submitQuotation,
} from './requests';

const STATUS: StatusTable = {
  requested: 'warning',
  quoted: 'secondary',
  approved: 'primary',
  dispatched: 'info',
  received: 'success',
  partial: 'warning',
  invoiced: 'secondary',
  paid: 'success',
  cancelled: 'error',
};

/** One request, and the step that is the user's to take. Closed, it keeps what was typed. */
export function RequestCard({ request }: { request: MaterialRequest }) {
  const { id: requestId, status, items, needed_by } = request;
  const { role, sign } = useProject();
  const { values, field } = useForm({ total: '', delivery: '', amount: '', invoiceNo: '' });
  const receipt = useReceiptForm(items);
  // The action takes the step as its argument, so one runner serves the buttons here, the receipt
  // and the decisions in Papers. With a runner for each, two steps on the same request could
  // overlap.
  const stepper: Stepper = useAction((step: () => Promise<unknown>) => step(), {
    failed: 'Action failed',
    explain: materialErr,
  });

  // Serves quotations alone; the receipt form brings its own.
  const once = useRetryId();
  const quote = () => {
    // The offer is both the key of the retry id and what is sent, so the two can't drift apart.
    // Sending 1,000 again after a failure repeats under the same id, while a changed total or date
    // counts as a new quotation. A total that is no number goes out as 0.
    const offer = { total: typedOrZero(values.total), deliveryDate: values.delivery || null };
    // The lines are the request's own items, unchanged: the supplier prices the whole, not each
    // material.
    return once(offer, (id) => submitQuotation({ id, requestId, lines: items, ...offer }));
  };

  const at = (...statuses: string[]) => statuses.includes(status);
  const supplies = role === 'supplier';
  // Hides the receipt from other roles. Which steps are really allowed is answered by the backend,
  // whose refusals materialErr words.
  const receives = role === 'builder' || role === 'supervisor';
  // Loading follows the shared stepper, so a visible button also spins while another step of this
  // card runs.
  const button = (label: string, step: () => Promise<unknown>) => (
    <PrimaryButton label={label} loading={stepper.busy} onPress={() => stepper.run(step)} />
  );

  // The status decides what is open: a supplier can quote again while the request is "quoted", but
  // not once it is approved. A receipt is possible from "approved" on, so goods can be recorded
  // although nobody marked them dispatched. After "received" or "partial" the supplier can
  // invoice, and the receipt box is gone.
  return (
    <Card>
      <Fold
        head={
          <Row
            title={request.supplier_name || 'Unassigned'}
            meta={itemsLine(items)}
            end={<StatusBadge status={status} table={STATUS} />}
          />
        }
      >
        {needed_by ? <Txt kind="muted">Needed by {prettyDate(needed_by)}</Txt> : null}
        <Papers request={request} stepper={stepper} />
        {supplies && at('requested', 'quoted') && (
          <Panel>
            <Txt kind="strong">Send a quotation</Txt>
            <NumberField placeholder={`Total ${sign}`} {...field('total')} />
            <DatePickerField placeholder="Delivery date" {...field('delivery')} />
            {button('Submit quotation', quote)}
          </Panel>
        )}
        {supplies &&
          at('approved') &&
          button('Mark dispatched', () => setRequestDispatched(requestId))}
        {supplies && at('received', 'partial') && (
          <Panel>
            <Txt kind="strong">Raise invoice</Txt>
            <Columns>
              <NumberField placeholder={`Amount ${sign}`} {...field('amount')} />
              <TextField placeholder="Invoice #" {...field('invoiceNo')} />
            </Columns>
            {button('Raise invoice', () =>
              raiseInvoice({
                requestId,
                amount: typedOrZero(values.amount),
                invoiceNo: values.invoiceNo.trim() || null,
              }),
            )}
          </Panel>
        )}
        {receives && at('approved', 'dispatched') && (
          <ReceiptBox requestId={requestId} form={receipt} stepper={stepper} />
        )}
        {role === 'builder' && (
          <GhostButton
            label="Share PO (PDF)"
            icon="picture_as_pdf"
            onPress={() => sharePO(request)}
          />
        )}
      </Fold>
    </Card>
  );
}

/** The quotations and invoices of an open card. */
function Papers({ request, stepper }: { request: MaterialRequest; stepper: Stepper }) {
  const { id: projectId, role, money } = useProject();
  // Loaded together, so the papers appear in one go.
  const data = useData({ quotations: quotationsOf(request.id), invoices: invoicesOf(request.id) });
  // Several suppliers may answer an open request. The card's head names only the one who got it.
  const members = useData({ all: role !== 'supplier' && membersOf(projectId) }).data?.all;
  // Gives a name just where it adds something: the supplier in the card's head yields false, and a
  // quotation from someone not found among the members, or seen by a supplier, yields undefined.
  // Row's meta receives these gaps as they are.
  const nameOf = (supplier: string | null) => {
    const member = members?.find(({ user_id }) => user_id === supplier);
    return supplier !== request.supplier_user_id && member && memberLabel(member);
  };
  // The id of the row pressed last. The stepper knows that something runs but not which row began
  // it, so this puts the spinner on the right button.
  const [tapped, setTapped] = useState('');

  // Gives false for other roles, which leaves the end of the row empty. While any step runs, all
  // these buttons are disabled, but just the tapped one spins.
  const decision = (label: string, id: string, step: (id: string) => Promise<unknown>) =>
    role === 'builder' && (
      <PrimaryButton
        small
        label={label}
        disabled={stepper.busy}
        loading={stepper.busy && tapped === id}
        onPress={() => {
          // Set before the run so that the spinner shows on this row from the start.
          setTapped(id);
          stepper.run(() => step(id));
        }}
      />
    );

  // Approve stands beside quotations still "submitted" and Pay beside invoices still "raised", so
  // a decided paper can't be decided again from here.
  return (
    <Loaded query={data} loading={<Spinner />}>
      {({ quotations, invoices }) => (
        <>
          {quotations.length > 0 && (
            <Stack gap="xs">
              <Txt kind="label">Quotations</Txt>
              {quotations.map(({ id, supplier_user_id, total, delivery_date, status }) => (
                <Row
                  key={id}
                  title={money(total)}
                  meta={[
                    nameOf(supplier_user_id),
                    delivery_date && `by ${prettyDate(delivery_date)}`,
                    capitalised(status),
                  ]}
                  end={status === 'submitted' && decision('Approve', id, approveQuotation)}
                />
              ))}
            </Stack>
          )}
          {invoices.length > 0 && (
            <Stack gap="xs">
              <Txt kind="label">Invoices</Txt>
              {invoices.map(({ id, amount, invoice_no, status }) => (
                <Row
                  key={id}
                  title={money(amount)}
                  meta={[invoice_no && `#${invoice_no}`, capitalised(status)]}
                  end={status === 'raised' && decision('Pay', id, payMaterialInvoice)}
                />
              ))}
            </Stack>
          )}
        </>
      )}
    </Loaded>
  );
}
