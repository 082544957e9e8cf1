import { type Href, router } from 'expo-router';
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useTextStart } from './Direction';
import { Icon, isSymbolName } from './Icon';
import { type Tone, tones, ui } from './styles';
import { Txt } from './Txt';
import { colors, fontSize, fonts, inks, radius, spacing } from './theme';

type Blank = null | undefined | false;

/** A symbol, an emoji or a single letter on a square, lightly tinted with a tone or with a colour as "#RRGGBB". */
export function IconSquare(props: { icon: string; tone?: Tone; color?: string }) {
  const { icon, tone = 'primary', color } = props;
  const { strong, wash } = color ? { strong: color, wash: `${color}1F` } : tones[tone];
  return (
    <View aria-hidden style={[styles.square, { backgroundColor: wash }]}>
      {icon.length > 1 && isSymbolName(icon) ? (
        <Icon name={icon} color={strong} />
      ) : (
        <Text style={[styles.sign, { color: strong }]}>{icon}</Text>
      )}
    </View>
  );
}

/** One thing in a list. One that opens something ends in an arrow. */
export function Row(props: {
  title: string;
  /** A long title is cut off rather than broken. */
  oneLine?: boolean;
  /** Joined with " · "; blanks are dropped. */
  meta?: string | Blank | readonly (string | number | Blank)[];
  /** A symbol's name, an emoji, or an element such as an `Avatar`. */
  icon?: ReactNode;
  /** Of the icon. */
  tone?: Tone;
  /** An amount as text, a badge, buttons. */
  end?: ReactNode;
  /** More lines under the title. */
  children?: ReactNode;
  to?: Href;
  onPress?: () => void;
  onLongPress?: () => void;
  /** Off where a tap opens nothing, or where `end` holds buttons: they then lie beside the row's own target. */
  arrow?: boolean;
}) {
  const { title, icon, tone, end, children, to, onLongPress } = props;
  const { onPress = to ? () => router.push(to) : undefined } = props;
  const { arrow = !!onPress } = props;
  const meta = [props.meta]
    .flat()
    .filter((part) => part || part === 0)
    .join(' · ');
  const words = (
    <>
      {typeof icon === 'string' ? icon ? <IconSquare icon={icon} tone={tone} /> : null : icon}
      <View style={styles.words}>
        <Txt numberOfLines={props.oneLine ? 1 : undefined} style={styles.title}>
          {title}
        </Txt>
        {meta ? <Txt kind="muted">{meta}</Txt> : null}
        {children}
      </View>
    </>
  );
  const ending =
    end || end === 0 ? (
      <View style={[styles.end, (onPress || onLongPress) && !arrow && styles.beside]}>
        {typeof end === 'object' ? (
          <View style={styles.ends}>{end}</View>
        ) : (
          <Txt kind="strong">{end}</Txt>
        )}
      </View>
    ) : null;

  if (!onPress && !onLongPress)
    return (
      <View style={[styles.line, styles.still]}>
        {words}
        {ending}
      </View>
    );
  return (
    <View style={styles.row}>
      <Pressable
        role={to ? 'link' : 'button'}
        android_ripple={{ color: colors.ripple }}
        onPress={onPress}
        onLongPress={onLongPress}
        style={({ pressed }) => [
          styles.line,
          styles.target,
          pressed && { backgroundColor: colors.surfaceAlt },
        ]}
      >
        {words}
        {arrow ? ending : null}
        {arrow ? <Icon name="chevron_right" color={inks.textMuted} style={styles.arrow} /> : null}
      </Pressable>
      {arrow ? null : ending}
    </View>
  );
}

/** A label and its value on one line; `strong` for a total. Without a value it is left out. */
export function Fact(props: {
  label: string;
  value: string | number | Blank;
  tone?: Tone;
  strong?: boolean;
}) {
  const { label, value, tone, strong } = props;
  const textAlign = useTextStart() === 'left' ? 'right' : 'left'; // for a value that wraps
  if (!value && value !== 0) return null;
  return (
    <View style={[ui.rowBetween, styles.fact]}>
      <Txt kind={strong ? 'strong' : 'muted'}>{label}</Txt>
      <Txt
        kind={strong ? 'figure' : 'body'}
        tone={tone}
        style={[styles.value, { textAlign }, !strong && styles.title]}
      >
        {value}
      </Txt>
    </View>
  );
}

const styles = StyleSheet.create({
  // The target reaches into the card's padding and gaps, so that the words stay in line.
  row: { alignItems: 'center', flexDirection: 'row', marginVertical: -6 },
  target: {
    borderRadius: radius.sm,
    flex: 1,
    marginHorizontal: -spacing.sm,
    minHeight: 48,
    paddingHorizontal: spacing.sm,
    paddingVertical: 6,
  },
  line: { alignItems: 'center', flexDirection: 'row', gap: spacing.md },
  still: { minHeight: 36 },
  words: { flex: 1 },
  title: { fontFamily: fonts.medium },
  end: { maxWidth: '55%' },
  beside: { marginStart: spacing.sm },
  ends: {
    alignItems: 'center',
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: spacing.xs,
    justifyContent: 'flex-end',
  },
  arrow: { marginEnd: -spacing.xs, marginStart: -spacing.sm },
  square: {
    alignItems: 'center',
    borderRadius: radius.md,
    height: 40,
    justifyContent: 'center',
    width: 40,
  },
  sign: { fontFamily: fonts.semibold, fontSize: fontSize.lg },
  fact: { gap: spacing.md },
  value: { flexShrink: 0, maxWidth: '65%' },
});
