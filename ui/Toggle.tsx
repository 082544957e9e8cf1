/*
 * Draws a boolean as one tappable line of words, with a switch track after them or a tick box
 * before them. `Toggle` and `Checkbox` build just the picture of `value`; `Line` owns the role,
 * the press and the layout. Nothing here stores the value: a tap calls `onChange` with the
 * opposite of what was drawn, and the picture follows once the caller passes the new `value` in.
 */
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { Icon } from './Icon';
import { ui } from './styles';
import { Txt } from './Txt';
import { colors, inks, radius, spacing, TARGET } from './theme';
import type { Bound } from './useForm';

/** `quiet` greys the label of a line that can still be tapped. */
type Props = Bound<boolean> & { label: string; hint?: string; disabled?: boolean; quiet?: boolean };

/** On or off. The whole line takes the tap. */
export function Toggle(props: Props) {
  // The thumb has no position of its own: `on` sends it to the far end of the row. Of the 48
  // width, 6 is padding and 22 the thumb, so it travels 20.
  const track = (
    <View style={[styles.track, props.value && styles.on]}>
      <View style={styles.thumb} />
    </View>
  );
  return <Line {...props} as="switch" after={track} />;
}

/** A box to tick. */
export function Checkbox(props: Props) {
  const box = props.value ? (
    <Icon name="check_box" size={24} color={colors.primary} />
  ) : (
    <Icon name="check_box_outline_blank" size={24} color={inks.textMuted} />
  );
  return <Line {...props} as="checkbox" before={box} />;
}

function Line(props: Props & { as: 'switch' | 'checkbox'; before?: ReactNode; after?: ReactNode }) {
  const { label, hint, value, onChange, disabled } = props;
  return (
    <Pressable
      role={props.as}
      aria-checked={value}
      aria-label={label}
      disabled={disabled}
      onPress={() => onChange(!value)}
      style={[styles.line, disabled && ui.inert]}
    >
      {props.before}
      <View style={styles.words}>
        <Txt tone={props.quiet ? 'neutral' : undefined}>{label}</Txt>
        {hint ? <Txt kind="muted">{hint}</Txt> : null}
      </View>
      {props.after}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  line: { alignItems: 'center', flexDirection: 'row', gap: spacing.md, minHeight: TARGET },
  words: { flexGrow: 1, flexShrink: 1 },
  track: {
    backgroundColor: inks.borderStrong,
    borderRadius: radius.pill,
    flexDirection: 'row',
    padding: 3,
    width: 48,
  },
  on: { backgroundColor: colors.primary, justifyContent: 'flex-end' },
  thumb: { backgroundColor: colors.surface, borderRadius: radius.pill, height: 22, width: 22 },
});
