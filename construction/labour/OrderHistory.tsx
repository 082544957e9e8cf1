// What a work order's card shows once it is unfolded.
import { useProject } from '#/construction/useProject';
import { prettyDate, prettyMoment, todayStr } from '#/i18n/days';
import { formatQty, typedAmount } from '#/i18n/numbers';
import { joined } from '#/i18n/words';
import { useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import { keptRetryIds, useRetryId } from '#/shell/data/useRetryId';
import {
  Badge,
  CardHead,
  Choice,
  Divider,
  GhostButton,
  IconSquare,
  Inline,
  Loaded,
  Notice,
  NumberField,
  Panel,
  PrimaryButton,
  Row,
  Rows,
  ShowMore,
  Spinner,
  Stack,
  Table,
  TextField,
  Txt,
  useForm,
  useToday,
} from '#/ui/kit';
import { addSubPayment, type SubPayment, subEarningsOf, subPaymentsOf } from './account';
import { useOrderRights } from './useOrderRights';
import {
  giveInstruction,
  instructionsOf,
  markInstructionDone,
  type WorkInstruction,
  type WorkOrder,
} from './workOrders';

/**
 * Limits the table alone. The notice for today searches the full list.
 */
const DAYS_SHOWN = 7;

/**
 * Shows what the verified work of recent days was worth. It has no `shown` flag like its
 * neighbours, since it holds no typed text and can be mounted afresh when the card unfolds.
 */
export function Earnings({ order }: { order: WorkOrder }) {
  const { money, sign } = useProject();
  const data = useData({ days: subEarningsOf(order.id) });
  const date = useToday();
  // A day with labour but no value brings no notice, though it still has its row in the table.
  const today = data.data?.days.find((day) => day.work_date === date && day.value > 0);
  const inUnit = (qty: number) => formatQty(qty, order.node_unit);
  return (
    <>
      <CardHead icon="bar_chart" title={`Daily verified kaam (${sign})`} />
      {today && (
        <Notice
          tone="success"
          icon="verified"
          text={`Aaj ${money(today.value)} ka verified kaam (${inUnit(today.qty)} · ${today.mandays} labour)`}
        />
      )}
      <Loaded query={data} loading={<Spinner />}>
        {({ days }) =>
          days.length === 0 ? (
            <Txt kind="muted">
              Abhi koi verified entry nahi. Supervisor ke During-check se qty aati hai.
            </Txt>
          ) : (
            <Table
              rows={days.slice(0, DAYS_SHOWN)}
              columns={[
                { title: 'Date', cell: (day) => prettyDate(day.work_date) },
                { title: 'Qty', number: true, cell: ({ qty }) => (qty ? inUnit(qty) : '—') },
                {
                  title: 'Labour',
                  number: true,
                  // Zero man-days show as a dash, as do a zero quantity and a zero value, so that
                  // the days with work stand out.
                  cell: ({ mandays }) => (mandays ? `${mandays} MD` : '—'),
                },
                {
                  title: 'Value',
                  number: true,
                  cell: ({ value }) => (value ? money(value) : '—'),
                },
              ]}
            />
          )
        }
      </Loaded>
    </>
  );
}

/**
 * The keys are both what the form sends and what the saved payments carry. The order matters too,
 * because the fallback below picks by position.
 */
const KINDS = [
  { key: 'advance', label: 'Advance', icon: 'arrow_downward', tone: 'secondary' },
  { key: 'payment', label: 'Payment', icon: 'check', tone: 'success' },
  { key: 'deduction', label: 'Deduction', icon: 'remove', tone: 'error' },
] as const;
/**
 * A kind that is not listed falls back to the second entry, Payment, so a row still gets a label
 * and an icon. Moving the entries around would change that fallback.
 */
const kindOf = (kind: string) => KINDS.find(({ key }) => key === kind) ?? KINDS[1];

/**
 * Records money given to or held back from a sub-contractor, and lists what was recorded. The
 * component stays mounted while folded, so its hooks run either way and `shown` decides about
 * loading and drawing.
 */
export function Payments({ order, shown }: { order: WorkOrder; shown: boolean }) {
  const { id: projectId, sign } = useProject();
  const { pays } = useOrderRights(order);
  // While folded the query is given false in place of a request, so a list of many cards does not
  // load the payments of each. That is also why the list below allows for missing payments.
  const data = useData({ payments: shown && subPaymentsOf(order.id) });
  const { values, field, reset } = useForm({ kind: 'advance', amount: '', note: '' });
  // An empty or unreadable amount becomes 0, which the check then refuses.
  const amount = typedAmount(values.amount) ?? 0;
  // The name holds the order's id, so the kept ids of one order's payments are not mixed up with
  // another's.
  const once = keptRetryIds(`payments to ${order.id}`);
  // A function, so that the day is read when the payment is sent or asked about, and not when the
  // form was last drawn. With the day in it, the same advance paid again tomorrow is a new entry.
  const entry = () => [todayStr(), values];
  const addPayment = useAction(
    () =>
      once(entry(), (id) =>
        addSubPayment({
          id,
          projectId,
          assignmentId: order.id,
          kind: values.kind,
          amount,
          note: values.note.trim() || null,
        }),
      ),
    {
      // Stops a payment of 0 before the question of doubt and the request.
      check: () => !amount && ['Amount likhiye', 'Kitna diya / kaata?'],
      // Asks about the very entry that would be sent. The two calls must build it alike, or a
      // repeated payment would not be recognised as the same one.
      confirm: () => once.doubt(entry()),
      failed: 'Could not add',
      // The kind stays as chosen, so several payments of one kind can follow each other.
      after: () => reset('amount', 'note'),
    },
  );
  // Has to come after the hooks above: React needs the same hooks in the same order on each
  // render, folded or not.
  if (!shown) return null;
  return (
    <>
      <Divider />
      <CardHead icon="payments" title="Advance & payments" />
      {pays && (
        <>
          <Choice options={KINDS} {...field('kind')} />
          <Inline>
            <NumberField placeholder={sign} aria-label="Amount" grow {...field('amount')} />
            <Stack style={{ flex: 2 }}>
              <TextField placeholder="Note (optional)" {...field('note')} />
            </Stack>
          </Inline>
          <PrimaryButton label={`${kindOf(values.kind).label} record karo`} action={addPayment} />
        </>
      )}
      <Loaded query={data} loading={null}>
        {({ payments }) =>
          !payments?.rows.length ? (
            <Txt kind="muted">Abhi koi advance/payment record nahi.</Txt>
          ) : (
            <Rows>
              {payments.rows.map((payment) => (
                <Payment key={payment.id} payment={payment} />
              ))}
            </Rows>
          )
        }
      </Loaded>
      <ShowMore of={data.data?.payments} />
    </>
  );
}

/**
 * A deduction is recorded as a plain amount, like the other kinds. Its label takes the error tone,
 * which with the icon tells it apart from money paid out.
 */
function Payment({ payment: { kind, amount, paid_on, note } }: { payment: SubPayment }) {
  const { money } = useProject();
  const { label, icon, tone } = kindOf(kind);
  return (
    <Inline gap="md">
      <IconSquare icon={icon} tone={tone} />
      <Stack grow style={{ gap: 0 }}>
        <Txt tone={kind === 'deduction' ? tone : undefined}>{label}</Txt>
        <Txt kind="muted">{joined(prettyDate(paid_on), note)}</Txt>
      </Stack>
      <Txt kind="strong">{money(amount)}</Txt>
    </Inline>
  );
}

/**
 * Lets management send written instructions on an order and shows their state. Like the payments
 * it stays mounted while folded, which keeps a half-written text.
 */
export function Instructions({ order, shown }: { order: WorkOrder; shown: boolean }) {
  const { id: projectId } = useProject();
  const data = useData({ instructions: shown && instructionsOf(projectId, order.id) });
  // Writing is for those who manage the order. Closing an instruction is also open to the
  // sub-contractor whose order it is.
  const { manages, own } = useOrderRights(order);
  const { values, field, reset } = useForm({ text: '' });
  // Trimmed once here, so the disabled button, the retry entry and the sent text agree. A text of
  // spaces alone counts as empty.
  const text = values.text.trim();
  const once = useRetryId();
  // The entry is the trimmed text, so a change in the spaces around it does not make it a
  // different instruction.
  const sendInstruction = useAction(
    () => once(text, (id) => giveInstruction({ id, projectId, text, assignmentId: order.id })),
    {
      failed: 'Could not send',
      after: () => reset(),
    },
  );
  if (!shown) return null;
  return (
    <>
      <Divider />
      <CardHead icon="checklist" title="Instructions (likhit + timestamped)" />
      {manages && (
        <Inline>
          <TextField placeholder="e.g. Column C3 ka cover theek karo" grow {...field('text')} />
          <PrimaryButton small label="Send" action={sendInstruction} disabled={!text} />
        </Inline>
      )}
      <Loaded query={data} loading={<Spinner />}>
        {({ instructions }) =>
          !instructions?.rows.length ? (
            <Txt kind="muted">Koi instruction nahi.</Txt>
          ) : (
            instructions.rows.map((one) => (
              <Instruction key={one.id} given={one} closes={manages || own} />
            ))
          )
        }
      </Loaded>
      <ShowMore of={data.data?.instructions} />
    </>
  );
}

/**
 * One instruction with its giver and times. The Done button appears when it is open and the reader
 * may close it; otherwise a badge shows the state, and a status other than 'open' reads as Done.
 */
function Instruction({ given, closes }: { given: WorkInstruction; closes: boolean }) {
  const markDone = useAction(() => markInstructionDone(given.id), { failed: 'Failed' });
  const open = given.status === 'open';
  return (
    <Panel tone={open ? 'warning' : 'neutral'}>
      <Row
        title={given.instruction}
        meta={[
          given.giver_name || given.giver_role,
          prettyMoment(given.created_at),
          given.done_at && `done ${prettyDate(given.done_at)}`,
        ]}
        end={
          open && closes ? (
            <GhostButton small label="Done" icon="check" action={markDone} />
          ) : (
            <Badge label={open ? 'open' : 'Done'} tone={open ? 'warning' : 'success'} />
          )
        }
      />
    </Panel>
  );
}
