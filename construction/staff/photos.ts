import { utcDay } from '#/i18n/days';
import { now } from '#/platform/clock';
import { backend } from '#/shell/data/backend';
import { uploadToBucket } from '#/shell/data/uploadToBucket';

const BUCKET = 'attendance';
const STORED = `sb://${BUCKET}/`;
const LINK_SECONDS = 3600;

/** False for a file on the phone that took the photo. */
export const isCloudPhoto = (photo: string | null | undefined): photo is string =>
  !!photo?.startsWith(STORED);

/** Gives the stored photo's reference, or null after any failure. */
export async function uploadAttendancePhoto(uri: string, kind: 'in' | 'out') {
  try {
    const { session } = (await backend.auth.getSession()).data;
    if (!session) return null;
    const path = `${session.user.id}/${utcDay()}-${kind}-${now()}.jpg`;
    const status = await uploadToBucket(`${BUCKET}/${path}`, uri, 'image/jpeg');
    return status && status >= 200 && status < 300 ? STORED + path : null;
  } catch {
    return null;
  }
}

/** Null for a photo that isn't stored. Throws where the backend can't be reached, for the photo may well be there. */
export async function attendancePhotoUrl(photo: string | null): Promise<string | null> {
  if (!isCloudPhoto(photo)) return null;
  const path = photo.slice(STORED.length);
  const { data, error } = await backend.storage.from(BUCKET).createSignedUrl(path, LINK_SECONDS);
  if (error && !error.status) throw error;
  return data?.signedUrl ?? null;
}
