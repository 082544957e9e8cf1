import * as v from '@badrap/valita';
import { now } from '#/platform/clock';
import type { Stage } from '#/qualitydocs/model/document';
import { phoneValue } from '#/shell/storage/phone';
import { type ChecklistTemplate, templateShape } from './template';

export const DEFAULT_GROUP = 'My Checklists';

const section = (label: string, texts: readonly string[]) => ({
  label,
  items: texts
    // A list number goes; the "1." of "1.5 m cover" is none.
    .map((text) => ({ text: text.replace(/^\s*\d+(\)|\.(?!\d))/, '').trim() }))
    .filter(({ text }) => text !== ''),
});

export const buildCustomChecklist = (
  title: string,
  group: string,
  { before, during, after }: Record<Stage, readonly string[]>,
): ChecklistTemplate => ({
  id: `custom_${now()}`,
  title: title.trim(),
  icon: '📝',
  group: group.trim() || DEFAULT_GROUP,
  sections: [
    section('Before work — Kaam se pehle', before),
    section('During work — Kaam ke dauran', during),
    section('After work — Kaam ke baad', after),
  ],
});

// One list for all users of the phone, the last saved first. A failed change is thrown.
const stored = phoneValue<ChecklistTemplate[]>('quality.custom.index', v.array(templateShape), []);

export const listCustomChecklists = stored.get;

/** The list for `useData`. */
export const customChecklists = stored.query;

export async function saveCustomChecklist(template: ChecklistTemplate): Promise<void> {
  await stored.update((all) => [template, ...all.filter(({ id }) => id !== template.id)]);
}

export async function deleteCustomChecklist(templateId: string): Promise<void> {
  await stored.update((all) => all.filter(({ id }) => id !== templateId));
}
