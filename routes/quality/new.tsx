/*
 * Builds a custom checklist from a name, a group and items sorted by stage, which are typed by
 * hand or supplied by the AI panel. One form holds the checklist itself, and a second holds text
 * still sitting in the entry field of each stage. Blank items are dropped before counting and
 * saving, and leftover entry text is raised in a question before the save.
 */
import { joined } from '#/i18n/words';
import { Alert } from '#/platform/alert';
import { AiPanel } from '#/qualitydocs/builder/AiPanel';
import { type Item, perStage } from '#/qualitydocs/builder/items';
import { StageItems } from '#/qualitydocs/builder/StageItems';
import { STAGES } from '#/qualitydocs/model/document';
import {
  buildCustomChecklist,
  DEFAULT_GROUP,
  saveCustomChecklist,
} from '#/qualitydocs/templates/custom';
import { groupsOf, useTemplates } from '#/qualitydocs/templates/useTemplates';
import { useAction } from '#/shell/data/useAction';
import { useLeave } from '#/shell/navigation/useLeave';
import {
  Card,
  Field,
  PrimaryButton,
  Screen,
  SearchableSelect,
  TextField,
  Txt,
  useForm,
} from '#/ui/kit';
import { askAboutLeftOut } from '#/ui/questions';

export default function NewChecklist() {
  // The stages sit beside `name` and `group` as keys of the same form, so `values[stage]` reaches
  // a stage's items and the AI panel can fill them through the same `set`.
  const { values, field, set } = useForm({
    name: '',
    group: DEFAULT_GROUP,
    ...perStage((): Item[] => []),
  });
  const next = useForm(perStage(() => ''));
  // The default group comes first, and the Set drops it if the templates name it again.
  const groups = [...new Set([DEFAULT_GROUP, ...groupsOf(useTemplates())])];
  const leave = useLeave();
  const name = values.name.trim();
  // An item that trims to nothing becomes an empty array, which `flatMap` flattens away: 'Slump '
  // and '  ' leave just 'Slump'.
  const texts = perStage((stage) => values[stage].flatMap(({ text }) => text.trim() || []));
  // Counts what will be saved, so blank rows don't count: stages with 2, 0 and 1 filled items give
  // 3.
  const count = Object.values(texts).flat().length;

  const save = useAction(
    () => saveCustomChecklist(buildCustomChecklist(name, values.group, texts)),
    {
      // A missing name is reported before missing items. With both present the result is false,
      // meaning no problem.
      check: () =>
        name
          ? count === 0 && [
              'Items daalein',
              'Kam se kam ek checklist item jodein — AI se banayein ya khud likhein.',
            ]
          : ['Naam daalein', 'Checklist ka naam zaroori hai.'],
      confirm: askAboutLeftOut(
        joined(...STAGES.map((stage) => next.values[stage].trim())),
        'checklist',
        'Iske bina save karein',
      ),
      failed: 'Save nahi hui',
      // An Error with an empty message gets the general text too, as does a thrown value that is
      // not an Error.
      explain: (error) => (error instanceof Error && error.message) || 'Dobara try karein.',
      reloads: false,
      // Leaving hangs on the alert's button, so the user sees the confirmation before the screen
      // closes.
      after: () =>
        Alert.alert('Checklist ban gayi ✅', `"${name}" ab template list me dikhegi.`, [
          { text: 'Theek hai', onPress: leave },
        ]),
    },
  );
  // With no items the bracket is left out; with three the label ends in "(3 items)".
  const saveLabel = `✚ Checklist save karein${count > 0 ? ` (${count} items)` : ''}`;

  return (
    <Screen>
      <Txt kind="muted">
        Apna QC checklist banaiye — naam aur group dijiye, phir AI se banwayein ya khud likhein.
        Items teen stages (Before / During / After) me rehte hain.
      </Txt>
      <Card>
        <TextField
          label="Checklist name"
          placeholder="e.g. Lift Installation QC"
          {...field('name')}
        />
        <Field label="Group / category">
          <SearchableSelect
            allowFreeEntry
            label="Group / category"
            placeholder="Group chunein ya naya likhein"
            options={groups}
            {...field('group')}
          />
        </Field>
        <AiPanel name={name} group={values.group} onItems={set} />
      </Card>
      {STAGES.map((stage) => (
        <StageItems key={stage} stage={stage} next={next.field(stage)} {...field(stage)} />
      ))}
      <PrimaryButton label={save.busy ? 'Saving…' : saveLabel} action={save} />
    </Screen>
  );
}
