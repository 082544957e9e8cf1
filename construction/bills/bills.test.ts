/*
 * Tests the draft's calculation and the printed page. The draft cases set a plan of one stage and
 * one activity against several earlier bills; the page test feeds a draft's lines into the
 * document.
 */
import { expect, test } from 'vitest';
import { billToHtml } from './billPdf';
import { computeBillDraft, type PlanNode } from './draft';

/**
 * Worth 2000 / 10 = 200 a unit. Being completed with a milestone, it puts 'M' into each expected
 * draft.
 */
const S: PlanNode = {
  id: 'S',
  name: 'S',
  parent_id: null,
  node_type: 'stage',
  status: 'completed',
  milestone_id: 'M',
  floor_label: 'Ground',
  amount: 2000,
  earned_amount: 600,
  total_qty: 10,
  qty_done: 1,
  qty_unit: null,
  rate: null,
};
/**
 * Keeps the amount of 2000, so its rate is 2000 / 100 = 20 and the 40 done are worth 800.
 */
const A: PlanNode = {
  ...S,
  id: 'A',
  name: 'A',
  parent_id: 'S',
  node_type: 'substage',
  floor_label: null,
  total_qty: 100,
  qty_done: 40,
};
const bill = (status: string, this_bill: number) => ({
  status,
  lines: [{ node_id: 'A', this_bill }],
});
/**
 * Only the approved 300 may count: 800 − 300 = 500. Each 7 would show up in the net.
 */
const bills = [bill('approved', 300), bill('sent', 7), bill('rejected', 7), bill('superseded', 7)];

test.each([
  [
    'item',
    [S, A],
    bills,
    [{ name: 'S — A', floor: 'Ground', rate: 20, value: 800, prev: 300 }],
    500,
  ],
  ['lumpsum', [S, A], bills, [{ name: 'S', value: 600, prev: 0 }], 600],
  ['item', [S, A], [bill('approved', 900)], [{ prev: 900, this_bill: -100 }], -100],
  ['item', [S, { ...A, rate: 0 }], [], [], 0],
  ['item', [S, { ...A, total_qty: 0 }], [], [{ name: 'S', rate: 200 }], 200],
  [
    'item',
    [
      { ...S, total_qty: 0 },
      { ...A, total_qty: 0 },
    ],
    [bill('approved', 300)],
    [{ name: 'S — A', value: 0, prev: 300, this_bill: -300 }],
    -300,
  ],
] as const)('a draft, %s: case %#', (pattern, plan, earlier, lines, net) => {
  expect(computeBillDraft(plan, pattern, earlier)).toMatchObject({
    lines,
    net,
    milestoneIds: ['M'],
  });
});

test('the document prints texts as texts, and amounts with their paise', () => {
  const { lines } = computeBillDraft(
    [{ ...S, name: '<i>', floor_label: '<i>', earned_amount: 125000.5 }],
    'slab',
    [],
  );
  const page = billToHtml(
    {
      id: '',
      bill_no: 2,
      status: 'sent',
      pattern: 'slab',
      lines,
      gross: 1,
      prev_billed: 0,
      net: 1,
      note: '<i>',
      created_at: '2026-05-10T12:00:00Z',
      created_name: null,
      proposal_id: null,
    },
    { projectName: '<i>', currency: '<i>' },
  );
  // Name, floor, note, project and currency all carry the tag, so one unescaped place is enough to
  // fail. The dash is the rate, which a slab line lacks.
  expect(page).not.toContain('<i>');
  for (const text of [
    '&lt;i&gt; 1,25,000.50',
    '− &lt;i&gt; 0',
    '10 May 2026 · pattern: slab',
    '>—<',
  ])
    expect(page).toContain(text);
});
