import { prettyDate } from '#/i18n/days';
import { formatQty } from '#/i18n/numbers';
import { sharePdf } from '#/platform/files';
import { facts, html } from '#/platform/html';
import { isOnPhone, thumbnailOf } from '#/platform/photo';
import { safeFileName } from '#/platform/safeFileName';
import { visitsByDate } from '#/qualitydocs/model/checks';
import type { Photo, ProjectV2, Segment } from '#/qualitydocs/model/document';
import { checkPhotos, photoRemoteUrl } from '#/qualitydocs/model/photos';
import { segmentProgress, statusLabel } from '#/qualitydocs/model/progress';
import { issuesLog, type PhotoAddress, stageBlock } from './blocks';
import { footer, reportHead, reportPage, typed } from './parts';

/** The checks that go into a report. Without a selection all do. */
export type ReportSelection = { before: boolean; after: boolean; duringIds: readonly string[] };

/** `before` and `after` are false when left out, and null when not done yet. */
const chosenChecks = (segment: Segment, selection?: ReportSelection) => ({
  before: (selection?.before ?? true) && segment.beforeCheck,
  visits: visitsByDate(segment).filter(({ id }) => selection?.duringIds.includes(id) ?? true),
  after: (selection?.after ?? true) && segment.afterCheck,
});

const storedAddress: PhotoAddress = (photo) =>
  (photo.status === 'uploaded' && photoRemoteUrl(photo)) || photo.localUri;

/** The quality report of one activity, as a page to print. */
export function buildSegmentHtml(
  project: ProjectV2,
  subProjectName: string,
  floorName: string,
  segment: Segment,
  selection?: ReportSelection,
  addressOf = storedAddress,
): string {
  const { before, visits, after } = chosenChecks(segment, selection);
  const { status, qtyDone, totalQty, pct, openIssueCount } = segmentProgress(segment);
  const meta = facts({
    Project: project.name,
    Location: project.location,
    'Sub-project': subProjectName,
    Floor: floorName,
    Checklist: segment.checklistTitle,
    Progress: `${formatQty(qtyDone)}/${formatQty(totalQty, segment.qtyUnit)} (${pct}%)`,
    'During visits': `${visits.length}`,
    'Open issues': `${openIssueCount}`,
    Date: prettyDate(project.date),
  });
  const during = visits.map((visit, at) => {
    const coverage = visit.coverage && html` (${typed(visit.coverage)})`;
    return stageBlock(html`② During — visit ${at + 1}${coverage}`, segment, visit, addressOf);
  });
  const title = html`${typed(segment.name)} <span class="accent">(${statusLabel(status)})</span>`;
  const content = html`${reportHead('QC — Segment Report', title)}
${meta}
${before !== false && stageBlock('① Before — start approval', segment, before, addressOf)}
${during}
${after !== false && stageBlock('③ After — completion', segment, after, addressOf)}
${segment.openIssues.length > 0 && issuesLog(segment.openIssues)}
${footer()}`;
  return reportPage(`${segment.name} — QC report`, content);
}

/**
 * Prints the report and opens the share sheet; false where the phone can't share. A failure is thrown.
 * The phone's own photos go into the page itself, made small: the printer reads no files, and there
 * may be no network.
 */
export async function exportSegmentPdf(
  project: ProjectV2,
  subProjectName: string,
  floorName: string,
  segment: Segment,
  selection?: ReportSelection,
): Promise<boolean> {
  const { before, visits, after } = chosenChecks(segment, selection);
  const photos = [before, ...visits, after].flatMap((check) => (check ? checkPhotos(check) : []));
  const embedded = new Map<Photo, string | null>();
  // One after the other: a report may hold a hundred, and each takes memory while it is open.
  for (const photo of photos) {
    if (isOnPhone(photo.localUri)) embedded.set(photo, await thumbnailOf(photo.localUri));
  }
  const addressOf: PhotoAddress = (photo) => embedded.get(photo) ?? storedAddress(photo);
  return sharePdf(
    buildSegmentHtml(project, subProjectName, floorName, segment, selection, addressOf),
    `QC-${safeFileName(segment.name, 'segment')}.pdf`,
    `${segment.name} — QC report`,
  );
}
