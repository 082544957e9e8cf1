import { Pressable, StyleSheet, Text, View } from 'react-native';
import { labelled, type OptionKey, type Options } from './options';
import { Sideways } from './Sideways';
import { colors, font, spacing } from './theme';
import type { Bound } from './useForm';

/** The tab bar of a page, from edge to edge. `tight` brings a last tab into sight. */
export function Tabs<Key extends OptionKey>(
  props: Bound<Key> & { options: Options<Key>; tight?: boolean },
) {
  return (
    <Sideways style={styles.band} contentStyle={styles.fill}>
      <View role="tablist" style={[styles.fill, styles.tabs]}>
        {labelled(props.options).map(({ key, label }) => {
          const chosen = key === props.value;
          return (
            <Pressable
              key={String(key)}
              role="tab"
              aria-selected={chosen}
              android_ripple={{ color: colors.ripple }}
              onPress={() => props.onChange(key)}
              style={[
                styles.tab,
                props.tight && styles.tight,
                chosen && { borderColor: colors.primary },
              ]}
            >
              <Text style={chosen ? styles.chosen : styles.label}>{label}</Text>
            </Pressable>
          );
        })}
      </View>
    </Sideways>
  );
}

const styles = StyleSheet.create({
  band: { backgroundColor: colors.surface, marginHorizontal: -spacing.lg },
  fill: { flexGrow: 1 },
  tabs: { flexDirection: 'row' },
  tab: {
    alignItems: 'center',
    borderBottomWidth: 3,
    borderColor: 'transparent',
    flexGrow: 1,
    justifyContent: 'center',
    minHeight: 48,
    paddingHorizontal: spacing.md,
    paddingTop: 3,
  },
  tight: { paddingHorizontal: spacing.xs },
  label: font('medium', 'sm', 'textMuted'),
  chosen: font('semibold', 'sm', 'primary'),
});
