import * as v from '@badrap/valita';
import { useRef, useState } from 'react';
import { Modal, StyleSheet, View } from 'react-native';
import { currentPosition } from '#/platform/location';
import { type Point, pointText } from '#/platform/point';
import { WebPage, type WebPageHandle } from '#/platform/WebPage';
import { query, useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import { GhostButton, Inline, Loaded, Spinner, TextButton, Txt } from '#/ui/kit';
import { useCoveredEdges } from '#/ui/PageFrame';
import { colors, spacing } from '#/ui/theme';
import { loadMapLibrary, mapPage, STREET_ZOOM } from './page';

const INDIA = { centre: { lat: 20.5937, lng: 78.9629 }, zoom: 5 };

const mapLibrary = query('mapLibrary', loadMapLibrary, { once: true });

const Reported = v.object({ lat: v.number(), lng: v.number() });

function pointIn(message: string): Point | null {
  try {
    return Reported.parse(JSON.parse(message), { mode: 'strip' });
  } catch {
    return null;
  }
}

type Props = { initial: Point | null; onPick: (point: Point) => void; onClose: () => void };

/** A map over the whole screen, on which the user sets a pin. Each opening begins at `initial`. */
export function MapLocationPicker({ visible, ...props }: Props & { visible: boolean }) {
  return (
    <Modal
      animationType="slide"
      aria-label="Pick location"
      navigationBarTranslucent
      onRequestClose={props.onClose}
      statusBarTranslucent
      visible={visible}
    >
      <Picker {...props} />
    </Modal>
  );
}

function Picker({ initial, onPick, onClose }: Props) {
  const [start] = useState(initial ? { centre: initial, zoom: STREET_ZOOM } : INDIA);
  const [point, setPoint] = useState(start.centre);
  const data = useData({ library: mapLibrary() });
  const page = useRef<WebPageHandle>(null);
  const { top, bottom, side } = useCoveredEdges();

  const locate = useAction(currentPosition, {
    reloads: false,
    failed: () => {}, // the pin stays, and can be moved by hand
    after: (fix) => {
      if (!fix) return;
      setPoint(fix);
      page.current?.run(`setView(${fix.lat}, ${fix.lng})`);
    },
  });
  const done = () => {
    onPick(point);
    onClose();
  };

  return (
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
            <WebPage
              ref={page}
              title="Map"
              html={mapPage(library, start.centre, start.zoom)}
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
  );
}

const styles = StyleSheet.create({
  fill: { backgroundColor: colors.surface, flex: 1 },
  bar: { paddingHorizontal: spacing.md, paddingVertical: spacing.sm },
});
