import * as v from '@badrap/valita';
import type { Photo, Verdict } from '#/qualitydocs/model/document';
import { photoRemoteUrl } from '#/qualitydocs/model/photos';
import { call } from '#/shell/data/call';
import { lenient } from '#/shell/data/lenient';
import { query } from '#/shell/data/queries';

const text = lenient(v.string(), '');
const flag = lenient(v.boolean(), false);

const SnapshotPhoto = v.object({
  fileId: lenient(v.string(), null),
  link: lenient(v.string(), null),
  backend: lenient(v.string(), undefined),
});
const SnapshotLines = v.array(
  v.object({
    id: text,
    text,
    checked: flag,
    na: flag,
    remark: text,
    photos: lenient(v.array(SnapshotPhoto), []),
    deleted: flag,
  }),
);

/** Where an uploaded photo is. The backend takes no link but an "https://" one. */
export type SnapshotPhoto = {
  fileId: string | null;
  link: string | null;
  backend?: string;
};

export type SnapshotLine = {
  id: string;
  text: string;
  checked: boolean;
  na: boolean;
  remark: string;
  photos: SnapshotPhoto[];
  /** The project merges these as phones do, in whatever order they send theirs. */
  verdicts?: Verdict[];
  deleted?: boolean;
};

export type SnapshotIssue = {
  id: string;
  title: string;
  detail: string | null;
  resolved: boolean;
  resolution: string | null;
  raised_on: string | null;
  work_log_id: string | null;
  check_id: string;
  /** Those of its line. */
  verdicts?: Verdict[];
};

/** The copy of a quality check that a linked document sends to its project. */
export type QualityCheckSnapshot = {
  id: string;
  projectId: string;
  stage: 'before' | 'during' | 'after';
  date: string;
  segmentRef?: string | null;
  segmentName?: string | null;
  floorName?: string | null;
  workLogId?: string | null;
  coverage?: string | null;
  qty?: number;
  unit?: string | null;
  lines: SnapshotLine[];
  note?: string | null;
  /** All of the segment. One whose line passes later than it failed is withdrawn. */
  issues?: SnapshotIssue[];
};

export type SyncedCheck = Awaited<ReturnType<typeof listQualityChecks>>[number];

const Synced = v
  .object({ new_issues: lenient(v.number(), 0) })
  .map(({ new_issues }) => ({ newIssues: new_issues }));

/** A repeat replaces the stored copy. */
export const syncQualityCheck = (check: QualityCheckSnapshot) =>
  call(
    'sync_quality_check',
    {
      p_id: check.id,
      p_project: check.projectId,
      p_stage: check.stage,
      p_date: check.date,
      p_segment_ref: check.segmentRef ?? null,
      p_segment_name: check.segmentName ?? null,
      p_floor_name: check.floorName ?? null,
      p_work_log_id: check.workLogId ?? null,
      p_coverage: check.coverage ?? null,
      p_qty: check.qty || 0,
      p_unit: check.unit ?? null,
      p_lines: check.lines,
      p_note: check.note || null,
      p_issues: check.issues ?? [],
    },
    Synced,
  );

function readLines(stored: unknown): SnapshotLine[] {
  const read = SnapshotLines.try(stored, { mode: 'strip' });
  return read.ok ? read.value.filter(({ deleted }) => !deleted) : [];
}

/** Oldest first. `day`: those of the segments with work on that day or with an open issue. */
export async function listQualityChecks(
  p_project: string,
  filter: { segmentRef?: string; workLogId?: string; day?: string } = {},
) {
  const checks = await call('list_quality_checks', {
    p_project,
    p_segment_ref: filter.segmentRef ?? null,
    p_work_log_id: filter.workLogId ?? null,
    p_day: filter.day ?? null,
  });
  return checks.map((check) => ({ ...check, lines: readLines(check.lines) }));
}
export const qualityChecksOf = query('qualityChecks', listQualityChecks);

const asPhoto = ({ fileId, link, backend }: SnapshotPhoto): Photo => ({
  id: '',
  localUri: '',
  driveFileId: fileId,
  driveLink: link,
  backend,
  status: 'uploaded',
  takenAt: '',
});

/** The address that shows the picture. */
export const snapshotPhotoUrl = (photo: SnapshotPhoto): string | null =>
  photoRemoteUrl(asPhoto(photo));

/** The photos of these checks that can be shown, in their order, as the gallery takes them. */
export function galleryPhotos(checks: readonly SyncedCheck[]): Photo[] {
  const photos: Photo[] = [];
  for (const check of checks)
    for (const line of check.lines)
      for (const photo of line.photos) {
        const driveLink = snapshotPhotoUrl(photo);
        const id = `${check.id}_${line.id}_${photos.length}`;
        if (driveLink) photos.push({ ...asPhoto(photo), id, driveLink, takenAt: check.check_date });
      }
  return photos;
}

export function lineState({ checked, na, remark }: SnapshotLine) {
  if (checked) return 'ticked';
  if (na) return 'na';
  return remark.trim() ? 'issue' : 'unanswered';
}
