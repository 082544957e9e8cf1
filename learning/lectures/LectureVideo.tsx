/*
 * Wraps the platform's player with what a lecture needs around it: pausing when out of view, and a
 * cover with a button when playback fails. `Video` reports a failure into state, and that state
 * picks the cover drawn over it. `Finished` is a separate cover for the parent to place, in the
 * same style.
 */
import { type ComponentProps, type ReactNode, useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { useTranslation } from '#/i18n';
import { openLink } from '#/platform/links';
import { Video, type VideoFailure } from '#/platform/Video';
import { watchPage } from '#/platform/videoPage';
import { humanError } from '#/shell/errors/humanError';
import { Txt, ui } from '#/ui/kit';
import { colors, spacing } from '#/ui/theme';
import { useInView } from '#/ui/useInView';

/** A video that falls silent under another screen, and offers a way on when it can't be played. */
export function LectureVideo({ playing, children, ...video }: ComponentProps<typeof Video>) {
  const { t } = useTranslation();
  const inView = useInView();
  const [failure, setFailure] = useState<VideoFailure>();
  // Used as the key of `Video`. A new number makes React discard the old player and mount a fresh
  // one.
  const [attempt, setAttempt] = useState(0);
  // The failure has to be cleared as well. It is kept outside the remounted `Video`, so the cover
  // would otherwise lie over the new player.
  const retry = () => {
    setFailure(undefined);
    setAttempt(attempt + 1);
  };
  // `playing` and `onFailure` come after the spread, so nothing in `video` can override them. The
  // video plays only while the caller wants it and the screen is in view.
  return (
    <Video key={attempt} {...video} playing={inView && playing} onFailure={setFailure}>
      {children}
      {failure === 'network' && (
        <WayOn text={humanError('offline')} label="Try again" onPress={retry} />
      )}
      {failure === 'refused' && (
        <WayOn
          text={t('lecture.embedBlocked')}
          label={t('lecture.openYouTube')}
          onPress={() => openLink(watchPage(video.id))}
        />
      )}
    </Video>
  );
}

function WayOn({ text, label, onPress }: { text: string; label: string; onPress: () => void }) {
  // The whole cover takes the press. The button inside is a plain `View`, there only for its
  // looks.
  return (
    <Pressable role="button" onPress={onPress} style={styles.cover}>
      <Words>{text}</Words>
      <View style={[ui.button, styles.button]}>
        <Words kind="strong">{label}</Words>
      </View>
    </Pressable>
  );
}

/** Lies over a video that has ended. */
export function Finished({ correct, total }: { correct: number; total: number }) {
  const { t } = useTranslation();
  // With a `total` of 0 there is nothing to score, and only the heading shows.
  return (
    <View style={styles.cover}>
      <Words kind="heading">{t('lecture.finished')}</Words>
      {total > 0 && <Words>{t('lecture.score', { correct, total })}</Words>}
    </View>
  );
}

const Words = (props: { kind?: 'heading' | 'strong'; children: ReactNode }) => (
  <Txt {...props} center style={styles.white} />
);

const styles = StyleSheet.create({
  cover: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    backgroundColor: colors.text,
    gap: spacing.md,
    justifyContent: 'center',
    padding: spacing.lg,
  },
  button: { backgroundColor: colors.primary },
  white: { color: colors.surface },
});
