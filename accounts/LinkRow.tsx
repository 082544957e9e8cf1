/*
 * Draws a pressable row of icon, label and optional hint, and pushes the given route when tapped.
 * An empty hint takes no line.
 */
import { type Href, router } from 'expo-router';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { Icon } from '#/ui/Icon';
import { ui } from '#/ui/kit';
import { colors, font, spacing } from '#/ui/theme';

/** A row that opens another screen. */
export function LinkRow(props: { icon: string; label: string; hint?: string; to: Href }) {
  return (
    <Pressable
      role="link"
      android_ripple={{ color: colors.ripple }}
      onPress={() => router.push(props.to)}
      style={({ pressed }) => [styles.row, pressed && { backgroundColor: colors.surfaceAlt }]}
    >
      <Icon color={colors.primary} name={props.icon} />
      <View style={styles.words}>
        <Text style={styles.label}>{props.label}</Text>
        {props.hint ? <Text style={ui.muted}>{props.hint}</Text> : null}
      </View>
      <Icon color={colors.textFaint} name="chevron_right" />
    </Pressable>
  );
}

/**
 * The negative side margin cancels a parent's spacing.lg padding and the equal padding puts the
 * content back, so the pressed colour reaches the parent's edges while the text stays aligned with
 * its neighbours. Change the two together.
 */
const styles = StyleSheet.create({
  row: {
    alignItems: 'center',
    flexDirection: 'row',
    gap: spacing.md,
    marginHorizontal: -spacing.lg,
    minHeight: 52,
    paddingHorizontal: spacing.lg,
    paddingVertical: spacing.sm,
  },
  words: { alignItems: 'flex-start', flex: 1 },
  label: font('medium', 'md'),
});
