/*
 * Drops a burst of coloured squares over the parent while `show` is true. Turning `show` on mounts
 * a `Burst`, which makes its random pieces once and runs each from 0 to 1; position, turn and
 * fading are all derived from that one value. Turning it off unmounts the burst and stops it, so
 * the next one starts with new pieces.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { Animated, Easing, Platform, StyleSheet, useWindowDimensions, View } from 'react-native';
import { colors } from '#/ui/theme';

const COLORS = [colors.accent, colors.primary, colors.secondary, colors.success, colors.warning];

/** One burst over its parent each time `show` turns on. It lets every touch through. */
export function Confetti({ show, onDone }: { show: boolean; onDone?: () => void }) {
  return show ? <Burst onDone={onDone} /> : null;
}

/**
 * Drift runs from -70 to 70 across, and the turn from 180 to 540 degrees. `left` is a share of the
 * window's width.
 */
const newPieces = () =>
  Array.from({ length: 26 }, (_, place) => ({
    place,
    left: Math.random(),
    drift: (Math.random() - 0.5) * 140,
    delay: Math.random() * 250,
    turn: 180 + Math.random() * 360,
    progress: new Animated.Value(0),
  }));

function Burst({ onDone }: { onDone?: () => void }) {
  const { width, height } = useWindowDimensions();
  // Passing the function itself makes React call it on the first render only, so the pieces keep
  // their paths when the window's size changes.
  const [pieces] = useState(newPieces);
  // Reads the latest `onDone` without being a dependency of the effect, so a new callback does not
  // restart the burst.
  const done = useEffectEvent(() => onDone?.());

  useEffect(() => {
    const falls = pieces.map(({ progress, delay }) =>
      Animated.timing(progress, {
        toValue: 1,
        delay,
        duration: 1500,
        easing: Easing.out(Easing.quad),
        useNativeDriver: Platform.OS !== 'web',
      }),
    );
    // Each piece starts 8 ms after the one before, on top of its own delay. The last of 26 waits
    // 200 ms more than the first.
    const burst = Animated.stagger(8, falls);
    burst.start(() => done());
    return () => burst.stop();
  }, [pieces]);

  return (
    <View aria-hidden testID="confetti" style={styles.layer}>
      {pieces.map(({ place, left, drift, turn, progress }) => {
        // Maps the piece's progress to a range. Opacity is done apart, as it holds at 1 until 0.8
        // and only then fades.
        const along = (outputRange: number[] | string[]) =>
          progress.interpolate({ inputRange: [0, 1], outputRange });
        return (
          <Animated.View
            key={place}
            style={[
              styles.piece,
              {
                backgroundColor: COLORS[place % COLORS.length],
                left: left * width,
                opacity: progress.interpolate({ inputRange: [0, 0.8, 1], outputRange: [1, 1, 0] }),
                transform: [
                  { translateY: along([-30, height * 0.92]) },
                  { translateX: along([0, drift]) },
                  { rotate: along(['0deg', `${turn}deg`]) },
                ],
              },
            ]}
          />
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, overflow: 'hidden', pointerEvents: 'none' },
  piece: { borderRadius: 2, height: 9, position: 'absolute', top: 0, width: 9 },
});
