/*
 * Holds the backend calls of a material purchase, from the request through quotation, receipt and
 * invoice to payment. Reads go straight to the tables, newest first; changes go through named
 * backend functions, which receive the whole step in one call. Requests are read in pages, and
 * their stored items are checked on the way in because they arrive as untyped data. Optional
 * inputs mostly become explicit nulls, while the id of a repeatable step is passed on as given.
 */
import * as v from '@badrap/valita';
import { formatQty } from '#/i18n/numbers';
import { ask, backend } from '#/shell/data/backend';
import { call } from '#/shell/data/call';
import { history, NEWEST } from '#/shell/data/history';
import { lenient } from '#/shell/data/lenient';
import { query } from '#/shell/data/queries';
import { uploadToBucket } from '#/shell/data/uploadToBucket';
import { explainer } from '#/shell/errors/humanError';

/** `qty` is a number where it came from the plan, else the text that was typed. */
export type MaterialRequestItem = { material: string; qty?: number | string; unit?: string };

/**
 * Taken from what the list function returns, so the type includes the checked items and follows
 * the query by itself.
 */
export type MaterialRequest = Awaited<ReturnType<typeof listMaterialRequests>>[number];
export type MaterialQuotation = Awaited<ReturnType<typeof listQuotations>>[number];
export type GoodsReceipt = Awaited<ReturnType<typeof listReceipts>>[number];
export type SupplierInvoice = Awaited<ReturnType<typeof listInvoices>>[number];

/**
 * A quantity or unit of the wrong type is dropped and its item kept. The material has no such
 * fallback: one item without a name makes the whole list invalid.
 */
const Items = v.array(
  v.object({
    material: v.string(),
    qty: lenient(v.union(v.number(), v.string()), undefined),
    unit: lenient(v.string(), undefined),
  }),
);

/**
 * An unreadable list becomes empty instead of failing, so one bad request can't keep the others
 * from loading.
 */
function readItems(stored: unknown): MaterialRequestItem[] {
  // Strip drops unknown keys, so extra fields in the stored items are no error.
  const read = Items.try(stored, { mode: 'strip' });
  return read.ok ? read.value : [];
}

/** Cement 50 bag, Sand 2 */
export const itemsLine = (items: readonly MaterialRequestItem[]): string =>
  items.map((item) => `${item.material} ${itemAmount(item)}`.trim()).join(', ');

/**
 * A planned number is formatted with its unit, so 3 and "cum" give "3 cum". Typed text is joined
 * as it stands, and the trim removes the gap left by a missing part: neither quantity nor unit
 * gives an empty text.
 */
export const itemAmount = ({ qty, unit }: MaterialRequestItem): string =>
  typeof qty === 'number' ? formatQty(qty, unit) : `${qty ?? ''} ${unit ?? ''}`.trim();

/**
 * A constant tuple, so that it can be spread into order() with its types intact.
 */
const NEWEST_FIRST = ['created_at', { ascending: false }] as const;

/**
 * Pages are cut by position, so the order must be the same on each call. Requests created at the
 * same moment are therefore sorted by id as well; without that, one could appear on two pages or
 * on none.
 */
export async function listMaterialRequests(projectId: string, page = NEWEST) {
  const requests = await ask(
    backend
      .from('material_requests')
      .select()
      .eq('project_id', projectId)
      .order(...NEWEST_FIRST)
      .order('id')
      .range(...page),
  );
  // Replaces the raw items with checked ones; the other columns pass through.
  return requests.map((request) => ({ ...request, items: readItems(request.items) }));
}
/**
 * The project id is fixed first and the page comes later, so the history can ask for further pages
 * of the same project.
 */
export const materialRequestsOf = history(
  'materialRequests',
  (id: string) => (page) => listMaterialRequests(id, page),
);

/** Without a supplier, every supplier of the project may quote. */
export const createMaterialRequest = (request: {
  /** A repeat under the same id sends nothing. */
  id?: string;
  projectId: string;
  supplierUserId?: string | null;
  supplierName?: string | null;
  /**
   * Without items an empty list is sent, not null.
   */
  items?: MaterialRequestItem[];
  neededBy?: string | null;
  notes?: string | null;
  wbsNodeId?: string | null;
}) =>
  call('create_material_request', {
    p_project: request.projectId,
    p_supplier: request.supplierUserId ?? null,
    p_supplier_name: request.supplierName ?? null,
    p_items: request.items ?? [],
    p_needed_by: request.neededBy ?? null,
    p_notes: request.notes ?? null,
    p_wbs_node_id: request.wbsNodeId ?? null,
    p_id: request.id,
  });

/** Possible until the goods are dispatched. */
export const updateMaterialRequest = (
  p_id: string,
  p_status: 'cancelled',
  p_notes: string | null = null,
) => call('update_material_request', { p_id, p_status, p_notes });

export const listQuotations = (requestId: string) =>
  ask(
    backend
      .from('material_quotations')
      .select()
      .eq('request_id', requestId)
      .order(...NEWEST_FIRST),
  );
export const quotationsOf = query('materialQuotations', listQuotations);

export const submitQuotation = (quotation: {
  /** A repeat under the same id sends nothing. */
  id?: string;
  requestId: string;
  /**
   * Takes the same shape as the request's items, with quantities as numbers or text.
   */
  lines: MaterialRequestItem[];
  /**
   * The price of the whole quotation; the lines carry none.
   */
  total: number;
  deliveryDate?: string | null;
  note?: string | null;
}) =>
  call('submit_quotation', {
    p_request: quotation.requestId,
    p_lines: quotation.lines,
    p_total: quotation.total,
    p_delivery: quotation.deliveryDate ?? null,
    p_note: quotation.note ?? null,
    p_id: quotation.id,
  });

export const approveQuotation = (p_quotation: string) => call('approve_quotation', { p_quotation });

export const setRequestDispatched = (p_request: string) =>
  call('set_request_dispatched', { p_request });

export const listReceipts = (requestId: string) =>
  ask(
    backend
      .from('material_receipts')
      .select()
      .eq('request_id', requestId)
      .order(...NEWEST_FIRST),
  );

export type ReceiptResult = 'received' | 'partial' | 'rejected';

/**
 * Quantities are plain numbers here, already read from the typed text. An untouched cell arrives
 * as 0, so a line can't tell "nothing typed" from "none came".
 */
export type ReceiptLine = {
  material: string;
  unit?: string;
  ordered_qty: number;
  challan_qty: number;
  received_qty: number;
};

/** Adds what arrived to the site's stock, once for each request. "received" without lines: all came as ordered. */
export const recordReceipt = (receipt: {
  /**
   * Required, unlike the ids above, because the photo's path is built from the same id before the
   * receipt exists.
   */
  id: string;
  requestId: string;
  result: ReceiptResult;
  note?: string | null;
  photoUri?: string | null;
  /**
   * Left out or empty has a meaning of its own together with "received", so lines of zeros must
   * not be sent in its place.
   */
  items?: ReceiptLine[];
  challanNo?: string | null;
}) =>
  call('record_receipt', {
    p_id: receipt.id,
    p_request: receipt.requestId,
    p_result: receipt.result,
    p_note: receipt.note ?? null,
    p_photo_uri: receipt.photoUri ?? null,
    p_items: receipt.items ?? [],
    p_challan_no: receipt.challanNo ?? null,
  });

/** Why a step was refused. A delivery that is in the stock already is named as it stands there. */
export const materialErr = explainer([
  [
    'quoted anew',
    'Supplier ne abhi naya quotation bheja hai — naya rate dekh kar dobara Approve kijiye.',
  ],
  [
    'already received: ',
    (recorded) =>
      `Ye delivery pehle hi darj hai — stock me juda: ${recorded}. Ginti galat ho ya aur maal aaya ho to Inventory me theek karein.`,
  ],
]);

/** The reference by which other phones find the photo; null when it could not be stored. */
export async function uploadReceiptPhoto(userId: string, receiptId: string, uri: string) {
  // Fixed by user and receipt, so a retry under the same receipt id aims at the same path instead
  // of a second one.
  const path = `receipts/${userId}/${receiptId}.jpg`;
  // An upload that throws is treated like one that was refused, so the caller can go on without
  // the photo.
  const status = await uploadToBucket(path, uri, 'image/jpeg').catch(() => null);
  // A status of 200 gives the reference; 403 or a missing status gives null.
  return status && status < 300 ? `sb://${path}` : null;
}

export const listInvoices = (requestId: string) =>
  ask(
    backend
      .from('supplier_invoices')
      .select()
      .eq('request_id', requestId)
      .order(...NEWEST_FIRST),
  );
export const invoicesOf = query('supplierInvoices', listInvoices);

/**
 * Takes no id for repeats, unlike a quotation, so this call alone does not mark a second try as
 * the same invoice.
 */
export const raiseInvoice = (invoice: {
  requestId: string;
  amount: number;
  invoiceNo?: string | null;
  dueOn?: string | null;
}) =>
  call('raise_invoice', {
    p_request: invoice.requestId,
    p_amount: invoice.amount,
    p_invoice_no: invoice.invoiceNo ?? null,
    p_due_on: invoice.dueOn ?? null,
  });

/**
 * The note comes second and optional, so the function can be passed on as a step that takes just
 * an id.
 */
export const payMaterialInvoice = (p_invoice: string, p_note: string | null = null) =>
  call('pay_material_invoice', { p_invoice, p_note });

/**
 * Asked by project rather than by request, since a payment need not belong to a request.
 */
export const listSupplierPayments = (projectId: string) =>
  ask(
    backend
      .from('supplier_payments')
      .select()
      .eq('project_id', projectId)
      .order(...NEWEST_FIRST),
  );

/** A payment that no invoice stands behind, such as an advance. */
export const addSupplierPayment = (payment: {
  projectId: string;
  amount: number;
  supplierUserId?: string | null;
  supplierName?: string | null;
  paidOn?: string | null;
  /**
   * Links the payment to a request where there is one; null leaves it standing for itself.
   */
  againstRequestId?: string | null;
  note?: string | null;
}) =>
  call('add_supplier_payment', {
    p_project: payment.projectId,
    p_amount: payment.amount,
    p_supplier: payment.supplierUserId ?? null,
    p_supplier_name: payment.supplierName ?? null,
    p_paid_on: payment.paidOn ?? null,
    p_against: payment.againstRequestId ?? null,
    p_note: payment.note ?? null,
  });
