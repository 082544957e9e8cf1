/*
 * Lists and edits the user's material formulas, each giving the quantities of material for one
 * unit of work. The manager shows those of the category chosen in the node's form and reports
 * through `onOpen` which one to edit, or none for a new one. The editor keeps its lines as text
 * with a key each, turns them into numbers on every render, and saves the usable ones under the
 * node's category. Both cancelling and a finished save end in `onDone`.
 */
import { useState } from 'react';
import { categoryLabel } from '#/construction/plan/catalog/catalog';
import {
  deleteMaterialFormula,
  formulaKey,
  type MaterialFormula,
  saveMaterialFormula,
} from '#/construction/plan/formulas';
import { counted } from '#/i18n/words';
import { newUuid } from '#/platform/random';
import { useAction } from '#/shell/data/useAction';
import {
  Buttons,
  Choice,
  type Form,
  GhostButton,
  IconButton,
  Inline,
  NumberField,
  Panel,
  PrimaryButton,
  Row,
  Rows,
  TextButton,
  TextField,
  Txt,
  useForm,
} from '#/ui/kit';
import { type NodeDraft, typedNumber } from './nodeDraft';
import type { Plan } from './usePlan';

/** The user's formulas of the category that the node's form has chosen. */
export function FormulaManager(props: {
  plan: Plan;
  /**
   * The whole form, not just its values, because deleting a formula may have to change the node's
   * choice.
   */
  node: Form<NodeDraft>;
  onOpen: (formula?: MaterialFormula) => void;
}) {
  const { plan, node, onOpen } = props;
  const { category, workKey } = node.values;
  const formulas = plan.formulas.filter((formula) => formula.category === category);
  const remove = useAction((formula: MaterialFormula) => deleteMaterialFormula(formula.id), {
    confirm: ({ name }) => ({
      title: 'Delete formula?',
      message: `"${name}" delete karein?`,
      label: 'Delete',
      danger: true,
    }),
    failed: 'Could not delete',
    // A node that had chosen the deleted formula would keep a key that leads nowhere, so its
    // choice is emptied; any other choice stays.
    after: (_, formula) => workKey === formulaKey(formula) && node.set({ workKey: '' }),
  });
  return (
    <>
      <Txt kind="muted">
        {`${categoryLabel(plan.catalog, category)} — aapke material take-off formulas. Work log par consumption inhi se auto aayegi.`}
      </Txt>
      {formulas.length === 0 ? (
        <Txt>Abhi koi custom formula nahi. Neeche se naya banao.</Txt>
      ) : (
        <Rows>
          {formulas.map((formula) => (
            <Row
              key={formula.id}
              title={formula.name}
              meta={[`per ${formula.unit}`, counted(formula.lines.length, 'material')]}
              end={
                <>
                  <IconButton
                    small
                    icon="edit"
                    label={`Edit ${formula.name}`}
                    onPress={() => onOpen(formula)}
                  />
                  <IconButton
                    small
                    icon="close"
                    tone="error"
                    label={`Delete ${formula.name}`}
                    onPress={() => remove.run(formula)}
                  />
                </>
              }
            />
          ))}
        </Rows>
      )}
      <GhostButton label="+ New formula" onPress={() => onOpen()} />
    </>
  );
}

const UNITS = ['m3', 'cft', 'sqm', 'sqft', 'rmt', 'rft', 'kg', 'nos'];

/**
 * Called without an argument it gives a blank line. A quantity of 0 becomes an empty text, so the
 * field shows its placeholder, while 0.5 becomes "0.5". The key lets React and `bound` tell lines
 * apart even when their contents are equal.
 */
const typedLine = ({ material = '', unit = '', qtyPerUnit = 0 } = {}) => ({
  key: newUuid(),
  material,
  unit,
  qty: String(qtyPerUnit || ''),
});
type TypedLine = ReturnType<typeof typedLine>;

export function FormulaEditor(props: {
  plan: Plan;
  node: NodeDraft;
  formula?: MaterialFormula;
  onDone: () => void;
}) {
  const { plan, node, formula, onDone } = props;
  // Drawn once when the editor mounts and then kept, so saving a new formula again after a failure
  // uses the same id instead of making a second formula.
  const [id] = useState(() => formula?.id ?? newUuid());
  // The unit comes from the formula being edited, else from the node, else it is m3.
  const { values, field } = useForm({
    name: formula?.name ?? '',
    unit: formula?.unit ?? (node.unit || 'm3'),
  });
  // There is at least one line to type into, also for a formula stored without lines.
  const [typed, setTyped] = useState(() =>
    formula?.lines.length ? formula.lines.map(typedLine) : [typedLine()],
  );
  // Ties one field of one line to the state. The line is found by key in the latest state, not by
  // identity, because each edit replaces the line object.
  const bound = (line: TypedLine, part: keyof TypedLine) => ({
    value: line[part],
    onChange: (text: string) =>
      setTyped((all) => all.map((one) => (one.key === line.key ? { ...one, [part]: text } : one))),
  });

  const name = values.name.trim();
  // Lines without a material or with a quantity not above zero are left out without a message: of
  // "Cement, 8" and "Sand, 0" only the cement is saved. What the user typed stays in `typed`.
  const lines = typed
    .map(({ material, unit, qty }) => ({
      material: material.trim(),
      unit: unit.trim(),
      qtyPerUnit: typedNumber(qty),
    }))
    .filter(({ material, qtyPerUnit }) => material && qtyPerUnit > 0);
  // `seen` carries the update time of the formula as it was opened, and is undefined for a new
  // one.
  const saveFormula = useAction(
    () =>
      plan.hold(
        saveMaterialFormula({
          id,
          seen: formula?.updated_at,
          name,
          category: node.category,
          unit: values.unit || 'nos',
          lines,
        }),
      ),
    {
      // The name is asked for first, then at least one usable line. False means that nothing is
      // missing and the save may run.
      check: () =>
        name
          ? lines.length === 0 && [
              'Add materials',
              'Kam se kam ek material line add karo (material + per-unit qty).',
            ]
          : ['Name required', 'Formula ka naam daalo (jaise "RCC M20").'],
      failed: 'Could not save',
      after: onDone,
    },
  );

  return (
    <>
      <TextField label="Formula name" placeholder="e.g. RCC M20 (1:1.5:3)" {...field('name')} />
      <Choice label="Work unit (materials are “per 1 …”)" options={UNITS} {...field('unit')} />
      <Txt kind="label">{`Materials per 1 ${values.unit || 'unit'}`}</Txt>
      {typed.map((line) => (
        <Panel key={line.key}>
          <TextField placeholder="Material (e.g. Cement)" {...bound(line, 'material')} />
          <Inline>
            <NumberField grow placeholder="Qty" {...bound(line, 'qty')} />
            <TextField grow autoCapitalize="none" placeholder="unit" {...bound(line, 'unit')} />
            <IconButton
              small
              icon="close"
              tone="error"
              label={`Remove ${line.material || 'line'}`}
              onPress={() => setTyped(typed.filter((one) => one !== line))}
            />
          </Inline>
        </Panel>
      ))}
      <TextButton label="+ Add material" onPress={() => setTyped([...typed, typedLine()])} />
      <Buttons>
        <GhostButton label="Cancel" tone="neutral" disabled={plan.busy} onPress={onDone} />
        <PrimaryButton label="Save formula" action={saveFormula} loading={plan.busy} />
      </Buttons>
    </>
  );
}
