/*
 * Lets a user write or change a formula calculator and stores it, keeping a draft so that a save
 * without an answer loses nothing. Opening reads the stored calculator when there is an id, lays
 * the scratch draft over it and works out whether an earlier send arrived after all. The form then
 * holds its text in one state object, which is autosaved, checked on each render and turned into a
 * snapshot on saving. A save has a fixed order: the draft notes what is sent, the calculator is
 * written, and then the draft is cleared.
 */
import { useState } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';
import { leftToRight } from '#/platform/direction';
import { newUuid } from '#/platform/random';
import { query, useData } from '#/shell/data/queries';
import { saveCustomCalc } from '#/shell/data/saved';
import { useAction } from '#/shell/data/useAction';
import { messageOf, useOpenFailure } from '#/shell/errors/failures';
import { useAuth } from '#/shell/session/session';
import {
  clearScratchDraft,
  type DraftForm,
  isSame,
  loadScratchDraft,
  useScratchAutosave,
} from '#/shell/storage/drafts';
import {
  Card,
  CardTitle,
  GhostButton,
  IconButton,
  Inline,
  Input,
  Loaded,
  Notice,
  PrimaryButton,
  Screen,
  TextField,
  Txt,
} from '#/ui/kit';
import { spacing } from '#/ui/theme';
import {
  CalcForm,
  formOf,
  listedCalc,
  NEW_CALC,
  openCalc,
  snapshotOf,
  usedFields,
} from './customCalc';
import { validateCalc } from './formula';

/** Makes a new formula calculator, or changes the one with `idProp`. */
export function CustomCalcBuilder(props: {
  idProp?: string;
  sectionProp?: string;
  onDone: () => void;
}) {
  const { idProp: id, sectionProp: section, onDone } = props;
  const owner = useAuth().session?.user.id;
  const data = useData({ opened: formFor(owner, id, section) });
  useOpenFailure(data.error);
  // Nothing to refresh: what the form holds is the user's.
  return (
    <Screen>
      <Loaded query={data}>
        {({ opened }) => <Form id={id} opened={opened} onDone={onDone} />}
      </Loaded>
    </Screen>
  );
}

const formFor = query('calcForm', openForm, { once: true });

/**
 * Taken from the loader's own result, so the form's props follow whatever `openForm` returns.
 */
type Opened = Awaited<ReturnType<typeof openForm>>;

/**
 * Builds the form's starting point in layers: the stored calculator or the blank one, then the
 * draft over it. Without an id no calculator is fetched.
 */
async function openForm(owner?: string, id?: string, section?: string) {
  const row = id === undefined ? undefined : await openCalc(id);
  // The key keeps drafts apart by calculator and, for new ones, by section: the id `a1` ends in
  // `:a1`, a new one under brick in `:new:brick`, and a new one without a section in `:new:`.
  const form: DraftForm<CalcForm> = {
    key: `customcalc.draft.v1:${id ?? `new:${section ?? ''}`}`,
    owner,
    saved: row ? formOf(row.calc) : NEW_CALC,
    savedAt: row?.savedAt,
  };
  const draft = await loadScratchDraft(form, CalcForm);
  // A new calculator may have been saved though no answer came. What was typed since makes another one.
  const stored = !row && draft.sent && listedCalc(draft.sent.id);
  const tries = draft.sent?.values ?? [];
  // Looks for the sent version that equals what is stored now. Say `L * W` was sent and the answer
  // got lost: if the draft still reads `L * W`, it is finished and a blank form opens, but if it
  // now reads `L * W * 2`, it is kept. The draft goes through `snapshotOf` and `formOf` before it
  // is compared, so stray spaces or a row without a variable don't count as a change.
  const arrived = stored && tries.find((one) => isSame(one, formOf(stored)));
  // One that was edited since is like none of them.
  const finished = stored && isSame(formOf(snapshotOf(draft.value)), arrived ?? tries.at(-1));
  if (finished) await clearScratchDraft(form);
  const { value, notice } = finished ? { value: NEW_CALC } : draft;
  // A draft may have had all its rows removed; the form then opens with the two starting rows
  // instead of none.
  const fields = value.fields.length ? value.fields : NEW_CALC.fields;
  // The draft's `savedAt` goes first, since it belongs to the version that the typed text began
  // from, and saving passes it on as `seen`. `sent` is dropped once its calculator is known to be
  // stored: otherwise the form would take over that id and write over the calculator that arrived.
  return {
    form: {
      ...form,
      savedAt: draft.savedAt ?? form.savedAt,
      sent: stored ? undefined : draft.sent,
    },
    section: section ?? row?.section ?? undefined,
    value: { ...value, fields },
    notice,
  };
}

function Form({ id, opened, onDone }: { id?: string; opened: Opened; onDone: () => void }) {
  const [form, setForm] = useState(opened.value);
  // When neither id exists, `newUuid` itself is handed to `useState`, which calls it for the first
  // value. The id then stays the same for as long as the form is mounted.
  const [rowId] = useState(id ?? opened.form.sent?.id ?? newUuid); // so that saving twice makes one
  const draft = useScratchAutosave(opened.form, form);

  const variables = usedFields(form);
  // Checks the rows that have a variable, so an empty row at the end doesn't stop a save.
  const check = validateCalc({ fields: variables, formula: form.formula });
  // Merges into the latest state and not into this render's form, so two changes in one batch both
  // survive.
  const change = (part: Partial<CalcForm>) => setForm((now) => ({ ...now, ...part }));
  const input = (name: Exclude<keyof CalcForm, 'fields'>) => ({
    value: form[name],
    onChangeText: (text: string) => change({ [name]: text }),
  });

  const save = useAction(
    async () => {
      Keyboard.dismiss();
      const calc = snapshotOf(form, opened.section);
      // Has to come before the request: if no answer comes, the next opening finds this id and
      // these values and can tell whether they arrived. They are noted in the tidied form that a
      // stored calculator is read back in, or the two would not compare as equal.
      await draft.send(rowId, formOf(calc));
      const { name, section } = calc;
      await saveCustomCalc({ id: rowId, seen: opened.form.savedAt, name, section, snapshot: calc });
      // Reached just when the save has not thrown, so a failed one leaves the draft in place.
      await draft.clear();
    },
    {
      // A missing name is reported before a faulty formula; a form without either fault gives
      // false.
      check: () =>
        form.name.trim()
          ? !check.ok && ['Formula theek karein', check.error]
          : ['Naam daalein', 'Calculator ka naam zaroori hai.'],
      failed: 'Could not save',
      explain: (error) => messageOf(error, 'Sign in and try again.'),
      after: onDone,
    },
  );
  const saving = save.busy;

  return (
    // Nothing can be typed while saving: it would be in neither the record nor the draft.
    // It stays a view of its own, because Android can't move what it holds while its screen closes.
    <View collapsable={false} style={[styles.form, saving && styles.still]}>
      <Card>
        <Txt kind="muted">
          Apna calculator banaiye: input fields banao, unka short variable do (jaise L, W), fir
          formula likho (jaise L * W * D * 1.54).
        </Txt>
        {opened.notice && <Notice tone="warning" text="Unsaved draft restored." />}
        <TextField
          label="Calculator name"
          placeholder="e.g. Septic tank volume"
          {...input('name')}
        />
        <TextField
          label="Description (optional)"
          placeholder="Short note"
          {...input('description')}
        />
      </Card>

      <Card>
        <CardTitle>Input fields</CardTitle>
        <FieldRows fields={form.fields} onChange={(fields) => change({ fields })} />
      </Card>

      <Card>
        <CardTitle>Formula</CardTitle>
        <Txt kind="muted">
          Variables: {variables.map((field) => field.key).join(', ') || '—'}
          {'   ·   use + − × (*) ÷ (/) ( )'}
        </Txt>
        <View style={leftToRight}>
          <Input
            aria-label="Formula"
            autoCapitalize="none"
            autoCorrect={false}
            multiline
            placeholder="L * W * D * 1.54"
            style={styles.formula}
            {...input('formula')}
          />
        </View>
        <Txt aria-live="polite" kind="label" tone={check.ok ? 'success' : 'error'}>
          {check.ok ? '✓ Formula valid' : `✗ ${check.error}`}
        </Txt>
      </Card>

      <Card>
        <CardTitle>Result</CardTitle>
        <TextField label="Result label" placeholder="Volume" {...input('resultLabel')} />
        <TextField label="Result unit (optional)" placeholder="m³" {...input('resultUnit')} />
        <TextField
          label="Rate per result unit (optional, for cost)"
          placeholder="₹ per unit"
          inputMode="decimal"
          {...input('rate')}
        />
      </Card>

      <PrimaryButton
        label={saving ? 'Saving…' : '💾 Save calculator'}
        disabled={saving}
        onPress={() => save.run()}
      />
    </View>
  );
}

type Fields = CalcForm['fields'];

function FieldRows({ fields, onChange }: { fields: Fields; onChange: (fields: Fields) => void }) {
  // The rows keep no state of their own: a change copies the one row and hands the whole list up.
  const change = (at: number, part: Partial<Fields[number]>) =>
    onChange(fields.map((field, i) => (i === at ? { ...field, ...part } : field)));
  // A variable loses all but ASCII letters, digits and underscores as it is typed, so `W 1`
  // becomes `W1`. A leading digit does get through, and `validateCalc` refuses it.
  return (
    <>
      {fields.map((field, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: rows have no identity but their place
        <Inline key={at} gap="xs">
          <Input
            aria-label={`Variable ${at + 1}`}
            autoCapitalize="none"
            autoCorrect={false}
            placeholder="L"
            style={styles.cell}
            value={field.key}
            onChangeText={(text) => change(at, { key: text.replace(/\W/g, '') })}
          />
          <Input
            aria-label={`Label ${at + 1}`}
            placeholder="Label (Length)"
            style={styles.wideCell}
            value={field.label}
            onChangeText={(label) => change(at, { label })}
          />
          <Input
            aria-label={`Unit ${at + 1}`}
            autoCapitalize="none"
            placeholder="unit"
            style={styles.cell}
            value={field.unit}
            onChangeText={(unit) => change(at, { unit })}
          />
          <IconButton
            icon="close"
            tone="error"
            label={`Remove field ${at + 1}`}
            onPress={() => onChange(fields.filter((_, i) => i !== at))}
          />
        </Inline>
      ))}
      <GhostButton
        label="＋ Add field"
        onPress={() => onChange([...fields, { key: '', label: '', unit: '' }])}
      />
    </>
  );
}

const styles = StyleSheet.create({
  form: { gap: spacing.sm },
  still: { opacity: 0.6, pointerEvents: 'none' },
  cell: { flex: 1, minWidth: 0, paddingHorizontal: spacing.sm },
  wideCell: { flex: 2, minWidth: 0, paddingHorizontal: spacing.sm },
  formula: { textAlign: 'left' },
});
