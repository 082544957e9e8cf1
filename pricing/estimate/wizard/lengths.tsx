/*
 * Lets lengths be typed in a unit of choice while their owners hold metres. A provider keeps the
 * chosen unit for everything inside it, the bar changes it, and the length boxes read it to
 * convert in both directions. Boxes and bar have to sit inside the same provider to agree on the
 * unit.
 */
import { createContext, type ReactNode, useContext, useState } from 'react';
import { UNITS } from '#/calc/kit/units';
import { exact, num } from '#/i18n/numbers';
import { Inline, NumberField, Stack, Txt } from '#/ui/kit';
import { Chips, type Label, Labelled } from './fields';

// Lengths are held in metres, and typed in one unit that the user picks for the whole step.

const LENGTH_UNITS = ['m', 'cm', 'mm', 'ft', 'in'] as const;
type Unit = (typeof LENGTH_UNITS)[number];

/**
 * Without a provider the unit is metres and picking another has no effect.
 */
const ChosenUnit = createContext<[Unit, (unit: Unit) => void]>(['m', () => {}]);
const useUnit = () => useContext(ChosenUnit);

export function UnitProvider({ children }: { children: ReactNode }) {
  // Lives as long as the provider is mounted, so a newly mounted one starts in metres again.
  const chosen = useState<Unit>('m');
  return <ChosenUnit value={chosen}>{children}</ChosenUnit>;
}

export function UnitBar() {
  const [unit, setUnit] = useUnit();
  const options = LENGTH_UNITS.map((key) => ({ key, label: key }));
  return (
    <Chips
      label="Unit (for all length fields below)"
      options={options}
      selected={unit}
      onSelect={setUnit}
    />
  );
}

type Length = { meters: number; onChange: (meters: number) => void };

export function LenField({ label, info, ...length }: Label & Length) {
  return (
    <Labelled label={label} info={info}>
      <LengthBox name={label} {...length} />
    </Labelled>
  );
}

/**
 * Each side brings its own metres and callback; only the label and the unit are shared.
 */
export function LenPair({ length, width, ...label }: Label & { length: Length; width: Length }) {
  const side = (name: string, value: Length) => (
    <Stack gap="xs" grow>
      <LengthBox name={name} {...value} />
      <Txt kind="muted" center>
        {name}
      </Txt>
    </Stack>
  );
  return (
    <Labelled {...label}>
      <Inline style={{ alignItems: 'flex-start' }}>
        {side('Length', length)}
        <Txt style={{ lineHeight: 48 }}>×</Txt>
        {side('Width', width)}
      </Inline>
    </Labelled>
  );
}

/** Shows what was typed; in another unit, the same length converted. */
function LengthBox({ name, meters, onChange }: Length & { name: string }) {
  const [unit] = useUnit();
  // Remembers the unit along with the text, since the same digits mean another length once the
  // unit changes.
  const [typed, setTyped] = useState<{ unit: Unit; text: string }>();
  const { toSI } = UNITS[unit];
  // Rounded to four decimals to hide the noise of dividing, and empty for 0. Typing 10 in ft hands
  // on 3.048 metres, and switching to cm then shows 304.8 without touching the stored length.
  const converted = String(Math.round((meters / toSI) * 1e4) / 1e4 || '');
  return (
    <NumberField
      aria-label={name}
      placeholder="0"
      unit={unit}
      value={typed?.unit === unit ? typed.text : converted}
      onChange={(text) => {
        setTyped({ unit, text });
        onChange(exact(num(text) * toSI));
      }}
    />
  );
}
