/*
 * Decides for each photo which address it is shown from, and draws the small square for it. A file
 * that fails to load reports through `onError`, which makes the hook give the uploaded copy at the
 * next render.
 */
import { Image } from 'expo-image';
import { useState } from 'react';
import { Pressable, StyleSheet, Text } from 'react-native';
import { isOnPhone } from '#/platform/photo';
import type { Photo } from '#/qualitydocs/model/document';
import { photoRemoteUrl } from '#/qualitydocs/model/photos';
import { colors, inks, radius, spacing } from '#/ui/theme';
import type { Shown } from './Viewer';

/** Each photo from its file on this phone; where that fails to load, from its uploaded copy. */
export function useShownPhotos(photos: readonly Photo[]): Shown[] {
  // Ids of photos whose file failed. They are kept while the calling component lives, so a broken
  // file is not tried again at each render.
  const [failedFiles, setFailedFiles] = useState<string[]>([]);
  return photos.map((photo): Shown => {
    const local = !failedFiles.includes(photo.id) && isOnPhone(photo.localUri);
    return {
      photo,
      local,
      uri: local ? photo.localUri : (photoRemoteUrl(photo) ?? undefined),
      // Acts just while the file is the source. A failing uploaded copy sets no state, so it
      // cannot start a round of renders.
      onError: () => local && setFailedFiles((ids) => [...ids, photo.id]),
    };
  });
}

/**
 * `at` counts from 0 and is spoken from 1. The label sits on the button and the image's own is
 * empty, so a screen reader meets one element.
 */
export function Thumbnail({
  photo,
  uri,
  onError,
  at,
  size = 96,
  onPress,
  onLongPress,
}: Shown & { at: number; size?: number; onPress: () => void; onLongPress?: () => void }) {
  const uploaded = photo.status === 'uploaded';
  return (
    <Pressable
      role="button"
      aria-label={`Photo ${at + 1}, ${uploaded ? 'uploaded' : 'not uploaded yet'}`}
      onPress={onPress}
      onLongPress={onLongPress}
      style={[styles.thumbnail, { height: size, width: size }]}
    >
      <Image accessibilityLabel="" source={uri} onError={onError} style={StyleSheet.absoluteFill} />
      <Text allowFontScaling={false} style={[styles.badge, uploaded && { color: inks.success }]}>
        {uploaded ? '☁' : '⏳'}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  thumbnail: {
    backgroundColor: colors.sunken,
    borderRadius: radius.sm,
    overflow: 'hidden',
  },
  badge: {
    backgroundColor: colors.surface,
    borderRadius: radius.pill,
    bottom: spacing.xs,
    end: spacing.xs,
    fontSize: 13,
    lineHeight: 22,
    position: 'absolute',
    textAlign: 'center',
    width: 22,
  },
});
