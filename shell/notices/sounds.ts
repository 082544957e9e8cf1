import * as v from '@badrap/valita';
import { now } from '#/platform/clock';
import { playSound } from '#/platform/sound';
import { ask, backend } from '#/shell/data/backend';
import { ownLink } from '#/shell/data/uploadToBucket';
import { phoneValue } from '#/shell/storage/phone';
import {
  type Chime,
  channelOf,
  chimeNamed,
  DEFAULT_CHIME,
  DEFAULT_PUSH_CHIME,
  type SoundEvent,
} from './chimes';

const QUIET = 1500;

const AppSound = v.object({
  event: v.string(),
  url: v.string().nullable(),
  bundled: v.string().nullable(),
});
/** What the administrators chose for an event, or for pushes under the event "push_channel". */
export type AppSound = v.Infer<typeof AppSound>;

const copy = phoneValue('app.sounds.config.v1', v.array(AppSound), []);
let config: AppSound[] = [];
let lastPlayed = Number.NEGATIVE_INFINITY;

export const listSounds = (): Promise<AppSound[]> =>
  ask(backend.from('app_sounds').select('event, url, bundled'));

/** Takes the copy on the phone, then the backend's choices. Never fails. */
export async function loadSoundConfig(): Promise<void> {
  if (config.length === 0) config = await copy.get();
  try {
    config = await listSounds();
    await copy.set(config);
  } catch {
    // What was loaded before goes on playing.
  }
}

export const soundOf = (sounds: AppSound[], event: string): AppSound | undefined =>
  sounds.find((sound) => sound.event === event);

/** Plays an uploaded file or a chime at once. */
export function playPreview({ url, bundled }: Partial<AppSound>): void {
  const source = url ? ownLink(url) : chimeNamed(bundled ?? DEFAULT_PUSH_CHIME)?.file;
  if (source) playSound(source);
}

/** Plays an event's sound, unless any event has just sounded. */
export function playEvent(event: SoundEvent): void {
  // The distance, since the phone's clock may be put back.
  if (Math.abs(now() - lastPlayed) < QUIET) return;
  lastPlayed = now();
  const chosen = soundOf(config, event);
  playPreview({
    url: chosen?.url,
    bundled: chimeNamed(chosen?.bundled)?.key ?? DEFAULT_CHIME[event],
  });
}

export const getPushChime = (sounds = config): Chime =>
  chimeNamed(soundOf(sounds, 'push_channel')?.bundled)?.key ?? DEFAULT_PUSH_CHIME;

export const pushChannelId = (): string => channelOf(getPushChime());
