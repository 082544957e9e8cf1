import { type Href, router } from 'expo-router';
import { createContext, type ReactNode, useContext } from 'react';
import { Pressable, StyleSheet, useWindowDimensions, View } from 'react-native';
import { IconSquare } from './Row';
import { type Tone, ui } from './styles';
import { Txt } from './Txt';
import { colors, fonts, radius, spacing } from './theme';

const PerLine = createContext(3);

/** A grid of `Tile`s, on the page or in a card. */
export function Tiles({ children, columns = 3 }: { children: ReactNode; columns?: number }) {
  const { fontScale, width } = useWindowDimensions();
  // Fewer on a small phone and for large letters, whose words would break.
  const fitting = Math.max(1, Math.floor(width / (88 * fontScale)));
  return (
    <PerLine value={Math.min(columns, fitting)}>
      <View style={styles.grid}>{children}</View>
    </PerLine>
  );
}

/** A way to another screen, faded while it leads nowhere. */
export function Tile(props: {
  /** A symbol's name, an emoji, or a drawing. */
  icon?: ReactNode;
  label: string;
  hint?: string;
  /** A longer hint is cut off. */
  hintLines?: number;
  tone?: Tone;
  to?: Href;
  onPress?: () => void;
}) {
  const { icon, label, hint, tone, to } = props;
  const { onPress = to ? () => router.push(to) : undefined } = props;
  const perLine = useContext(PerLine);
  // Words alone read from their start, as a card's do.
  const center = !!icon;
  return (
    <View style={[styles.cell, { width: `${Math.floor(10_000 / perLine) / 100}%` }]}>
      <Pressable
        role={to ? 'link' : 'button'}
        android_ripple={{ color: colors.ripple }}
        disabled={!onPress}
        onPress={onPress}
        style={({ pressed }) => [
          styles.tile,
          !onPress && ui.inert,
          perLine < 3 && styles.wide,
          !icon && styles.plain,
          pressed && { backgroundColor: colors.surfaceAlt },
        ]}
      >
        {typeof icon === 'string' ? <IconSquare icon={icon} tone={tone} /> : icon}
        <Txt
          kind="small"
          center={center}
          style={[styles.label, !!hint && styles.inset, !icon && styles.first]}
        >
          {label}
        </Txt>
        {hint ? (
          <Txt kind="muted" center={center} numberOfLines={props.hintLines} style={styles.inset}>
            {hint}
          </Txt>
        ) : null}
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', margin: -spacing.xs },
  cell: { padding: spacing.xs },
  tile: {
    alignItems: 'center',
    backgroundColor: colors.surface,
    borderRadius: radius.md,
    flexGrow: 1,
    overflow: 'hidden',
    paddingVertical: spacing.md,
  },
  wide: { paddingHorizontal: spacing.xs },
  plain: { alignItems: 'stretch', gap: 2, paddingHorizontal: spacing.sm },
  label: { fontFamily: fonts.medium, marginTop: spacing.sm },
  inset: { paddingHorizontal: spacing.xs },
  first: { fontFamily: fonts.semibold, marginTop: 0 },
});
