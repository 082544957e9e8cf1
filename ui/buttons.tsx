import { createContext, type ReactNode, useContext } from 'react';
import {
  ActivityIndicator,
  Pressable,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import type { Action } from './action';
import { Icon } from './Icon';
import { type Tone, tones, ui } from './styles';
import { Text } from './Text';
import { colors, fontSize, radius, spacing, TARGET } from './theme';

type Props = {
  label: string;
  icon?: string;
  tone?: Tone;
  small?: boolean;
  loading?: boolean;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
} & ({ action: Action; onPress?: undefined } | { action?: undefined; onPress: () => void });

/** What every button does: it starts its work, and takes no tap while that runs. */
function pressing({ label, action, onPress, loading, disabled }: Props) {
  const busy = !!(loading || action?.busy);
  return {
    role: 'button',
    'aria-label': label,
    'aria-busy': busy,
    disabled: busy || !!disabled,
    onPress: () => (action ? action.run() : onPress?.()),
  } as const;
}

const InButtons = createContext(false);

/** Buttons side by side; they share the width, and those that don't fit go to the next line. */
export function Buttons({ children }: { children: ReactNode }) {
  return (
    <InButtons value={true}>
      <View style={styles.buttons}>{children}</View>
    </InButtons>
  );
}

/** `TextButton`s across a card, their words in line with its text. */
export function Links({ children }: { children: ReactNode }) {
  return <View style={styles.links}>{children}</View>;
}

function Button(
  props: Props & {
    color: string;
    ripple: string;
    look: (pressed: boolean) => StyleProp<ViewStyle>;
  },
) {
  const { label, icon, small, color, ripple, look, style } = props;
  const press = pressing(props);
  const busy = press['aria-busy'];
  const shares = useContext(InButtons);
  const words = [ui.buttonText, { color }, small && styles.smallText, busy && styles.unseen];
  return (
    <Pressable
      {...press}
      android_ripple={{ color: ripple }}
      style={({ pressed }) => [
        ui.button,
        small ? styles.small : shares && styles.sharing,
        look(pressed),
        press.disabled && ui.inert,
        style,
      ]}
    >
      {/* The label keeps its room under the spinner, so that nothing moves. */}
      {icon && icon !== 'add' ? (
        <Icon name={icon} size={small ? 18 : 20} color={color} style={busy && styles.unseen} />
      ) : null}
      {/* Many labels begin with a plus of their own: this one must look the same. */}
      {icon === 'add' ? (
        <Text aria-hidden style={words}>
          +
        </Text>
      ) : null}
      <Text style={[words, { flexShrink: 1 }]}>
        {/* Most fonts lack the wide plus that begins many labels. */}
        {label.replace('＋', '+')}
      </Text>
      {busy ? (
        <ActivityIndicator aria-hidden color={color} style={StyleSheet.absoluteFill} />
      ) : null}
    </Pressable>
  );
}

/** Filled: what the user came to do. */
export function PrimaryButton(props: Props & { danger?: boolean }) {
  const { tone = props.danger ? 'error' : 'primary' } = props;
  const pressedLook =
    tone === 'primary' ? { backgroundColor: colors.primaryDark } : { opacity: 0.8 };
  return (
    <Button
      {...props}
      color={colors.surface}
      ripple={colors.rippleOnPrimary}
      look={(pressed) => [{ backgroundColor: tones[tone].strong }, pressed && pressedLook]}
    />
  );
}

/** Outlined: any other choice. */
export function GhostButton(props: Props) {
  const { strong, wash } = tones[props.tone ?? 'primary'];
  return (
    <Button
      {...props}
      color={strong}
      ripple={colors.ripple}
      look={(pressed) => [
        { borderColor: strong, borderWidth: 1 },
        pressed && { backgroundColor: wash },
      ]}
    />
  );
}

/** Words alone, such as "Add" beside a card's title. */
export function TextButton(props: Props) {
  const { strong, wash } = tones[props.tone ?? 'primary'];
  return (
    <Button
      small
      {...props}
      color={strong}
      ripple={colors.ripple}
      look={(pressed) => [styles.words, pressed && { backgroundColor: wash }]}
    />
  );
}

/** A symbol alone; `label` is what a screen reader says. A bin is red. */
export function IconButton(props: Props & { icon: string; filled?: boolean }) {
  const { icon, tone = icon === 'delete' ? 'error' : undefined, small, filled, style } = props;
  const { strong, wash } = tones[tone ?? (filled ? 'primary' : 'neutral')];
  const color = filled ? colors.surface : strong;
  const press = pressing(props);
  return (
    <Pressable
      {...press}
      android_ripple={{ color: colors.ripple }}
      style={({ pressed }) => [
        ui.target,
        styles.round,
        filled ? { backgroundColor: strong } : pressed && { backgroundColor: wash },
        props.disabled && styles.off,
        style,
      ]}
    >
      {press['aria-busy'] ? (
        <ActivityIndicator aria-hidden color={color} />
      ) : (
        <Icon name={icon} size={small ? 18 : 22} color={color} />
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  links: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    margin: -spacing.sm,
    marginTop: -spacing.xs,
  },
  sharing: { flexGrow: 1, maxWidth: '100%', minWidth: '30%', paddingHorizontal: spacing.lg },
  small: { minHeight: TARGET, minWidth: TARGET, paddingHorizontal: spacing.lg },
  smallText: { fontSize: fontSize.sm },
  words: { paddingHorizontal: spacing.sm },
  round: { borderRadius: radius.pill, overflow: 'hidden' },
  unseen: { opacity: 0 },
  off: { opacity: 0.3 },
});
