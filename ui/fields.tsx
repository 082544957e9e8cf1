import {
  createContext,
  type ReactNode,
  type Ref,
  useContext,
  useImperativeHandle,
  useRef,
  useState,
} from 'react';
import {
  Platform,
  Pressable,
  type StyleProp,
  StyleSheet,
  Text,
  TextInput,
  type TextInputProps,
  View,
  type ViewStyle,
} from 'react-native';
import { leftToRight } from '#/platform/direction';
import { IconButton } from './buttons';
import { RightToLeft, useTextStart } from './Direction';
import { Held, useNextKey } from './FieldOrder';
import { Icon } from './Icon';
import { ui } from './styles';
import { Txt } from './Txt';
import { colors, inks, spacing } from './theme';

/** The label of the surrounding `Field`, by which a screen reader names the input. */
export const FieldLabel = createContext<string | undefined>(undefined);

type FieldProps = { label?: string; hint?: string; error?: string | false | null };

/** A label over an input or a picker, and under it a hint or what is wrong. */
export function Field(props: FieldProps & { children: ReactNode; style?: StyleProp<ViewStyle> }) {
  const { label, hint, error, children, style } = props;
  const outer = useContext(FieldLabel);
  return (
    <View style={[styles.field, style]}>
      {label ? <Txt kind="label">{label}</Txt> : null}
      <FieldLabel value={label ?? outer}>{children}</FieldLabel>
      {error ? (
        <Txt role="alert" kind="small" tone="error">
          {error}
        </Txt>
      ) : null}
      {hint && !error ? <Txt kind="muted">{hint}</Txt> : null}
    </View>
  );
}

type InputProps = Omit<TextInputProps, 'onChange'> & {
  ref?: Ref<TextInput | null>;
  onChange?: (text: string) => void;
  invalid?: boolean;
  /** One line high, and as many more as its text needs. */
  grows?: boolean;
};

// A phone's input grows by itself; a browser's has to be told.
const SIZED_BY_TEXT = { fieldSizing: 'content', minHeight: ui.input.minHeight };

/** The bare box of a text. Without a `Field` around it, its placeholder names it. */
export function Input({ style, onChange, invalid, grows, ref, ...given }: InputProps) {
  const rest = useContext(Held) ? { ...given, editable: false } : given;
  const input = useRef<TextInput>(null);
  useImperativeHandle<TextInput | null, TextInput | null>(ref, () => input.current);
  const nextKey = useNextKey(input, { multiline: grows, ...rest });
  const start = useTextStart();
  return (
    <TextInput
      ref={input}
      aria-label={useContext(FieldLabel) ?? rest.placeholder}
      disableFullscreenUI // on a phone turned on its side it would cover the page
      multiline={grows}
      onChangeText={onChange}
      placeholderTextColor={inks.textFaint}
      {...nextKey}
      {...rest}
      style={[
        ui.input,
        start === 'right' && { textAlign: start },
        rest.multiline && styles.lines,
        grows && Platform.OS === 'web' && SIZED_BY_TEXT,
        invalid && styles.invalid,
        style,
      ]}
    />
  );
}

type Props = InputProps &
  FieldProps & { /** Takes the free room of an `Inline`. */ grow?: boolean };

export function TextField({ label, hint, error, grow, ...input }: Props) {
  return (
    <Field label={label} hint={hint} error={error} style={grow && styles.grow}>
      <Input invalid={!!error} {...input} />
    </Field>
  );
}

// No `inputMode` asks Android for a minus, and a keyboard that isn't asked may leave it out.
const WITH_MINUS = Platform.select<InputProps>({
  android: { inputMode: undefined, keyboardType: 'numeric' },
  default: {},
});

/**
 * A number as it is typed: read it with `num`. `whole` leaves the point off the keyboard; `signed`
 * puts a minus on it, for `signedNum`.
 */
export function NumberField(props: Props & { unit?: string; whole?: boolean; signed?: boolean }) {
  const { label, hint, error, grow, unit, whole, signed, style, ...input } = props;
  const textAlign = useContext(RightToLeft) ? 'right' : 'left';
  return (
    <Field label={label} hint={hint} error={error} style={grow && styles.grow}>
      <Box
        autoComplete="off"
        inputMode={whole ? 'numeric' : 'decimal'}
        {...(signed && WITH_MINUS)}
        invalid={!!error}
        selectTextOnFocus
        // A number and its unit read alike in every language.
        frame={leftToRight}
        after={unit ? <Text style={styles.unit}>{unit}</Text> : null}
        style={[{ textAlign }, style]}
        {...input}
      />
    </Field>
  );
}

export function SearchField(
  props: InputProps & { value: string; onChange: (text: string) => void },
) {
  return (
    <Box
      autoCapitalize="none"
      autoCorrect={false}
      enterKeyHint="search"
      placeholder="Search"
      before={<Icon name="search" color={inks.textMuted} style={styles.lens} />}
      after={
        props.value ? (
          <IconButton icon="close" label="Clear search" onPress={() => props.onChange('')} />
        ) : null
      }
      {...props}
    />
  );
}

/** An input that shares its box with something. A tap anywhere in the box types. */
function Box(props: InputProps & { before?: ReactNode; after?: ReactNode; frame?: ViewStyle }) {
  const { before, after, frame, invalid, ref, onFocus, onBlur, style, ...rest } = props;
  const input = useRef<TextInput>(null);
  useImperativeHandle<TextInput | null, TextInput | null>(ref, () => input.current);
  const [focused, setFocused] = useState(false);
  return (
    <Pressable
      accessible={false}
      onPress={() => input.current?.focus()}
      style={[styles.box, frame, focused && styles.focused, invalid && styles.invalid]}
      tabIndex={-1}
    >
      {before}
      <Input
        {...rest}
        ref={input}
        // Android selects all once more when the width changes, and the next digit would replace it.
        selectTextOnFocus={rest.selectTextOnFocus && !focused}
        onBlur={(event) => {
          setFocused(false);
          onBlur?.(event);
        }}
        onFocus={(event) => {
          setFocused(true);
          onFocus?.(event);
        }}
        style={[styles.inBox, style]}
      />
      {after}
    </Pressable>
  );
}

const { backgroundColor, borderColor, borderRadius, borderWidth } = ui.input;

const styles = StyleSheet.create({
  field: { gap: spacing.xs },
  grow: { flex: 1 },
  lines: { minHeight: 88, textAlignVertical: 'top' },
  invalid: { borderColor: colors.error, outlineColor: colors.error },
  box: {
    alignItems: 'center',
    backgroundColor,
    borderColor,
    borderRadius,
    borderWidth,
    flexDirection: 'row',
  },
  focused: {
    borderColor: colors.primary,
    outlineColor: colors.primary,
    outlineStyle: 'solid',
    outlineWidth: 1,
  },
  inBox: {
    backgroundColor: 'transparent',
    borderWidth: 0,
    flex: 1,
    minHeight: 46,
    minWidth: 0,
    outlineStyle: 'solid',
    outlineWidth: 0,
    paddingVertical: 0,
  },
  unit: { ...ui.muted, marginLeft: -spacing.sm, paddingRight: spacing.md },
  lens: { marginEnd: -spacing.xs, marginStart: spacing.md },
});
