/*
 * Turns answered checklist sections into a report table, with a coloured mark for a known status
 * and a dash for a point without one.
 */
import { type Html, html, table } from '#/platform/html';
import { POINT_COLUMNS, typed } from '#/qualitydocs/report/parts';
import type { ChecklistAnswer } from '#/qualitydocs/templates/singleChecklist';

/**
 * The answer's fields are optional because an unanswered point brings only its text.
 */
export type AnsweredSection = {
  label: string;
  items: ({ text: string } & Partial<ChecklistAnswer>)[];
};

const MARKS = new Map([
  ['yes', html`<span class="good">✔ YES</span>`],
  ['na', html`<span class="muted">N/A</span>`],
  ['ns', html`<span class="bad">✘ N/S</span>`],
]);

/** A checklist with its answers, numbered through. */
export const answerTable = (sections: AnsweredSection[]): Html =>
  table(
    POINT_COLUMNS,
    sections.map(({ label, items }) => ({
      title: label.toUpperCase(),
      rows: items.map(({ text, status, remark = '' }) => ({
        text,
        status: MARKS.get(status ?? '') ?? '—',
        remarks: typed(remark),
      })),
    })),
  );
