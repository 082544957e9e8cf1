/*
 * Lets rows be dragged, or stepped by accessibility actions, into a new order. The modal holds the
 * order as a list of ids; each row is told its place and asks for another through `onMove`. Rows
 * are positioned absolutely and slide to their places, so a new order changes only their offsets.
 * The order stays local until Save hands the ids over, and Cancel drops it.
 */
import { useEffect, useRef, useState } from 'react';
import { Animated, Platform, ScrollView, StyleSheet, View } from 'react-native';
import { clamp } from '#/i18n/numbers';
import type { Runner } from '#/shell/data/useAction';
import { Buttons, GhostButton, Icon, PrimaryButton, Sheet, Txt } from '#/ui/kit';
import { colors, inks, radius, spacing } from '#/ui/theme';

export type ReorderItem = { id: string; label: string; sublabel?: string };
export type ReorderRequest = { title: string; subtitle?: string; items: ReorderItem[] };

/**
 * The distance from one row's top to the next, which turns places into offsets and back: place 3
 * lies at 198.
 */
const SLOT = 66;
/**
 * The row is 10 lower than its slot, which leaves the gap between rows. The handle is a square of
 * this size.
 */
const ROW = 56;

/** Rows are dragged into a new order by their handles. `save` gets their ids, and closes the dialog. */
export function ReorderModal(
  props: ReorderRequest & { save: Runner<[string[]]>; onClose: () => void },
) {
  const { title, items, save, onClose } = props;
  const { subtitle = 'Handle (right) ko pakad kar upar-neeche drag karo, phir Save karo.' } = props;
  // Taken from `items` only once, when the dialog mounts.
  const [order, setOrder] = useState(() => items.map(({ id }) => id));
  // The id of the row under the finger. While it is set the list does not scroll, so the drag
  // moves the row alone.
  const [dragged, setDragged] = useState<string | null>(null);
  // The order turned round for lookup: ['b', 'a'] gives b place 0 and a place 1.
  const places = new Map(order.map((id, place) => [id, place]));

  const move = (id: string, to: number) =>
    setOrder((ids) => {
      // A row dragged past either end asks for a place such as -1, and lands on the first or the
      // last.
      const place = clamp(to, 0, ids.length - 1);
      // A drag reports many moves within one slot. Returning the same array lets React leave the
      // rows as they are.
      if (ids[place] === id) return ids;
      // The place counts in the finished list, after the row was taken out: a moved to 2 in [a, b,
      // c, d] leaves [b, c, d] and gives [b, c, a, d].
      const others = ids.filter((one) => one !== id);
      return [...others.slice(0, place), id, ...others.slice(place)];
    });

  // The rows are drawn in the order of `items`, not of `order`, so the view that holds the touch
  // is not moved among its siblings during a drag. Absolute rows give their parent no height,
  // hence the explicit one.
  return (
    <Sheet
      visible
      busy={save.busy}
      title={title}
      onClose={onClose}
      scrolls={false}
      footer={
        <Buttons>
          <GhostButton label="Cancel" tone="neutral" disabled={save.busy} onPress={onClose} />
          <PrimaryButton label="Save order" loading={save.busy} onPress={() => save.run(order)} />
        </Buttons>
      }
    >
      <Txt kind="muted">{subtitle}</Txt>
      <ScrollView persistentScrollbar scrollEnabled={!dragged} style={styles.box}>
        <View style={{ height: items.length * SLOT }}>
          {items.map((item) => (
            <DragRow
              key={item.id}
              item={item}
              place={places.get(item.id) ?? 0}
              dragged={dragged === item.id}
              onDrag={setDragged}
              onMove={move}
            />
          ))}
        </View>
      </ScrollView>
    </Sheet>
  );
}

function DragRow(props: {
  item: ReorderItem;
  place: number;
  dragged: boolean;
  onDrag: (id: string | null) => void;
  onMove: (id: string, to: number) => void;
}) {
  const { item, place, dragged, onDrag, onMove } = props;
  // Created once at the row's first place. Later it is moved only by the finger or the spring.
  const [top] = useState(() => new Animated.Value(place * SLOT));
  /** From the finger to the row's top, as it was grabbed. */
  const grip = useRef(0);
  const opened = useRef(false);

  useEffect(() => {
    // The finger sets the offset of a dragged row. Letting go changes `dragged`, which runs this
    // effect again and springs the row into its slot.
    if (dragged) return;
    // A long list would start a spring for each row as it opens.
    if (opened.current) {
      // The web has no native animation driver.
      const useNativeDriver = Platform.OS !== 'web';
      Animated.spring(top, {
        toValue: place * SLOT,
        speed: 18,
        bounciness: 0,
        useNativeDriver,
      }).start();
    }
    opened.current = true;
  }, [top, place, dragged]);

  return (
    <Animated.View
      style={[styles.row, dragged && styles.lifted, { transform: [{ translateY: top }] }]}
    >
      <View style={styles.words}>
        <Txt kind="strong" numberOfLines={1}>
          {item.label}
        </Txt>
        {item.sublabel ? (
          <Txt kind="muted" numberOfLines={1}>
            {item.sublabel}
          </Txt>
        ) : null}
      </View>
      <View
        accessible
        role="slider"
        aria-label={`Move ${item.label}`}
        aria-valuenow={place + 1}
        accessibilityActions={STEPS}
        onAccessibilityAction={({ nativeEvent }) =>
          onMove(item.id, place + (nativeEvent.actionName === 'increment' ? 1 : -1))
        }
        onStartShouldSetResponder={() => true}
        onResponderTerminationRequest={() => false}
        onResponderGrant={({ nativeEvent }) => {
          // Grabbed at 500, the row at place 2 gets a grip of 132 - 500 = -368. With the finger at
          // 570 its top is 202, and 202 / 66 rounds to place 3.
          grip.current = place * SLOT - nativeEvent.pageY;
          onDrag(item.id);
          return true; // keeps Android's scroll view from taking the touch
        }}
        onResponderMove={({ nativeEvent }) => {
          const position = nativeEvent.pageY + grip.current;
          top.setValue(position);
          onMove(item.id, Math.round(position / SLOT));
        }}
        onResponderRelease={() => onDrag(null)}
        onResponderTerminate={() => onDrag(null)}
        style={styles.handle}
      >
        <Icon name="drag_indicator" size={24} color={dragged ? colors.primary : inks.textMuted} />
      </View>
    </Animated.View>
  );
}

/**
 * Places count from the top, so an increment moves the row down by one and a decrement moves it
 * up.
 */
const STEPS = [{ name: 'increment' }, { name: 'decrement' }];

const styles = StyleSheet.create({
  box: { flexGrow: 0, flexShrink: 1, maxHeight: 7 * SLOT },
  row: {
    alignItems: 'center',
    backgroundColor: colors.surface,
    borderColor: colors.borderStrong,
    borderRadius: radius.md,
    borderWidth: 1,
    flexDirection: 'row',
    height: ROW,
    paddingStart: spacing.md,
    position: 'absolute',
    userSelect: 'none',
    width: '100%',
  },
  lifted: { backgroundColor: colors.surfaceAlt, borderColor: colors.primary, zIndex: 1 },
  words: { flex: 1 },
  handle: { alignItems: 'center', height: ROW, justifyContent: 'center', width: ROW },
});
