import { useEffect } from 'react';
import { Pressable, StyleSheet } from 'react-native';
import {
  type SoundChange,
  type SoundSettings,
  saveSound,
  soundSettings,
  uploadMp3,
} from '#/accounts/console/appSounds';
import { ConsoleGate } from '#/accounts/console/ConsoleGate';
import { Alert } from '#/platform/alert';
import { pickFile } from '#/platform/pickFile';
import { useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import { humanError } from '#/shell/errors/humanError';
import {
  BUNDLED_CHIMES,
  channelOf,
  SOUND_EVENT_META,
  type SoundEvent,
} from '#/shell/notices/chimes';
import {
  getPushChime,
  loadSoundConfig,
  playEvent,
  playPreview,
  soundOf,
} from '#/shell/notices/sounds';
import { useAuth } from '#/shell/session/session';
import {
  Badge,
  Buttons,
  Card,
  GhostButton,
  Icon,
  IconButton,
  Inline,
  Notice,
  Row,
  Screen,
  SectionTitle,
  Spinner,
  Stack,
  Txt,
} from '#/ui/kit';
import { colors, inks, radius, spacing } from '#/ui/theme';

export default function ConsoleSounds() {
  return (
    <ConsoleGate otherwise="/console">
      <Sounds />
    </ConsoleGate>
  );
}

function Sounds() {
  const data = useData({ settings: soundSettings() });
  useEffect(() => void loadSoundConfig(), []);
  return (
    <Screen data={data}>
      {({ settings }) => (
        <>
          {!settings.setUp && (
            <Notice
              tone="warning"
              text="⚠️ Pehle supabase/migrations chalayein — app_sounds table / 'app-sounds' bucket abhi setup nahi hai. Tab tak yahan changes save nahi honge (app me default chimes bajti rahengi)."
            />
          )}
          <SectionTitle title="🔔 Push notification sound (app band hone par)" />
          <PushChimes settings={settings} />
          <Txt kind="muted">Ye sound naye APK wale phones par bajti hai.</Txt>
          <SectionTitle title="📱 In-app sounds (app khuli hone par)" />
          {SOUND_EVENT_META.map((meta) => (
            <EventSound key={meta.event} {...meta} settings={settings} />
          ))}
          <Txt kind="muted">
            In-app sound tab bajti hai jab app khuli ho (notification aane, submit/accept/issue
            par). MP3 chhoti rakhein (2–3 second) — sabhi users ko wahi sunai degi.
          </Txt>
        </>
      )}
    </Screen>
  );
}

function useSave(event: SoundEvent | 'push_channel', { setUp }: SoundSettings) {
  const { userId } = useAuth();
  return useAction((change: SoundChange) => saveSound(event, change, userId), {
    failed: 'Save nahi hua',
    explain: (error) => (setUp ? humanError(error) : 'Pehle supabase/migrations chalayein.'),
  });
}

function PushChimes({ settings }: { settings: SoundSettings }) {
  const save = useSave('push_channel', settings);
  return (
    <Card style={{ gap: spacing.sm }}>
      {BUNDLED_CHIMES.map(({ key, label }) => {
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

function EventSound(props: {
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
      const file = await pickFile('audio/*');
      if (!file) return;
      const uploaded = await uploadMp3(event, file);
      if ('refused' in uploaded) Alert.alert(...uploaded.refused);
      else if (await save.run(uploaded)) {
        Alert.alert('Ho gaya', 'Nayi mp3 save ho gayi — ▶️ Sunein se check kar lein.');
      }
    },
    { failed: 'Upload error', reloads: false },
  );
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
