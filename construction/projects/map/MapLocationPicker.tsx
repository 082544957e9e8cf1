/*
 * Lets the user choose a point on a map that runs as a web page inside a dialog. The place is kept
 * in `point`: the page posts each move of the pin and `pointIn` reads it, while "My location" goes
 * the other way through `setView` in the page. Nothing reaches the caller before Done, which hands
 * over the point and then closes; Cancel only closes.
 */
import * as v from '@badrap/valita';
import { type Ref, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { currentPosition } from '#/platform/location';
import { type Point, pointText } from '#/platform/point';
import { WebPage, type WebPageHandle } from '#/platform/WebPage';
import { query, useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import { Dialog } from '#/ui/Dialog';
import { GhostButton, Inline, Loaded, Spinner, TextButton, Txt } from '#/ui/kit';
import { useCoveredEdges } from '#/ui/PageFrame';
import { colors, spacing } from '#/ui/theme';
import { loadMapLibrary, mapPage, STREET_ZOOM } from './page';

const INDIA = { lat: 20.5937, lng: 78.9629 };
const COUNTRY_ZOOM = 5;

const mapLibrary = query('mapLibrary', loadMapLibrary, { once: true });

const Reported = v.object({ lat: v.number(), lng: v.number() });

/**
 * Text that isn't JSON, or lacks a numeric `lat` or `lng`, gives null, and the caller then keeps
 * the old point. Extra keys are dropped, not refused.
 */
function pointIn(message: string): Point | null {
  try {
    return Reported.parse(JSON.parse(message), { mode: 'strip' });
  } catch {
    return null;
  }
}

/**
 * A map over the whole screen, on which the user sets a pin. Mount it for each opening: it begins at
 * `initial`.
 */
export function MapLocationPicker(props: {
  initial: Point | null;
  onPick: (point: Point) => void;
  onClose: () => void;
}) {
  const { initial, onPick, onClose } = props;
  // Never null, so the map has a centre and Done has a point to hand over even if `initial` is
  // null.
  const [point, setPoint] = useState(initial ?? INDIA);
  const data = useData({ library: mapLibrary() });
  // Empty until the library is loaded and `PinMap` has passed it on to the `WebPage`.
  const page = useRef<WebPageHandle>(null);
  const { top, bottom, side } = useCoveredEdges();

  const locate = useAction(currentPosition, {
    reloads: false,
    failed: () => {}, // the pin stays, and can be moved by hand
    // No fix leaves the pin where it is.
    after: (fix) => {
      if (!fix) return;
      // Set here and not left to the page's report, since the page may not be there yet. In that
      // case it is made later with this point as its `start`; otherwise `setView` moves the pin
      // and reports the same place again.
      setPoint(fix);
      page.current?.run(`setView(${fix.lat}, ${fix.lng})`);
    },
  });
  const done = () => {
    onPick(point);
    onClose();
  };

  return (
    <Dialog animationType="slide" aria-label="Pick location" onRequestClose={onClose}>
      <View
        style={[styles.fill, { paddingTop: top, paddingBottom: bottom, paddingHorizontal: side }]}
      >
        <Inline between style={styles.bar}>
          <TextButton label="Cancel" tone="neutral" onPress={onClose} />
          <Txt kind="heading">Pick location</Txt>
          <TextButton label="Done" onPress={done} />
        </Inline>
        <View style={styles.fill}>
          <Loaded query={data} loading={<Spinner />}>
            {({ library }) => (
              <PinMap
                ref={page}
                library={library}
                start={point}
                zoom={initial ? STREET_ZOOM : COUNTRY_ZOOM}
                onMessage={(message) => setPoint((old) => pointIn(message) ?? old)}
              />
            )}
          </Loaded>
        </View>
        <Inline between style={styles.bar}>
          <GhostButton small label="📍 My location" action={locate} />
          <Txt kind="muted">{pointText(point)}</Txt>
        </Inline>
      </View>
    </Dialog>
  );
}

/** The pin moves by itself: the page is made once, for where it stands at first. */
function PinMap(props: {
  library: Awaited<ReturnType<typeof loadMapLibrary>>;
  start: Point;
  zoom: number;
  onMessage: (text: string) => void;
  ref: Ref<WebPageHandle>;
}) {
  const { library, start, zoom, onMessage, ref } = props;
  // `start` changes with every report. Built from it on each render, the HTML would change with
  // each move of the pin, and the page would lose its zoom and its search.
  const [html] = useState(() => mapPage(library, start, zoom));
  return <WebPage ref={ref} title="Map" html={html} onMessage={onMessage} />;
}

const styles = StyleSheet.create({
  fill: { backgroundColor: colors.surface, flex: 1 },
  bar: { paddingHorizontal: spacing.md, paddingVertical: spacing.sm },
});
