import { useQuery } from '@tanstack/react-query';
import { useEffect, useState } from 'react';
import { CalculatorScreen, Fields, NumberInput } from '#/calc/kit/kit';
import { useNumbers } from '#/calc/kit/useNumbers';
import { fmt, inr, num } from '#/i18n/numbers';
import { Alert } from '#/platform/alert';
import { useRefetchOnFocus } from '#/shell/data/useRefetchOnFocus';
import { isGone, useOpenFailure } from '#/shell/errors/failures';
import { humanError } from '#/shell/errors/humanError';
import { Buttons, GhostButton, Loaded, Screen, Txt } from '#/ui/kit';
import { calcKey, deleteCalc, listedCalc, openCalc } from './customCalc';
import { evaluateFormula } from './formula';

/** A formula calculator that the user has built, ready to use. */
export function CustomCalcRunner(props: {
  idProp: string;
  onBack: () => void;
  onEdit: (id: string) => void;
  onTitle: (title: string) => void;
}) {
  const { idProp: id, onBack, onEdit, onTitle } = props;
  const query = useQuery({
    queryKey: calcKey(id),
    queryFn: async () => (await openCalc(id)).calc,
    initialData: () => listedCalc(id), // opens at once, and without a network
    initialDataUpdatedAt: 0,
  });
  useRefetchOnFocus(query);
  const calc = query.data;
  const { n, input } = useNumbers<string>({});
  // A typed rate stands in for the calculator's own until that one is changed.
  const [typedRate, setTypedRate] = useState<{ for?: number; text: string }>({ text: '' });

  const title = calc?.name ?? 'Calculator';
  useEffect(() => onTitle(title), [title, onTitle]);
  useOpenFailure(calc ? null : query.error);

  if (!calc) {
    return (
      <Screen>
        <Loaded query={query}>{() => null}</Loaded>
      </Screen>
    );
  }

  const values = Object.fromEntries(calc.fields.map(({ key }) => [key, n(key)]));
  const result = evaluateFormula(calc.formula, values);
  const rate = typedRate.for === calc.rate ? typedRate.text : String(calc.rate ?? '');
  const cost = result === null || num(rate) === 0 ? null : result * num(rate);

  async function remove() {
    try {
      await deleteCalc(id);
      onBack();
    } catch (error) {
      // An earlier try may have deleted it though no answer came, or another phone has.
      if (isGone((await query.refetch()).error)) onBack();
      else Alert.alert('Could not delete', humanError(error, 'Try again.'));
    }
  }

  const askToDelete = () =>
    Alert.alert('Delete calculator', `Delete "${calc.name}"?`, [
      { text: 'Cancel', style: 'cancel' },
      { text: 'Delete', style: 'destructive', onPress: remove },
    ]);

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
            <GhostButton label="🗑 Delete" tone="error" onPress={askToDelete} />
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
