/*
 * Holds the sounds bundled with the app and the defaults that pick among them, one for pushes and
 * one for each event. The keys in the list make up `Chime`, so a default can't name a chime that
 * isn't listed.
 */
import chime1 from '#/assets/sounds/chime1.wav';
import chime2 from '#/assets/sounds/chime2.wav';
import chime3 from '#/assets/sounds/chime3.wav';
import chime4 from '#/assets/sounds/chime4.wav';

/**
 * A key also names its push channel and the channel's sound file, as `kolvane_chime1` and
 * `chime1.wav`.
 */
export const BUNDLED_CHIMES = [
  { key: 'chime1', label: 'Ding (bright)', file: chime1 },
  { key: 'chime2', label: 'Duo (do-note)', file: chime2 },
  { key: 'chime3', label: 'Soft (halka)', file: chime3 },
  { key: 'chime4', label: 'Tada (teen-note)', file: chime4 },
] as const;

export type Chime = (typeof BUNDLED_CHIMES)[number]['key'];

export const DEFAULT_PUSH_CHIME: Chime = 'chime1';

/**
 * An unknown, null or missing key finds nothing, and the callers then fall back on a default.
 */
export const chimeNamed = (key?: string | null) =>
  BUNDLED_CHIMES.find((chime) => chime.key === key);

/** The Android channel whose pushes ring with this chime. */
export const channelOf = (chime: Chime): string => `kolvane_${chime}`;

export const SOUND_EVENT_META = [
  {
    event: 'notification',
    label: 'Notification aane par',
    hint: 'App khuli ho aur koi notification aaye',
  },
  {
    event: 'submission',
    label: 'Submit hone par',
    hint: 'Checklist / DPR / proposal submit karne par',
  },
  { event: 'acceptance', label: 'Accept hone par', hint: 'Proposal ya request accept hone par' },
  { event: 'issue', label: 'Issue milne par', hint: 'Quality issue report hone par' },
] as const;

export type SoundEvent = (typeof SOUND_EVENT_META)[number]['event'];

export const DEFAULT_CHIME: Record<SoundEvent, Chime> = {
  notification: 'chime1',
  submission: 'chime2',
  acceptance: 'chime4',
  issue: 'chime3',
};
