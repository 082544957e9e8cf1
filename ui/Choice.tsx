/*
 * Draws a set of options as chips and reports taps to the owner, who holds the value. A tap goes
 * from a chip to choose, which works out the next value from the current props and passes it to
 * onChange; the chips change only when the new value comes back. The only state kept here serves
 * the scrolling line: the widths of the chips up to the first chosen one, summed into the distance
 * handed to Sideways.
 */
import { useState } from 'react';
import { type LayoutChangeEvent, Pressable, StyleSheet, View } from 'react-native';
import { Field } from './fields';
import { Icon } from './Icon';
import { markChosen } from './markChosen';
import { labelled, type OptionKey, type Options } from './options';
import { Sideways } from './Sideways';
import { type Tone, tones, ui } from './styles';
import { Text } from './Text';
import { colors, fonts, inks, spacing, TARGET } from './theme';

/**
 * The outer box takes the tap and the pill inside only shows the state. The active colours follow
 * the pressed one in the style list, so a chosen chip keeps its wash while pressed.
 */
export function Chip(props: {
  label: string;
  onPress: () => void;
  active?: boolean;
  icon?: string;
  /** Its colour while it is active. */
  tone?: Tone;
  disabled?: boolean;
  onLayout?: (event: LayoutChangeEvent) => void;
}) {
  // What is left in press, namely onPress, disabled and onLayout, goes to the Pressable. A new
  // prop that isn't meant for it must be named here.
  const { label, active = false, icon, tone = 'primary', ...press } = props;
  const { strong, wash } = tones[tone];
  return (
    <Pressable
      role="button"
      {...markChosen(active)}
      {...press}
      style={[styles.target, press.disabled && ui.inert]}
    >
      {({ pressed }) => (
        <View
          style={[
            ui.chip,
            styles.pill,
            pressed && { backgroundColor: colors.surfaceAlt },
            active && { backgroundColor: wash, borderColor: strong },
          ]}
        >
          {icon ? <Icon name={icon} size={16} color={active ? strong : inks.textMuted} /> : null}
          <Text
            style={[
              ui.chipText,
              { flexShrink: 1 },
              active && { color: strong, fontFamily: fonts.semibold },
            ]}
          >
            {label}
          </Text>
        </View>
      )}
    </Pressable>
  );
}

/**
 * The union ties many and clearable to the types of value and onChange, so null can reach only an
 * owner that asked for clearable.
 */
type Props<Key extends OptionKey> = {
  options: Options<Key>;
  label?: string;
  hint?: string;
  error?: string | false | null;
  disabled?: boolean;
  /** One line that scrolls, in place of as many lines as the chips need. */
  scroll?: boolean;
  /**
   * Without it a chip falls back to the primary tone.
   */
  toneOf?: (key: Key) => Tone;
} & (
  | { many?: false; clearable?: false; value: Key | null | undefined; onChange: (key: Key) => void }
  | { many?: false; clearable: true; value: Key | null; onChange: (key: Key | null) => void }
  | { many: true; value: readonly Key[]; onChange: (keys: Key[]) => void }
);

/** Chips to choose one from, or `many`. With `clearable` a second tap gives null. */
export function Choice<Key extends OptionKey>(props: Props<Key>) {
  const { label, hint, error, disabled, scroll, toneOf } = props;
  const options = labelled(props.options);
  const isChosen = (key: Key) => (props.many ? props.value.includes(key) : props.value === key);
  const choose = (key: Key) => {
    // A newly chosen key goes to the end, so the list is in order of tapping: with [a, b], tapping
    // a gives [b], and tapping it again gives [b, a].
    if (props.many)
      props.onChange(isChosen(key) ? props.value.filter((k) => k !== key) : [...props.value, key]);
    else if (props.clearable && isChosen(key)) props.onChange(null);
    else props.onChange(key);
  };

  // A line that opens with its choice beyond the edge scrolls there.
  const [upToFirst] = useState(() => options.findIndex(({ key }) => isChosen(key)) + 1);
  const [widths, setWidths] = useState<Record<number, number>>({});
  // Keeps the first width of each place, so a chip that changes size later doesn't move the line.
  // The update builds on the known widths because several chips may report before the next render.
  const measure =
    (place: number) =>
    ({ nativeEvent: { layout } }: LayoutChangeEvent) =>
      setWidths((known) => (known[place] ? known : { ...known, [place]: layout.width }));
  // Widths of 60 and 80 give 140 plus three times spacing.sm; with nothing chosen only the one
  // spacing.sm remains.
  const reveal = Object.values(widths).reduce((sum, width) => sum + width + spacing.sm, spacing.sm);

  const chips = options.map(({ key, label }, place) => (
    <Chip
      key={String(key)}
      label={label}
      active={isChosen(key)}
      disabled={disabled}
      tone={toneOf?.(key)}
      onLayout={scroll && place < upToFirst ? measure(place) : undefined}
      onPress={() => choose(key)}
    />
  ));
  return (
    <Field label={label} hint={hint} error={error}>
      {scroll ? (
        <Sideways reveal={reveal} style={styles.line} contentStyle={styles.inLine}>
          {chips}
        </Sideways>
      ) : (
        <View style={styles.lines}>{chips}</View>
      )}
    </Field>
  );
}

// A chip's box is taller than its pill; the lines give that room back.
const styles = StyleSheet.create({
  target: {
    justifyContent: 'center',
    maxWidth: '100%',
    minHeight: TARGET,
    minWidth: TARGET,
    paddingVertical: spacing.xs,
  },
  pill: { flexDirection: 'row', gap: spacing.xs },
  lines: { columnGap: spacing.sm, flexDirection: 'row', flexWrap: 'wrap', marginVertical: -2 },
  line: { marginHorizontal: -spacing.lg, marginVertical: -2 },
  inLine: { gap: spacing.sm, paddingHorizontal: spacing.lg },
});
