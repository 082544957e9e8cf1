import { now } from '#/platform/clock';
import { ask, backend, isSupabaseConfigured } from '#/shell/data/backend';
import { query } from '#/shell/data/queries';
import { publicLink, uploadToBucket } from '#/shell/data/uploadToBucket';

// A picture and a video for a point. They belong to its checklist and its wording, not to a project.

type Guide = { image_url: string | null; youtube_url: string | null };

/** FNV-1a. Stored ids hold it: it must never change. */
function hash(text: string): string {
  let sum = 0x811c9dc5;
  for (let at = 0; at < text.length; at++) sum = Math.imul(sum ^ text.charCodeAt(at), 0x01000193);
  return (sum >>> 0).toString(36);
}

/** Texts that differ only in case and punctuation share a key. One in another script has its own. */
export function guideKey(text: string): string {
  const latin = text
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, '-')
    .replace(/^-|-$/g, '')
    .slice(0, 80);
  return latin || (text.trim() && `u-${hash(text.trim())}`);
}

export const guideId = (checklistId: string, text: string): string =>
  `${checklistId}::${guideKey(text)}`;

export const youtubeId = (link?: string | null): string | null =>
  /(?:youtu\.be\/|v=|embed\/|shorts\/)([\w-]{11})/.exec(link ?? '')?.[1] ?? null;

export function youtubeThumb(link?: string | null): string | null {
  const id = youtubeId(link);
  return id && `https://img.youtube.com/vi/${id}/hqdefault.jpg`;
}

const guides = () => backend.from('quality_guides');

/** Null on a failure too: a point can be checked without its media. */
export async function getGuide(checklistId: string, text: string): Promise<Guide | null> {
  if (!isSupabaseConfigured) return null;
  const row = guides().select('image_url, youtube_url').eq('id', guideId(checklistId, text));
  return ask(row.maybeSingle()).catch(() => null);
}
export const guideOf = query('guide', getGuide);

/** Leaves the other medium as it is. The backend notes who wrote, and when. */
function writeGuide(checklistId: string, text: string, medium: Partial<Guide>): Promise<boolean> {
  const point = {
    id: guideId(checklistId, text),
    checklist_id: checklistId,
    item_key: guideKey(text),
    item_text: text,
  };
  return ask(guides().upsert({ ...point, ...medium })).then(
    () => true,
    () => false,
  );
}

/** The picture's public address, or null when it was not stored. */
export async function saveGuideImage(checklistId: string, text: string, uri: string) {
  const name = `${guideId(checklistId, text)}-${now()}.jpg`.replace(/[^\w.-]/g, '_');
  const path = `quality-guides/${name}`;
  const status = await uploadToBucket(path, uri, 'image/jpeg').catch(() => null);
  if (!status || status < 200 || status > 299) return null;
  const image_url = publicLink(path);
  return (await writeGuide(checklistId, text, { image_url })) ? image_url : null;
}

/** A blank link takes the video away. */
export const saveGuideYoutube = (checklistId: string, text: string, link: string) =>
  writeGuide(checklistId, text, { youtube_url: link.trim() || null });
