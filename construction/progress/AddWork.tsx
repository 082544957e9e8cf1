/*
 * Shows the form for logging work on a given day, with an optional link to an item of the plan.
 * Typed values live in one form state, and pressing the button trims them, turns blanks into null
 * and passes them to `logWork`. After that the form is reset and the parent is told through
 * `onAdded`. Amounts of money appear for those with the `builder` right alone.
 */
import { ScrollView } from 'react-native';
import { wbsOf } from '#/construction/plan/wbs';
import { useProject } from '#/construction/useProject';
import { num } from '#/i18n/numbers';
import { newId } from '#/platform/random';
import { useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import { useRetryId } from '#/shell/data/useRetryId';
import {
  Choice,
  Columns,
  type Day,
  Field,
  Loaded,
  NumberField,
  PrimaryButton,
  Spinner,
  TextField,
  Toggle,
  useForm,
} from '#/ui/kit';
import { nodeChoices } from './workDay';
import { logWork } from './workLog';

/**
 * The quantity stays a string while it is being typed and becomes a number when the work is
 * logged.
 */
type Typed = {
  title: string;
  qty: string;
  unit: string;
  where: string;
  ok: boolean;
  node: string | null;
};
/**
 * Quality counts as OK until the toggle is switched off, and no plan item is linked at first.
 */
const BLANK: Typed = { title: '', qty: '', unit: '', where: '', ok: true, node: null };

// Five chips and half of the next, which shows that the list goes on.
const CHOICES_HEIGHT = 240;

/** The form for work done by hand. Closed, it keeps what was typed. */
export function AddWork({ day, open, onAdded }: { day: Day; open: boolean; onAdded: () => void }) {
  const { id: projectId, has, money } = useProject();
  const plan = useData({ nodes: wbsOf(projectId) });
  const { values, field, set, reset } = useForm(BLANK);
  const once = useRetryId(() => newId('wl'));
  const seesMoney = has('builder');
  const title = values.title.trim();

  // The retry id is tied to the day together with all typed values, so the same text entered for
  // another day is a different entry.
  const add = useAction(
    () =>
      day.keep(() =>
        once([day.value, values], (id) =>
          logWork({
            id,
            projectId,
            date: day.value,
            title,
            qty: num(values.qty),
            unit: values.unit.trim() || null,
            location: values.where.trim() || null,
            qualityStatus: values.ok ? 'ok' : 'issues',
            wbsNodeId: values.node,
          }),
        ),
      ),
    {
      // A title made of spaces is empty after trimming and is stopped here. With a title the check
      // gives false, which means no complaint.
      check: () => !title && ['Work needed', 'Enter what work was done.'],
      failed: 'Could not add',
      after: () => {
        reset();
        onAdded();
      },
      // Held money is reported ahead of earned money. With 500 held and 200 earned, a builder
      // reads about the 500 alone; with both at 0 the result is false and no amount is named.
      done: ({ earned, held }) => {
        if (!seesMoney) return 'Kaam record ho gaya.';
        if (held > 0)
          return [
            `${money(held)} hold pe hai — quality issue resolve hone par release hoga.`,
            'info',
          ];
        return earned > 0 && `${money(earned)} ka kaam record hua.`;
      },
    },
  );

  // This return must stay below the hooks, since React needs the same hooks on each render. The
  // component itself stays mounted, so the form state outlives closing.
  if (!open) return null;
  return (
    <>
      <TextField
        placeholder="Work done (e.g. Slab shuttering)"
        autoFocus // many open issues push the form out of sight
        maxLength={200}
        {...field('title')}
      />
      <Columns>
        <NumberField placeholder="Qty" {...field('qty')} />
        <TextField placeholder="Unit" autoCapitalize="none" {...field('unit')} />
      </Columns>
      <TextField placeholder="Where (e.g. 2nd floor)" {...field('where')} />
      <Loaded query={plan} loading={<Spinner />}>
        {({ nodes }) => {
          const choices = nodeChoices(nodes);
          // Choosing an item fills in its unit if the field is empty, and a unit already there is
          // kept. Clearing the choice passes null, which matches no item and leaves the unit
          // alone.
          const choose = (node: string | null) =>
            set({ node, unit: values.unit || choices.find(({ key }) => key === node)?.unit || '' });
          // A plan with nothing to choose from gives false here, so the field is left out together
          // with its label.
          return (
            choices.length > 0 && (
              <Field
                label={`WBS item se link karein${seesMoney ? ' — qty se ₹ value banegi' : ''} (optional)`}
              >
                <ScrollView
                  nestedScrollEnabled
                  persistentScrollbar
                  keyboardShouldPersistTaps="handled"
                  style={{ maxHeight: CHOICES_HEIGHT }}
                >
                  <Choice clearable options={choices} value={values.node} onChange={choose} />
                </ScrollView>
              </Field>
            )
          );
        }}
      </Loaded>
      <Toggle label="Quality OK" {...field('ok')} />
      <PrimaryButton label="Add work" action={add} />
    </>
  );
}
