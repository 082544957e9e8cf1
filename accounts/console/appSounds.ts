/*
 * Loads the app's sound settings, stores uploaded mp3 files and records which sound an event uses.
 * uploadMp3 only stores the file and returns its link; the link takes effect when the caller
 * passes it to saveSound.
 */
import { now, timestamp } from '#/platform/clock';
import type { PickedFile } from '#/platform/pickFile';
import { ask, backend } from '#/shell/data/backend';
import { query } from '#/shell/data/queries';
import { publicLink, uploadToBucket } from '#/shell/data/uploadToBucket';
import type { SoundEvent } from '#/shell/notices/chimes';
import { type AppSound, listSounds, loadSoundConfig } from '#/shell/notices/sounds';

/**
 * Recognises a missing table by message or by code: 42P01 comes from Postgres, PGRST205 from
 * PostgREST.
 */
const lacksTable = (error: unknown) =>
  error instanceof Error &&
  (/schema cache|does not exist/i.test(error.message) ||
    ('code' in error && (error.code === '42P01' || error.code === 'PGRST205')));

export type SoundSettings = { sounds: AppSound[]; setUp: boolean };

export const soundSettings = query('app sounds', async (): Promise<SoundSettings> => {
  try {
    return { sounds: await listSounds(), setUp: true };
  } catch (error) {
    // A missing table counts as no custom sounds, with setUp false; other errors still reach the
    // caller.
    if (lacksTable(error)) return { sounds: [], setUp: false };
    throw error;
  }
});

export type SoundChange = { url: string | null } | { bundled: string };

/** Changes a sound for every phone, and for this one at once. */
export async function saveSound(
  event: SoundEvent | 'push_channel',
  change: SoundChange,
  updated_by: string | null,
): Promise<void> {
  const updated_at = timestamp();
  // The write must finish before the reload below, or this phone would read the old sound again.
  await ask(backend.from('app_sounds').upsert({ event, ...change, updated_at, updated_by }));
  await loadSoundConfig();
}

type Uploaded = { url: string } | { refused: [title: string, message: string] };

/** Stores an event's own sound. Its link is new each time, so that no player keeps the old file. */
export async function uploadMp3(event: SoundEvent, file: PickedFile): Promise<Uploaded> {
  const path = `app-sounds/sounds/${event}.mp3`;
  const status = await uploadToBucket(path, file.uri, file.mimeType || 'audio/mpeg');
  if (status === null) return { refused: ['Session nahi mili', 'Dubara login karke try karein.'] };
  // The path is the same for each upload of an event, so the time in the query is what makes the
  // link differ.
  if (status >= 200 && status <= 299) return { url: `${publicLink(path)}?v=${now()}` };
  const why =
    status === 404
      ? "'app-sounds' bucket nahi mila — pehle supabase/migrations chalayein."
      : `Storage error (${status}). Dubara try karein.`;
  return { refused: ['Upload nahi hua', why] };
}
