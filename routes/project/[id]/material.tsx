/*
 * Lists a project's material requests, each as its own card, and lets a builder or supervisor add
 * one above the list. A supplier sees the same list under another title.
 */
import { NewRequest } from '#/construction/materials/purchase/NewRequest';
import { RequestCard } from '#/construction/materials/purchase/RequestCard';
import { materialRequestsOf } from '#/construction/materials/purchase/requests';
import { useProject } from '#/construction/useProject';
import { reload, useData } from '#/shell/data/queries';
import { ListScreen, SectionTitle, ShowMore } from '#/ui/kit';

export default function MaterialScreen() {
  const { id, role } = useProject();
  // The query is the same for every role: nothing here filters the rows, so they are shown just as
  // they are returned.
  const data = useData({ requests: materialRequestsOf(id) });
  return (
    <ListScreen
      // A pull also loads the quotations and invoices of the open cards.
      data={{ ...data, refetch: () => reload() }}
      header={() => (
        <>
          {(role === 'builder' || role === 'supervisor') && <NewRequest />}
          <SectionTitle title={role === 'supplier' ? 'Requests for you' : 'Material requests'} />
        </>
      )}
      rows={({ requests }) => requests.rows}
      footer={({ requests }) => <ShowMore of={requests} />}
      row={(request) => <RequestCard request={request} />}
      empty="No requests yet."
    />
  );
}
