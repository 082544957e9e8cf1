/*
 * Builds the two larger parts of a segment's report: a block for one check and the table of
 * issues. A check's rows start from the segment's own lines and look up each answer by id, so
 * unanswered lines still appear. Photos are reached only through the `PhotoAddress` that the
 * caller passes in, which lets the same block serve stored addresses and embedded pictures.
 */
import { prettyDate } from '#/i18n/days';
import { formatQty } from '#/i18n/numbers';
import { type Html, html, note, type PageColumn, table } from '#/platform/html';
import type {
  CheckInstance,
  Issue,
  LineResponse,
  Photo,
  Segment,
  Signature,
} from '#/qualitydocs/model/document';
import { answerPhotos } from '#/qualitydocs/model/photos';
import { stageLines } from '#/qualitydocs/model/segment';
import { shownSigners } from '#/qualitydocs/model/signatures';
import { POINT_COLUMNS, signerBox, typed } from './parts';

/** Where the page finds a photo; nothing for one that it can't show. */
export type PhotoAddress = (photo: Photo) => string | null | undefined;

/**
 * The order decides: a ticked line is OK even with a remark, and N/A comes next. Only a line with
 * neither becomes an issue through its remark, and a remark of mere spaces leaves `—`.
 */
function mark(response?: LineResponse) {
  if (response?.checked) return html`<span class="good">✔ OK</span>`;
  if (response?.na) return html`<span class="muted">N/A</span>`;
  return response?.remark.trim() ? html`<span class="bad">✘ Issue</span>` : '—';
}

function remarks(response: LineResponse | undefined, addressOf: PhotoAddress) {
  // `|| []` drops a photo without an address, so no broken image is printed.
  const photos = answerPhotos(response).flatMap((photo) => addressOf(photo) || []);
  const pictures = photos.map((address) => html`<img alt="" src="${address}">`);
  return html`${typed(response?.remark ?? '')}${photos.length > 0 && html`<div class="photos">${pictures}</div>`}`;
}

const signer = (one: Signature) =>
  signerBox(one, { Name: one.name, 'Desig.': one.designation, Date: prettyDate(one.date) });

/** One check, line by line, with its note and those who signed it. */
export function stageBlock(
  heading: string | Html,
  segment: Segment,
  check: CheckInstance | null,
  addressOf: PhotoAddress,
): Html {
  if (!check) return html`<h2>${heading}</h2><p class="muted">Not done yet.</p>`;
  // Only `during` checks cover a quantity; for the other stages this is `false` and prints
  // nothing.
  const quantity =
    check.stage === 'during' &&
    html`&nbsp;·&nbsp;<b>Qty:</b> ${formatQty(check.qtyCovered, segment.qtyUnit)}`;
  const rows = stageLines(segment, check.stage).map(({ id, text }) => {
    const response = check.responses[id];
    return { text, status: mark(response), remarks: remarks(response, addressOf) };
  });
  // A role alone is not enough here: without name, designation or drawing the signer gets no box.
  const signed = shownSigners(check.signatures).filter(
    (one) => one.name || one.designation || one.paths.length,
  );
  return html`<h2>${heading} <span class="tag">📅 ${prettyDate(check.date)}${quantity}</span></h2>
${table(POINT_COLUMNS, [{ rows }])}
${check.note && note(html`<b>Note:</b> ${typed(check.note)}`)}
${signed.length > 0 && html`<div class="signers">${signed.map(signer)}</div>`}`;
}

const standing = ({ resolved, resolvedAt }: Issue) =>
  resolved
    ? html`<span class="good">Resolved <time>${prettyDate(resolvedAt)}</time></span>`
    : html`<span class="bad">OPEN</span>`;

const ISSUE_COLUMNS: PageColumn<Issue>[] = [
  { title: 'Item', cell: (issue) => typed(issue.itemText) },
  { title: 'Stage', cell: (issue) => issue.stage, middle: true, width: 54 },
  { title: 'Raised', cell: (issue) => prettyDate(issue.raisedAt), middle: true, width: 70 },
  { title: 'Remark', cell: (issue) => typed(issue.remark) },
  { title: 'Status', cell: standing, middle: true, width: 90 },
];

/**
 * The heading is printed even for an empty list, so the caller checks the length first.
 */
export const issuesLog = (issues: Issue[]): Html => html`<h2>Issues log</h2>
${table(ISSUE_COLUMNS, [{ rows: issues }])}`;
