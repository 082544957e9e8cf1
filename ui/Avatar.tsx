/*
 * Draws a round avatar with one or two letters taken from a name, or a smiley when the name has
 * none. The letters grow with the circle and ignore the system's font scaling, so they keep
 * fitting.
 */
import { StyleSheet, Text, View } from 'react-native';
import { colors, fonts } from './theme';

/** A person's initials in a circle of `size` points. */
export function Avatar({ name, size }: { name?: string | null; size: number }) {
  return (
    <View
      aria-hidden
      style={[styles.circle, { borderRadius: size / 2, height: size, width: size }]}
    >
      <Text allowFontScaling={false} style={[styles.letters, { fontSize: 5 + size / 4 }]}>
        {initials(name)}
      </Text>
    </View>
  );
}

/** The letters that stand for a person. */
export function initials(name?: string | null): string {
  const words = (name ?? '').trim().split(/\s+/).filter(Boolean);
  const [first, last] = [words[0], words.at(-1)];
  if (!first || !last) return '🙂';
  // Spreading splits by code point, so no surrogate pair is cut. "ramesh" gives RA, "Ramesh Kumar
  // patil" gives RP.
  const letters = words.length === 1 ? [...first].slice(0, 2) : [[...first][0], [...last][0]];
  return letters.join('').toUpperCase();
}

const styles = StyleSheet.create({
  circle: { alignItems: 'center', backgroundColor: colors.avatarBg, justifyContent: 'center' },
  letters: { color: colors.navy, fontFamily: fonts.semibold },
});
