/*
 * Shows one labourer's account as a folding card: time, wage, payments and balance in the head,
 * and inside it a payment form, the newest payments and a switch for active or inactive. The sums
 * are worked out on each render by the helpers in wages, which pick this labourer's rows by id, so
 * the lists passed in may cover everyone. Changes go through useAction to the functions in khata;
 * the card itself holds just the form's text.
 */
import { prettyDate, todayStr } from '#/i18n/days';
import { fmt, formatMoney, typedAmount } from '#/i18n/numbers';
import { joined } from '#/i18n/words';
import { useAction } from '#/shell/data/useAction';
import { keptRetryIds } from '#/shell/data/useRetryId';
import {
  Badge,
  Card,
  Fold,
  IconButton,
  Inline,
  NumberField,
  PrimaryButton,
  Rows,
  Stack,
  TextButton,
  TextField,
  Txt,
  useForm,
} from '#/ui/kit';
import {
  addKhataPayment,
  deleteKhataPayment,
  type KhataDay,
  type KhataPayment,
  type KhataWorker,
  updateKhataWorker,
} from './khata';
import { standing, type Time, timeWorked, workerEarned, workerPaid } from './wages';

/**
 * Limits the list on screen alone; the paid total still adds up all payments.
 */
const PAYMENTS_SHOWN = 10;

export function WorkerCard(props: {
  worker: KhataWorker;
  days: KhataDay[];
  /**
   * Sums of the days before those in `days`. A day counted in both would be paid twice.
   */
  earlier: Time[];
  payments: KhataPayment[];
  /**
   * Has the form 2026-05, since timeWorked compares it with the start of each work_date.
   */
  month: string;
}) {
  const { worker, days, earlier, payments, month } = props;
  const { values, field, reset } = useForm({ amount: '', note: '' });
  // An amount that is empty or can't be read becomes 0, which the check below refuses before
  // anything is sent.
  const amount = typedAmount(values.amount) ?? 0;
  const once = keptRetryIds(`payments to ${worker.id}`);
  // addKhataPayment upserts by the id it gets, so a repeat with the same id leaves one row. A note
  // of blanks is stored as null.
  const pay = useAction(
    () =>
      once([todayStr(), values], (id) =>
        addKhataPayment({ id, workerId: worker.id, amount, note: values.note.trim() || null }),
      ),
    {
      check: () => !amount && ['Amount likhiye', 'Kitna diya?'],
      failed: 'Could not add',
      after: () => reset(),
    },
  );
  const turn = useAction(() => updateKhataWorker(worker.id, { active: !worker.active }), {
    failed: 'Failed',
  });

  // Earned and paid run over all time, or the balance would lose what is owed from earlier months.
  // Just `time` is limited to the month.
  const earned = workerEarned(worker, days, earlier);
  const paid = workerPaid(worker, payments);
  const time = timeWorked(worker, days, month);
  const overtime = time.hours > 0 ? ` + ${fmt(time.hours)} OT hr` : '';
  // Relies on the order in which khata lists payments, newest first. The filter has to come before
  // the slice, or other labourers' payments would use up the ten places.
  const newest = payments
    .filter(({ worker_id }) => worker_id === worker.id)
    .slice(0, PAYMENTS_SHOWN);
  // The badge words the difference: 1300 earned and 1500 paid make -200, which reads as an advance
  // of ₹200.
  const head = (
    <>
      <Inline>
        <Txt
          grow
          kind={worker.active ? 'strong' : 'body'}
          tone={worker.active ? undefined : 'neutral'}
        >
          {joined(worker.name, worker.trade)}
        </Txt>
        <Badge {...standing(earned - paid)} />
      </Inline>
      <Txt kind="muted">
        {`Is mahine: ${time.days} din${overtime} · Kul kamai\u00a0${formatMoney(earned)} · Diya\u00a0${formatMoney(paid)}`}
      </Txt>
    </>
  );
  return (
    <Card style={!worker.active && { backgroundColor: 'transparent' }}>
      <Fold head={head}>
        <Inline>
          <Stack style={{ width: 116 }}>
            <NumberField placeholder="₹ payment" {...field('amount')} />
          </Stack>
          <TextField grow placeholder="Note (hafta, kharchi…)" {...field('note')} />
        </Inline>
        <PrimaryButton label="＋ Payment record karo" action={pay} />
        {newest.length > 0 ? (
          <Rows>
            {newest.map((payment) => (
              <Payment key={payment.id} payment={payment} />
            ))}
          </Rows>
        ) : null}
        <TextButton
          label={worker.active ? 'Kaam chhod diya (inactive karo)' : 'Wapas active karo'}
          tone={worker.active ? 'error' : 'success'}
          action={turn}
        />
      </Fold>
    </Card>
  );
}

function Payment({ payment }: { payment: KhataPayment }) {
  // Formatted once for the row, the question and the button's label, so the user confirms exactly
  // what the row shows.
  const [amount, day] = [formatMoney(payment.amount), prettyDate(payment.paid_on)];
  const remove = useAction(() => deleteKhataPayment(payment.id), {
    confirm: {
      title: 'Payment delete karein?',
      message: `${amount} · ${day}`,
      label: 'Delete',
      danger: true,
    },
    failed: 'Failed',
  });
  return (
    <Inline style={{ marginVertical: -8 }}>
      <Txt grow kind="muted">
        {joined(day, payment.note)}
      </Txt>
      <Txt kind="strong">{amount}</Txt>
      <IconButton icon="delete" label={`Delete ${amount}, ${day}`} small action={remove} />
    </Inline>
  );
}
