/*
 * Links an activity's draft to a built-in work or to one of the plan's formulas for the draft's
 * category. The choices are worked out on each render from the draft and the plan, narrowed by the
 * search text and listed in a panel under the field. A tap writes `workKey` into the form that the
 * caller owns and closes the panel, so nothing is stored until that form is saved.
 */
import { useState } from 'react';
import { Pressable, ScrollView, StyleSheet, View } from 'react-native';
import { formulaKey } from '#/construction/plan/formulas';
import { builtinWorksByCategory } from '#/construction/plan/workMaterials';
import { contains } from '#/i18n/words';
import { Badge, type Form, Inline, Input, PickerField, Txt } from '#/ui/kit';
import { markChosen } from '#/ui/markChosen';
import { panelStyle } from '#/ui/PickerField';
import { spacing, TARGET } from '#/ui/theme';
import type { NodeDraft } from './nodeDraft';
import type { Plan } from './usePlan';

/**
 * `own` is set here for the plan's formulas, and puts the badge beside their names.
 */
type Choice = { key: string; label: string; own?: boolean };

/**
 * The empty key is what a draft holds while no work is linked: this row is then the active one,
 * and choosing it removes the link.
 */
const NONE: Choice = { key: '', label: 'None — no auto material' };

function choicesFor({ id, category }: NodeDraft, { formulas, nodes }: Plan): Choice[] {
  const choices = [
    ...builtinWorksByCategory(category),
    ...formulas
      .filter((formula) => formula.category === category)
      .map((formula) => ({ key: formulaKey(formula), label: formula.name, own: true })),
  ];
  // A formula that the user doesn't have still works for the node that stores it.
  const { work_key: key, material_snapshot: stored } = nodes.find((node) => node.id === id) ?? {};
  // The stored work is offered only while the draft has the category of its snapshot, so it goes
  // away when another category is chosen. A new draft has no id, finds no node and gets no such
  // entry.
  const kept = key && stored?.category === category && !choices.some((one) => one.key === key);
  return kept ? [...choices, { key, label: stored.label }] : choices;
}

/** Links an activity to the work or formula that gives its materials. */
export function MaterialPicker({
  plan,
  form: { values, set },
}: {
  plan: Plan;
  form: Form<NodeDraft>;
}) {
  const [search, setSearch] = useState<string | null>(null); // null while it is closed
  // An empty search still counts as open: the panel has opened and nothing is typed yet.
  const open = search !== null;
  const wanted = search?.trim().toLowerCase() ?? '';
  const choices = choicesFor(values, plan);
  const matches = choices.filter(({ label }) => contains(label, wanted));
  // Looked up among all choices rather than the matches, so the field keeps its label while a
  // search hides that row.
  const chosen = choices.find(({ key }) => key === values.workKey);
  // Closing also drops the search text, so the next opening starts with an empty search.
  const choose = (workKey: string) => {
    set({ workKey });
    setSearch(null);
  };
  return (
    <>
      <Inline>
        <PickerField
          label="Material auto-calc"
          value={chosen?.label ?? ''}
          placeholder={NONE.label}
          mark={open ? '▴' : '▾'}
          open={open}
          onPress={() => setSearch(open ? null : '')}
          style={styles.field}
        />
        {chosen?.own ? <Own /> : null}
      </Inline>
      {open ? (
        <View style={panelStyle}>
          <Input placeholder="Formula search karo…" value={search} onChange={setSearch} />
          <ScrollView keyboardShouldPersistTaps="handled" nestedScrollEnabled style={styles.list}>
            {[NONE, ...matches].map(({ key, label, own }) => {
              const active = key === values.workKey;
              return (
                <Pressable
                  key={key}
                  role="button"
                  {...markChosen(active)}
                  onPress={() => choose(key)}
                  style={styles.row}
                >
                  <Txt grow kind={active ? 'strong' : 'body'} tone={active ? 'primary' : undefined}>
                    {label}
                  </Txt>
                  {own ? <Own /> : null}
                </Pressable>
              );
            })}
            {matches.length === 0 ? (
              <Txt kind="muted">
                {wanted
                  ? 'Koi match nahi.'
                  : 'Is category ke liye koi formula nahi. “Manage” se naya banao.'}
              </Txt>
            ) : null}
          </ScrollView>
        </View>
      ) : null}
    </>
  );
}

const Own = () => (
  <View>
    <Badge label="my formula" tone="primary" />
  </View>
);

const styles = StyleSheet.create({
  field: { flex: 1 },
  list: { maxHeight: 220 },
  row: { alignItems: 'center', flexDirection: 'row', gap: spacing.sm, minHeight: TARGET },
});
