// Quotations live on this phone only.
import { timestamp } from '#/platform/clock';
import { inTurn } from '#/platform/inTurn';
import { store } from '#/platform/store';
import { query } from '#/shell/data/queries';
import { phoneTable, phoneValue } from '#/shell/storage/phone';
import { BusinessProfile, newId, Quotation, QuotationMeta, toMeta } from './quotation';
import { getTemplate } from './templates/templates';

const INDEX = 'quotation.index';
const COUNTER = 'quotation.counter';

const table = phoneTable({
  index: INDEX,
  keyOf: (id) => `quotation.q.${id}`,
  shape: Quotation,
  summary: toMeta,
  summaryShape: QuotationMeta,
});
const profile = phoneValue('quotation.profile', BusinessProfile.nullable(), null);

/** The calls run in the order in which they were made, so the newest text is the one that stays. */
const queued = <T>(work: () => Promise<T>) => inTurn('quotations', work);
const put = (quotation: Quotation) => table.save({ ...quotation, updatedAt: timestamp() });

export async function listQuotations(): Promise<QuotationMeta[]> {
  const listed = await queued(table.list).catch(() => []);
  return listed.sort(
    (a, b) => Number(a.updatedAt < b.updatedAt) - Number(a.updatedAt > b.updatedAt),
  );
}
/** Named after the index, whose every change then loads it again. */
export const savedQuotations = query(INDEX, listQuotations);

export const getQuotation = (id: string) => queued(() => table.get(id)).catch(() => null);
export const saveQuotation = (quotation: Quotation) => queued(() => put(quotation));
export const deleteQuotation = (id: string) => queued(() => table.remove(id));

/** Changes these fields of what is stored now. Where nothing is, it stores `otherwise`, if given. */
export const patchQuotation = (id: string, patch: Partial<Quotation>, otherwise?: Quotation) =>
  queued(async () => {
    const stored = (await table.get(id)) ?? otherwise;
    if (stored) await put({ ...stored, ...patch });
  });

export const getBusinessProfile = profile.get;
export const saveBusinessProfile = profile.set;
export const businessProfile = profile.query;

/** Never a number that a listed quotation has, also where the counter is damaged or fell behind. */
export const nextQuoteNumber = (): Promise<string> =>
  queued(async () => {
    const counter = await store.get(COUNTER).catch(() => undefined);
    const listed = await table.list().catch(() => []);
    const used = [counter, ...listed.map(({ number }) => number.replace('QTN-', ''))];
    const next = 1 + Math.max(...used.map((text) => (/^\d+$/.test(text ?? '') ? Number(text) : 0)));
    // A counter that could not be read may be further on.
    if (counter !== undefined) await store.set(COUNTER, String(next)).catch(() => {});
    return `QTN-${String(next).padStart(4, '0')}`;
  });

async function freshDraft() {
  const createdAt = timestamp();
  const number = await nextQuoteNumber();
  return { id: newId(), number, status: 'draft', createdAt, updatedAt: createdAt } as const;
}

/** Takes a number, but stores nothing yet. An unknown key gives the blank template. */
export async function newQuotation(templateKey?: string): Promise<Quotation> {
  const template = getTemplate(templateKey);
  if (!template) return newQuotation('blank');
  return {
    ...(await freshDraft()),
    templateKey: template.key,
    templateName: template.name,
    from: (await getBusinessProfile()) ?? { name: '' },
    clientName: '',
    clientPhone: '',
    clientAddress: '',
    siteAddress: '',
    title: template.key === 'blank' ? '' : template.name,
    scope: template.scope,
    items: template.items.map((item) => ({ ...item, id: newId() })),
    discountPct: 0,
    taxPct: template.defaultTaxPct,
    qualityWorkIds: [...template.qualityWorkIds],
    qualityLevel: 'basic',
    paymentTerms: template.paymentTerms,
    terms: [...template.terms],
    notes: '',
    validityDays: template.validityDays,
  };
}

/** The stored copy; null where there is nothing to copy. */
export async function duplicateQuotation(id: string): Promise<Quotation | null> {
  const source = await getQuotation(id);
  if (!source) return null;
  const copy = { ...source, ...(await freshDraft()), title: `${source.title} (copy)` };
  await saveQuotation(copy);
  return copy;
}
