/*
 * Draws one pressable row whose look depends on `chosen` alone; it holds no state, so the parent
 * decides which row is chosen and passes it back after `onPress`.
 */
import { Pressable, StyleSheet, View } from 'react-native';
import { Icon, Txt, tones } from '#/ui/kit';
import { markChosen } from '#/ui/markChosen';
import { colors, radius, spacing, TARGET } from '#/ui/theme';

/** One of a list to choose from. The chosen one is tinted and ticked. */
export function PickRow(props: {
  icon: string;
  title: string;
  /** Under the title. */
  hint?: string;
  /**
   * Muted text after the title, at the far edge because the words take up the free width. Left out
   * when empty.
   */
  end?: string;
  chosen: boolean;
  onPress: () => void;
}) {
  const { icon, title, hint, end, chosen, onPress } = props;
  return (
    <Pressable
      role="button"
      {...markChosen(chosen)}
      android_ripple={{ color: colors.ripple }}
      onPress={onPress}
      style={[styles.row, chosen && styles.chosen]}
    >
      <Txt aria-hidden>{icon}</Txt>
      <View style={styles.words}>
        <Txt numberOfLines={2} tone={chosen ? 'primary' : undefined}>
          {title}
        </Txt>
        {hint ? <Txt kind="muted">{hint}</Txt> : null}
      </View>
      {end ? <Txt kind="muted">{end}</Txt> : null}
      {chosen && <Icon name="check" color={tones.primary.strong} />}
    </Pressable>
  );
}

/**
 * The negative margin equals the padding, so the text lines up with what surrounds the list while
 * tint and ripple reach a little further out.
 */
const styles = StyleSheet.create({
  row: {
    alignItems: 'center',
    borderRadius: radius.sm,
    flexDirection: 'row',
    gap: spacing.sm,
    marginHorizontal: -spacing.sm,
    minHeight: TARGET,
    paddingHorizontal: spacing.sm,
    paddingVertical: spacing.xs,
  },
  chosen: { backgroundColor: tones.primary.wash },
  words: { flex: 1 },
});
