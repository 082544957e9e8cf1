import { inTurn } from '#/platform/inTurn';
import { isOnPhone } from '#/platform/photo';
import { copiesShowing } from '#/qualitydocs/checks/results';
import type { Photo } from '#/qualitydocs/model/document';
import { segmentPhotos, withUploads } from '#/qualitydocs/model/photos';
import { segmentsOf } from '#/qualitydocs/model/tree';
import { driveConnected } from '#/shell/drive/connection';
import { makeDrivePublic, uploadToDrive } from '#/shell/drive/drive';
import { tellProject } from './projectCalls';
import { changeProjectV2, getProjectV2, listProjectsV2 } from './store';

// Photos go to the user's own Google Drive; the document keeps only where they are.

export const photoBackendReady = (): Promise<boolean> => driveConnected();

/** A colleague's photo waits on the colleague's phone, not here. */
const waitsHere = (photo: Photo) => photo.status !== 'uploaded' && isOnPhone(photo.localUri);

/** The photo after one attempt. Until others can see it, it stays queued; it is never sent twice. */
export async function uploadOnePhoto(photo: Photo): Promise<Photo> {
  if (!waitsHere(photo) || !(await driveConnected())) return photo;
  const file = photo.driveFileId
    ? { fileId: photo.driveFileId, link: photo.driveLink }
    : await uploadToDrive(photo.localUri, `qc-${photo.id}.jpg`);
  if (!file) return photo;
  return {
    ...photo,
    driveFileId: file.fileId,
    driveLink: file.link,
    backend: 'drive',
    status: (await makeDrivePublic(file.fileId)) ? 'uploaded' : 'queued',
  };
}

async function pendingPhotos(id: string): Promise<Photo[]> {
  const doc = await getProjectV2(id);
  return doc ? segmentsOf(doc).flatMap(segmentPhotos).filter(waitsHere) : [];
}

export async function countPendingPhotos(): Promise<number> {
  let count = 0;
  for (const { id } of await listProjectsV2()) count += (await pendingPhotos(id)).length;
  return count;
}

/** Uploads one document's waiting photos, and shows them to its project. Answers how many. */
export const flushPhotosOf = (id: string): Promise<number> =>
  inTurn('quality photos', async () => {
    if (!(await driveConnected())) return 0;
    const moved: Photo[] = [];
    for (const photo of await pendingPhotos(id)) {
      const after = await uploadOnePhoto(photo);
      if (after.status === 'uploaded' || after.driveFileId !== photo.driveFileId) moved.push(after);
    }
    if (!moved.length || !(await changeProjectV2(id, (doc) => withUploads(doc, moved)))) return 0;

    const uploaded = moved.filter(({ status }) => status === 'uploaded');
    const doc = await getProjectV2(id);
    const copies = doc ? copiesShowing(doc, uploaded) : [];
    if (copies.length > 0) await tellProject(...copies).catch(() => {});
    return uploaded.length;
  });

/** The same for all documents. */
export async function flushPhotos(): Promise<number> {
  let uploaded = 0;
  for (const { id } of await listProjectsV2()) uploaded += await flushPhotosOf(id);
  return uploaded;
}
