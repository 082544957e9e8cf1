/*
 * Draws the toolbox button and turns touches into either a tap or a drop at a new place. The
 * resting place belongs to the parent; while a finger drags, a local place overrides it until
 * release. The outer view takes the touches, and the Pressable inside serves screen readers and
 * keyboards.
 */
import { useRef, useState } from 'react';
import { type GestureResponderEvent, Pressable, StyleSheet, View } from 'react-native';
import { Icon } from '#/ui/kit';
import { colors, elevation, radius } from '#/ui/theme';
import { BUBBLE, type Place } from './place';

/**
 * In the units of the touch's page position. The two limits overlap: a move of 5 already shows the
 * bubble following, yet still counts as a tap on release.
 */
const FOLLOWS_BEYOND = 4;
const TAP_UNDER = 6;
/** So soon after a touch, a press is the click that a browser adds to it. */
const ECHO = 500;

type Props = { place: Place; open: boolean; onTap: () => void; onDrop: (place: Place) => void };

/** The round button, which follows a finger. */
export function Bubble({ place, open, onTap, onDrop }: Props) {
  const [dragged, setDragged] = useState<Place | null>(null);
  // Kept in a ref because nothing drawn depends on it. `liftedAt` starts at 0, so a press without
  // an earlier touch passes the echo check.
  const touch = useRef({ x: 0, y: 0, liftedAt: 0 });

  // `by` is the larger of the two distances. From a place of (100, 200), a finger that moves 3
  // across and 7 down gives `to` (103, 207) and `by` 7: a drop. `to` may lie outside the window;
  // the parent corrects it.
  function moved({ nativeEvent: { pageX, pageY } }: GestureResponderEvent) {
    const dx = pageX - touch.current.x;
    const dy = pageY - touch.current.y;
    return { to: { x: place.x + dx, y: place.y + dy }, by: Math.max(Math.abs(dx), Math.abs(dy)) };
  }

  const { x, y } = dragged ?? place;
  return (
    <View
      onStartShouldSetResponderCapture={() => true}
      onResponderTerminationRequest={() => false}
      onResponderGrant={({ nativeEvent: { pageX, pageY } }) => {
        touch.current = { ...touch.current, x: pageX, y: pageY };
      }}
      onResponderMove={(event) => {
        const { to, by } = moved(event);
        // Once it follows, it goes on following, even when the finger comes back to within the
        // limit.
        if (dragged || by > FOLLOWS_BEYOND) setDragged(to);
      }}
      onResponderRelease={(event) => {
        const { to, by } = moved(event);
        // Noted before `onTap`, so that the browser's click after this touch doesn't toggle the
        // menu back.
        touch.current.liftedAt = Date.now();
        setDragged(null);
        if (by < TAP_UNDER) onTap();
        else onDrop(to);
      }}
      onResponderTerminate={() => setDragged(null)}
      style={[styles.place, { transform: [{ translateX: x }, { translateY: y }] }]}
      testID="tool-bubble"
    >
      {/* Fingers are handled above: this one is for screen readers and keyboards. */}
      <Pressable
        role="button"
        aria-label="Toolbox"
        aria-expanded={open}
        onPress={() => Date.now() - touch.current.liftedAt > ECHO && onTap()}
      >
        <View style={[styles.bubble, !open && styles.resting]}>
          <Icon name={open ? 'close' : 'handyman'} size={26} color={colors.surface} />
        </View>
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  place: { left: 0, position: 'absolute', top: 0, userSelect: 'none' },
  bubble: {
    ...elevation.accentGlow,
    alignItems: 'center',
    backgroundColor: colors.primary,
    borderRadius: radius.pill,
    height: BUBBLE,
    justifyContent: 'center',
    width: BUBBLE,
  },
  resting: { opacity: 0.55, transform: [{ scale: 0.78 }] },
});
