/*
 * Runs a stored formula calculator: its fields become number inputs, and the result and cost are
 * worked out again on each render from what is typed. The calculator comes from its own query or,
 * until that has answered, from a list that is already loaded. Typed numbers and a typed rate are
 * not written back to it. Editing is left to the caller, which is also called once a deletion is
 * done.
 */
import { useEffect, useState } from 'react';
import { CalculatorScreen, Fields, NumberInput } from '#/calc/kit/kit';
import { useNumbers } from '#/calc/kit/useNumbers';
import { fmt, inr, num } from '#/i18n/numbers';
import { useData } from '#/shell/data/queries';
import { deleteCustomCalc } from '#/shell/data/saved';
import { useAction } from '#/shell/data/useAction';
import { useOpenFailure } from '#/shell/errors/failures';
import { humanError } from '#/shell/errors/humanError';
import { Buttons, GhostButton, Screen, Txt } from '#/ui/kit';
import { calcOf, listedCalc } from './customCalc';
import { evaluateFormula } from './formula';

/** A formula calculator that the user has built, ready to use. */
export function CustomCalcRunner(props: {
  idProp: string;
  onBack: () => void;
  onEdit: (id: string) => void;
  onTitle: (title: string) => void;
}) {
  const { idProp: id, onBack, onEdit, onTitle } = props;
  const data = useData({ saved: calcOf(id) });
  const calc = data.data?.saved.calc ?? listedCalc(id); // opens at once, and without a network
  const { n, input } = useNumbers<string>({});
  // A typed rate stands in for the calculator's own until that one is changed.
  const [typedRate, setTypedRate] = useState<{ for?: number; text: string }>({ text: '' });

  const title = calc?.name ?? 'Calculator';
  // The caller hears "Calculator" first if nothing is loaded yet, and the real name later. A
  // handler that is new on each render would make this run each time.
  useEffect(() => onTitle(title), [title, onTitle]);
  // A failed load goes unreported while a listed copy can be shown in its place.
  useOpenFailure(calc ? null : data.error);
  const remove = useAction(() => deleteCustomCalc(id), {
    confirm: {
      title: 'Delete calculator',
      message: `Delete "${title}"?`,
      label: 'Delete',
      danger: true,
    },
    failed: 'Could not delete',
    explain: (error) => humanError(error, 'Try again.'),
    after: onBack,
  });

  if (!calc) return <Screen data={data}>{() => null}</Screen>;

  const values = Object.fromEntries(calc.fields.map(({ key }) => [key, n(key)]));
  // Null when the formula has no finite value, as with a division by 0; the result is then a dash
  // and the cost row is left out.
  const result = evaluateFormula(calc.formula, values);
  // With a stored rate of 50, typing 60 notes `for: 50`, so 60 counts. If a reload then brings 55,
  // the two differ and the field shows 55. Without a stored rate both sides start as undefined,
  // which gives the empty text.
  const rate = typedRate.for === calc.rate ? typedRate.text : String(calc.rate ?? '');
  const cost = result === null || num(rate) === 0 ? null : result * num(rate);

  return (
    <CalculatorScreen
      description={calc.description}
      result={{
        title: calc.name,
        rows: [
          {
            label: calc.resultLabel,
            value: result === null ? '—' : `${fmt(result, 3)} ${calc.resultUnit ?? ''}`.trim(),
            highlight: true,
          },
          cost !== null && { label: 'Estimated cost', value: inr(cost), highlight: true },
        ],
      }}
      footer={
        <>
          {result === null && (
            <Txt kind="muted">Formula evaluate nahi hua — saare fields bhar ke dekhein.</Txt>
          )}
          <Buttons>
            <GhostButton label="✏️ Edit" onPress={() => onEdit(id)} />
            <GhostButton label="🗑 Delete" tone="error" action={remove} />
          </Buttons>
        </>
      }
    >
      <Fields>
        {calc.fields.map(({ key, label, unit }) => (
          <NumberInput
            key={key}
            label={(label || key) + (unit && ` (${unit})`)}
            unit={unit || undefined}
            {...input(key)}
          />
        ))}
        {(calc.rate !== undefined || num(rate) > 0) && (
          <NumberInput
            label="Rate per result unit (optional)"
            unit="₹"
            placeholder="optional"
            value={rate}
            onChangeText={(text) => setTypedRate({ for: calc.rate, text })}
          />
        )}
      </Fields>
    </CalculatorScreen>
  );
}
