/*
 * Calculates the bar bending schedule of one structural element from its template. The route's
 * type picks the template, and an optional id reopens a saved schedule whose inputs then fill the
 * form. Each render runs the typed values through the template into a summary, which feeds the
 * totals, the table and the save actions alike.
 */
import { Stack, useLocalSearchParams } from 'expo-router';
import { CalculatorScreen, Fields, NumberInput } from '#/calc/kit/kit';
import { useNumbers } from '#/calc/kit/useNumbers';
import { BBSTable, totalsOf } from '#/calc/steel/BBSTable';
import { BbsActions, useBbsActions } from '#/calc/steel/BbsActions';
import { Reopened } from '#/calc/steel/Reopened';
import type { SavedSchedule } from '#/calc/steel/saved';
import { summarize } from '#/calc/steel/schedule';
import { useBbsSettings } from '#/calc/steel/settings';
import { CATEGORY_LABEL, TEMPLATE_BY_KEY } from '#/calc/steel/templates/registry';
import { defaultsOf, type ElementTemplate, valuesOf } from '#/calc/steel/templates/template';

export default function ElementBbs() {
  const { type, id } = useLocalSearchParams<{ type: string; id?: string }>();
  const template = TEMPLATE_BY_KEY.get(type);
  // The type comes from the route and may name no template. `Element` is a component of its own,
  // so its hooks run only with a template at hand, and its `key` gives another type a fresh form.
  if (!template) return <CalculatorScreen description="Unknown element template." />;
  return (
    <>
      <Stack.Screen options={{ title: template.label }} />
      <Reopened id={id}>
        {(saved) => <Element key={type} template={template} saved={saved} />}
      </Reopened>
    </>
  );
}

function Element({ template, saved }: { template: ElementTemplate; saved?: SavedSchedule }) {
  const { key, category, label, description, fields } = template;
  const settings = useBbsSettings();
  // Later spreads win: saved inputs replace the template's defaults, and a field that the saved
  // schedule lacks keeps its default. Without a saved schedule the spread adds nothing.
  const { input } = useNumbers({ ...defaultsOf(template), ...saved?.inputs });

  // Holds just the template's own fields, as the form has them. They are what gets saved, and
  // `valuesOf` turns the same object into the values for `generate`.
  const inputs = Object.fromEntries(fields.map((field) => [field.key, input(field.key).value]));
  // Uses the settings of now, also for a reopened schedule, so its result can differ from the one
  // saved under other settings.
  const summary = summarize(template.generate(valuesOf(template, inputs), settings));
  const actions = useBbsActions(
    { kind: 'element', refKey: key, inputs, settings, summary },
    { name: label, subtitle: `${CATEGORY_LABEL[category]} — ${label}` },
    saved,
  );

  return (
    <CalculatorScreen
      description={description}
      result={{ rows: totalsOf(summary), hidden: true }}
      footer={
        <>
          <BBSTable summary={summary} />
          <BbsActions {...actions} />
        </>
      }
    >
      <Fields>
        {fields.map((field) => (
          <NumberInput
            key={field.key}
            label={field.label}
            unit={field.unit}
            {...input(field.key)}
          />
        ))}
      </Fields>
    </CalculatorScreen>
  );
}
