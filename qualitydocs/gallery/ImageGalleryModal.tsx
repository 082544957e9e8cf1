/*
 * Shows photos as a grid in a dialog, and the one that is pressed in a `Viewer` laid over it. A
 * single index links the two: pressing a thumbnail sets it, a swipe moves it by one, and closing
 * the viewer clears it, which uncovers the grid again. Both draw from the same list of
 * `useShownPhotos`.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import type { Photo } from '#/qualitydocs/model/document';
import { Dialog } from '#/ui/Dialog';
import { EmptyState, IconButton, Inline, Txt } from '#/ui/kit';
import { useCoveredEdges } from '#/ui/PageFrame';
import { colors, radius, spacing } from '#/ui/theme';
import { Thumbnail, useShownPhotos } from './Thumbnail';
import { Viewer } from './Viewer';

type Props = { visible: boolean; photos: readonly Photo[]; title?: string; onClose: () => void };

/** The app's one photo viewer: a grid of thumbnails, each of which opens on the whole screen. */
export function ImageGalleryModal({ visible, photos, title = 'Photos', onClose }: Props) {
  // A position in `all`, not a photo's id; null means that the grid is showing.
  const [index, setIndex] = useState<number | null>(null);
  const { top, side } = useCoveredEdges();
  // Every opening starts on the grid.
  if (!visible && index !== null) setIndex(null);

  // Called here, not in each part, so that a file which failed as a thumbnail is already replaced
  // by its uploaded copy when the viewer opens.
  const all = useShownPhotos(photos);
  // Undefined too when the list has shrunk below the index: with 4 photos left, index 4 finds
  // nothing and the grid shows instead of a broken viewer.
  const current = index === null ? undefined : all[index];

  // The backdrop is a sibling of the sheet, not its parent, so a touch on the sheet does not close
  // the dialog. While the viewer is open the grid is hidden from screen readers. A swipe past
  // either end finds no photo at `index + step` and changes nothing.
  return (
    <Dialog aria-label={title} onRequestClose={onClose} transparent visible={visible}>
      <View aria-hidden={!!current} style={styles.page}>
        <View
          onResponderRelease={onClose}
          onStartShouldSetResponder={() => true}
          style={styles.backdrop}
        />
        <View
          style={[
            styles.sheet,
            { paddingTop: top + spacing.sm, paddingHorizontal: side + spacing.lg },
          ]}
        >
          <View style={styles.handle} />
          <Inline>
            <Txt kind="heading" grow>{`${title} (${all.length})`}</Txt>
            <IconButton icon="close" label="Close photos" onPress={onClose} />
          </Inline>
          {all.length === 0 && <EmptyState icon="photo_library" text="Koi photo nahi." />}
          <ScrollView style={styles.scroll} contentContainerStyle={styles.grid}>
            {all.map((shown, at) => (
              <Thumbnail key={shown.photo.id} {...shown} at={at} onPress={() => setIndex(at)} />
            ))}
          </ScrollView>
        </View>
      </View>
      {current && index !== null && (
        <Viewer
          shown={current}
          counter={`${index + 1} / ${all.length}`}
          onSwipe={(step) => all[index + step] && setIndex(index + step)}
          onClose={() => setIndex(null)}
        />
      )}
    </Dialog>
  );
}

/**
 * The sheet hangs from the top edge, hence its rounded lower corners. Without `flexGrow: 0` the
 * list could stretch the sheet when there are few photos.
 */
const styles = StyleSheet.create({
  page: StyleSheet.absoluteFill,
  backdrop: { ...StyleSheet.absoluteFill, backgroundColor: 'rgba(0,0,0,0.4)' },
  sheet: {
    backgroundColor: colors.surface,
    borderBottomLeftRadius: radius.xl,
    borderBottomRightRadius: radius.xl,
    gap: spacing.sm,
    maxHeight: '85%',
    paddingBottom: spacing.lg,
  },
  handle: {
    alignSelf: 'center',
    backgroundColor: colors.borderStrong,
    borderRadius: radius.pill,
    height: 4,
    width: 40,
  },
  scroll: { flexGrow: 0, maxHeight: 440 },
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
});
