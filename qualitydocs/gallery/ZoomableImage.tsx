import { Image } from 'expo-image';
import { useState } from 'react';
import { Animated, Dimensions, PanResponder, Platform, StyleSheet, View } from 'react-native';
import { beginGesture, WHOLE } from './zoom';

type Props = {
  uri: string | undefined;
  /** 1 for the next photo, -1 for the previous. */
  onSwipe: (step: 1 | -1) => void;
  onToggleBars: () => void;
  onError: () => void;
};

/** The fingers move the animated values themselves: a gesture draws nothing anew. */
function followFingers(onMeaning: (meaning: 1 | -1 | 'tap') => void) {
  const scale = new Animated.Value(1);
  const shift = new Animated.ValueXY();
  const useNativeDriver = Platform.OS !== 'web';
  let rest = WHOLE;
  let gesture = beginGesture(rest, 0);

  const { panHandlers } = PanResponder.create({
    onStartShouldSetPanResponderCapture: () => true,
    onMoveShouldSetPanResponderCapture: () => true,
    onPanResponderTerminationRequest: () => false,
    onPanResponderGrant: () => {
      gesture = beginGesture(rest, Dimensions.get('window').width);
    },
    onPanResponderMove: ({ nativeEvent }, travel) => {
      rest = gesture.move(nativeEvent.touches, travel);
      scale.setValue(rest.scale);
      shift.setValue({ x: rest.tx, y: rest.ty });
    },
    onPanResponderRelease: (_, travel) => {
      const { zoom, meaning } = gesture.end(travel);
      rest = zoom;
      if (zoom === WHOLE) {
        Animated.spring(scale, { toValue: 1, useNativeDriver }).start();
        Animated.spring(shift, { toValue: { x: 0, y: 0 }, useNativeDriver }).start();
      }
      if (meaning) onMeaning(meaning);
    },
  });
  return { panHandlers, transform: [...shift.getTranslateTransform(), { scale }] };
}

/** A photo to pinch, pan, swipe and tap. It keeps its first callbacks: give each photo its own `key`. */
export function ZoomableImage({ uri, onSwipe, onToggleBars, onError }: Props) {
  const [{ panHandlers, transform }] = useState(() =>
    followFingers((meaning) => (meaning === 'tap' ? onToggleBars() : onSwipe(meaning))),
  );
  return (
    <View {...panHandlers} style={styles.stage}>
      <Animated.View style={[styles.photo, { transform }]}>
        <Image
          accessibilityLabel="Photo"
          contentFit="contain"
          onError={onError}
          source={uri}
          style={styles.sharp}
        />
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  stage: {
    ...StyleSheet.absoluteFill,
    overflow: 'hidden',
    ...Platform.select({ web: { touchAction: 'none', userSelect: 'none' } }),
  },
  photo: { flex: 1, pointerEvents: 'none' },
  // Android reads no more pixels of a photo than it is shown with, or a large one would end the app.
  // Laid out at twice its size it has enough of them to show a crack from near.
  sharp: {
    height: '200%',
    left: '-50%',
    position: 'absolute',
    top: '-50%',
    transform: [{ scale: 0.5 }],
    width: '200%',
  },
});
