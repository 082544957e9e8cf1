/*
 * Two entry forms for the labour screen: one adds a sub-contractor to the project, the other saves
 * a day's head count for a gang. Both send through a retry helper that is given the typed entry
 * and supplies the id of the new record. The count form also looks up what is already approved for
 * the chosen gang and day, because a new count is added to that and does not replace it.
 */
import { EmailInput } from '#/accounts/profile/inputs';
import { useProject } from '#/construction/useProject';
import { typedAmount } from '#/i18n/numbers';
import { newId } from '#/platform/random';
import { useAction } from '#/shell/data/useAction';
import { keptRetryIds, useRetryId } from '#/shell/data/useRetryId';
import {
  Card,
  Choice,
  DatePickerField,
  Inline,
  NumberField,
  PrimaryButton,
  Stack,
  TextField,
  Txt,
  useDay,
  useForm,
} from '#/ui/kit';
import { labourTotal, readHeads, TRADES } from './crew';
import {
  addSubcontractor,
  gangLabel,
  headsOn,
  type LabourAttendance,
  type Subcontractor,
  saveLabourAttendance,
} from './gangs';
import { HeadFields, unreadableRate } from './pieces';

export function AddSubcontractor() {
  const { id: projectId } = useProject();
  const { values, field, reset } = useForm({ name: '', email: '', scope: '', rate: '' });
  const name = values.name.trim();
  // The helper gets the raw form values as the entry, and the record's id comes from it, not from
  // the server's answer.
  const once = useRetryId();
  const add = useAction(
    () =>
      once(values, (id) =>
        addSubcontractor({
          id,
          projectId,
          name,
          email: values.email.trim(),
          scope: values.scope.trim(),
          rate: typedAmount(values.rate),
        }),
      ),
    {
      // A missing name is reported first. The rate is looked at once there is a name, and may be
      // left empty, in which case typedAmount decides what is sent.
      check: () =>
        name ? unreadableRate(values.rate) : ['Missing', 'Enter the sub-contractor name.'],
      failed: 'Could not add',
      // Wrapped so that reset gets no arguments: given names, it clears those fields alone, as the
      // count form does.
      after: () => reset(),
    },
  );
  return (
    <Card>
      <TextField placeholder="Name" autoCapitalize="words" {...field('name')} />
      <EmailInput placeholder="Email (to link their account, optional)" {...field('email')} />
      <Inline>
        <Stack style={{ flex: 2 }}>
          <TextField placeholder="Scope of work" {...field('scope')} />
        </Stack>
        <NumberField placeholder="Rate" grow {...field('rate')} />
      </Inline>
      <PrimaryButton label="Add sub-contractor" action={add} />
    </Card>
  );
}

/**
 * The empty key stands for labour outside any gang. It turns into null wherever the gang is looked
 * up or saved.
 */
const GENERAL = { key: '', label: 'General' };

/** Management counts any gang; a sub-contractor's `gangs` are his own. */
export function CountForm(props: {
  gangs: Subcontractor[];
  counts: LabourAttendance[];
  manages: boolean;
}) {
  const { gangs, counts, manages } = props;
  const { id: projectId } = useProject();
  const day = useDay();
  const { values, field, reset } = useForm({
    gang: '',
    skilled: '',
    unskilled: '',
    mason: '',
    others: '',
    notes: '',
  });
  // The general choice comes first for management, which makes it their default. A sub-contractor
  // does not get it, so his default is his first gang.
  const options = [
    ...(manages ? [GENERAL] : []),
    ...gangs.map((gang) => ({ key: gang.id, label: gangLabel(gang, gangs) })),
  ];
  // An untouched choice falls back to the first option. For management that is the empty key, for
  // a sub-contractor his first gang's id, and with no options at all it is undefined.
  const gang = values.gang || options[0]?.key;
  const heads = readHeads((trade) => values[trade]);
  const held = headsOn(counts, gang || null, day.value);

  const once = keptRetryIds(`labour of ${projectId}`, () => newId('la'));
  // Carries the gang after the fallback, not the raw field, so the entry names the gang that is
  // really sent. The day is included too: the same heads on another day are another entry.
  const entry = [day.value, gang, values];
  const save = useAction(
    () =>
      day.keep(() =>
        once(entry, (id) =>
          saveLabourAttendance({
            id,
            projectId,
            date: day.value,
            subcontractorId: gang || null,
            notes: values.notes.trim(),
            ...heads,
          }),
        ),
      ),
    {
      // A count whose four trades add up to 0 is refused before anything is sent.
      check: () => labourTotal(heads) === 0 && ['No count', 'Enter at least one labour count.'],
      // Must get the same entry as the save, or the question would be about a different record
      // than the one sent.
      confirm: () => once.doubt(entry),
      failed: 'Could not save',
      // Clears the heads and notes but keeps the gang, so that several counts for it can be
      // entered in a row.
      after: () => reset(...TRADES, 'notes'),
      // A message appears only for a count saved as pending, which adds nothing to the day until
      // it is approved.
      done: ({ status }) =>
        status === 'pending' &&
        'Supervisor ko approval notification gayi — approve hote hi count DPR aur report me judega.',
    },
  );
  return (
    <Card>
      <DatePickerField placeholder="Date chunein" {...day} />
      {options.length > 1 && <Choice options={options} {...field('gang')} value={gang} />}
      {held > 0 && (
        <Txt kind="muted">
          Is din {held} workers pehle se approved hain. Naya count unme judega.
        </Txt>
      )}
      <HeadFields field={field} />
      <TextField placeholder="Notes (optional)" {...field('notes')} />
      <PrimaryButton label="Save count" action={save} />
    </Card>
  );
}
