/*
 * Keeps the place of the floating button and whether its menu is open, and lays both over the
 * whole window. The place comes from the user's last drop or from storage, else from a default
 * that depends on the screen, and is fitted to the window on each render. The menu's frame is
 * worked out from that place, so it moves along with the button.
 */
import { useEffect, useState } from 'react';
import { Pressable, ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { getBubblePos, setBubblePos } from '#/calc/assistant/settings';
import { leftToRight } from '#/platform/direction';
import { Icon, type Tone, Txt, tones } from '#/ui/kit';
import { useCoveredEdges } from '#/ui/PageFrame';
import { colors, inks, radius, spacing, TARGET } from '#/ui/theme';
import { Bubble } from './Bubble';
import { besideDisplay, firstPlace, inWindow, menuBeside, type Place } from './place';

/**
 * `icon` also serves as the React key, so no two items in one menu may share it.
 */
type MenuItem = { icon: string; label: string; tone?: Tone; onPress: () => void };

/** The bubble where the user left it, and the menu that it opens. Items that are false are left out. */
export function BubbleMenu(props: { items: (MenuItem | false)[]; overKeypad: boolean }) {
  const { items, overKeypad } = props;
  const size = useWindowDimensions();
  const covered = useCoveredEdges();
  // Worked out once, from the window at mount; `inWindow` below takes care of later changes of
  // size.
  const [first] = useState(() => firstPlace(size));
  // Undefined until a place has been read from storage or the user drops the bubble.
  const [chosen, setChosen] = useState<Place>();
  const [open, setOpen] = useState(false);
  // A chosen place wins over both defaults, also above the keypad. Fitting happens here and not in
  // the state, so a window that shrinks for a while, as on rotation, doesn't lose the place the
  // user chose.
  const place = inWindow(chosen ?? (overKeypad ? besideDisplay(covered) : first), size);
  const { frame, alignItems } = menuBeside(place, size);

  // A place that can't be read or kept is not worth a word to the user.
  useEffect(() => {
    getBubblePos().then(
      (stored) => stored && setChosen(stored),
      () => {},
    );
  }, []);

  function drop(at: Place) {
    // The fitted place is what gets stored, so a drop beyond the edge is remembered as one at the
    // edge.
    const next = inWindow(at, size);
    setChosen(next);
    setOpen(false);
    setBubblePos(next).catch(() => {});
  }

  // With `box-none` this layer takes no touches itself, and the screen below stays usable. While
  // the menu is open, a Pressable fills the window behind it, so that a touch elsewhere closes it.
  return (
    <View pointerEvents="box-none" style={[styles.window, leftToRight, { height: size.height }]}>
      {open && (
        <>
          <Pressable aria-hidden tabIndex={-1} onPress={() => setOpen(false)} style={styles.rest} />
          <ScrollView
            style={[styles.menu, frame]}
            contentContainerStyle={{ alignItems, gap: spacing.sm }}
          >
            {items
              .filter((item) => !!item)
              .map(({ icon, label, tone, onPress }) => (
                <Pressable
                  key={icon}
                  role="button"
                  aria-label={label}
                  onPress={() => {
                    // Closed first, so that the menu isn't left open over what the item brings up.
                    setOpen(false);
                    onPress();
                  }}
                  style={({ pressed }) => [styles.pill, pressed && styles.pressed]}
                >
                  <Icon name={icon} size={20} color={tone && tones[tone].strong} />
                  <Txt kind="strong" tone={tone}>
                    {label}
                  </Txt>
                </Pressable>
              ))}
          </ScrollView>
        </>
      )}
      <Bubble place={place} open={open} onTap={() => setOpen(!open)} onDrop={drop} />
    </View>
  );
}

const styles = StyleSheet.create({
  // Held at the bottom, so that a banner above the screens doesn't push the bubble out of the window.
  window: { bottom: 0, left: 0, position: 'absolute', right: 0 },
  rest: StyleSheet.absoluteFill,
  menu: { position: 'absolute' },
  pill: {
    alignItems: 'center',
    backgroundColor: colors.surface,
    borderColor: inks.borderStrong,
    borderRadius: radius.pill,
    borderWidth: 1,
    flexDirection: 'row',
    gap: spacing.sm,
    minHeight: TARGET,
    paddingHorizontal: spacing.lg,
  },
  pressed: { backgroundColor: colors.sunken },
});
