/*
 * Joins the state of a take-off to its screen. One hook supplies the input, the bill and the edit
 * functions; the form sends changes back through them, and the bill is handed the result to show.
 */
import { Stack } from 'expo-router';
import { Card, Choice, Inline, Notice, TextField, Txt } from '#/ui/kit';
import { Bill } from './Bill';
import { Building } from './Building';
import { EntryUnit } from './cells';
import { Saved } from './Saved';
import { type TakeOff, useTakeOff } from './useTakeOff';

/** The item-wise take-off. `scope` names the list that it is saved in. */
export function AccurateEstimator({ scope, title }: { scope: string; title: string }) {
  const takeOff = useTakeOff(scope);
  const { input, unit, bill, flags, editInput, editRates, setUnit } = takeOff;
  // Made here but drawn by `Bill` as the head of its list, so that form and bill scroll as one
  // page. The chosen unit wraps the form alone; rates stay outside it.
  const form = (
    <EntryUnit value={unit}>
      <UnitBar unit={unit} setUnit={setUnit} />
      <Saved scope={scope} takeOff={takeOff} />
      <Card>
        <TextField
          label="Project name"
          placeholder="e.g. Sharma Residence"
          value={input.projectName}
          onChange={(projectName) => editInput((old) => ({ ...old, projectName }))}
        />
      </Card>
      <Building value={input} edit={editInput} />
    </EntryUnit>
  );
  return (
    <>
      <Stack.Screen options={{ title }} />
      <Bill form={form} bill={bill} flags={flags} editRates={editRates} />
    </>
  );
}

/**
 * The keys are the values that a saved take-off accepts as its unit, so they must change together.
 */
const UNITS = [
  { key: 'm', label: 'Meter' },
  { key: 'ft', label: 'Feet' },
] as const;

function UnitBar({ unit, setUnit }: Pick<TakeOff, 'unit' | 'setUnit'>) {
  return (
    <Card>
      <Inline between wrap>
        <Txt kind="strong">Dimensions in:</Txt>
        <Choice options={UNITS} value={unit} onChange={setUnit} />
      </Inline>
      {unit === 'ft' && (
        <Notice text="Feet mode: 0.5 ft = 6 inch, 0.25 ft = 3 inch. Values internally meters me convert hote hain; BOQ standard metric (Cum/Sqm) me rehta hai." />
      )}
      <Txt kind="muted">
        Item-wise take-off. Har element ke actual dimensions daaliye — engine real BOQ nikaalta hai
        (thumb-rule nahi). Flexible: jitne footings/columns/floors chahiye add kijiye.
      </Txt>
    </Card>
  );
}
