/*
 * Lets the console choose the sounds of push notifications and of events inside the app, behind
 * ConsoleGate. One settings query feeds the push card and the event cards alike, and its setUp
 * flag decides whether a warning stands above them. The event cards come from SOUND_EVENT_META, so
 * an entry added there gets a card here too.
 */
import { useEffect } from 'react';
import { soundSettings } from '#/accounts/console/appSounds';
import { ConsoleGate } from '#/accounts/console/ConsoleGate';
import { EventSound, PushChimes } from '#/accounts/console/SoundCards';
import { useData } from '#/shell/data/queries';
import { SOUND_EVENT_META } from '#/shell/notices/chimes';
import { loadSoundConfig } from '#/shell/notices/sounds';
import { Notice, Screen, SectionTitle, Txt } from '#/ui/kit';

export default function ConsoleSounds() {
  return (
    <ConsoleGate otherwise="/console">
      <Sounds />
    </ConsoleGate>
  );
}

function Sounds() {
  const data = useData({ settings: soundSettings() });
  // Runs once, when the screen opens, apart from the settings query above. The void drops the
  // promise, because an effect may return nothing but a cleanup function.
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
