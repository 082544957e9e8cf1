import { fmt } from '#/i18n/numbers';
import { type Html, html } from '#/platform/html';
import type {
  CheckInstance,
  Issue,
  LineResponse,
  Photo,
  Segment,
  Signature,
} from '../model/document';
import { stageLines } from '../model/segment';
import { grid, signerBox, typed } from './parts';

/** Where the page finds a photo; nothing for one that it can't show. */
export type PhotoAddress = (photo: Photo) => string | null | undefined;

function mark(response?: LineResponse) {
  if (response?.checked) return html`<span class="good">✔ OK</span>`;
  if (response?.na) return html`<span class="na">N/A</span>`;
  return response?.remark.trim() ? html`<span class="bad">✘ Issue</span>` : '—';
}

function remarks(response: LineResponse, addressOf: PhotoAddress) {
  const photos = response.photos.flatMap((photo) => addressOf(photo) || []);
  return [
    typed(response.remark),
    photos.length > 0 &&
      html`<div class="photos">${photos.map((address) => html`<img alt="" src="${address}">`)}</div>`,
  ];
}

const signer = (one: Signature) =>
  signerBox(one, { Name: one.name, 'Desig.': one.designation, Date: one.date });

/** One check, line by line, with its note and those who signed it. */
export function stageBlock(
  heading: string | Html,
  segment: Segment,
  check: CheckInstance | null,
  addressOf: PhotoAddress,
): Html {
  if (!check) return html`<h2>${heading}</h2><p class="muted">Not done yet.</p>`;
  const quantity =
    check.stage === 'during' &&
    html`&nbsp;·&nbsp;<b>Qty:</b> ${fmt(check.qtyCovered, 3)} ${segment.qtyUnit}`;
  const rows = stageLines(segment, check.stage).map(({ id, text }, at) => {
    const response = check.responses[id];
    return html`<tr>
<td class="mid">${at + 1}</td>
<td>${typed(text)}</td>
<td class="mid">${mark(response)}</td>
<td>${response && remarks(response, addressOf)}</td>
</tr>`;
  });
  const signed = check.signatures.filter((one) => one.name || one.designation || one.paths.length);
  return html`<h2>${heading} <span class="tag">📅 ${check.date}${quantity}</span></h2>
${grid({ Sr: 30, Description: 'rest', Status: 60, Remarks: 140 }, rows)}
${check.note && html`<p class="note"><b>Note:</b> ${typed(check.note)}</p>`}
${signed.length > 0 && html`<div class="signers">${signed.map(signer)}</div>`}`;
}

export function issuesLog(issues: Issue[]): Html {
  const rows = issues.map(
    (issue) => html`<tr>
<td>${typed(issue.itemText)}</td>
<td class="mid">${issue.stage}</td>
<td class="mid">${issue.raisedAt}</td>
<td>${typed(issue.remark)}</td>
${issue.resolved ? html`<td class="mid good">Resolved <time>${issue.resolvedAt}</time></td>` : html`<td class="mid bad">OPEN</td>`}
</tr>`,
  );
  return html`<h2>Issues log</h2>
${grid({ Item: 'rest', Stage: 54, Raised: 70, Remark: 'rest', Status: 90 }, rows)}`;
}
