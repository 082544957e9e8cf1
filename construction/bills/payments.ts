import { call } from '#/shell/data/call';
import { history, NEWEST, paged } from '#/shell/data/history';
import { query } from '#/shell/data/queries';

/** A payment that one side recorded. It counts once the other side has confirmed it. */
export type PaymentReceipt = Awaited<ReturnType<typeof listReceipts>>[number];

export const listReceipts = (p_project: string, page = NEWEST, status?: 'pending') =>
  call('list_receipts', { p_project, p_status: status ?? null, ...paged(page) });
export const receiptsOf = history('receipts', (id: string) => (page) => listReceipts(id, page));
/** However old they are. */
export const pendingReceiptsOf = query('pendingReceipts', (id: string) =>
  listReceipts(id, NEWEST, 'pending'),
);

/** Without a milestone it is an advance; without a date it is today's. */
export const claimPayment = (claim: {
  id?: string;
  projectId: string;
  amount: number;
  milestoneId?: string | null;
  method?: string | null;
  refNo?: string | null;
  note?: string | null;
  date?: string | null;
}) =>
  call('claim_payment', {
    p_project: claim.projectId,
    p_amount: claim.amount,
    p_milestone: claim.milestoneId ?? null,
    p_method: claim.method ?? null,
    p_ref: claim.refNo ?? null,
    p_note: claim.note ?? null,
    p_date: claim.date ?? null,
    p_id: claim.id ?? null,
  });

/** A rejection needs its `note`. */
export const decideReceipt = (p_id: string, p_accept: boolean, note?: string) =>
  call('decide_receipt', { p_id, p_accept, p_note: note ?? null });
