/*
 * Draws a pressable box with a picker's current choice and reports a press to its owner. It keeps
 * no state: the owner passes `value` and `open` down, and its `onPress` decides what appears. The
 * name for a screen reader starts with the `label` prop or, failing that, with the `FieldLabel`
 * context around the box.
 */
import { useContext } from 'react';
import { Pressable, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { useTextStart } from './Direction';
import { FieldLabel } from './fields';
import { ui } from './styles';
import { Text } from './Text';
import { colors, font, fontSize, inks, radius, spacing } from './theme';

/** The box of a picker: it looks like an `Input` and opens something. */
export function PickerField(props: {
  /**
   * Empty means that nothing is chosen: the placeholder then takes its place in a fainter ink, and
   * in the spoken name too.
   */
  value: string;
  placeholder: string;
  mark?: string;
  open?: boolean;
  onPress: () => void;
  disabled?: boolean;
  label?: string;
  style?: StyleProp<ViewStyle>;
}) {
  const { value, placeholder, mark = '▾', open, onPress, disabled, style } = props;
  const fieldLabel = useContext(FieldLabel);
  // Only an undefined `label` falls back to the context. Label "City" with no value and the
  // placeholder "Select City" is read as "City, Select City"; an empty label is dropped along with
  // its comma.
  const { label = fieldLabel } = props;
  const textAlign = useTextStart();
  return (
    <Pressable
      role="button"
      aria-expanded={open}
      aria-label={[label, value || placeholder].filter(Boolean).join(', ')}
      disabled={disabled}
      onPress={onPress}
      style={[ui.input, styles.field, disabled && styles.disabled, style]}
    >
      <Text
        numberOfLines={1}
        style={[styles.value, { textAlign }, !value && { color: inks.textFaint }]}
      >
        {value || placeholder}
      </Text>
      <Text aria-hidden style={styles.mark}>
        {mark}
      </Text>
    </Pressable>
  );
}

/** What a picker opens inline: a bordered box that pushes down the page below it. */
export const panelStyle = StyleSheet.create({
  panel: {
    backgroundColor: colors.surface,
    borderColor: colors.borderStrong,
    borderRadius: radius.md,
    borderWidth: 1,
    gap: spacing.sm,
    marginTop: spacing.xs,
    padding: spacing.md,
  },
}).panel;

const styles = StyleSheet.create({
  field: { ...ui.rowBetween, gap: spacing.sm },
  disabled: { opacity: 0.5 },
  value: { ...font('regular', 'md'), flex: 1 },
  mark: { color: colors.textMuted, fontSize: fontSize.md },
});
