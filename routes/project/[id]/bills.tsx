/*
 * Lists a project's bills and, for a builder, offers a new one above the list. The draft for it is
 * computed here from the plan, the agreement's cost method and what has been billed so far, so a
 * builder loads three things that others do not.
 */
import { useState } from 'react';
import { agreementOf } from '#/construction/agreement/agreement';
import { BillCard } from '#/construction/bills/BillCard';
import { billedOf, billsOf } from '#/construction/bills/bills';
import { computeBillDraft } from '#/construction/bills/draft';
import { NewBill } from '#/construction/bills/NewBill';
import { wbsOf } from '#/construction/plan/wbs';
import { useProject } from '#/construction/useProject';
import { useData } from '#/shell/data/queries';
import { EmptyState, ListScreen, SectionTitle, ShowMore } from '#/ui/kit';

export default function BillsScreen() {
  const { id, has } = useProject();
  const builder = has('builder');
  // A draft made without the agreement or the plan would be wrong, so their failure is the page's.
  const data = useData({
    bills: billsOf(id),
    billed: builder && billedOf(id),
    agreement: builder && agreementOf(id),
    plan: builder && wbsOf(id),
  });
  // Falls back to lumpsum while loading, for those who do not load the agreement, and when there
  // is none.
  const pattern = data.data?.agreement?.terms.cost_method ?? 'lumpsum';
  // Holds one bill id, so opening a card closes the one before it. Pressing the open card sets it
  // back to null.
  const [open, setOpen] = useState<string | null>(null);
  const none = builder
    ? 'Abhi koi bill nahi bana.\nKaam record hote hi upar se bill banaiye.'
    : 'Abhi koi bill nahi aaya.';
  // The new bill form needs both the plan and the billed sums. For others these are false, and
  // only the title is left.
  return (
    <ListScreen
      data={data}
      header={({ billed, plan }) => (
        <>
          {plan && billed && (
            <NewBill pattern={pattern} draft={computeBillDraft(plan, pattern, [billed])} />
          )}
          <SectionTitle title="Bills" />
        </>
      )}
      rows={({ bills }) => bills.rows}
      footer={({ bills }) => <ShowMore of={bills} />}
      row={(bill) => (
        <BillCard
          bill={bill}
          open={open === bill.id}
          onToggle={() => setOpen(open === bill.id ? null : bill.id)}
        />
      )}
      empty={<EmptyState icon="receipt_long" text={none} />}
    />
  );
}
