import { timestamp } from '#/platform/clock';
import { segmentChecks } from './checks';
import type { CheckInstance, LineResponse, Photo, ProjectV2, Segment } from './document';
import { uid } from './stamps';
import { changeSegments } from './tree';

export const newPhoto = (localUri: string): Photo => ({
  id: uid(),
  localUri,
  driveFileId: null,
  driveLink: null,
  status: 'queued',
  takenAt: timestamp(),
});

/** Where the uploaded picture is, for everybody. */
export function photoRemoteUrl({ backend, driveFileId, driveLink }: Photo): string | null {
  if (!driveFileId || (backend === 'storage' && driveLink)) return driveLink || null;
  return `https://drive.google.com/uc?export=view&id=${encodeURIComponent(driveFileId)}`;
}

export const answerPhotos = (response: LineResponse | undefined): Photo[] =>
  response?.photos.filter(({ deleted }) => !deleted) ?? [];

export const checkPhotos = (check: CheckInstance): Photo[] =>
  Object.values(check.responses).flatMap(answerPhotos);

export const segmentPhotos = (segment: Segment): Photo[] =>
  segmentChecks(segment).flatMap(checkPhotos);

/** How far a photo has come: on the phone only, in the drive, shared. */
export const headway = (photo: Photo) =>
  photo.status === 'uploaded' ? 2 : photo.driveFileId ? 1 : 0;

/**
 * The check with each photo replaced by its twin in `others`, where that has come further. Nothing
 * is stamped: an upload is no edit, and must not win over a colleague's.
 */
export function checkWithUploads(check: CheckInstance, others: readonly Photo[]): CheckInstance {
  const furthest = (photo: Photo) =>
    others.find((other) => other.id === photo.id && headway(other) > headway(photo)) ?? photo;
  if (!others.length || checkPhotos(check).every((photo) => furthest(photo) === photo))
    return check;
  const responses = Object.entries(check.responses).map(
    ([id, response]) => [id, { ...response, photos: response.photos.map(furthest) }] as const,
  );
  return { ...check, responses: Object.fromEntries(responses) };
}

export function withUploads(doc: ProjectV2, uploads: readonly Photo[]): ProjectV2 {
  const inCheck = (check: CheckInstance) => checkWithUploads(check, uploads);
  return changeSegments(doc, (segment) => ({
    ...segment,
    beforeCheck: segment.beforeCheck && inCheck(segment.beforeCheck),
    duringChecks: segment.duringChecks.map(inCheck),
    afterCheck: segment.afterCheck && inCheck(segment.afterCheck),
  }));
}
