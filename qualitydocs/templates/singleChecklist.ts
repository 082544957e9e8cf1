/*
 * Keeps the answers, project details and signatures of one checklist on the phone, and counts how
 * far it is answered. Loading merges what is stored over a fresh empty state, so callers get a
 * complete state even from an old, partial or absent record. Answers are found by the position of
 * their point in the template, and progress is counted from the template's points, so answers to
 * points it doesn't have are ignored.
 */
import * as v from '@badrap/valita';
import { todayStr } from '#/i18n/days';
import { timestamp } from '#/platform/clock';
import { signatureShape } from '#/qualitydocs/model/document';
import { emptySignature, QC_ROLES } from '#/qualitydocs/model/signatures';
import { phoneValue } from '#/shell/storage/phone';
import type { ChecklistTemplate } from './template';

// One template filled in on its own, outside any document.

export const answerShape = v.object({
  /** "yes", "na" or "ns", which is the failing answer; anything empty is no answer. */
  status: v.string().nullable().optional(),
  remark: v.string().optional(() => ''),
});
export type ChecklistAnswer = v.Infer<typeof answerShape>;

/**
 * Both numbers count from zero: the second point of the first section is "0|1". Stored answers
 * depend on this form.
 */
export const itemKey = (section: number, point: number): string => `${section}|${point}`;

export const emptyProject = () => ({
  project: '',
  location: '',
  date: todayStr(),
  drawing: '',
  contractor: '',
  rev: '',
});

/**
 * A function and not a constant, so that each checklist gets its own objects and the current day.
 */
export const emptyState = () => ({
  responses: {} as Record<string, ChecklistAnswer>,
  project: emptyProject(),
  signatures: QC_ROLES.map((role) => emptySignature(role)),
});
export type ChecklistState = ReturnType<typeof emptyState>;

/** How far a checklist is answered, from the status of each of its points. */
export function tally(statuses: readonly ChecklistAnswer['status'][]) {
  const count = (wanted: string) => statuses.filter((status) => status === wanted).length;
  // Any status that isn't empty counts as done, so an unknown one raises done but none of yes, na
  // and ns.
  const [done, total] = [statuses.filter(Boolean).length, statuses.length];
  // No points give 0 instead of NaN. As it is rounded, 199 of 200 also gives 100: compare done
  // with total to learn whether all is answered.
  const pct = total > 0 ? Math.round((done * 100) / total) : 0;
  return { done, total, yes: count('yes'), na: count('na'), ns: count('ns'), pct };
}

/** Counts over the full variant, also where the template has a basic one. */
export const checklistProgress = (
  template: Pick<ChecklistTemplate, 'sections'>,
  responses: Record<string, ChecklistAnswer>,
) =>
  tally(
    template.sections.flatMap(({ items }, section) =>
      items.map((_, point) => responses[itemKey(section, point)]?.status),
    ),
  );

/**
 * Each part is optional, so that a record with only some of them still loads.
 */
const storedShape = v.object({
  responses: v.record(answerShape).optional(),
  project: v.record(v.string()).optional(),
  signatures: v.array(signatureShape).optional(),
  updatedAt: v.string().optional(),
});

const stored = (templateId: string) =>
  phoneValue<v.Infer<typeof storedShape> | null>(`quality.${templateId}`, storedShape, null);

export async function loadChecklistState(templateId: string): Promise<ChecklistState> {
  const state = await stored(templateId).get();
  if (!state) return emptyState();
  // Signatures are matched to roles by position. The list gets one entry for each role, however
  // many are stored.
  return {
    responses: state.responses ?? {},
    project: { ...emptyProject(), ...state.project },
    signatures: QC_ROLES.map((_, at) => state.signatures?.[at] ?? emptySignature()),
  };
}

/**
 * A rejected write is swallowed, so a resolved promise is no proof that the state was stored.
 */
export async function saveChecklistState(templateId: string, state: ChecklistState): Promise<void> {
  await stored(templateId)
    .set({ ...state, updatedAt: timestamp() })
    .catch(() => {});
}
