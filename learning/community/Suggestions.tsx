/*
 * Draws a pressable row for each person and leaves the row's content to the caller. It knows
 * nothing of text or mentions, so fields with different kinds of people can share it.
 */
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { colors, radius, spacing, TARGET } from '#/ui/theme';

/** The people to pick from, in a box under the field in which a mention is typed. */
export function Suggestions<Person>(props: {
  people: readonly Person[];
  /**
   * Must differ between the people of one list, as it becomes the React key.
   */
  keyOf: (person: Person) => string;
  onPick: (person: Person) => void;
  children: (person: Person) => ReactNode;
}) {
  const { people, keyOf, onPick, children } = props;
  // Without this an empty list would still draw its border.
  if (people.length === 0) return null;
  return (
    <View style={styles.box}>
      {people.map((person) => (
        <Pressable
          role="button"
          key={keyOf(person)}
          android_ripple={{ color: colors.ripple }}
          onPress={() => onPick(person)}
          style={({ pressed }) => [styles.row, pressed && { backgroundColor: colors.surfaceAlt }]}
        >
          {children(person)}
        </Pressable>
      ))}
    </View>
  );
}

/**
 * `overflow: 'hidden'` keeps the background of a pressed row inside the rounded corners.
 */
const styles = StyleSheet.create({
  box: {
    borderColor: colors.borderStrong,
    borderRadius: radius.md,
    borderWidth: 1,
    overflow: 'hidden',
  },
  row: {
    alignItems: 'center',
    flexDirection: 'row',
    gap: spacing.md,
    minHeight: TARGET,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.xs,
  },
});
