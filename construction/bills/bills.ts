import * as v from '@badrap/valita';
import type { CostMethod } from '#/construction/agreement/terms';
import { call } from '#/shell/data/call';
import { history, NEWEST, paged } from '#/shell/data/history';
import { lenient } from '#/shell/data/lenient';
import { query } from '#/shell/data/queries';

export type BillPattern = CostMethod;
export type BillStatus = 'draft' | 'sent' | 'approved' | 'rejected' | 'superseded';

export const BILL_PATTERN_LABEL: Record<string, string> = {
  item: 'Item-wise',
  slab: 'Slab rate (floor-wise)',
  lumpsum: 'Lumpsum %',
} satisfies Record<BillPattern, string>;

const figure = lenient(v.number(), 0);

const RaBillLine = v.object({
  node_id: lenient(v.string(), ''),
  name: lenient(v.string(), ''),
  floor: lenient(v.string(), null),
  unit: lenient(v.string(), null),
  rate: lenient(v.number(), undefined),
  total_qty: figure,
  qty_done: lenient(v.number(), null),
  /** Of all the node's work till date. */
  value: figure,
  /** What approved bills have claimed of it. */
  prev: figure,
  this_bill: figure,
});
const Lines = v.array(RaBillLine);

/** Only an item-wise line has a `rate`. */
export type RaBillLine = Omit<v.Infer<typeof RaBillLine>, 'rate'> & { rate?: number };
export type RaBill = Awaited<ReturnType<typeof listBills>>[number];

export type BillDraft = {
  lines: RaBillLine[];
  gross: number;
  prev: number;
  net: number;
  /** To be invoiced when the client approves. */
  milestoneIds: string[];
};

/** Newest first. Empty for those who see no money. */
export async function listBills(p_project: string, page = NEWEST) {
  const bills = await call('list_bills', { p_project, ...paged(page) });
  return bills.map((bill) => {
    const lines: RaBillLine[] = Lines.parse(bill.lines, { mode: 'strip' });
    return { ...bill, lines };
  });
}
export const billsOf = history('bills', (id: string) => (page) => listBills(id, page));

/** All approved bills as one, with a line for each plan node: what a draft starts from. */
export const billedOf = query('billed', async (p_project: string) => ({
  status: 'approved',
  lines: await call('get_billed_by_node', { p_project }),
}));

/** Takes the place of a bill that still waits. The backend leaves out work that is on hold. */
export const createBill = (
  bill: Omit<BillDraft, 'milestoneIds'> & {
    id?: string;
    projectId: string;
    pattern: BillPattern;
    note?: string | null;
    milestoneIds?: string[];
  },
) =>
  call(
    'create_bill',
    {
      p_project: bill.projectId,
      p_pattern: bill.pattern,
      p_lines: bill.lines,
      p_gross: bill.gross,
      p_prev: bill.prev,
      p_net: bill.net,
      p_note: bill.note ?? null,
      p_milestone_ids: bill.milestoneIds ?? [],
      p_id: bill.id ?? null,
    },
    v.object({ bill_no: v.number(), net: v.number() }),
  );
