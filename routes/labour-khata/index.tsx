/*
 * Keeps a daily wage book for labourers: today's roll call, what is owed in total, and an account
 * card for each worker. Four queries load together, and attendance and payments are then combined
 * here, so the total and the cards count from the same days. The roll call and the total cover
 * active workers only, while the cards also show the others. New workers are added by a form that
 * opens in place.
 */
import { useState } from 'react';
import {
  addKhataWorker,
  khataAttendance,
  khataPayments,
  khataWorkers,
  rollCall,
} from '#/construction/khata/khata';
import { RollCallLine } from '#/construction/khata/RollCallLine';
import { WorkerCard } from '#/construction/khata/WorkerCard';
import { workerEarned, workerPaid } from '#/construction/khata/wages';
import { dayLabel } from '#/i18n/days';
import { formatMoney, num, sum, typedAmount } from '#/i18n/numbers';
import { joined } from '#/i18n/words';
import { useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import { useRetryId } from '#/shell/data/useRetryId';
import {
  Buttons,
  Card,
  CardTitle,
  Columns,
  EmptyState,
  GhostButton,
  NumberField,
  PrimaryButton,
  Rows,
  Screen,
  SectionTitle,
  StatTile,
  TextField,
  Txt,
  useForm,
  useToday,
} from '#/ui/kit';

export default function LabourKhataScreen() {
  // Goes into the queries and into the key of each roll call line, so a new date gives new lines
  // and does not carry over what was entered for the day before.
  const today = useToday();
  const data = useData({
    workers: khataWorkers(),
    history: khataAttendance(today),
    marks: rollCall(today),
    payments: khataPayments(),
  });
  return (
    <Screen data={data}>
      {({ workers, history, marks, payments }) => {
        // Today's marks come from the roll call alone. Rows for today are dropped from the
        // history, since a day found in both would otherwise be paid twice.
        const days = [...marks, ...history.rows.filter(({ work_date }) => work_date !== today)];
        const active = workers.filter((worker) => worker.active);
        const markOf = (id: string) => marks.find(({ worker_id }) => worker_id === id);
        // A worker without a mark counts as absent; a status other than "absent" counts as
        // present. With five active workers, one absent and one unmarked, the tile shows 3/5.
        const present = active.filter(({ id }) => (markOf(id)?.status ?? 'absent') !== 'absent');
        // Earned less paid, added up over the active workers. An overpaid worker lowers the total:
        // 500 owed to one and 200 paid too much to another give 300.
        const owed = sum(
          active,
          (one) => workerEarned(one, days, history.earlier) - workerPaid(one, payments),
        );
        // The tone follows the rounded total, so a remainder of 0.4 counts as settled and 0.5 as
        // owed.
        return (
          <>
            <Card>
              <Columns>
                <StatTile
                  label="Aaj present"
                  value={`${present.length}/${active.length}`}
                  tone="success"
                />
                <StatTile
                  label="Total baaki (dena)"
                  value={formatMoney(owed)}
                  tone={Math.round(owed) > 0 ? 'error' : 'success'}
                />
              </Columns>
            </Card>
            <SectionTitle title={joined('Aaj ki hazri', dayLabel(today))} />
            {active.length === 0 ? (
              <EmptyState
                icon="engineering"
                text="Pehle apne labour add kijiye — phir roz ek tap me hazri, OT aur payment ka hisaab."
              />
            ) : (
              <Card>
                <Rows>
                  {active.map((worker) => (
                    <RollCallLine
                      key={`${today} ${worker.id}`}
                      worker={worker}
                      day={today}
                      saved={markOf(worker.id)}
                    />
                  ))}
                </Rows>
                <Txt kind="muted">
                  P = poora din · ½ = aadha din · A = absent · OT = overtime hours (OT rate worker
                  pe set hota hai)
                </Txt>
              </Card>
            )}
            <SectionTitle title="Mere labour (hisaab)" />
            <NewWorker />
            {workers.map((worker) => (
              <WorkerCard
                key={worker.id}
                worker={worker}
                days={days}
                earlier={history.earlier}
                payments={payments}
                month={today.slice(0, 7)}
              />
            ))}
          </>
        );
      }}
    </Screen>
  );
}

/**
 * Starts as a button and turns into the form. The fields live here and not in the opened card, so
 * Cancel hides them but keeps what was typed; only a successful add clears them.
 */
function NewWorker() {
  const [open, setOpen] = useState(false);
  const { values, field, reset } = useForm({ name: '', trade: '', dayRate: '', otRate: '' });
  const name = values.name.trim();
  // No readable amount becomes 0, which the check refuses just like a typed 0.
  const dayRate = typedAmount(values.dayRate) ?? 0;
  const once = useRetryId();
  // The id is not made here: once receives the form values and supplies it to addKhataWorker.
  const add = useAction(
    () =>
      once(values, (id) =>
        addKhataWorker({
          id,
          name,
          trade: values.trade.trim() || null,
          dayRate,
          otRate: num(values.otRate),
        }),
      ),
    {
      // Returns a title and a text to stop the action, or nothing to let it run. Name and day rate
      // are required; trade and overtime rate may stay empty.
      check: () => {
        if (!name) return ['Naam likhiye', 'Labour ka naam daaliye.'];
        if (!dayRate) return ['Rate likhiye', 'Din ka rate (₹) daaliye — isi se hisaab banega.'];
      },
      failed: 'Could not add',
      after: () => {
        reset();
        setOpen(false);
      },
    },
  );
  // Must stay below the hooks, so that they run in the same order whether the form is open or
  // closed.
  if (!open) return <GhostButton label="＋ Labour add karo" onPress={() => setOpen(true)} />;
  return (
    <Card>
      <CardTitle>Naya labour</CardTitle>
      <Columns>
        <TextField label="Naam" maxLength={200} {...field('name')} />
        <TextField label="Kaam (mason…)" {...field('trade')} />
      </Columns>
      <Columns>
        <NumberField label="₹/din" {...field('dayRate')} />
        <NumberField label="OT ₹/hr" {...field('otRate')} />
      </Columns>
      <Buttons>
        <GhostButton
          label="Cancel"
          tone="neutral"
          disabled={add.busy}
          onPress={() => setOpen(false)}
        />
        <PrimaryButton label="Add labour" action={add} />
      </Buttons>
    </Card>
  );
}
