// A project holds floors, a floor works, and a work its own checklist, which is answered once for
// every executed unit: footing #1, footing #2, …

import * as v from '@badrap/valita';
import { todayStr } from '#/i18n/days';
import { timestamp } from '#/platform/clock';
import { signatureShape } from '#/qualitydocs/model/document';
import { emptySignature, QC_ROLES } from '#/qualitydocs/model/signatures';
import { lineId, uid } from '#/qualitydocs/model/stamps';
import { type ChecklistSection, normalizeSectionItems } from '#/qualitydocs/templates/template';

const response = v.object({
  status: v.union(v.literal('yes'), v.literal('na'), v.literal('ns'), v.null()),
  remark: v.string(),
});
export type UnitResponse = v.Infer<typeof response>;
export const UNANSWERED: UnitResponse = { status: null, remark: '' };

const unit = v.object({
  /** By the id of the point, so that an answer follows it. Those of deleted points don't count. */
  responses: v.record(response),
  signatures: v.array(signatureShape),
});
export type UnitV1 = v.Infer<typeof unit>;

const item = v.object({ id: v.string(), text: v.string() });
export type WorkItem = v.Infer<typeof item>;

const work = v.object({
  id: v.string(),
  name: v.string(),
  checklistTitle: v.string(),
  icon: v.string(),
  unit: v.string(),
  totalQty: v.number(),
  executedQty: v.number(),
  sections: v.array(v.object({ label: v.string(), items: v.array(item) })),
  /** By their number; only those that were touched. They outlast a lowered quantity. */
  units: v.record(unit),
});
export type WorkV1 = v.Infer<typeof work>;

const floor = v.object({ id: v.string(), name: v.string(), works: v.array(work) });
export type FloorV1 = v.Infer<typeof floor>;

export const projectShape = v.object({
  id: v.string(),
  name: v.string(),
  location: v.string(),
  client: v.string(),
  date: v.string(),
  floors: v.array(floor),
  updatedAt: v.string(),
});
export type ProjectV1 = v.Infer<typeof projectShape>;

export const summaryShape = projectShape.pick('id', 'name', 'location', 'updatedAt');
export type ProjectV1Summary = v.Infer<typeof summaryShape>;

export const newProject = (name: string, location = '', client = ''): ProjectV1 => ({
  id: uid(),
  name,
  location,
  client,
  date: todayStr(),
  floors: [],
  updatedAt: timestamp(),
});

export const newFloor = (name: string): FloorV1 => ({ id: uid(), name, works: [] });

export const newItem = (text: string): WorkItem => ({ id: lineId(), text });

export const newWork = (
  fields: Omit<WorkV1, 'id' | 'sections' | 'units'> & { sections: readonly ChecklistSection[] },
): WorkV1 => ({
  ...fields,
  id: uid(),
  units: {},
  sections: fields.sections.map(({ label, items }) => ({
    label,
    items: normalizeSectionItems(items).map(({ text }) => newItem(text)),
  })),
});

export const newUnit = (): UnitV1 => ({
  responses: {},
  signatures: QC_ROLES.map((role) => emptySignature(role)),
});
