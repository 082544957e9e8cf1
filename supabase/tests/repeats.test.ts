/*
 * Checks what happens when a phone sends the same entry again under the same id after someone has
 * decided on it. start builds a site with a gang and a material request. One table-driven test
 * runs payments, bills and attendance through the same course by means of a send and a decide
 * function for each, and a second test covers quotations, where approving one rejects another.
 */
import { expect, test } from 'vitest';
import { admin } from '#/backend/testing';
import { idOf, ok, refusal } from './people';
import { day, newProject } from './project';

/** A site with a gang and a request for material. */
async function start() {
  const { site, p_project, builder, client } = await newProject();
  // The gang is entered with the e-mail of the subcontractor's own session, the account that later
  // sends bills and attendance for it.
  const p_email = site.subcontractor.session?.user.email;
  const gang = { p_project, p_name: 'Gang', p_email };
  const p_items = [{ material: 'Sand', qty: 2 }];
  return {
    ...{ p_project, builder, client, p_items },
    sub: site.subcontractor.client,
    supplier: site.supplier.client,
    gang: idOf(await ok(builder.rpc('add_subcontractor', gang))),
    p_request: idOf(await ok(builder.rpc('create_material_request', { p_project, p_items }))),
  };
}

type Site = Awaited<ReturnType<typeof start>>;
/**
 * The least that the different calls have in common, so that one test body can send them all.
 */
type Call = PromiseLike<{ data: unknown; error: { message: string } | null }>;

// The statuses are those expected at the end, in order of creation: the accepted entry, the
// refused one and the new one still waiting for a decision.
test.each<
  [
    table: 'payment_receipts' | 'subcontractor_bills' | 'labour_attendance',
    statuses: string[],
    send: (site: Site, p_id: string) => Call,
    decide: (site: Site, p_id: string, accepted: boolean) => Call,
  ]
>([
  [
    'payment_receipts',
    ['accepted', 'rejected', 'pending'],
    ({ client, p_project }, p_id) => client.rpc('claim_payment', { p_project, p_amount: 9, p_id }),
    ({ builder }, p_id, p_accept) =>
      builder.rpc('decide_receipt', { p_id, p_accept, p_note: 'Not here' }),
  ],
  [
    'subcontractor_bills',
    ['approved', 'rejected', 'raised'],
    ({ sub, p_project, gang }, p_id) =>
      sub.rpc('raise_subcontractor_bill', {
        ...{ p_project, p_subcontractor_id: gang, p_amount: 9, p_id },
      }),
    ({ builder }, p_id, accepted) =>
      builder.rpc('update_subcontractor_bill', {
        ...{ p_id, p_status: accepted ? 'approved' : 'rejected' },
      }),
  ],
  [
    'labour_attendance',
    ['approved', 'rejected', 'pending'],
    ({ sub, p_project, gang }, p_id) =>
      sub.rpc('save_labour_attendance', {
        ...{ p_project, p_subcontractor_id: gang, p_date: day(), p_mason: 3, p_id },
      }),
    ({ builder }, p_id, p_approve) => builder.rpc('decide_labour_attendance', { p_id, p_approve }),
  ],
])(
  'sent again, one of the %s is done if it was accepted, and makes way for a new one if not',
  async (table, statuses, send, decide) => {
    // Each table gets its own site, so the rows found at the end are those of this run alone.
    const site = await start();
    const [taken, refused, anew] = [1, 2, 3].map(() => crypto.randomUUID()) as [
      string,
      string,
      string,
    ];
    // Both entries are decided before either is sent again, as the repeat has to meet a decision
    // already made.
    for (const [id, accepted] of [
      [taken, true],
      [refused, false],
    ] as const) {
      await ok(send(site, id));
      await ok(decide(site, id, accepted));
    }
    // The repeat of an accepted entry succeeds without a new row or a change of status, so a phone
    // that missed the first answer can take it as done.
    await ok(send(site, taken));
    expect(await refusal(send(site, refused))).toBe('not possible now: rejected in between');
    // Same content as the refused entry but a new id, so it is accepted as a fresh one.
    await ok(send(site, anew));
    // Five sends leave three rows, since neither repeat adds one.
    const rows = admin.from(table).select('status').eq('project_id', site.p_project);
    expect((await ok(rows.order('created_at'))).map(({ status }) => status)).toEqual(statuses);
  },
);

test('a quotation sent again is not told as handed in when another was taken', async () => {
  const { builder, supplier, p_request, p_items } = await start();
  const quote = (p_id: string) =>
    supplier.rpc('submit_quotation', { p_id, p_request, p_lines: p_items, p_total: 9 });
  // Both are from one supplier, so the second is his latest word and the one that can be approved.
  const [first, second] = [crypto.randomUUID(), crypto.randomUUID()];
  for (const id of [first, second]) await ok(quote(id));
  await ok(builder.rpc('approve_quotation', { p_quotation: second }));
  // The first id is known and its quotation lost, so the answer says so. An unknown id is refused
  // as well, because the request is already approved.
  expect(await refusal(quote(first))).toMatch('rejected in between');
  expect(await refusal(quote(crypto.randomUUID()))).toMatch('not possible now');
});
