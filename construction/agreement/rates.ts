import * as v from '@badrap/valita';
import { todayStr } from '#/i18n/days';
import { ask, backend } from '#/shell/data/backend';
import { call } from '#/shell/data/call';
import { lenient } from '#/shell/data/lenient';
import { query } from '#/shell/data/queries';
import { retryIds } from '#/shell/data/useRetryId';

const MaterialRateItem = v.object({
  material_key: v.string(),
  label: lenient(v.string(), ''),
  unit: lenient(v.string(), ''),
  rate: v.number(),
  brand: lenient(v.string(), null),
});
export const MaterialRateItems = v.array(MaterialRateItem);

export type MaterialRateItem = v.Infer<typeof MaterialRateItem>;
export type LockedMaterialRate = Awaited<ReturnType<typeof listLockedRates>>[number];
export type EscalationEvent = Awaited<ReturnType<typeof listEscalations>>[number];
export type MaterialRateTemplate = Awaited<ReturnType<typeof listMaterialTemplates>>[number];

/** In the order in which they were saved. */
export const listLockedRates = (projectId: string) =>
  ask(
    backend.from('locked_material_rates').select().eq('project_id', projectId).order('locked_at'),
  );
export const lockedRatesOf = query('lockedRates', listLockedRates);

/**
 * Takes the whole list: a rate that is not in it is removed. Refused when the stored rates are no longer
 * those that were `seen`, by the times at which they were locked.
 */
export const setLockedRates = (
  p_project: string,
  p_rates: MaterialRateItem[],
  seen: string[] | null = null,
) => call('set_locked_rates', { p_project, p_rates, p_source: null, p_seen: seen });

export const deleteLockedRate = (p_id: string) => call('delete_locked_rate', { p_id });

export const listEscalations = (projectId: string) =>
  ask(
    backend
      .from('rate_escalation_events')
      .select()
      .eq('project_id', projectId)
      .order('created_at', { ascending: false })
      .order('id'),
  );
export const escalationsOf = query('escalations', listEscalations);

/** Gives the id for the `event_ids` of its proposal. It is pending until the client accepts that. */
export const addEscalation = (event: {
  projectId: string;
  materialKey: string;
  oldRate: number;
  newRate: number;
  qty: number;
  label?: string | null;
  effectiveOn?: string | null;
  status?: 'pending';
}) =>
  call('add_escalation', {
    p_project: event.projectId,
    p_material_key: event.materialKey,
    p_old: event.oldRate,
    p_new: event.newRate,
    p_qty: event.qty,
    p_label: event.label ?? null,
    p_effective_on: event.effectiveOn ?? null,
    p_status: event.status ?? 'pending',
  });

/** The rate lists that an organisation keeps for its next projects. */
export async function listMaterialTemplates(p_org: string) {
  const templates = await call('list_material_templates', { p_org });
  return templates.map((template) => ({
    ...template,
    items: MaterialRateItems.parse(template.items, { mode: 'strip' }),
  }));
}
export const materialTemplatesOf = query('materialTemplates', listMaterialTemplates);

const onceSaved = retryIds();

/** Makes a new one; tried again on the same day, the same one. */
export const saveMaterialTemplate = (template: {
  orgId: string;
  name: string;
  slabRate?: number | null;
  items: MaterialRateItem[];
}) =>
  onceSaved([todayStr(), template], (p_id) =>
    call('save_material_template', {
      p_id,
      p_org: template.orgId,
      p_name: template.name,
      p_slab_rate: template.slabRate ?? null,
      p_items: template.items,
    }),
  );

export const deleteMaterialTemplate = (p_id: string) => call('delete_material_template', { p_id });
