import type { ParseKeys } from 'i18next';
import type { Dispatch, SetStateAction } from 'react';
import { useTranslation } from 'react-i18next';
import { Fields, LengthInput, NumberInput } from './kit';
import { num } from './numbers';

/** One measure of a shape: a length, or a plain number where it has a unit. */
type Measure = {
  /** A number keeps what was typed when another shape asks for the same name. */
  name: string;
  label: ParseKeys;
  unit?: string;
  initial?: string;
  /** Nothing typed, or zero, means one. */
  oneAtLeast?: boolean;
};

export type Shape = {
  key: string;
  label: ParseKeys;
  measures: Measure[];
  /** Takes the measures in their order, lengths in metres. */
  volume: (...measures: number[]) => number;
};

export const length = (label: ParseKeys, initial?: string): Measure => ({
  name: label,
  label,
  initial,
});

export const number = (name: string, label: ParseKeys, unit: string, initial: string): Measure => ({
  name,
  label,
  unit,
  initial,
});

export const count = (label: ParseKeys, name = 'n'): Measure => ({
  ...number(name, label, 'nos', '1'),
  oneAtLeast: true,
});

/** What was typed, by the name of the measure; lengths in metres. */
export type Typed = Record<string, string>;

export const volumeOf = ({ measures, volume }: Shape, typed: Typed): number =>
  volume(
    ...measures.map(
      ({ name, initial, oneAtLeast }) => num(typed[name] ?? initial) || (oneAtLeast ? 1 : 0),
    ),
  );

/** The inputs of a shape. Give it the shape as `key`: another shape starts with lengths of its own. */
export function ShapeFields(props: {
  shape: Shape;
  typed: Typed;
  onType: Dispatch<SetStateAction<Typed>>;
}) {
  const { shape, typed, onType } = props;
  return (
    <Fields>
      {shape.measures.map((measure) => (
        <MeasureInput
          key={measure.name}
          measure={measure}
          text={typed[measure.name]}
          onType={onType}
        />
      ))}
    </Fields>
  );
}

function MeasureInput(props: {
  measure: Measure;
  text: string | undefined;
  onType: Dispatch<SetStateAction<Typed>>;
}) {
  const { measure, onType } = props;
  const { name, label, unit, initial } = measure;
  const { t } = useTranslation();
  const type = (text: string) => onType((before) => ({ ...before, [name]: text }));
  return unit ? (
    <NumberInput
      label={t(label)}
      unit={unit}
      value={props.text ?? initial ?? ''}
      onChangeText={type}
    />
  ) : (
    <LengthInput
      label={t(label)}
      initialMeters={initial === undefined ? undefined : Number(initial)}
      onChangeMeters={(meters) => type(String(meters))}
    />
  );
}
