/*
 * Draws a progress bar whose fill runs to `percent` over 700 ms, while assistive technology is
 * told the final value at once.
 */
import { useEffect, useState } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import { clamp } from '#/i18n/numbers';
import { colors, radius } from '#/ui/theme';

/** A bar that grows to its `percent`. */
export function Meter(props: {
  label: string;
  percent: number;
  color: string;
  height: number;
  track?: string;
}) {
  const { label, color, height, track = colors.sunken } = props;
  // Kept within 0 and 100, so 130 fills the bar and no more.
  const percent = clamp(props.percent, 0, 100);
  const [shown] = useState(() => new Animated.Value(0));
  // A new `percent` stops the running growth and starts another from the width reached so far, not
  // from 0.
  useEffect(() => {
    // The native driver can't animate `width`, so this runs in JavaScript on every platform.
    const growth = Animated.timing(shown, {
      toValue: percent,
      duration: 700,
      useNativeDriver: false,
    });
    growth.start();
    return () => growth.stop();
  }, [shown, percent]);

  const width = shown.interpolate({ inputRange: [0, 100], outputRange: ['0%', '100%'] });
  return (
    <View
      accessible
      role="progressbar"
      aria-label={label}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={Math.round(percent)}
      style={[styles.track, { backgroundColor: track }]}
    >
      <Animated.View style={{ backgroundColor: color, borderRadius: radius.pill, height, width }} />
    </View>
  );
}

const styles = StyleSheet.create({
  track: { alignSelf: 'stretch', borderRadius: radius.pill, overflow: 'hidden' },
});
