import {
  createContext,
  type ReactNode,
  useContext,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import {
  Platform,
  Pressable,
  ScrollView,
  StyleSheet,
  Text,
  TextInput,
  useWindowDimensions,
  View,
} from 'react-native';
import { num } from '#/i18n/numbers';
import { leftToRight } from '#/platform/direction';
import { RightToLeft } from '#/ui/Direction';
import { Chip, ui } from '#/ui/kit';
import { markChosen } from '#/ui/markChosen';
import { Sheet } from '#/ui/Sheet';
import { colors, font, fonts, radius, spacing } from '#/ui/theme';
import { InfoButton } from './InfoButton';
import { feetInchToMeters, UNITS } from './units';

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
  const { label, info, wide, children } = props;
  const inFields = useContext(InFields);
  const { fontScale } = useWindowDimensions();
  return (
    <View style={inFields && { flexBasis: wide ? '100%' : 150 * fontScale, flexGrow: 1 }}>
      {(label || info) && (
        <View style={styles.labelRow}>
          <Text style={styles.label}>{label}</Text>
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

function NumberBox(props: Omit<NumberInputProps, 'label' | 'info'> & { name: string }) {
  const [focused, setFocused] = useState(false);
  return (
    <View style={[styles.box, focused && styles.boxFocused]}>
      <TextInput
        aria-label={props.name}
        autoComplete="off"
        disableFullscreenUI // on a phone turned on its side it would cover the results
        inputMode="decimal"
        onBlur={() => setFocused(false)}
        onChangeText={props.onChangeText}
        onFocus={() => setFocused(true)}
        placeholder={props.placeholder ?? '0'}
        placeholderTextColor={colors.textFaint}
        selectTextOnFocus
        style={styles.text}
        value={props.value}
      />
      {props.unit ? <Text style={ui.muted}>{props.unit}</Text> : null}
    </View>
  );
}

type LengthUnit = 'm' | 'cm' | 'mm' | 'ft' | 'in' | 'ftin';
const LENGTH_UNITS: Option<LengthUnit>[] = [
  { key: 'm', label: 'Meter (m)' },
  { key: 'cm', label: 'Centimeter (cm)' },
  { key: 'mm', label: 'Millimeter (mm)' },
  { key: 'ft', label: 'Feet (ft)' },
  { key: 'in', label: 'Inch (in)' },
  { key: 'ftin', label: 'Feet + Inch' },
];

type Length = { unit: LengthUnit; value: string; feet: string; inches: string };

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
  const [length, setLength] = useState<Length>({
    unit: 'm',
    value: initialMeters === undefined ? '' : String(initialMeters),
    feet: '',
    inches: '',
  });
  const [choosing, setChoosing] = useState(false);

  const reportFirst = useEffectEvent(() => onChangeMeters(meters(length)));
  useLayoutEffect(() => {
    reportFirst();
  }, []);

  function change(part: Partial<Length>) {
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
        {LENGTH_UNITS.map((unit) => (
          <Pressable
            key={unit.key}
            role="button"
            {...markChosen(unit.key === length.unit)}
            android_ripple={{ color: colors.ripple }}
            onPress={() => {
              setChoosing(false);
              change({ unit: unit.key });
            }}
            style={[styles.menuItem, unit.key === length.unit && styles.menuItemActive]}
          >
            <Text style={[styles.text, unit.key === length.unit && styles.menuTextActive]}>
              {unit.label}
            </Text>
          </Pressable>
        ))}
      </Sheet>
    </Labelled>
  );
}

export type Option<Key extends string = string> = { key: Key; label: string };

/** The options of a constant table, in its order; without `label` the keys speak for themselves. */
export function optionsOf<Table extends object>(
  table: Table,
  label: (key: Extract<keyof Table, string>) => string = (key) => key,
) {
  const options: Option<Extract<keyof Table, string>>[] = [];
  for (const key in table) options.push({ key, label: label(key) });
  return options;
}

export function OptionPicker<Key extends string>(
  props: Partial<Labelled> & {
    options: readonly Option<Key>[];
    selected: Key;
    onSelect: (key: Key) => void;
  },
) {
  const { options, selected, onSelect, ...labelled } = props;
  const [first] = useState(selected);
  const row = useRef<ScrollView>(null);
  const rowWidth = useRef(0);
  const widths = useRef(new Map<Key, number>());
  const rtl = useContext(RightToLeft);

  /** A row that opens with a choice beyond its edge shows it, until the user chooses. */
  const showChoice = () => {
    const measured = options.map(({ key }) => widths.current.get(key) ?? 0);
    if (selected !== first || !rowWidth.current || measured.includes(0)) return;
    const lengthOf = (chips: number[]) =>
      chips.reduce((sum, width) => sum + width + spacing.sm, 2 * spacing.lg - spacing.sm);
    const place = options.findIndex(({ key }) => key === first) + 1;
    const beyond = lengthOf(measured.slice(0, place)) - rowWidth.current;
    if (beyond <= 0) return;
    // From right to left, a browser counts from the right edge and Android from the left.
    const start = rtl && Platform.OS !== 'web' ? lengthOf(measured) - rowWidth.current : 0;
    row.current?.scrollTo({ x: rtl ? start - beyond : beyond, animated: false });
  };
  return (
    <Labelled {...labelled}>
      <ScrollView
        ref={row}
        horizontal
        onLayout={({ nativeEvent }) => {
          rowWidth.current = nativeEvent.layout.width;
          showChoice();
        }}
        keyboardShouldPersistTaps="handled"
        showsHorizontalScrollIndicator={false}
        style={styles.chips}
        contentContainerStyle={styles.chipRow}
      >
        {options.map(({ key, label }) => (
          <View
            key={key}
            onLayout={({ nativeEvent }) => {
              widths.current.set(key, nativeEvent.layout.width);
              showChoice();
            }}
          >
            <Chip label={label} active={key === selected} onPress={() => onSelect(key)} />
          </View>
        ))}
      </ScrollView>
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
  },
  label: { ...ui.muted, color: colors.text, flexShrink: 1, fontFamily: fonts.medium },
  // A number and its unit read alike in every language.
  boxes: { ...leftToRight, flexDirection: 'row', gap: spacing.xs },
  box: {
    alignItems: 'center',
    backgroundColor: colors.surface,
    borderColor: colors.borderStrong,
    borderRadius: radius.md,
    borderWidth: 1,
    flex: 1,
    flexDirection: 'row',
    gap: spacing.xs,
    minHeight: 48,
    paddingHorizontal: spacing.md,
  },
  boxFocused: { borderColor: colors.primary },
  text: {
    ...font('medium', 'lg'),
    flex: 1,
    minWidth: 0,
    outlineStyle: 'solid',
    outlineWidth: 0,
    padding: 0,
  },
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
  menuTextActive: { color: colors.primary },
  chips: { marginHorizontal: -spacing.lg },
  chipRow: {
    alignItems: 'center',
    gap: spacing.sm,
    paddingHorizontal: spacing.lg,
    paddingVertical: spacing.xs,
  },
});
