// One template that was filled in on its own, as a page and as plain text.
import { prettyDate } from '#/i18n/days';
import { sharePdf, shareText } from '#/platform/files';
import { facts, html } from '#/platform/html';
import { safeFileName } from '#/platform/safeFileName';
import { emptySignature, QC_ROLES } from '#/qualitydocs/model/signatures';
import { footer, reportHead, reportPage, signerBox, typed } from '#/qualitydocs/report/parts';
import {
  type ChecklistState,
  checklistProgress,
  itemKey,
} from '#/qualitydocs/templates/singleChecklist';
import { type ChecklistTemplate, normalizeSectionItems } from '#/qualitydocs/templates/template';
import { type AnsweredSection, answerTable } from './answerTable';
import { numbered } from './progress';

/**
 * Marks a sign-off entry that has no value.
 */
const BLANK = '________';

/**
 * Gathers what the page and the plain text share, so both show the same counts, points and
 * signers. Dates stay as stored here; the HTML builder makes them pretty, and the text prints them
 * unchanged.
 */
function contents(template: ChecklistTemplate, state: ChecklistState) {
  const { done, total, pct, yes, na, ns } = checklistProgress(template, state.responses);
  const { project, location, date, drawing, contractor } = state.project;
  // Responses are looked up by the index of the section and of the point in its normalised list,
  // so reordering a template's points would shift the answers. A point without a response spreads
  // undefined, which adds no fields.
  return {
    header: {
      Project: project,
      Location: location,
      Date: date,
      Drawing: drawing,
      Contractor: contractor,
    },
    progress: `Progress: ${done}/${total} (${pct}%)`,
    counts: [`YES:${yes}`, `N/A:${na}`, `N/S:${ns}`],
    sections: template.sections.map(
      ({ label, items }, section): AnsweredSection => ({
        label,
        items: normalizeSectionItems(items).map(({ text }, at) => ({
          text,
          ...state.responses[itemKey(section, at)],
        })),
      }),
    ),
    signers: QC_ROLES.map((role, at) => {
      // Signatures belong to the roles by index, and a missing one is replaced by a blank. `role`
      // comes last so that the fixed role wins over a stored one.
      const signer = { ...(state.signatures[at] ?? emptySignature()), role };
      return {
        signer,
        lines: { Name: signer.name, Designation: signer.designation, Date: signer.date },
      };
    }),
  };
}

export function buildQualityHtml(template: ChecklistTemplate, state: ChecklistState): string {
  const { header, progress, counts, sections, signers } = contents(template, state);
  // The second `Date` overwrites the raw value but keeps its position, as an object key stays
  // where it was first set. The facts in the header rely on the same.
  const boxes = signers.map(({ signer, lines }) =>
    signerBox(signer, { ...lines, Date: prettyDate(lines.Date) }, BLANK),
  );
  return reportPage(
    template.title,
    html`${reportHead('QC', typed(template.title))}
${facts({ ...header, Date: prettyDate(header.Date), Rev: state.project.rev })}
<h2>${[progress, ...counts].join(' \u00a0 ')}</h2>
${answerTable(sections)}
<div class="signers">${boxes}</div>
${footer()}`,
  );
}

/**
 * These keys match those of the marks in the HTML table; a new status needs an entry in both.
 */
const TAGS = new Map([
  ['yes', '[✔ YES]'],
  ['na', '[- N/A]'],
  ['ns', '[✘ N/S]'],
]);

export function buildQualityTxt(template: ChecklistTemplate, state: ChecklistState): string {
  const { header, progress, counts, sections, signers } = contents(template, state);
  const [thick, thin] = ['='.repeat(60), '-'.repeat(60)];
  // Padding to 11 lines up the colons, as the longest label, Contractor, has 10 characters.
  const meta = Object.entries({ ...header, 'Rev. No.': state.project.rev }).map(
    ([label, value]) => `${label.padEnd(11)}: ${value || '-'}`,
  );
  // A section without a label gets no heading, but its points are still listed. The empty string
  // before a heading leaves a blank line.
  const points = numbered(sections).flatMap(({ label, items, first }) => [
    ...(label ? ['', `> ${label.toUpperCase()}`] : []),
    ...items.map(({ text, status, remark }, at) => {
      // With `first` 6, the third point of a section prints as 008. A point without a known status
      // gets the dashed tag.
      const line = `${`${first + at}`.padStart(3, '0')}. ${TAGS.get(status ?? '') ?? '[ --- ]'} ${text}`;
      return remark ? `${line} | ${remark}` : line;
    }),
  ]);
  const signOff = signers.flatMap(({ signer, lines }) => {
    const fields = Object.entries(lines).map(([label, value]) => `${label}: ${value || BLANK}`);
    return ['', signer.role, `  ${fields.join('   ')}`];
  });
  // Lines within a block are joined by one line break and the blocks by two, which sets a blank
  // line between them.
  return [
    [thick, `  QUENDALIX QC CHECKLIST — ${template.title}`, thick],
    meta,
    [`${progress} | ${counts.join(' ')}`, thin, ...points],
    [thin, 'SIGN-OFF', ...signOff],
  ]
    .map((lines) => lines.join('\n'))
    .join('\n\n');
}

/**
 * Both exports take their name from here, so they differ only in the extension.
 */
const fileName = ({ title }: ChecklistTemplate) => safeFileName(title, 'checklist');

export const exportQualityPdf = (
  template: ChecklistTemplate,
  state: ChecklistState,
): Promise<boolean> =>
  sharePdf(buildQualityHtml(template, state), `${fileName(template)}.pdf`, template.title);

export const exportQualityTxt = (
  template: ChecklistTemplate,
  state: ChecklistState,
): Promise<boolean> =>
  shareText(
    `${fileName(template)}.txt`,
    'text/plain',
    buildQualityTxt(template, state),
    template.title,
  );
