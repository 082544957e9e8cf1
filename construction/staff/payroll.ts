import { call } from '#/shell/data/call';
import { query } from '#/shell/data/queries';

export const getPayroll = (p_project: string, p_month: string) =>
  call('get_payroll', { p_project, p_month });
export const payrollOf = query('payroll', getPayroll);
export type PayrollRow = Awaited<ReturnType<typeof getPayroll>>[number];

/** What is still to be paid of the month so far, exact to the paisa. */
export const salaryDue = (row: Pick<PayrollRow, 'computed_amount' | 'paid_amount'>): number =>
  Math.max(0, Math.round((row.computed_amount - row.paid_amount) * 100) / 100);

/** Also books the expense in the ledger. Refused where it would pay more than the month has earned. */
export const paySalary = (payment: {
  projectId: string;
  userId: string;
  period: string;
  amount: number;
  note?: string;
}) =>
  call('pay_salary', {
    p_project: payment.projectId,
    p_user: payment.userId,
    p_period: payment.period,
    p_amount: payment.amount,
    p_note: payment.note ?? null,
  });
