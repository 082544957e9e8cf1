// The labour ledger's records. The backend shows and changes the user's own rows only.

import { todayStr } from '#/i18n/days';
import { inTurn } from '#/platform/inTurn';
import { ask, backend, refuseIfUnchanged } from '#/shell/data/backend';
import { call } from '#/shell/data/call';
import { everyRow } from '#/shell/data/history';
import { query, reload } from '#/shell/data/queries';

export type KhataWorker = Awaited<ReturnType<typeof listKhataWorkers>>[number];
export type KhataDay = Awaited<ReturnType<typeof listKhataAttendance>>[number];
export type KhataPayment = Awaited<ReturnType<typeof listKhataPayments>>[number];

async function owner(): Promise<string> {
  const { session } = (await backend.auth.getSession()).data;
  if (!session) throw new Error('not signed in');
  return session.user.id;
}

const NEWEST = { ascending: false };

export const listKhataWorkers = () =>
  ask(
    backend
      .from('sub_khata_workers')
      .select('id, name, trade, day_rate, ot_rate, active')
      .order('created_at')
      .order('id'),
  );
export const khataWorkers = query('khata workers', listKhataWorkers);

/** Sent again under the same id, he stands once. */
export async function addKhataWorker(worker: {
  id: string;
  name: string;
  trade?: string | null;
  dayRate: number;
  otRate?: number;
}) {
  const { id, name, trade = null, dayRate, otRate = 0 } = worker;
  await ask(
    backend
      .from('sub_khata_workers')
      .upsert({ id, owner_id: await owner(), name, trade, day_rate: dayRate, ot_rate: otRate }),
  );
}

export async function updateKhataWorker(id: string, patch: Partial<Omit<KhataWorker, 'id'>>) {
  refuseIfUnchanged(
    await ask(backend.from('sub_khata_workers').update(patch).eq('id', id).select('id')),
  );
}

const days = () =>
  backend
    .from('sub_khata_attendance')
    .select('id, worker_id, work_date, status, ot_hours, site, note');

/** From a day on, or all. */
export const listKhataAttendance = (from = '-infinity') =>
  everyRow((page) =>
    ask(
      days()
        .gte('work_date', from)
        .order('work_date', NEWEST)
        .order('id')
        .range(...page),
    ),
  );

/** This month's days, and each labourer's sums of all before: a balance runs over all time. */
export const khataAttendance = query('khata attendance', async (today: string) => {
  const first = `${today.slice(0, 7)}-01`;
  const [rows, earlier] = await Promise.all([
    listKhataAttendance(first),
    call('get_khata_time', { p_before: first }),
  ]);
  return { rows, earlier };
});

/** Today's rows by themselves: a tap in the roll call needn't fetch years of days again. */
export const rollCall = query('roll call', (today: string) => ask(days().eq('work_date', today)));
/** After a mark of this day: what was typed before midnight may be saved just after it. */
export const reloadMarks = (day: string) =>
  reload(day === todayStr() ? 'roll call' : 'khata attendance');

/**
 * What is left out stays as it is; hours alone mark a new day as present. The marks of one labourer reach
 * the backend in the order in which they were made.
 */
export const markKhataAttendance = (mark: {
  workerId: string;
  date: string;
  status?: string;
  otHours?: number;
  site?: string | null;
}) =>
  inTurn(`khata:${mark.workerId}`, async () => {
    const { workerId: worker_id, date: work_date, status, otHours: ot_hours, site } = mark;
    const id = `${worker_id}:${work_date}`;
    const marks = () => backend.from('sub_khata_attendance');
    if (!status) {
      const known = await ask(marks().update({ ot_hours, site }).eq('id', id).select('id'));
      if (known.length > 0) return;
    }
    const day = { id, owner_id: await owner(), worker_id, work_date };
    await ask(marks().upsert({ ...day, status: status ?? 'present', ot_hours, site }));
  });

export const listKhataPayments = () =>
  everyRow((page) =>
    ask(
      backend
        .from('sub_khata_payments')
        .select('id, worker_id, amount, paid_on, note')
        .order('paid_on', NEWEST)
        .order('created_at', NEWEST)
        .order('id')
        .range(...page),
    ),
  );
export const khataPayments = query('khata payments', listKhataPayments);

/** Sent again under the same id, it is booked once. */
export async function addKhataPayment(payment: {
  id: string;
  workerId: string;
  amount: number;
  note?: string | null;
  date?: string;
}) {
  const { id, workerId, amount, note = null, date = todayStr() } = payment;
  await ask(
    backend
      .from('sub_khata_payments')
      .upsert({ id, owner_id: await owner(), worker_id: workerId, amount, paid_on: date, note }),
  );
}

/** A payment that is gone already is no failure. */
export const deleteKhataPayment = (id: string) =>
  ask(backend.from('sub_khata_payments').delete().eq('id', id));
