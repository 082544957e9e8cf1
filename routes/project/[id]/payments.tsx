/*
 * Shows a project's payments as one list: claims awaiting confirmation and the milestone schedule
 * form the header, and decided claims are the rows. One `useData` call loads it all, so header,
 * rows and footer draw on the same result.
 */
import { milestonesOf } from '#/construction/agreement/milestones';
import { ClaimForm } from '#/construction/bills/ClaimForm';
import { DecidedClaim, PendingClaim } from '#/construction/bills/Claims';
import { dashboardOf } from '#/construction/bills/dashboard';
import { pendingReceiptsOf, receiptsOf } from '#/construction/bills/payments';
import { Schedule } from '#/construction/bills/Schedule';
import { Standing } from '#/construction/bills/Standing';
import { useProject } from '#/construction/useProject';
import { useData } from '#/shell/data/queries';
import { ListScreen, SectionTitle, ShowMore } from '#/ui/kit';

export default function PaymentsScreen() {
  const { id, has } = useProject();
  const data = useData({
    claims: receiptsOf(id),
    pending: pendingReceiptsOf(id),
    milestones: milestonesOf(id),
    sums: dashboardOf(id),
  });
  // The sums and the claim form are for these two roles. Other roles still get the pending claims,
  // the schedule and the history.
  const party = has('builder', 'client');
  // Pending claims come from their own query, so they are dropped here or they would show twice.
  // It is worked out up here because both the header's title and the rows need it; before the data
  // arrives it is an empty list.
  const history = data.data?.claims.rows.filter(({ status }) => status !== 'pending') ?? [];
  return (
    <ListScreen
      data={data}
      header={({ milestones, sums, pending }) => (
        <>
          {party && sums && <Standing sums={sums} />}
          {party && <ClaimForm milestones={milestones} />}
          {pending.length > 0 && <SectionTitle title="Confirmation pending" />}
          {pending.map((claim) => (
            <PendingClaim key={claim.id} claim={claim} />
          ))}
          <Schedule milestones={milestones} />
          {history.length > 0 && <SectionTitle title="Payment history" />}
        </>
      )}
      rows={() => history}
      row={(claim) => <DecidedClaim claim={claim} />}
      footer={({ claims }) => <ShowMore of={claims} />}
      divided
      empty={null}
    />
  );
}
