/*
 * Draws one pressable tab per option in a strip that scrolls when it is wider than the page. The
 * chosen tab follows from `value`, and a press only calls `onChange` with the tab's key, so the
 * highlight moves once the owner passes the new value back. `Sideways` does the scrolling and is
 * told merely whether to show its end.
 */
import { Pressable, StyleSheet, View } from 'react-native';
import { Icon } from './Icon';
import { useNarrow } from './layout';
import { labelled, type OptionKey, type Options } from './options';
import { Sideways } from './Sideways';
import { Text } from './Text';
import { colors, font, inks, spacing } from './theme';
import type { Bound } from './useForm';

/** The tab bar of a page, from edge to edge. `tight` brings a last tab into sight. */
export function Tabs<Key extends OptionKey>(
  props: Bound<Key> & { options: Options<Key>; tight?: boolean; iconOf?: (key: Key) => string },
) {
  // On a small phone they scroll anyway, and need not crowd.
  const tight = useNarrow() ? false : props.tight;
  const options = labelled(props.options);
  // A chosen tab in the second half asks for the strip's end: of five tabs, index 3 does (3 >=
  // 2.5) and index 2 doesn't. A value that matches no option gives -1 and counts as early. Going
  // back to an early tab scrolls nothing, since `Sideways` moves only for a reveal above 0.
  const late = options.findIndex(({ key }) => key === props.value) >= options.length / 2;
  return (
    <Sideways reveal={late ? Infinity : 0} style={styles.band} contentStyle={styles.fill}>
      <View role="tablist" style={[styles.fill, styles.tabs]}>
        {options.map(({ key, label }) => {
          const chosen = key === props.value;
          return (
            <Pressable
              key={String(key)}
              role="tab"
              aria-selected={chosen}
              android_ripple={{ color: colors.ripple }}
              onPress={() => props.onChange(key)}
              style={[styles.tab, tight && styles.tight, chosen && { borderColor: colors.primary }]}
            >
              {props.iconOf ? (
                <Icon
                  name={props.iconOf(key)}
                  size={18}
                  color={chosen ? inks.primary : inks.textMuted}
                />
              ) : null}
              <Text style={chosen ? styles.chosen : styles.label}>{label}</Text>
            </Pressable>
          );
        })}
      </View>
    </Sideways>
  );
}

/**
 * Each tab carries the bottom border, transparent until chosen, so its height stays the same; the
 * equal `paddingTop` keeps the label centred. With `flexGrow` on the content and the tabs, a few
 * of them still fill the band.
 */
const styles = StyleSheet.create({
  band: { backgroundColor: colors.surface, marginHorizontal: -spacing.lg },
  fill: { flexGrow: 1 },
  tabs: { flexDirection: 'row' },
  tab: {
    alignItems: 'center',
    borderBottomWidth: 3,
    borderColor: 'transparent',
    flexDirection: 'row',
    flexGrow: 1,
    gap: spacing.xs,
    justifyContent: 'center',
    minHeight: 48,
    paddingHorizontal: spacing.md,
    paddingTop: 3,
  },
  tight: { paddingHorizontal: spacing.xs },
  label: font('medium', 'sm', 'textMuted'),
  chosen: font('semibold', 'sm', 'primary'),
});
