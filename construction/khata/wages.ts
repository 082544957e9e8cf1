import { formatMoney, sum } from '#/i18n/numbers';
import type { Tone } from '#/ui/kit';
import type { KhataDay, KhataPayment, KhataWorker } from './khata';

type Worker = Pick<KhataWorker, 'id' | 'day_rate' | 'ot_rate'>;
type Day = Pick<KhataDay, 'worker_id' | 'work_date' | 'status' | 'ot_hours'>;
export type Time = { worker_id: string; days: number; hours: number };
type Payment = Pick<KhataPayment, 'worker_id' | 'amount'>;

const WEIGHT: Record<string, number> = { present: 1, half: 0.5 };

/** Days and overtime hours, of all time or of a month. Overtime counts on an absent day too. */
export function timeWorked(worker: Worker, rows: readonly Day[], month = '') {
  const own = rows.filter((row) => row.worker_id === worker.id && row.work_date.startsWith(month));
  return {
    days: sum(own, (row) => WEIGHT[row.status] ?? 0),
    hours: sum(own, (row) => row.ot_hours),
  };
}

/** `earlier` holds the sums of the days before those in `rows`. */
export function workerEarned(
  worker: Worker,
  rows: readonly Day[],
  earlier: readonly Time[] = [],
): number {
  const { days, hours } = timeWorked(worker, rows);
  const before = earlier.find(({ worker_id }) => worker_id === worker.id);
  return (
    (days + (before?.days ?? 0)) * worker.day_rate + (hours + (before?.hours ?? 0)) * worker.ot_rate
  );
}

export const workerPaid = (worker: Worker, payments: readonly Payment[]): number =>
  sum(payments, ({ worker_id, amount }) => (worker_id === worker.id ? amount : 0));

/** How a balance reads; less than half a rupee is settled. */
export function standing(balance: number): { label: string; tone: Tone } {
  const rupees = Math.round(Math.abs(balance));
  if (rupees === 0) return { label: 'Settled ✓', tone: 'success' };
  return balance > 0
    ? { label: `${formatMoney(rupees)} baaki`, tone: 'error' }
    : { label: `${formatMoney(rupees)} advance`, tone: 'success' };
}
