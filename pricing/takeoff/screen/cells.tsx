/*
 * Turns the fields of a record into inputs, and what is typed back into changes of that record.
 * `Grid` takes a list of cell descriptions and gives each one to a `Cell`, which converts between
 * the stored metric figure and the unit in `EntryUnit`. Number fields share `useAmount`, which
 * decides what an empty, zero or negative figure looks like. Nothing is written here directly:
 * each change leaves through the `edit` or `onChange` that was passed in.
 */
import { createContext, type ReactNode, useContext, useState } from 'react';
import { FT_PER_M } from '#/pricing/estimate/quantities';
import { Accent } from '#/pricing/estimate/wizard/fields';
import { useStoredNumber } from '#/pricing/rates/screens/StoredNumber';
import { M2_TO_SQFT } from '#/pricing/rates/units';
import type { AccEstimate } from '#/pricing/takeoff/saved';
import { Card, Columns, Fold, GhostButton, Inline, NumberField, TextField, Txt } from '#/ui/kit';
import type { Edit, Editing } from './edit';

/**
 * Concerns showing and typing only: lengths are stored in metres and areas in m², whichever unit
 * is chosen. Without a provider above, cells use metres.
 */
export const EntryUnit = createContext<AccEstimate['unit']>('m');

/** For each kind of figure, its unit on the screen and how many of that the stored unit holds. */
const DIMS = {
  len: { m: [' (m)', 1], ft: [' (ft)', FT_PER_M] },
  area: { m: [' (m²)', 1], ft: [' (ft²)', M2_TO_SQFT] },
  count: { m: ['', 1], ft: ['', 1] },
  raw: { m: ['', 1], ft: ['', 1] },
} as const;

/**
 * The keys of `T` that hold a number. `-?` takes away the optional mark, which would otherwise let
 * `undefined` into the union.
 */
type NumberKey<T> = { [Key in keyof T]-?: T[Key] extends number ? Key : never }[keyof T];
/**
 * The label also serves as React key in `Grid`, so labels within one list must differ.
 */
export type CellOf<T> = readonly [key: NumberKey<T>, label: string, dim?: keyof typeof DIMS];

/** A field's text over a number. 0 shows as the placeholder, and so does what is negative. */
function useAmount(value: number, decimals: number, onChange: (value: number) => void) {
  // `||` and not `??`, because 0 has to become undefined. NaN does too, which is what `Number` in
  // `Grid` makes of a missing field.
  const text = useStoredNumber({ value: value || undefined, decimals, onChange });
  return {
    placeholder: '0',
    value: text.value,
    // "-5" is replaced by an empty text. An empty text or a lone "-" parses to NaN, which is not
    // below 0, and goes on as typed.
    onChange: (typed: string) => text.onChangeText(Number.parseFloat(typed) < 0 ? '' : typed),
  };
}

function Cell<T>({ cell, value, edit }: { cell: CellOf<T>; value: number; edit: Edit<T> }) {
  const [key, label, dim = 'len'] = cell;
  const [unit, factor] = DIMS[dim][useContext(EntryUnit)];
  const whole = dim === 'count';
  // Shown as stored times factor, written back as typed divided by factor, so both directions must
  // use the same one. A count has factor 1 and loses its fraction: 2.7 is stored as 2.
  const amount = useAmount(value * factor, 3, (typed) =>
    edit((old) => ({ ...old, [key]: whole ? Math.trunc(typed) : typed / factor })),
  );
  return <NumberField label={label + unit} whole={whole} {...amount} />;
}

export function RateCell(props: {
  name: string;
  unit: string;
  value: number;
  onChange: (rate: number) => void;
}) {
  // A rate is per the unit named beside it and isn't converted, so it ignores `EntryUnit`.
  const amount = useAmount(props.value, 10, props.onChange);
  return (
    <NumberField grow aria-label={`Rate of ${props.name}`} unit={`/${props.unit}`} {...amount} />
  );
}

/** The number fields of one record, each at least `width` wide. */
export function Grid<T>(
  props: Editing<T> & { cells: CellOf<T>[]; width?: number; grow?: boolean },
) {
  const { cells, value, edit, width = 140, grow } = props;
  return (
    <Columns min={width} grow={grow}>
      {cells.map((cell) => (
        <Cell key={cell[1]} cell={cell} value={Number(value[cell[0]])} edit={edit} />
      ))}
    </Columns>
  );
}

export function NameTag<T extends { name: string }>(props: {
  label: string;
  name: string;
  edit: Edit<T>;
}) {
  const { label, name, edit } = props;
  return (
    <TextField
      grow
      placeholder={label}
      value={name}
      onChange={(name) => edit((old) => ({ ...old, name }))}
    />
  );
}

export function Section(props: { title: string; defaultOpen?: boolean; children: ReactNode }) {
  // `defaultOpen` counts at the first render only; changing it later neither opens nor folds the
  // section.
  const [open, setOpen] = useState(props.defaultOpen ?? false);
  const head = (
    <Inline>
      <Accent />
      <Txt kind="strong">{props.title}</Txt>
    </Inline>
  );
  return (
    <Card>
      <Fold head={head} open={open} onToggle={setOpen}>
        {props.children}
      </Fold>
    </Card>
  );
}

export const AddBtn = (props: { label: string; onPress: () => void }) => (
  <GhostButton {...props} style={{ borderStyle: 'dashed' }} />
);
