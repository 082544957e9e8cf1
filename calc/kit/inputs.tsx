/*
 * Gives calculators their form inputs: plain numbers, lengths with a choice of unit, and chips to
 * pick from, all inside one shared wrapper for label and info button. `Fields` sets a context
 * which that wrapper reads, so an input becomes a flexible column inside it and a plain block
 * elsewhere. A number input is controlled by its caller and hands back raw text. A length input
 * keeps its text and unit to itself and hands back only metres, so a caller can't push a new
 * length into it once it is mounted.
 */
import {
  createContext,
  type ReactNode,
  useContext,
  useEffectEvent,
  useLayoutEffect,
  useState,
} from 'react';
import { Pressable, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { num } from '#/i18n/numbers';
import { leftToRight } from '#/platform/direction';
import { Choice, NumberField, type Option, Sheet, Txt } from '#/ui/kit';
import { markChosen } from '#/ui/markChosen';
import { colors, font, fonts, radius, spacing } from '#/ui/theme';
import { InfoButton } from './InfoButton';
import { feetInchToMeters, UNITS } from './units';

/**
 * False by default, so an input outside `Fields` gets no flex basis and is laid out by its parent
 * alone.
 */
const InFields = createContext(false);

/** Puts inputs side by side, as many as fit. */
export function Fields({ children }: { children: ReactNode }) {
  return (
    <InFields value={true}>
      <View style={styles.fields}>{children}</View>
    </InFields>
  );
}

type Labelled = { label: string; info?: string };

/** `wide` takes a row of its own. */
function Labelled(props: Partial<Labelled> & { wide?: boolean; children: ReactNode }) {
  // The basis of 150 follows the user's font scale: at 1.5 it is 225, so fewer inputs share a row
  // and large text keeps its room.
  const { label, info, wide, children } = props;
  const inFields = useContext(InFields);
  const { fontScale } = useWindowDimensions();
  return (
    <View style={inFields && { flexBasis: wide ? '100%' : 150 * fontScale, flexGrow: 1 }}>
      {(label || info) && (
        <View style={styles.labelRow}>
          <Txt kind="small" style={styles.label}>
            {label}
          </Txt>
          {info && <InfoButton title={label} text={info} />}
        </View>
      )}
      {children}
    </View>
  );
}

type NumberInputProps = Labelled & {
  value: string;
  onChangeText: (text: string) => void;
  unit?: string;
  placeholder?: string;
};

/** Any number but a length. It keeps the typed text: read it with `num`. */
export function NumberInput(props: NumberInputProps) {
  const { label, info, value, onChangeText, unit, placeholder } = props;
  return (
    <Labelled label={label} info={info}>
      <View style={styles.boxes}>
        <NumberBox
          name={label}
          value={value}
          onChangeText={onChangeText}
          unit={unit}
          placeholder={placeholder}
        />
      </View>
    </Labelled>
  );
}

/**
 * The bare box, without the label row. Nothing ties the visible label to it, so `name` is what
 * assistive technology announces, and feet and inches each need a name of their own.
 */
function NumberBox(props: Omit<NumberInputProps, 'label' | 'info'> & { name: string }) {
  const { name, placeholder = '0', ...input } = props;
  return (
    <NumberField
      {...input}
      grow
      aria-label={name}
      placeholder={placeholder}
      style={styles.number}
    />
  );
}

/**
 * Every key but `ftin` must also be a key of `UNITS`, where `meters` looks up its factor.
 */
type LengthUnit = 'm' | 'cm' | 'mm' | 'ft' | 'in' | 'ftin';
const LENGTH_UNITS: Option<LengthUnit>[] = [
  { key: 'm', label: 'Meter (m)' },
  { key: 'cm', label: 'Centimeter (cm)' },
  { key: 'mm', label: 'Millimeter (mm)' },
  { key: 'ft', label: 'Feet (ft)' },
  { key: 'in', label: 'Inch (in)' },
  { key: 'ftin', label: 'Feet + Inch' },
];

/**
 * Holds the text of both forms side by side, so a change of unit loses nothing: `value` waits
 * while feet and inches are shown, and those two wait in turn.
 */
type Length = { unit: LengthUnit; value: string; feet: string; inches: string };

/**
 * A single box is multiplied by its factor: "3" in feet is 3 × 0.3048 = 0.9144. The combined unit
 * ignores `value` and reads its own two texts: 5 and 6 make 1.524 + 0.1524 = 1.6764.
 */
const meters = ({ unit, value, feet, inches }: Length) =>
  unit === 'ftin' ? feetInchToMeters(num(feet), num(inches)) : num(value) * UNITS[unit].toSI;

/**
 * A length in the unit of the user's choice, always reported in metres: once when the field appears
 * and at every change. A new `key` starts it afresh.
 */
export function LengthInput(
  props: Labelled & { initialMeters?: number; onChangeMeters: (meters: number) => void },
) {
  const { label, info, initialMeters, onChangeMeters } = props;
  // `initialMeters` is read at mount only, and fits the box as it is because the unit starts as
  // metres. Undefined leaves the box empty, while 0 shows as "0".
  const [length, setLength] = useState<Length>({
    unit: 'm',
    value: initialMeters === undefined ? '' : String(initialMeters),
    feet: '',
    inches: '',
  });
  const [choosing, setChoosing] = useState(false);

  // An effect event sees the latest props and state without being a dependency, so the effect
  // below can keep its empty list and not report again at each render.
  const reportFirst = useEffectEvent(() => onChangeMeters(meters(length)));
  // Runs before the screen is painted, so the caller has the starting length by then. An empty
  // field reports too: its 0 replaces whatever an earlier field of the same name left in the
  // caller's numbers.
  useLayoutEffect(() => {
    reportFirst();
  }, []);

  function change(part: Partial<Length>) {
    // Built once for both uses, because `length` still holds the old values until the next render;
    // reporting from it would lag one keystroke behind.
    const next = { ...length, ...part };
    setLength(next);
    onChangeMeters(meters(next));
  }

  const short = length.unit === 'ftin' ? 'ft+in' : length.unit;
  return (
    <Labelled label={label} info={info} wide={length.unit === 'ftin'}>
      <View style={styles.boxes}>
        {length.unit === 'ftin' ? (
          <>
            <NumberBox
              name={`${label}, feet`}
              value={length.feet}
              onChangeText={(feet) => change({ feet })}
              unit="ft"
            />
            <NumberBox
              name={`${label}, inches`}
              value={length.inches}
              onChangeText={(inches) => change({ inches })}
              unit="in"
            />
          </>
        ) : (
          <NumberBox
            name={label}
            value={length.value}
            onChangeText={(value) => change({ value })}
          />
        )}
        <Pressable
          role="button"
          aria-label={`${label}: unit ${short}`}
          android_ripple={{ color: colors.ripple }}
          onPress={() => setChoosing(true)}
          style={styles.pill}
        >
          <Text style={styles.pillText}>{short} ▾</Text>
        </Pressable>
      </View>
      <Sheet dismissable onClose={() => setChoosing(false)} title="Select unit" visible={choosing}>
        <View>
          {LENGTH_UNITS.map((unit) => (
            <Pressable
              key={unit.key}
              role="button"
              {...markChosen(unit.key === length.unit)}
              android_ripple={{ color: colors.ripple }}
              onPress={() => {
                setChoosing(false);
                // The digits stay and only their meaning changes: "3" goes from 3 m to 3 ft, and
                // 0.9144 is reported at once. Tapping the current unit just closes the sheet and
                // reports the same length again.
                change({ unit: unit.key });
              }}
              style={[styles.menuItem, unit.key === length.unit && styles.menuItemActive]}
            >
              <Txt tone={unit.key === length.unit ? 'primary' : undefined}>{unit.label}</Txt>
            </Pressable>
          ))}
        </View>
      </Sheet>
    </Labelled>
  );
}

/** One line of chips under a calculator's label. */
export function OptionPicker<Key extends string>(
  props: Partial<Labelled> & {
    options: readonly Option<Key>[];
    selected: Key;
    onSelect: (key: Key) => void;
  },
) {
  // What remains is the optional label and info; with neither, the wrapper draws no label row.
  const { options, selected, onSelect, ...labelled } = props;
  return (
    <Labelled {...labelled}>
      <Choice scroll options={options} value={selected} onChange={onSelect} />
    </Labelled>
  );
}

const styles = StyleSheet.create({
  fields: {
    alignItems: 'flex-end',
    columnGap: spacing.md,
    flexDirection: 'row',
    flexWrap: 'wrap',
  },
  labelRow: {
    alignItems: 'flex-end',
    flexDirection: 'row',
    gap: spacing.sm,
    marginBottom: spacing.xs,
    marginTop: spacing.md,
    zIndex: 1, // the info button's target reaches over the input's edge
  },
  label: { fontFamily: fonts.medium },
  // A number and its unit read alike in every language.
  boxes: { ...leftToRight, flexDirection: 'row', gap: spacing.xs },
  number: font('medium', 'lg'),
  pill: {
    alignItems: 'center',
    backgroundColor: colors.resultBg,
    borderRadius: radius.md,
    justifyContent: 'center',
    minHeight: 48,
    minWidth: 48,
    overflow: 'hidden',
    paddingHorizontal: spacing.sm,
  },
  pillText: font('semibold', 'sm', 'primary'),
  menuItem: {
    borderRadius: radius.sm,
    minHeight: 48,
    justifyContent: 'center',
    padding: spacing.sm,
  },
  menuItemActive: { backgroundColor: colors.resultBg },
});
