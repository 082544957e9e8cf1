/*
 * Builds the icon and words once, then puts them in a plain strip or, given `onPress`, in a button
 * with an icon at its end. The tone sets the background, the symbols and the texts together.
 */
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { Icon, isSymbolName } from './Icon';
import { type Tone, tones } from './styles';
import { Txt } from './Txt';
import { radius, spacing, TARGET } from './theme';

/** A tinted strip that tells how things stand. `children` go under its text. */
export function Notice(props: {
  text: string;
  title?: string;
  tone?: Tone;
  /**
   * A symbol's name or an emoji: "cloud_off" is drawn by `Icon` in the tone's colour, anything
   * beyond lowercase letters, digits and underscores as plain text.
   */
  icon?: string;
  onPress?: () => void;
  /**
   * Drawn only together with `onPress`.
   */
  endIcon?: string;
  children?: ReactNode;
}) {
  const { text, title, tone = 'info', icon, onPress, endIcon = 'chevron_right', children } = props;
  const { strong, wash } = tones[tone];
  const style = [styles.strip, { backgroundColor: wash }];
  const content = (
    <>
      {icon && isSymbolName(icon) ? <Icon name={icon} size={20} color={strong} /> : null}
      {icon && !isSymbolName(icon) ? <Text aria-hidden>{icon}</Text> : null}
      <View style={styles.words}>
        {title ? (
          <Txt kind="strong" tone={tone}>
            {title}
          </Txt>
        ) : null}
        <Txt kind="small" tone={tone}>
          {text}
        </Txt>
        {children}
      </View>
    </>
  );
  // Only a strip that can't be pressed becomes an alert on error; a pressable one keeps the button
  // role.
  if (!onPress)
    return (
      <View role={tone === 'error' ? 'alert' : undefined} style={style}>
        {content}
      </View>
    );
  return (
    <Pressable role="button" onPress={onPress} style={style}>
      {content}
      <Icon name={endIcon} size={20} color={strong} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  strip: {
    borderRadius: radius.md,
    flexDirection: 'row',
    gap: spacing.sm,
    minHeight: TARGET,
    padding: spacing.md,
  },
  words: { flex: 1, gap: spacing.xs },
});
