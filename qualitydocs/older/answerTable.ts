import { type Html, html, htmlPage } from '#/platform/html';
import { grid, typed } from '../report/parts';
import { REPORT_STYLE } from '../report/style';
import type { ChecklistAnswer } from '../templates/singleChecklist';
import { numbered } from './progress';

export type AnsweredSection = {
  label: string;
  items: ({ text: string } & Partial<ChecklistAnswer>)[];
};

const MARKS = new Map([
  ['yes', html`<span class="good">✔ YES</span>`],
  ['na', html`<span class="na">N/A</span>`],
  ['ns', html`<span class="bad">✘ N/S</span>`],
]);

/** A checklist with its answers, numbered through. */
export const answerTable = (sections: AnsweredSection[]): Html =>
  grid(
    { Sr: 30, Description: 'rest', Status: 60, Remarks: 160 },
    numbered(sections).flatMap(({ label, items, first }) => [
      ...(label
        ? [html`<tr class="group"><td colspan="4">${typed(label.toUpperCase())}</td></tr>`]
        : []),
      ...items.map(
        ({ text, status, remark = '' }, at) => html`<tr>
<td class="mid">${first + at}</td>
<td>${typed(text)}</td>
<td class="mid">${MARKS.get(status ?? '') ?? '—'}</td>
<td>${typed(remark)}</td>
</tr>`,
      ),
    ]),
  );

const STYLE = `${REPORT_STYLE}
.group td { color: #0D0D63; background: #e8e8ff }
.signer svg { height: 46px }
.by-hand { height: 40px }
`;

/** The page around such tables. */
export const answerPage = (title: string, content: Html, style = ''): string =>
  htmlPage(title, content, STYLE + style);
