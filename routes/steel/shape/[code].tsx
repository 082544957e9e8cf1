/*
 * Calculates the cutting length and weight of one bar shape from its dimensions, diameter and
 * number of bars. The route's code picks the shape, and an optional id brings back a saved
 * calculation. The result is built as a schedule with a single row, so it can be saved through the
 * same actions as the schedule of a whole element.
 */
import { Stack, useLocalSearchParams } from 'expo-router';
import { CalculatorScreen, Fields, NumberInput } from '#/calc/kit/kit';
import { useNumbers } from '#/calc/kit/useNumbers';
import { BbsActions, useBbsActions } from '#/calc/steel/BbsActions';
import { DiameterPicker } from '#/calc/steel/DiameterPicker';
import { Reopened } from '#/calc/steel/Reopened';
import { ShapeDiagram } from '#/calc/steel/ShapeDiagram';
import type { SavedSchedule } from '#/calc/steel/saved';
import { makeRow, summarize } from '#/calc/steel/schedule';
import { useBbsSettings } from '#/calc/steel/settings';
import { type BarShape, SHAPE_BY_CODE } from '#/calc/steel/shapes';
import { fmt } from '#/i18n/numbers';

export default function ShapeCalc() {
  const { code, id } = useLocalSearchParams<{ code: string; id?: string }>();
  const shape = SHAPE_BY_CODE.get(code);
  // Stops an unknown code before `Shape` is mounted, which relies on having a shape. Its `key`
  // below starts a fresh form when the code changes.
  if (!shape) return <CalculatorScreen description="Unknown shape code." />;
  return (
    <>
      <Stack.Screen options={{ title: `Shape ${code}` }} />
      <Reopened id={id}>{(saved) => <Shape key={code} shape={shape} saved={saved} />}</Reopened>
    </>
  );
}

function Shape({ shape, saved }: { shape: BarShape; saved?: SavedSchedule }) {
  const { code, name, params } = shape;
  const settings = useBbsSettings();
  // Diameter, count and the dimension letters share one flat set of fields. Saved inputs come last
  // and so replace the starting 12 mm and single bar; a new form has no starting value for the
  // letters.
  const { n, input } = useNumbers<string>({ dia: '12', nos: '1', ...saved?.inputs });

  const dia = n('dia');
  // Bars are counted whole: 2.6 becomes 3. An input that rounds to zero, such as 0.4, or isn't a
  // number counts as 1, so the result doesn't drop to nothing while the field is being filled.
  const nos = Math.round(n('nos')) || 1;
  // Reads one number for each letter of the shape: params A and B give `{ A: n('A'), B: n('B') }`.
  const dimensions = Object.fromEntries(params.map((letter) => [letter, n(letter)]));
  const row = makeRow({
    barMark: `S${code}`,
    description: `${name} (shape ${code})`,
    shapeCode: code,
    diaMm: dia,
    numBars: nos,
    cuttingLengthMm: shape.cuttingLength(dia, dimensions, settings),
  });
  // Saves the rounded count that the result was made with, not the typed one: after 2.6 the
  // reopened form shows 3. The keys must stay the field names, since reopening spreads them back
  // into the form.
  const inputs = { dia, nos, ...dimensions };
  // `summarize` takes a list of rows, hence the single bar in brackets.
  const actions = useBbsActions(
    { kind: 'shape', refKey: code, inputs, settings, summary: summarize([row]) },
    { name: `Shape ${code}`, subtitle: `Shape ${code} — ${name}` },
    saved,
  );

  const rows = [
    {
      label: 'Cutting length (per bar)',
      value: `${fmt(row.cuttingLengthMm, 0)} mm`,
      highlight: true,
    },
    { label: 'Unit weight', value: `${fmt(row.unitWeightKgM, 3)} kg/m` },
    { label: 'Total length', value: `${fmt(row.totalLengthM)} m` },
    { label: 'Total weight', value: `${fmt(row.totalWeightKg)} kg`, pinned: true },
  ];
  return (
    <CalculatorScreen
      description={`${name}. Diagram me dikhaye notation ke hisaab se dimensions (mm) daaliye.`}
      result={{ title: 'Result', rows }}
      footer={<BbsActions {...actions} />}
    >
      <ShapeDiagram shape={shape} size={200} />
      <Fields>
        {params.map((letter) => (
          <NumberInput key={letter} label={`${letter} (mm)`} unit="mm" {...input(letter)} />
        ))}
      </Fields>
      <DiameterPicker label="Bar diameter" {...input('dia')} />
      <NumberInput label="Number of bars" unit="nos" {...input('nos')} />
    </CalculatorScreen>
  );
}
