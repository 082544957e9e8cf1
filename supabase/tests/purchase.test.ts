/*
 * Takes material purchases through the database functions, from request, quotation and approval to
 * dispatch, receipt, invoice and payment, signed in as different people of a site. newPurchase
 * builds a fresh site with one request and returns closures bound to it, so the tests share no
 * rows. Each test then takes the steps in order, as the database refuses a step whose time is
 * over. Refusals are checked by their message, and results are read back through the admin client
 * or as the person concerned.
 */
import { expect, test } from 'vitest';
import { admin } from '#/backend/testing';
import type { Json } from '#/supabase/types';
import { idOf, newPerson, newSite, ok, refusal } from './people';

/**
 * The quantities come in three forms on purpose: a number, a text with a thousands separator and a
 * text with words. On receipt the first two reach the stock as 50 and 1000, while "2 trucks" adds
 * no stock line.
 */
const ITEMS = [
  { material: 'Cement', qty: 50, unit: 'bag' },
  { material: 'bricks', qty: '1,000' },
  { material: 'Sand', qty: '2 trucks' },
];
const idFrom = async (answer: Parameters<typeof ok<Json>>[0]) => idOf(await ok(answer));

/** A site with two suppliers, and a request to the first or to nobody. */
async function newPurchase(addressed = true) {
  // The organisation and project are split off so that people holds nothing but signed-in persons;
  // the first test loops over its entries and takes a client from each.
  const { org: _, project: p_project, ...team } = await newSite();
  // The rival is the builder of a second site, so he has a builder's role but no part in this
  // project.
  const people = { ...team, other: await newPerson('Other'), rival: (await newSite()).builder };
  await ok(
    admin
      .from('project_members')
      .insert({ project_id: p_project, user_id: people.other.id, project_role: 'supplier' }),
  );
  const { builder, supervisor, supplier } = people;
  const p_request = await idFrom(
    supervisor.client.rpc('create_material_request', {
      p_project,
      p_supplier: addressed ? supplier.id : null,
      p_items: ITEMS,
    }),
  );
  // The same items serve as quotation lines each time; only the total and the supplier vary
  // between calls.
  const quote = (p_total: number, who = supplier) =>
    who.client.rpc('submit_quotation', { p_request, p_lines: ITEMS, p_total });
  return {
    people,
    p_project,
    p_request,
    quote,
    // Quotes 900 as the first supplier and approves it at once, which leaves the request ready for
    // dispatch or receipt.
    order: async () =>
      ok(builder.client.rpc('approve_quotation', { p_quotation: await idFrom(quote(900)) })),
    // The receipt id joins a short letter to the request id: the same letter sends the same
    // receipt again, another letter makes a new one, and the ids of two tests cannot collide.
    receive: (id: string, p_result: string, p_items: Json = []) =>
      supervisor.client.rpc('record_receipt', {
        p_id: `${id}_${p_request}`,
        p_request,
        p_result,
        p_items,
      }),
    request: () => ok(admin.from('material_requests').select().eq('id', p_request).single()),
    // Each stock line becomes one string, such as "Cement 50 bag", so that a test compares
    // material, balance and unit together.
    stock: async () =>
      (await ok(builder.client.rpc('get_material_reconciliation', { p_project }))).map(
        ({ material, unit, balance }) => `${material} ${balance} ${unit}`,
      ),
  };
}

test('each step is for one side, happens once, and is seen by those it concerns', async () => {
  const { people, p_project, p_request, request } = await newPurchase();
  type Api = typeof people.builder.client;

  /** All others are denied; then the step succeeds, and is refused the second time. */
  async function step(
    allowed: (keyof typeof people)[],
    take: (api: Api) => Parameters<typeof idFrom>[0] & Parameters<typeof refusal>[0],
    once = true,
  ) {
    // The denials come before the step succeeds. Afterwards the request would be in another state,
    // and a refusal could be about that state instead of the person.
    for (const [who, { client }] of Object.entries(people))
      if (!allowed.some((one) => one === who))
        expect(await refusal(take(client)), who).toMatch('permission denied');
    // Only the first person named takes the step; the others named are merely left out of the
    // denials. The fallback is there for the type, as each call names somebody.
    const { client } = people[allowed[0] ?? 'rival'];
    const id = await idFrom(take(client));
    // The call is built anew, so an id drawn inside it differs the second time and the refusal
    // comes from the state of the request, not from a repeated id.
    if (once) expect(await refusal(take(client))).toMatch('not possible now');
    return id;
  }

  // This makes a further request beside the one from newPurchase. Requests may be made repeatedly,
  // hence no check of a second refusal.
  await step(
    ['builder', 'supervisor'],
    (api) =>
      api.rpc('create_material_request', {
        p_project,
        p_supplier: people.supplier.id,
        p_items: ITEMS,
      }),
    false,
  );
  const p_quotation = await step(
    ['supplier'],
    (api) => api.rpc('submit_quotation', { p_request, p_lines: [], p_total: 900 }),
    false,
  );
  await step(['builder'], (api) => api.rpc('approve_quotation', { p_quotation }));
  await step(['supplier'], (api) => api.rpc('set_request_dispatched', { p_request }));
  await step(['supervisor', 'builder'], (api) =>
    api.rpc('record_receipt', { p_id: crypto.randomUUID(), p_request, p_result: 'received' }),
  );
  // A zero amount has to be tried while the invoice is still due; after the next step a refusal
  // could just as well mean that it was already raised.
  expect(
    await refusal(people.supplier.client.rpc('raise_invoice', { p_request, p_amount: 0 })),
  ).toBe('invalid input: amount');
  // The invoice is for 880 although 900 was approved, so the ledger below shows which of the two
  // amounts is booked.
  const p_invoice = await step(['supplier'], (api) =>
    api.rpc('raise_invoice', { p_request, p_amount: 880 }),
  );
  await step(['builder'], (api) => api.rpc('pay_material_invoice', { p_invoice }));
  await step(
    ['builder'],
    (api) =>
      api.rpc('add_supplier_payment', { p_project, p_amount: 20, p_supplier_name: 'Carter' }),
    false,
  );

  expect((await request()).status).toBe('paid');
  // Both ways of paying end up in the ledger under the same head: the 20 paid directly and the 880
  // paid on the invoice, each labelled with its supplier's name.
  expect(
    await ok(
      admin
        .from('ledger_entries')
        .select('amount, head, label')
        .eq('project_id', p_project)
        .order('amount'),
    ),
  ).toEqual([
    { amount: 20, head: 'Material', label: 'Carter' },
    { amount: 880, head: 'Material', label: 'Supplier' },
  ]);

  // Readers are listed alphabetically to match the sorted result. The engineer sees requests and
  // receipts but none of the tables with prices, and the second supplier and the rival see
  // nothing.
  for (const [table, readers] of [
    ['material_requests', 'builder engineer supervisor supplier'],
    ['material_receipts', 'builder engineer supervisor supplier'],
    ['material_quotations', 'builder supervisor supplier'],
    ['supplier_invoices', 'builder supervisor supplier'],
    ['supplier_payments', 'builder supplier'],
  ] as const) {
    // A table the person may not read gives an empty list rather than an error, so the number of
    // rows decides.
    const read = [];
    for (const [who, { client }] of Object.entries(people))
      if ((await ok(client.from(table).select('id'))).length) read.push(who);
    expect(read.sort().join(' '), table).toBe(readers);
  }
  // The project now has requests, receipts, invoices and payments attached, and its builder must
  // still be able to delete it.
  await ok(people.builder.client.from('projects').delete().eq('id', p_project));
});

test('a request to nobody goes to the supplier whose quotation is approved', async () => {
  const { people, p_request, quote, request } = await newPurchase(false);
  const { builder, supplier, other } = people;
  const told = await ok(
    admin
      .from('notifications')
      .select('backend_push')
      .in('user_id', [supplier.id, other.id])
      .eq('title', 'New material request'),
  );
  // Both suppliers are told, but just one of the two notices has the flag set. Sorting makes the
  // check independent of which row comes first.
  expect(told.map(({ backend_push }) => backend_push).sort()).toEqual([false, true]);

  // 0.001 is above zero and is refused all the same.
  for (const total of [0, 0.001, -5])
    expect(await refusal(quote(total))).toBe('invalid input: total');
  // The awaits run one after the other, so 900 from the first supplier is stored before 800 from
  // the second.
  const [dear, cheap] = [await idFrom(quote(900)), await idFrom(quote(800, other))];
  expect(await ok(other.client.from('material_quotations').select('total'))).toEqual([
    { total: 800 },
  ]);

  await ok(builder.client.rpc('approve_quotation', { p_quotation: cheap }));
  // Approval fills in the supplier that the request lacked, taken from the quotation.
  expect(await request()).toMatchObject({ supplier_user_id: other.id, supplier_name: 'Other' });
  expect(await refusal(builder.client.rpc('approve_quotation', { p_quotation: dear }))).toMatch(
    'not possible now',
  );
  expect(await ok(supplier.client.from('material_quotations').select('status'))).toEqual([
    { status: 'rejected' },
  ]);
  // The supplier who lost has no more say in the request, so the refusal is about permission and
  // not about its state.
  expect(await refusal(supplier.client.rpc('set_request_dispatched', { p_request }))).toMatch(
    'permission denied',
  );
});

test("only a supplier's last word can be approved", async () => {
  const { people, quote, request } = await newPurchase();
  const approve = (p_quotation: string) =>
    people.builder.client.rpc('approve_quotation', { p_quotation });
  // Both come from the same supplier, and their order matters: the 40,000 replaces the 44,000,
  // which can then no longer be approved.
  const [dear, cheap] = [await idFrom(quote(44_000)), await idFrom(quote(40_000))];
  expect(await refusal(approve(dear))).toBe('not possible now: the supplier has quoted anew');
  await ok(approve(cheap));
  expect((await request()).status).toBe('approved');
});

test('"received" without lines books the order once, a typed item into the stock that the site keeps of it', async () => {
  const { people, p_project, order, receive, stock } = await newPurchase();
  // The site already keeps 5 bricks in "nos", while the ordered line has no unit and a different
  // capital letter. The receipt has to join this stock instead of opening a second one.
  await ok(
    people.builder.client.rpc('add_material_inward', {
      p_id: p_project,
      p_project,
      p_material: 'Bricks',
      p_qty: 5,
      p_unit: 'nos',
    }),
  );
  await order();
  // Both rounds send the same receipt id, so 1000 bricks are added once: 5 + 1000 = 1005, not
  // 2005.
  for (const _ of ['first', 'repeat']) await ok(receive('a', 'received'));
  expect(await stock()).toEqual(['bricks 1005 nos', 'Cement 50 bag']);
});

test('a rejected delivery can come again; one that was taken in is recorded once, also on two phones', async () => {
  const { order, receive, request, stock } = await newPurchase();
  const bags = (received_qty: number) => [
    { material: 'Cement', unit: 'bag', received_qty },
    { material: 'Sand', received_qty: 0 },
  ];
  await order();
  // Each row gives the receipt, then the request status and stock expected after it. The rejected
  // 50 bags add nothing and leave the request approved; the 40 bags sent twice under one id count
  // once.
  for (const [id, result, qty, status, held] of [
    ['a', 'rejected', 50, 'approved', []],
    ['b', 'partial', 40, 'partial', ['Cement 40 bag']],
    ['b', 'partial', 40, 'partial', ['Cement 40 bag']],
  ] as const) {
    await ok(receive(id, result, bags(qty)));
    expect([(await request()).status, await stock()]).toEqual([status, held]);
  }
  // New ids stand for another phone. Whatever result it reports, the refusal names what was
  // already taken in.
  for (const second of [
    receive('c', 'partial', bags(40)),
    receive('d', 'received'),
    receive('e', 'rejected'),
  ])
    expect(await refusal(second)).toBe('not possible now: already received: Cement 40 bag');
  expect(await stock()).toEqual(['Cement 40 bag']);
});

test('a request can only be cancelled, by management, before dispatch', async () => {
  const { people, p_project, p_request, order } = await newPurchase();
  const { supervisor, supplier, client } = people;
  // The request made by newPurchase is the default; the last check passes another id, because that
  // one has been dispatched by then.
  const update = (who: typeof supplier, p_status: string, p_id = p_request) =>
    who.client.rpc('update_material_request', { p_id, p_status });
  // Paid is a real status of a request, but it is reached by paying the invoice and cannot be set
  // by hand.
  expect(await refusal(update(supervisor, 'paid'))).toBe('invalid input: status');
  expect(await refusal(update(supplier, 'cancelled'))).toMatch('permission denied');
  await order();
  await ok(supplier.client.rpc('set_request_dispatched', { p_request }));
  expect(await refusal(update(supervisor, 'cancelled'))).toMatch('not possible now');

  const create = (p_items: Json, p_supplier?: string) =>
    supervisor.client.rpc('create_material_request', { p_project, p_items, p_supplier });
  // No items, an item with a blank name, and a supplier id that belongs to the client of the site.
  for (const wrong of [create([]), create([{ material: ' ' }]), create(ITEMS, client.id)])
    expect(await refusal(wrong)).toMatch('invalid input');
  await ok(update(supervisor, 'cancelled', await idFrom(create(ITEMS))));
});

test("a receipt's photo is for those who read the receipt", async () => {
  const { people, p_request, order } = await newPurchase();
  const { supervisor, supplier, other, client } = people;
  // The path starts with the uploader's id, and the file name repeats the receipt id used below.
  const path = `${supervisor.id}/rcpt_${p_request}.jpg`;
  const photos = (who: typeof supplier) => who.client.storage.from('receipts');
  const upload = (who: typeof supplier) =>
    photos(who).upload(path, new Uint8Array([255, 216]), {
      contentType: 'image/jpeg',
      upsert: true,
    });
  expect(await refusal(upload(supplier))).toBeDefined();
  // The photo goes up before its receipt exists, so the upload cannot depend on the receipt row.
  await ok(upload(supervisor));
  await order();
  await ok(
    supervisor.client.rpc('record_receipt', {
      p_id: `rcpt_${p_request}`,
      p_request,
      p_result: 'received',
      p_photo_uri: `sb://receipts/${path}`,
    }),
  );
  // The supplier could not write this path but may open it, as he reads the receipt that names it.
  await ok(photos(supplier).createSignedUrl(path, 3600));
  for (const who of [other, client])
    expect(await refusal(photos(who).createSignedUrl(path, 3600))).toBeDefined();
});
