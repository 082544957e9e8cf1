/*
 * Lists the payment milestones and lets the builder add new ones or move them on. One table gives
 * each known status its label, its tone and the status that a tap leads to. Anyone but the builder
 * gets plain badges, without the form or the hint. Rows are drawn from the milestones handed in,
 * and the changes go to the backend through actions, so no copy is kept here.
 */
import { useState } from 'react';
import { addMilestone, type Milestone, updateMilestone } from '#/construction/agreement/milestones';
import { agreementErr } from '#/construction/agreement/wording';
import { useProject } from '#/construction/useProject';
import { prettyDate } from '#/i18n/days';
import { typedAmount } from '#/i18n/numbers';
import { useAction } from '#/shell/data/useAction';
import { useRetryId } from '#/shell/data/useRetryId';
import {
  Badge,
  Card,
  CardHead,
  Columns,
  DatePickerField,
  GhostButton,
  NumberField,
  PrimaryButton,
  Row,
  Rows,
  SectionTitle,
  TextButton,
  TextField,
  type Tone,
  Txt,
  useForm,
} from '#/ui/kit';

/** How a status reads, and where the builder's tap takes it. Only a confirmed payment leads to "paid". */
const STATUS: Record<string, { label: string; tone: Tone; next?: 'pending' | 'due' | 'invoiced' }> =
  {
    pending: { label: 'Pending', tone: 'neutral', next: 'due' },
    due: { label: 'Due', tone: 'warning', next: 'invoiced' },
    invoiced: { label: 'Invoiced', tone: 'secondary', next: 'pending' },
    paid: { label: 'Paid', tone: 'success' },
  };

export function Schedule({ milestones }: { milestones: readonly Milestone[] }) {
  const builder = useProject().has('builder');
  return (
    <>
      {builder && <AddMilestone order={milestones.length} />}
      <SectionTitle title="Schedule" />
      <Card>
        {milestones.length === 0 ? (
          <Txt tone="neutral">No milestones yet.</Txt>
        ) : (
          <Rows>
            {milestones.map((milestone) => (
              <MilestoneRow key={milestone.id} milestone={milestone} />
            ))}
          </Rows>
        )}
      </Card>
      {builder && milestones.length > 0 && (
        <Txt kind="muted">
          Status tap karke aage badhaiye (pending → due → invoiced). “Paid” sirf confirmed payment
          se hota hai.
        </Txt>
      )}
    </>
  );
}

function MilestoneRow({ milestone }: { milestone: Milestone }) {
  const { has, money } = useProject();
  const { id, title, amount, paid_amount, due, status, stage, due_on } = milestone;
  // `next` steers the tap, while label and tone go on to the button or badge. A status that isn't
  // in the table shows its own name and moves to 'pending'. 'paid' has no `next`, so it gets a
  // badge even for the builder.
  const { next, ...pill } = STATUS[status] ?? { label: status, next: 'pending' };
  // `next` is undefined for a paid milestone, but then no button is drawn that could start this.
  const move = useAction(() => updateMilestone(id, { status: next }), {
    failed: 'Could not update',
    explain: agreementErr,
  });
  // Of an amount of 10000 with 4000 paid, 6000 due is simply the rest and adds no "due now"; 2000
  // due does. Once the status is 'paid', the paid sum shows only if it differs by 1 or more: 9500
  // shows, 10000 doesn't.
  return (
    <Row
      title={title}
      meta={[
        money(amount),
        // Measured work may have come to less than was planned.
        paid_amount > 0 &&
          (status !== 'paid' || Math.abs(amount - paid_amount) >= 1) &&
          `paid ${money(paid_amount)}`,
        // A running bill asks for a part of a stage, or for more than was estimated.
        due > 0 && Math.abs(amount - paid_amount - due) >= 1 && `${money(due)} due now`,
        // A milestone from the plan is named after its stage.
        stage && !title.endsWith(stage) && stage,
        due_on && `due ${prettyDate(due_on)}`,
      ]}
      end={
        has('builder') && next ? <GhostButton small {...pill} action={move} /> : <Badge {...pill} />
      }
    />
  );
}

/**
 * `order` is the present number of milestones: with three in the list the new one gets 3. The
 * typed values live here and not in the fields, so closing the form doesn't lose them.
 */
function AddMilestone({ order }: { order: number }) {
  const { id: projectId } = useProject();
  const [open, setOpen] = useState(false);
  const { values, field, reset } = useForm({ title: '', amount: '', stage: '', due: '' });
  // Trimming makes a title of blanks count as missing. A null amount means that none could be
  // read; an amount of 0 passes the check.
  const [title, amount] = [values.title.trim(), typedAmount(values.amount)];
  const once = useRetryId();
  const add = useAction(
    () =>
      once(values, (id) =>
        addMilestone({
          id,
          projectId,
          title,
          amount: amount ?? 0,
          stage: values.stage.trim() || null,
          dueOn: values.due || null,
          order,
        }),
      ),
    {
      // Once this passes, `amount` is a number, so the `?? 0` in the call is there for the type
      // alone.
      check: () => (!title || amount === null) && ['Missing', 'Title aur amount dono chahiye.'],
      failed: 'Could not add',
      after: () => {
        reset();
        setOpen(false);
      },
    },
  );
  return (
    <Card>
      <CardHead title="Milestones">
        <TextButton
          icon={open ? 'close' : 'add'}
          label={open ? 'Close' : 'Add'}
          onPress={() => setOpen(!open)}
        />
      </CardHead>
      {open && (
        <>
          <TextField placeholder="e.g. On plinth completion" {...field('title')} />
          <Columns>
            <NumberField placeholder="Amount" {...field('amount')} />
            <TextField placeholder="Stage" {...field('stage')} />
          </Columns>
          <DatePickerField placeholder="Due date chunein" {...field('due')} />
          <PrimaryButton label="Add milestone" action={add} />
        </>
      )}
    </Card>
  );
}
