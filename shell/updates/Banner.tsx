/*
 * Draws one row across the top of the screen from its props alone. It keeps no state, so the
 * caller decides what is written, when work is running and what a press does. The row pads itself
 * by the top safe-area inset, so it needs a provider of insets above it in the tree.
 */
import { StatusBar } from 'expo-status-bar';
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Txt } from '#/ui/kit';
import { colors, fontSize, fonts, radius, spacing, TARGET } from '#/ui/theme';

type Props = {
  text: string;
  label: string;
  /**
   * Left out, it counts as false, and both buttons show.
   */
  busy?: boolean;
  onPress: () => void;
  onClose: () => void;
};

/** The strip above all screens that offers an update. While `busy` it has no buttons. */
export function Banner({ text, label, busy, onPress, onClose }: Props) {
  const { top } = useSafeAreaInsets();
  return (
    <View role="status" style={[styles.strip, { paddingTop: top + spacing.sm }]}>
      <StatusBar style="light" />
      <View aria-hidden style={styles.sign}>
        {busy ? <ActivityIndicator size="small" color={colors.surface} /> : <Text>⬆️</Text>}
      </View>
      <Txt kind="label" grow style={styles.white}>
        {text}
      </Txt>
      {!busy && (
        <>
          <Pressable role="button" onPress={onPress} style={[styles.target, styles.button]}>
            <Text style={styles.label}>{label}</Text>
          </Pressable>
          <Pressable role="button" aria-label="Close" onPress={onClose} style={styles.target}>
            <Text style={styles.white}>✕</Text>
          </Pressable>
        </>
      )}
    </View>
  );
}

/**
 * The sign has the same minimum height as the buttons, `TARGET`. So the strip does not shrink when
 * `busy` takes the buttons away, and what stands below it does not jump.
 */
const styles = StyleSheet.create({
  strip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingBottom: spacing.sm,
    paddingStart: spacing.lg,
    paddingEnd: spacing.xs,
    backgroundColor: colors.primaryDark,
  },
  sign: { minHeight: TARGET, justifyContent: 'center' },
  white: { color: colors.surface },
  target: { minWidth: TARGET, minHeight: TARGET, alignItems: 'center', justifyContent: 'center' },
  button: {
    paddingHorizontal: spacing.lg,
    borderRadius: radius.pill,
    backgroundColor: colors.surface,
  },
  label: { color: colors.primary, fontFamily: fonts.semibold, fontSize: fontSize.sm },
});
