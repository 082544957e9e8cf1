// The exports answer false where the phone can't share, and throw what fails.

import { prettyDate } from '#/i18n/days';
import { formatQty } from '#/i18n/numbers';
import { sharePdf } from '#/platform/files';
import { facts, type Html, html, note } from '#/platform/html';
import { safeFileName } from '#/platform/safeFileName';
import { footer, reportHead, reportPage, signerBox, typed } from '#/qualitydocs/report/parts';
import { answerTable } from './answerTable';
import type { ProjectV1, WorkV1 } from './model';
import { unitNumbers, unitProgress, workProgress } from './progress';

/**
 * Both reports use this. A unit nobody has answered has no entry in `work.units`; its points are
 * still listed, just without a status.
 */
function answers(work: WorkV1, n: number): Html {
  const unit = work.units[n];
  // A name or a drawing counts as signed. A signer with only a role is dropped, and a drawing
  // without a name shows as `—`.
  const signed = (unit?.signatures ?? [])
    .filter(({ name, paths }) => name || paths.length > 0)
    .map(({ name, role }) => [name || '—', role && html` (${role})`]);
  const sections = work.sections.map(({ label, items }) => ({
    label,
    items: items.map(({ id, text }) => ({ text, ...unit?.responses[id] })),
  }));
  return html`${answerTable(sections)}
${signed.length > 0 && note(['Signed: ', signed.map((one, at) => [at > 0 && ' \u00a0·\u00a0 ', one])])}`;
}

/**
 * The percentage is that of the answered points: 2 of 3 gives 67%.
 */
export const unitBlockHtml = (work: WorkV1, n: number): Html =>
  html`<h2>${typed(work.unit)} #${n} <span class="accent">${unitProgress(work, n).pct}%</span></h2>
${answers(work, n)}`;

export function buildWorkHtml(project: ProjectV1, floorName: string, work: WorkV1): string {
  const { executedQty, unitsComplete } = workProgress(work);
  const meta = facts({
    Project: project.name,
    Location: project.location,
    Floor: floorName,
    Checklist: work.checklistTitle,
    Qty: `${formatQty(executedQty)}/${formatQty(work.totalQty, work.unit)}`,
    'Units checked': `${unitsComplete}/${executedQty}`,
  });
  // Blocks follow the whole executed quantity, not the stored answers: at 2.7 there are units 1
  // and 2, and answers kept for unit 3 don't show.
  const units = unitNumbers(executedQty).map((n) => unitBlockHtml(work, n));
  return reportPage(
    work.name,
    html`${reportHead('QC — Work Report', typed(work.name))}
${meta}
${units.length > 0 ? units : html`<p>No executed units yet.</p>`}
${footer()}`,
  );
}

export function buildUnitHtml(work: WorkV1, n: number): string {
  // Unlike the `Signed:` line, this filters nobody out, so a signer with only a role still gets a
  // box.
  const boxes = work.units[n]?.signatures.map((one) =>
    signerBox(one, { Name: one.name, Date: prettyDate(one.date) }),
  );
  return reportPage(
    `${work.name} #${n}`,
    html`${reportHead('QC', html`${typed(work.name)} — ${typed(work.unit)} #${n}`)}
${answers(work, n)}
<div class="signers">${boxes}</div>`,
  );
}

/**
 * `checklist` stands in when nothing of the work's name can be used in a file name.
 */
const fileName = (work: WorkV1) => `QC-${safeFileName(work.name, 'checklist')}`;

export const exportWorkPdf = async (
  project: ProjectV1,
  floorName: string,
  work: WorkV1,
): Promise<boolean> =>
  sharePdf(buildWorkHtml(project, floorName, work), `${fileName(work)}.pdf`, work.name);

/**
 * The unit number keeps files of the same work apart, as in `QC-footings-2.pdf`.
 */
export const exportUnitPdf = async (work: WorkV1, n: number): Promise<boolean> =>
  sharePdf(buildUnitHtml(work, n), `${fileName(work)}-${n}.pdf`, `${work.name} #${n}`);
