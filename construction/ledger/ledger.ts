/*
 * Reads and books a project's ledger through backend calls. Entries are read a page at a time, and
 * the profit-and-loss summary is checked against a schema. A form's entry goes through
 * `writeLedgerEntry`, which gets an id for what was typed and hands it to `addLedgerEntry`, so
 * that a second attempt is sent under the same id.
 */
import * as v from '@badrap/valita';
import { todayStr } from '#/i18n/days';
import { now } from '#/platform/clock';
import { randomInt } from '#/platform/random';
import { call } from '#/shell/data/call';
import { history, NEWEST, paged } from '#/shell/data/history';
import { query } from '#/shell/data/queries';
import { retryIds } from '#/shell/data/useRetryId';

export type LedgerDirection = 'revenue' | 'expense';
/**
 * Taken from what `listLedger` resolves to, so it follows the call's result without a second
 * declaration.
 */
export type LedgerEntry = Awaited<ReturnType<typeof listLedger>>[number];

/** Newest first. Empty for all but the builder. */
export const listLedger = (p_project: string, page = NEWEST) =>
  call('list_ledger', { p_project, ...paged(page) });
export const ledgerOf = history('ledger', (id: string) => (page) => listLedger(id, page));

const PlSummary = v.object({
  revenue: v.number(),
  expense: v.number(),
  net: v.number(),
  /** Expenses only, largest first. */
  by_head: v.record(v.number()),
});
export type PlSummary = v.Infer<typeof PlSummary>;

/** Null for all but the builder. */
export const getPlSummary = (p_project: string) =>
  call('get_pl_summary', { p_project }, PlSummary.nullable());
export const plSummaryOf = query('plSummary', getPlSummary);

export type NewLedgerEntry = {
  /**
   * Left out, `addLedgerEntry` makes a fresh id for that call, so calling it twice books two
   * entries.
   */
  id?: string;
  projectId: string;
  direction: LedgerDirection;
  amount: number;
  head?: string | null;
  entryDate?: string | null;
  wbsNodeId?: string | null;
  refType?: string | null;
  refId?: string | null;
  note?: string | null;
};

/**
 * The random part keeps two ids apart when they are made at the same moment.
 */
const genLedgerId = () => `lg-${now().toString(36)}-${randomInt(1e9 + 1).toString(36)}`;

/** The backend books an id once, however often it is sent. */
export const addLedgerEntry = (entry: NewLedgerEntry) =>
  call('add_ledger_entry', {
    p_id: entry.id ?? genLedgerId(),
    p_project: entry.projectId,
    p_direction: entry.direction,
    p_amount: entry.amount,
    p_head: entry.head ?? null,
    p_entry_date: entry.entryDate ?? null,
    p_wbs_node_id: entry.wbsNodeId ?? null,
    p_ref_type: entry.refType ?? null,
    p_ref_id: entry.refId ?? null,
    p_note: entry.note ?? null,
  });

/**
 * One store for the whole module: a store in each form could not recognise a retry made from
 * another.
 */
const once = retryIds(genLedgerId);

/** `addLedgerEntry` for all forms: one that is tried again on the same day, in whichever, is booked once. */
export const writeLedgerEntry = (
  entry: Pick<NewLedgerEntry, 'projectId' | 'direction' | 'amount' | 'head' | 'note'>,
) => {
  const { projectId, direction, amount, head, note } = entry;
  // What makes two attempts the same entry. A missing head or note equals an empty one, while
  // going from 500 to 550 makes a new entry.
  const typed = [todayStr(), projectId, direction, amount, head || '', note || ''];
  // No entry date is among the picked fields, so `p_entry_date` goes out as null.
  return once(typed, (id) => addLedgerEntry({ ...entry, id }));
};

export const deleteLedgerEntry = (p_id: string) => call('delete_ledger_entry', { p_id });
