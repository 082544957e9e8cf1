/*
 * Records a payment that one side says it made or received, for the other side to confirm. The
 * form's values feed one action, which checks the amount, sends the claim with a retry id and then
 * clears most fields. Choosing a milestone ties the payment to it and can fill in the amount.
 */
import type { Milestone } from '#/construction/agreement/milestones';
import { agreementErr } from '#/construction/agreement/wording';
import { useProject } from '#/construction/useProject';
import { todayStr } from '#/i18n/days';
import { typedAmount } from '#/i18n/numbers';
import { useAction } from '#/shell/data/useAction';
import { keptRetryIds } from '#/shell/data/useRetryId';
import {
  Card,
  CardTitle,
  Choice,
  Columns,
  NumberField,
  PrimaryButton,
  TextField,
  Txt,
  useForm,
} from '#/ui/kit';
import { claimPayment } from './payments';

const METHODS = ['Cash', 'UPI', 'Bank', 'Cheque'];
/**
 * Stands for a payment tied to no milestone. Its key is both the starting purpose and what
 * clearing the choice falls back to.
 */
const ADVANCE = { key: '', label: 'Advance / on-account' };

export function ClaimForm({ milestones }: { milestones: readonly Milestone[] }) {
  const { id: projectId, has, sign } = useProject();
  const { values, field, set, reset } = useForm({
    amount: '',
    ref: '',
    method: 'UPI',
    purpose: ADVANCE.key,
    note: '',
  });
  // Text that holds no amount counts as 0, which the check below turns away.
  const amount = typedAmount(values.amount) ?? 0;
  const unpaid = milestones.filter(({ status }) => status !== 'paid');

  // An amount already in the field stays. If it is empty, the milestone's due sum goes in, or its
  // unpaid rest when nothing is due: due 0 and unpaid 5000 fill in "5000".
  const choose = (key: string | null) => {
    const chosen = unpaid.find((milestone) => milestone.id === key);
    set({
      purpose: key ?? ADVANCE.key,
      amount: values.amount || String(chosen?.due || chosen?.unpaid || ''),
    });
  };
  // The project is part of the name, so the ids kept for one project stay apart from those of
  // another.
  const once = keptRetryIds(`payments of ${projectId}`);
  // A function, so that the day is read when it is needed. Sending and the question in `confirm`
  // must describe the claim in the same way, hence the one source for both.
  const entry = () => [todayStr(), values];
  const record = useAction(
    () =>
      once(entry(), (id) =>
        claimPayment({
          id,
          projectId,
          amount,
          milestoneId: values.purpose || null,
          method: values.method,
          refNo: values.ref.trim() || null,
          note: values.note.trim() || null,
        }),
      ),
    {
      check: () => amount <= 0 && ['Amount', 'Kitna payment hua — amount daaliye.'],
      confirm: () => once.doubt(entry()),
      failed: 'Could not record',
      explain: agreementErr,
      // `method` is not in the list: the next payment starts with the one chosen last.
      after: () => reset('amount', 'ref', 'purpose', 'note'),
      done: `Payment record ho gaya — ${has('client') ? 'builder' : 'client'} confirm karega, tabhi balance me judega.`,
    },
  );

  return (
    <Card>
      <CardTitle>{`${sign} Payment record karein`}</CardTitle>
      <Txt kind="muted">
        {has('client')
          ? 'Jo payment aapne builder ko diya, yaha daaliye — builder confirm karega.'
          : 'Jo payment client se mila, yaha daaliye — client confirm karega.'}
      </Txt>
      <Columns min={180}>
        <NumberField placeholder={`Amount (${sign})`} {...field('amount')} />
        <TextField placeholder="Ref / UTR / cheque no" {...field('ref')} />
      </Columns>
      <Choice options={METHODS} {...field('method')} />
      <Choice
        label="Kis cheez ka payment?"
        options={[ADVANCE, ...unpaid.map(({ id, title }) => ({ key: id, label: title }))]}
        scroll
        clearable
        value={values.purpose}
        onChange={choose}
      />
      <TextField placeholder="Note (optional)" {...field('note')} />
      <PrimaryButton label="Record payment" action={record} />
    </Card>
  );
}
