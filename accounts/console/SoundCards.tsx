/*
 * Lets an administrator choose the push chime and give single events their own mp3. Both cards
 * read the same loaded settings and write through useSave, which ends in saveSound. An upload has
 * two stages: the file is stored first, and only then is its link saved for the event. Until that
 * second stage succeeds, the event keeps its former sound.
 */
import { Pressable, StyleSheet } from 'react-native';
import { Alert } from '#/platform/alert';
import { pickFile } from '#/platform/pickFile';
import { useAction } from '#/shell/data/useAction';
import { humanError } from '#/shell/errors/humanError';
import { BUNDLED_CHIMES, channelOf, type SoundEvent } from '#/shell/notices/chimes';
import { getPushChime, playEvent, playPreview, soundOf } from '#/shell/notices/sounds';
import { useAuth } from '#/shell/session/session';
import {
  Badge,
  Buttons,
  Card,
  GhostButton,
  Icon,
  IconButton,
  Inline,
  Row,
  Spinner,
  Stack,
  Txt,
} from '#/ui/kit';
import { colors, inks, radius, spacing } from '#/ui/theme';
import { type SoundChange, type SoundSettings, saveSound, uploadMp3 } from './appSounds';

/**
 * Fixes the event when the card renders and takes the change when run, so one action serves a new
 * link, a return to the default and a bundled chime. The user's id is stored with the change.
 */
function useSave(event: SoundEvent | 'push_channel', { setUp }: SoundSettings) {
  const { userId } = useAuth();
  return useAction((change: SoundChange) => saveSound(event, change, userId), {
    failed: 'Save nahi hua',
    // When the settings came back with setUp false, the sounds table is absent and any failed save
    // is explained by the migrations to run, not by the raw error.
    explain: (error) => (setUp ? humanError(error) : 'Pehle supabase/migrations chalayein.'),
  });
}

/**
 * A radio list of the bundled chimes. Tapping the chosen one saves nothing, all choices are locked
 * during a save, and the play button previews a chime without choosing it.
 */
export function PushChimes({ settings }: { settings: SoundSettings }) {
  const save = useSave('push_channel', settings);
  return (
    <Card style={{ gap: spacing.sm }}>
      {BUNDLED_CHIMES.map(({ key, label }) => {
        // The mark follows the loaded settings, not the tap, so it moves only once those settings
        // hold the new key.
        const chosen = key === getPushChime(settings.sounds);
        return (
          <Inline key={key} style={[styles.chime, chosen && styles.chosen]}>
            <Pressable
              role="radio"
              aria-checked={chosen}
              disabled={save.busy}
              onPress={() => chosen || save.run({ bundled: key })}
              style={styles.choice}
            >
              <Icon
                name={chosen ? 'radio_button_checked' : 'radio_button_unchecked'}
                color={chosen ? colors.primary : inks.textMuted}
              />
              <Stack grow style={{ gap: 0 }}>
                <Txt kind="strong" tone={chosen ? 'primary' : undefined}>
                  {label}
                </Txt>
                <Txt kind="muted">Channel: {channelOf(key)}</Txt>
              </Stack>
            </Pressable>
            {chosen && save.busy && <Spinner />}
            <IconButton
              icon="play_circle"
              tone="primary"
              label={`Play ${label}`}
              onPress={() => playPreview({ bundled: key })}
            />
          </Inline>
        );
      })}
    </Card>
  );
}

/**
 * The card of one event. With a custom link it plays that file and allows a return to the default;
 * without one it plays the event's usual sound and the Default button is disabled.
 */
export function EventSound(props: {
  event: SoundEvent;
  label: string;
  hint: string;
  settings: SoundSettings;
}) {
  const { event, settings } = props;
  const url = soundOf(settings.sounds, event)?.url;
  const save = useSave(event, settings);
  const upload = useAction(
    async () => {
      // Closing the file picker without a choice ends the action quietly, with no message and no
      // save.
      const file = await pickFile('audio/*');
      if (!file) return;
      // A refusal comes back as a title and a message, which are spread into the alert. A link
      // goes straight to save.run, and success is announced only if that returns a truthy result.
      const uploaded = await uploadMp3(event, file);
      if ('refused' in uploaded) Alert.alert(...uploaded.refused);
      else if (await save.run(uploaded)) {
        Alert.alert('Ho gaya', 'Nayi mp3 save ho gayi — ▶️ Sunein se check kar lein.');
      }
    },
    { failed: 'Upload error', reloads: false },
  );
  // Covers both stages and the reset, so no second change to this event can start from this card
  // while one is running. The upload button therefore also shows as loading during a reset.
  const busy = save.busy || upload.busy;
  return (
    <Card>
      <Row
        title={props.label}
        meta={props.hint}
        end={url ? <Badge label="Custom mp3" tone="success" /> : <Badge label="Default chime" />}
      />
      <Buttons>
        <GhostButton
          small
          style={styles.button}
          label="▶️ Sunein"
          disabled={busy}
          onPress={() => (url ? playPreview({ url }) : playEvent(event))}
        />
        <GhostButton
          small
          style={styles.button}
          label="⬆️ MP3 upload"
          loading={busy}
          action={upload}
        />
        <GhostButton
          small
          style={styles.button}
          label="↩ Default"
          disabled={busy || !url}
          onPress={() => save.run({ url: null })}
        />
      </Buttons>
    </Card>
  );
}

const styles = StyleSheet.create({
  chime: {
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: radius.md,
    paddingEnd: spacing.xs,
  },
  chosen: { borderColor: colors.primary, backgroundColor: colors.accentWash },
  choice: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
  },
  // Three in a row on a narrow phone.
  button: { flexGrow: 1, paddingHorizontal: spacing.sm },
});
