import type { ParseKeys } from 'i18next';
import { useTranslation } from '#/i18n';
import { Fields, LengthInput, NumberInput } from './kit';
import type { useNumbers } from './useNumbers';

/** One measure of a shape: a plain number where it has a unit, else a length. */
type Measure = {
  name: string;
  label: ParseKeys;
  unit?: string;
  initialMeters?: number;
  /** Nothing typed, or zero, means one. */
  emptyIsOne?: boolean;
};

export type Shape = {
  key: string;
  label: ParseKeys;
  measures: Measure[];
  /** Takes the measures in their order, lengths in metres. */
  volume: (...measures: number[]) => number;
};

export const length = (label: ParseKeys, initialMeters?: number): Measure => ({
  name: label,
  label,
  initialMeters,
});

/** Numbers of one name are one number: it keeps what was typed when the shape changes. */
export const number = (name: string, label: ParseKeys, unit: string): Measure => ({
  name,
  label,
  unit,
});

export const count = (name: string, label: ParseKeys): Measure => ({
  ...number(name, label, 'nos'),
  emptyIsOne: true,
});

type Numbers = ReturnType<typeof useNumbers<string>>;

export const volumeOf = ({ measures, volume }: Shape, n: Numbers['n']): number =>
  volume(...measures.map(({ name, emptyIsOne }) => n(name) || (emptyIsOne ? 1 : 0)));

/** The inputs of a shape. Give it the shape as `key`: another shape starts with lengths of its own. */
export function ShapeFields({ shape, numbers }: { shape: Shape; numbers: Numbers }) {
  const { t } = useTranslation();
  return (
    <Fields>
      {shape.measures.map(({ name, label, unit, initialMeters }) =>
        unit ? (
          <NumberInput key={name} label={t(label)} unit={unit} {...numbers.input(name)} />
        ) : (
          <LengthInput
            key={name}
            label={t(label)}
            initialMeters={initialMeters}
            {...numbers.meters(name)}
          />
        ),
      )}
    </Fields>
  );
}
