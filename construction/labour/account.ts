// A work order's money. The backend works out every figure, so both sides read the same.

import * as v from '@badrap/valita';
import { todayStr } from '#/i18n/days';
import { call } from '#/shell/data/call';
import { history, NEWEST, paged } from '#/shell/data/history';
import { query } from '#/shell/data/queries';
import { retryIds } from '#/shell/data/useRetryId';

export type SubDailyEarning = Awaited<ReturnType<typeof getSubDailyEarnings>>[number];
export type SubPayment = Awaited<ReturnType<typeof listSubPayments>>[number];
export type SubcontractorBill = Awaited<ReturnType<typeof listSubcontractorBills>>[number];

const SubAccount = v.object({
  verified_value: v.number(),
  advance_total: v.number(),
  payment_total: v.number(),
  deduction_total: v.number(),
  /** Below 0 when more was paid than earned. */
  balance_due: v.number(),
  billed_total: v.number(),
  suggested_bill: v.number(),
  unbilled_qty: v.number(),
  /** Unbilled work that several gangs share: it is in no account until a bill claims it. Null for a gang alone. */
  shared_qty: v.number().nullable(),
  mandays: v.number(),
});
export type SubAccount = v.Infer<typeof SubAccount>;

export const getSubAccount = (p_subcontractor_id: string) =>
  call('get_sub_account', { p_subcontractor_id }, SubAccount.nullable());

/** By their orders' ids: one call for all cards. */
export const subAccountsOf = query('subAccounts', (p_project: string) =>
  call('get_sub_accounts', { p_project }, v.record(SubAccount)),
);

/** Newest first. */
export const getSubDailyEarnings = (p_subcontractor_id: string, p_days = 14) =>
  call('get_sub_daily_earnings', { p_subcontractor_id, p_days });
export const subEarningsOf = query('subEarnings', getSubDailyEarnings);

export const listSubPayments = (p_subcontractor_id: string, page = NEWEST) =>
  call('list_sub_payments', { p_subcontractor_id, ...paged(page) });
export const subPaymentsOf = history(
  'subPayments',
  (id: string) => (page) => listSubPayments(id, page),
);

export const addSubPayment = (payment: {
  id: string;
  projectId: string;
  assignmentId: string;
  kind: string;
  amount: number;
  date?: string;
  note?: string | null;
}) =>
  call('add_sub_payment', {
    p_id: payment.id,
    p_project: payment.projectId,
    p_subcontractor_id: payment.assignmentId,
    p_kind: payment.kind,
    p_amount: payment.amount,
    p_date: payment.date ?? null,
    p_note: payment.note ?? null,
  });

export const deleteSubPayment = (p_id: string) => call('delete_sub_payment', { p_id });

export const listSubcontractorBills = (p_project: string, page = NEWEST) =>
  call('list_subcontractor_bills', { p_project, ...paged(page) });
export const subBillsOf = history(
  'subBills',
  (id: string) => (page) => listSubcontractorBills(id, page),
);

const onceRaised = retryIds();

/** One that is tried again on the same day is raised once. */
export const raiseSubcontractorBill = (bill: {
  projectId: string;
  subcontractorId: string;
  amount: number;
  basis?: string;
  qty?: number;
  periodFrom?: string;
  periodTo?: string;
  attendanceRef?: string;
  note?: string;
}) =>
  onceRaised([todayStr(), bill], (p_id) =>
    call(
      'raise_subcontractor_bill',
      {
        p_id,
        p_project: bill.projectId,
        p_subcontractor_id: bill.subcontractorId,
        p_amount: bill.amount,
        p_basis: bill.basis ?? 'work',
        p_qty: bill.qty ?? null,
        p_period_from: bill.periodFrom ?? null,
        p_period_to: bill.periodTo ?? null,
        p_attendance_ref: bill.attendanceRef ?? null,
        p_note: bill.note ?? null,
      },
      v.object({ checked_against_dpr: v.boolean(), excess: v.string() }),
    ),
  );

/**
 * Refused when the bill has another `excess` or `due` than the user saw. Paying also records what was
 * handed over.
 */
export const updateSubcontractorBill = (
  { id, due, excess }: SubcontractorBill,
  p_status: 'approved' | 'rejected' | 'paid',
) => call('update_subcontractor_bill', { p_id: id, p_status, p_due: due, p_excess: excess });
