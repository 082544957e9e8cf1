import { StyleSheet, View } from 'react-native';
import { clamp, sum } from '#/i18n/numbers';
import type { Tone } from './styles';
import { colors, radius } from './theme';

type Part = { value: number; tone?: Tone };

/** The parts' widths in percent. Together they never pass the end, and what is no number is 0. */
export function shares(parts: readonly Part[], of: number): number[] {
  let left = 100;
  return parts.map(({ value }) => {
    const share = of > 0 ? clamp((value / of) * 100, 0, left) : 0;
    left -= share;
    return share;
  });
}

/** Progress: one `value`, or `parts` one after the other, out of `of` (100). */
export function Bar(
  props: Partial<Part> & { parts?: readonly Part[]; of?: number; label?: string; height?: number },
) {
  const { value = 0, tone, parts = [{ value, tone }], of = 100, label = 'Progress' } = props;
  const widths = shares(parts, of);
  return (
    <View
      accessible
      role="progressbar"
      aria-label={label}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={Math.round(sum(widths))}
      style={[styles.track, !!props.height && { height: props.height }]}
    >
      {parts.map(({ tone = 'primary' }, i) => (
        <View
          // biome-ignore lint/suspicious/noArrayIndexKey: parts have no identity but their place
          key={i}
          style={{
            backgroundColor: colors[tone === 'neutral' ? 'textFaint' : tone],
            width: `${widths[i] ?? 0}%`,
          }}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  track: {
    backgroundColor: colors.sunken,
    borderRadius: radius.pill,
    flexDirection: 'row',
    height: 8,
    overflow: 'hidden',
  },
});
