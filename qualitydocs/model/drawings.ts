/*
 * Builds drawing folders, titles and revisions and returns changed copies of a document rather
 * than altering the one it is given. Folders hold titles and titles hold revisions, so
 * patchDrawingTitle is meant to run inside the change passed to patchDrawingFolder. allRevisions
 * flattens that tree into pairs of title and revision, which countPendingDrawings then filters.
 */
import { timestamp } from '#/platform/clock';
import type { DrawingFolder, DrawingRevision, DrawingTitle, ProjectV2 } from './document';
import { stamped, uid } from './stamps';
import { patchById } from './tree';

export const newDrawingFolder = (name: string): DrawingFolder => ({
  id: uid(),
  name: name.trim(),
  titles: [],
});

export const newDrawingTitle = (name: string): DrawingTitle => ({
  id: uid(),
  name: name.trim(),
  revisions: [],
});

export const nextRevisionLabel = (existingCount: number): string =>
  existingCount === 0 ? 'Original' : `Revised ${existingCount}`;

type NewRevision = Pick<DrawingRevision, 'fileName' | 'localUri' | 'sizeBytes'> & {
  label?: string;
  existingCount: number;
};

/**
 * A label that is blank after trimming counts as none, so with two earlier revisions it becomes
 * "Revised 2". The count must be taken before the new revision is added.
 */
export const newDrawingRevision = ({
  label,
  existingCount,
  ...file
}: NewRevision): DrawingRevision => ({
  id: uid(),
  label: label?.trim() || nextRevisionLabel(existingCount),
  ...file,
  driveFileId: null,
  driveLink: null,
  status: 'queued',
  uploadedAt: timestamp(),
});

export const patchDrawingFolder = (
  doc: ProjectV2,
  folderId: string,
  change: (folder: DrawingFolder) => DrawingFolder,
): ProjectV2 => stamped({ ...doc, drawings: patchById(doc.drawings ?? [], folderId, change) });

export const patchDrawingTitle = (
  folder: DrawingFolder,
  titleId: string,
  change: (title: DrawingTitle) => DrawingTitle,
): DrawingFolder => ({ ...folder, titles: patchById(folder.titles, titleId, change) });

/**
 * The result does not go through stamped, unlike that of patchDrawingFolder. Every title is
 * searched, since the caller names no folder.
 */
export const patchRevision = (
  doc: ProjectV2,
  revisionId: string,
  patch: Partial<DrawingRevision>,
): ProjectV2 => ({
  ...doc,
  drawings: doc.drawings?.map((folder) => ({
    ...folder,
    titles: folder.titles.map((title) => ({
      ...title,
      revisions: patchById(title.revisions, revisionId, (revision) => ({ ...revision, ...patch })),
    })),
  })),
});

export const allRevisions = (doc: ProjectV2) =>
  (doc.drawings ?? [])
    .flatMap((folder) => folder.titles)
    .flatMap((title) => title.revisions.map((revision) => ({ title, revision })));

export const countPendingDrawings = (doc: ProjectV2): number =>
  allRevisions(doc).filter(({ revision }) => revision.status !== 'uploaded').length;
