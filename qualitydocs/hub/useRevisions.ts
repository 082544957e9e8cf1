/*
 * Adds PDF revisions to a drawing, sends them to Drive and opens them. A picked file is first
 * saved in the document as a revision and only then uploaded, so the entry stays when Drive isn't
 * connected or the upload fails. Adding and retrying share the one `alone` action and end in the
 * same `upload` step; opening a link goes past both.
 */
import { useState } from 'react';
import { Alert } from '#/platform/alert';
import { openInBrowser } from '#/platform/links';
import { isOnPhone } from '#/platform/photo';
import { pickFile } from '#/platform/pickFile';
import type { DrawingRevision, DrawingTitle } from '#/qualitydocs/model/document';
import {
  newDrawingRevision,
  patchDrawingFolder,
  patchDrawingTitle,
} from '#/qualitydocs/model/drawings';
import type { SaveChange } from '#/qualitydocs/sync/useLiveQualityDoc';
import { useAction } from '#/shell/data/useAction';
import { driveConnected } from '#/shell/drive/connection';
import { uploadDrawing } from './uploadDrawing';

/** What can be done with the revisions of a document's drawings; one upload at a time. */
export function useRevisions(docId: string, change: SaveChange) {
  const [uploading, setUploading] = useState<string | null>(null);
  const alone = useAction((work: () => Promise<void>) => work(), {
    failed: 'Upload failed',
    reloads: false,
  });

  async function upload(title: DrawingTitle, { id, label }: DrawingRevision) {
    setUploading(`${title.name} — ${label}`);
    // The label is cleared when the upload throws as well, or the screen would go on showing a
    // file on its way up. The error itself still reaches the caller.
    const sent = await uploadDrawing(docId, id, change).finally(() => setUploading(null));
    if (!sent) Alert.alert('Upload failed', 'Drive par upload nahi hua. Baad me retry karein.');
  }

  async function add(folderId: string, title: DrawingTitle) {
    const file = await pickFile('application/pdf');
    if (!file) return;
    const revision = newDrawingRevision({
      fileName: file.name,
      localUri: file.uri,
      sizeBytes: file.size ?? 0,
      existingCount: title.revisions.length,
    });
    // The new revision is appended to the title as it stands in `doc`, not to the `title` from the
    // screen, so a revision that was added while the picker was open is kept.
    const saved = await change((doc) =>
      patchDrawingFolder(doc, folderId, (folder) =>
        patchDrawingTitle(folder, title.id, (one) => ({
          ...one,
          revisions: [...one.revisions, revision],
        })),
      ),
    );
    // `uploadDrawing` finds the revision by its id in the stored document, so an upload makes no
    // sense before the save has succeeded.
    if (!saved) return;
    if (await driveConnected()) return upload(title, revision);
    Alert.alert(
      'Drive',
      'Drawing add ho gaya (is phone me). Google Drive connect karein taaki upload ho jaye.',
    );
  }

  async function retry(title: DrawingTitle, revision: DrawingRevision) {
    const why = await whyNoRetry(revision);
    return why ? Alert.alert('Not uploaded', why) : upload(title, revision);
  }

  return {
    /** "<title> — <label>" while a file goes up. */
    uploading,
    uploadRevision: (folderId: string, title: DrawingTitle) =>
      alone.run(() => add(folderId, title)),
    /** Shows an uploaded revision; one that is not uploaded is sent again. */
    async openRevision(title: DrawingTitle, revision: DrawingRevision) {
      const { driveLink, status } = revision;
      // A link is enough to open a revision, whatever its status. A 'queued' or 'failed' one
      // without a link is retried.
      if (!driveLink && status !== 'uploaded') await alone.run(() => retry(title, revision));
      else if (!(await openInBrowser(driveLink ?? '')))
        Alert.alert('Open', 'Is drawing ka link nahi mila.');
    },
  };
}
export type Revisions = ReturnType<typeof useRevisions>;

async function whyNoRetry({ localUri }: DrawingRevision) {
  // The file is looked for before Drive: connecting Drive can't help a phone that doesn't hold the
  // file.
  if (!isOnPhone(localUri)) {
    return 'Is drawing ki file is phone me nahi hai. Jis phone se add hui thi wahan se retry karein, ya nayi revision upload karein.';
  }
  if (await driveConnected()) return null;
  return 'Yeh drawing abhi Drive par upload nahi hua. Drive connect karke retry karein.';
}
