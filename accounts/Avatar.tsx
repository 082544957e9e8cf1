/*
 * Draws a fixed-size circle holding the initials of a name. It is hidden from screen readers and
 * ignores the phone's font scaling, so the letters cannot outgrow it.
 */
import { StyleSheet, Text, View } from 'react-native';
import { initials } from '#/shell/session';
import { colors, fontSize, fonts } from '#/ui/theme';

/** A person's initials, large. */
export function Avatar({ name }: { name?: string | null }) {
  return (
    <View aria-hidden style={styles.circle}>
      <Text allowFontScaling={false} style={styles.letters}>
        {initials(name)}
      </Text>
    </View>
  );
}

/**
 * The radius is half of the 76 side; change all three together.
 */
const styles = StyleSheet.create({
  circle: {
    alignItems: 'center',
    alignSelf: 'center',
    backgroundColor: colors.avatarBg,
    borderRadius: 38,
    height: 76,
    justifyContent: 'center',
    width: 76,
  },
  letters: { color: colors.navy, fontFamily: fonts.bold, fontSize: fontSize.xl },
});
