/*
 * Draws the basic controls of a form: filled and outlined buttons, a labelled text input and a
 * chip. Callers own the state; these components turn props into styles and accessibility
 * attributes, and hand presses and text events back. `TextField` puts an `Input` in a `Field`, and
 * the label travels through the `FieldLabel` context, so an `Input` nested deeper in a `Field`
 * gets its name without a prop.
 */
import { type ComponentProps, createContext, type ReactNode, type Ref, useContext } from 'react';
import {
  ActivityIndicator,
  Pressable,
  type StyleProp,
  Text,
  TextInput,
  type TextInputProps,
  View,
  type ViewStyle,
} from 'react-native';
import { markChosen } from './markChosen';
import { type Tone, tones, ui } from './styles';
import { colors } from './theme';

type ButtonProps = {
  label: string;
  onPress: () => void;
  loading?: boolean;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
};

/**
 * Later styles win: `danger` replaces the primary colour and shows a press by dimming to 0.8
 * instead of darkening. The caller's `style` comes last.
 */
export function PrimaryButton(props: ButtonProps & { danger?: boolean }) {
  const { label, onPress, loading, disabled, danger, style } = props;
  // While `loading` is set the button takes no press, so a second tap can't start the work again.
  // The label then gives way to a spinner, and `aria-label` still names the button.
  const inert = loading || disabled;
  return (
    <Pressable
      role="button"
      aria-label={label}
      aria-busy={loading}
      android_ripple={{ color: colors.rippleOnPrimary }}
      disabled={inert}
      onPress={onPress}
      style={({ pressed }) => [
        ui.button,
        { backgroundColor: pressed ? colors.primaryDark : colors.primary },
        danger && { backgroundColor: colors.error, opacity: pressed ? 0.8 : 1 },
        inert && ui.inert,
        style,
      ]}
    >
      {loading ? (
        <ActivityIndicator color={colors.surface} />
      ) : (
        <ButtonText label={label} color={colors.surface} />
      )}
    </Pressable>
  );
}

export function GhostButton(props: ButtonProps & { tone?: Tone }) {
  const { label, onPress, tone = 'primary', loading, disabled, style } = props;
  const inert = loading || disabled;
  const { strong, wash } = tones[tone];
  return (
    <Pressable
      role="button"
      aria-label={label}
      aria-busy={loading}
      android_ripple={{ color: colors.ripple }}
      disabled={inert}
      onPress={onPress}
      style={({ pressed }) => [
        ui.button,
        { borderColor: strong, borderWidth: 1 },
        pressed && { backgroundColor: wash },
        inert && ui.inert,
        style,
      ]}
    >
      {loading ? <ActivityIndicator color={strong} /> : <ButtonText label={label} color={strong} />}
    </Pressable>
  );
}

/** The wide plus that begins many labels is missing in most fonts: the usual one is drawn. */
function ButtonText({ label, color }: { label: string; color: string }) {
  // A string pattern replaces the first match alone, which is enough for a leading plus.
  return <Text style={[ui.buttonText, { color }]}>{label.replace('＋', '+')}</Text>;
}

/** The label of the surrounding `Field`, by which a screen reader names the input. */
export const FieldLabel = createContext<string | undefined>(undefined);

/**
 * `rest` is spread after the defaults, so a caller's own `aria-label` wins over the field's.
 * `style` is kept out of `rest` and merged, or the `style` set after it would discard it.
 */
export function Input({ style, ...rest }: TextInputProps & { ref?: Ref<TextInput> }) {
  return (
    <TextInput
      aria-label={useContext(FieldLabel)}
      disableFullscreenUI // on a phone turned on its side it would cover the page
      placeholderTextColor={colors.textFaint}
      {...rest}
      style={[ui.input, rest.multiline && { textAlignVertical: 'top' }, style]}
    />
  );
}

/** A label over an input or a picker. */
export function Field(props: { label: string; children: ReactNode; style?: StyleProp<ViewStyle> }) {
  return (
    <View style={props.style}>
      <Text style={ui.label}>{props.label}</Text>
      <FieldLabel value={props.label}>{props.children}</FieldLabel>
    </View>
  );
}

/** An `Input` under its label. */
export function TextField(props: ComponentProps<typeof Input> & { label: string }) {
  const { label, ...input } = props;
  return (
    <Field label={label}>
      <Input {...input} />
    </Field>
  );
}

/**
 * The active look lies over the pressed one and wins where both set the same property. `hitSlop`
 * also takes taps up to 6 outside the chip.
 */
export function Chip(props: { label: string; active?: boolean; onPress: () => void }) {
  const { label, active = false, onPress } = props;
  return (
    <Pressable
      role="button"
      {...markChosen(active)}
      android_ripple={{ color: colors.ripple }}
      hitSlop={6}
      onPress={onPress}
      style={({ pressed }) => [
        ui.chip,
        pressed && { backgroundColor: colors.surfaceAlt },
        active && ui.chipActive,
      ]}
    >
      <Text style={[ui.chipText, active && ui.chipTextActive]}>{label}</Text>
    </Pressable>
  );
}
