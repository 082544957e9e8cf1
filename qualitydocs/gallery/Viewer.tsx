/*
 * Shows one photo full screen, with bars for closing, sharing and opening it in Drive. Touches go
 * to `ZoomableImage`, which answers with a swipe, passed on to the parent, or a tap, which shows
 * or hides the bars. The parent owns the position and gives the photo and counter to match.
 */
import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { shareFile } from '#/platform/files';
import { openLink } from '#/platform/links';
import { readBase64 } from '#/platform/transfer';
import type { Photo } from '#/qualitydocs/model/document';
import { photoRemoteUrl } from '#/qualitydocs/model/photos';
import { ui } from '#/ui/kit';
import { useCoveredEdges } from '#/ui/PageFrame';
import { font, spacing } from '#/ui/theme';
import { ZoomableImage } from './ZoomableImage';

/** A photo with the address that it is shown from. */
export type Shown = { photo: Photo; uri: string | undefined; local: boolean; onError: () => void };

async function share({ photo, local }: Shown) {
  const name = `qc-${photo.id}.jpg`;
  // A photo shown from its file is shared as a file. If `shareFile` does not answer that it did
  // so, or the photo is shown from its uploaded copy, a link is opened instead.
  if (local && (await shareFile(name, 'image/jpeg', await readBase64(photo.localUri)))) return;
  await openLink(photo.driveLink || photoRemoteUrl(photo) || '');
}

/** One photo on the whole screen. */
export function Viewer(props: {
  shown: Shown;
  counter: string;
  /**
   * 1 asks for the next photo, -1 for the previous. Whether there is one is for the parent to
   * decide.
   */
  onSwipe: (step: 1 | -1) => void;
  onClose: () => void;
}) {
  const { shown, counter, onSwipe, onClose } = props;
  const { id, driveLink } = shown.photo;
  // Kept here rather than in the keyed image below, so hidden bars stay hidden from photo to
  // photo.
  const [bars, setBars] = useState(true);
  const { bottom, side } = useCoveredEdges();
  // The image keeps the callbacks it was mounted with, and `onSwipe` may be bound to the current
  // position. The counter in the key mounts it anew at each step, say from "3 / 7" to "4 / 7".
  // With `local` in it, the change to the uploaded copy also starts afresh.
  return (
    <View style={styles.viewer}>
      <ZoomableImage
        key={`${counter} ${id} ${shown.local}`}
        uri={shown.uri}
        onError={shown.onError}
        onSwipe={onSwipe}
        onToggleBars={() => setBars((on) => !on)}
      />
      {bars && (
        <View style={[styles.bars, { paddingBottom: bottom, paddingHorizontal: side }]}>
          <Text style={styles.hint}>Do ungli se zoom · left/right swipe se agli photo</Text>
          <View style={ui.rowBetween}>
            <Word text="✕ Close" onPress={onClose} />
            <Text aria-live="polite" style={styles.counter}>
              {counter}
            </Text>
            <Word text="⬇ Share" onPress={() => share(shown).catch(() => {})} />
            {driveLink ? (
              <Word text="☁" label="Open in Drive" onPress={() => openLink(driveLink)} />
            ) : null}
          </View>
        </View>
      )}
    </View>
  );
}

/**
 * Without a `label` the text itself is what a screen reader says; a bare symbol needs one.
 */
const Word = (props: { text: string; label?: string; onPress: () => void }) => (
  <Pressable role="button" aria-label={props.label} onPress={props.onPress} style={styles.button}>
    <Text style={font('semibold', 'md', 'surface')}>{props.text}</Text>
  </Pressable>
);

/**
 * The counter is set left to right, so that "3 / 7" is not turned round in a right-to-left layout.
 */
const styles = StyleSheet.create({
  viewer: { backgroundColor: '#000', flex: 1, justifyContent: 'flex-end' },
  bars: { backgroundColor: 'rgba(0,0,0,0.65)', paddingTop: spacing.md },
  hint: { ...font('regular', 'sm', 'sunken'), textAlign: 'center' },
  counter: {
    ...font('regular', 'md', 'surface'),
    flex: 1,
    textAlign: 'center',
    writingDirection: 'ltr',
  },
  button: { ...ui.target, padding: spacing.lg },
});
