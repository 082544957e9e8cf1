import { inTurn } from '#/platform/inTurn';
import type { DrawingRevision } from '#/qualitydocs/model/document';
import { allRevisions, patchRevision } from '#/qualitydocs/model/drawings';
import { getProjectV2 } from '#/qualitydocs/sync/store';
import type { SaveChange } from '#/qualitydocs/sync/useLiveQualityDoc';
import { createDriveFolder, uploadPdfToDrive } from '#/shell/drive/drive';

/**
 * Sends a revision's file to the project's Drive folder, made at the first upload, and notes in the
 * document how that went. False when Drive didn't take it. An upload goes on when its screen is left:
 * a second one waits for it, and sends nothing twice.
 */
export const uploadDrawing = (
  docId: string,
  revisionId: string,
  change: SaveChange,
): Promise<boolean> =>
  inTurn(`drawings:${docId}`, async () => {
    const doc = await getProjectV2(docId);
    const found = doc && allRevisions(doc).find(({ revision }) => revision.id === revisionId);
    if (!doc || !found) return false;
    const { title, revision } = found;
    if (revision.status === 'uploaded') return true;

    const driveFolderId = doc.driveFolderId ?? (await createDriveFolder(`Project - ${doc.name}`));
    if (driveFolderId && !doc.driveFolderId) await change((doc) => ({ ...doc, driveFolderId }));

    const name = `${title.name} - ${revision.label}.pdf`;
    const file = await uploadPdfToDrive(revision.localUri, name, driveFolderId);
    const outcome: Partial<DrawingRevision> = file
      ? { status: 'uploaded', driveFileId: file.fileId, driveLink: file.link }
      : { status: 'failed' };
    await change((doc) => patchRevision(doc, revisionId, outcome));
    return file !== null;
  });
