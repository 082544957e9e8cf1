import { beforeAll, expect, expectTypeOf, test } from 'vitest';
import { admin, anonymous, type Client, newPerson } from './people.ts';

let ann: Client, bob: Client, home: string, work: string, bobEmail: string;

beforeAll(async () => {
  const [first, second] = [await newPerson('ann'), await newPerson('bob')];
  [ann, bob, bobEmail] = [first.client, second.client, second.email];
  const { data } = await ann
    .from('lists')
    .insert([{ name: 'Home', settings: { color: 'red', tags: ['a', 'b'] } }, { name: 'Work' }], {
      defaultToNull: false,
    })
    .select()
    .throwOnError();
  [home = '', work = ''] = data.map((list) => list.id);
  await ann
    .from('items')
    .insert(
      [
        { list_id: home, title: 'milk', priority: 1, labels: ['shop', 'cold'] },
        { list_id: home, title: 'bread, brown', priority: 2, labels: ['shop'], due: '2026-03-01' },
        { list_id: home, title: 'paint (white)', priority: 5, state: 'done' },
        { list_id: work, title: 'report', priority: 3 },
      ],
      { defaultToNull: false },
    )
    .throwOnError();
});

const titles = () => ann.from('items').select('title').order('id');
const named = (...names: string[]) => names.map((title) => ({ title }));
type Case = [name: string, request: () => PromiseLike<unknown>, expected: object];

test.each<Case>([
  ['eq', () => titles().eq('title', 'milk'), { data: named('milk') }],
  ['neq', () => titles().neq('list_id', home), { data: named('report') }],
  [
    'gt and lte',
    () => titles().gt('priority', 1).lte('priority', 3),
    { data: named('bread, brown', 'report') },
  ],
  ['like', () => titles().like('title', '%b%r%'), { data: named('bread, brown') }],
  [
    'ilike any',
    () => titles().ilikeAnyOf('title', ['MI%', 'RE%']),
    { data: named('milk', 'report') },
  ],
  [
    'is null',
    () => titles().is('due', null).eq('list_id', home),
    { data: named('milk', 'paint (white)') },
  ],
  ['not is null', () => titles().not('due', 'is', null), { data: named('bread, brown') }],
  [
    'in with commas',
    () => titles().in('title', ['bread, brown', 'paint (white)']),
    { data: named('bread, brown', 'paint (white)') },
  ],
  ['in nothing', () => titles().in('title', []), { data: [] }],
  [
    'not in',
    () => titles().not('title', 'in', '(milk,report)'),
    { data: named('bread, brown', 'paint (white)') },
  ],
  [
    'or with and',
    () => titles().or('title.eq.milk,and(priority.gte.3,state.eq.open)'),
    { data: named('milk', 'report') },
  ],
  [
    'or with quotes',
    () => titles().or('title.eq."bread, brown",title.in.("paint (white)",x)'),
    { data: named('bread, brown', 'paint (white)') },
  ],
  ['contains', () => titles().contains('labels', ['shop', 'cold']), { data: named('milk') }],
  [
    'contained by',
    () => titles().containedBy('labels', ['shop']).eq('priority', 2),
    { data: named('bread, brown') },
  ],
  ['overlaps', () => titles().overlaps('labels', ['cold', 'x']), { data: named('milk') }],
  [
    'json contains',
    () => ann.from('lists').select('name').contains('settings', { color: 'red' }),
    { data: [{ name: 'Home' }] },
  ],
  [
    'json paths',
    () =>
      ann
        .from('lists')
        .select('settings->>color, second:settings->tags->1')
        .eq('settings->>color', 'red'),
    { data: [{ color: 'red', second: 'b' }] },
  ],
  [
    'text search',
    () => titles().textSearch('title', 'brown', { type: 'websearch', config: 'english' }),
    { data: named('bread, brown') },
  ],
  [
    'cast and alias',
    () => ann.from('items').select('p:priority::text').eq('title', 'milk'),
    { data: [{ p: '1' }] },
  ],
  [
    'order, nulls first',
    () =>
      ann
        .from('items')
        .select('title')
        .order('due', { nullsFirst: false })
        .order('priority', { ascending: false })
        .limit(2),
    { data: named('bread, brown', 'paint (white)') },
  ],
  [
    'range and count',
    () => ann.from('items').select('title', { count: 'exact' }).order('id').range(1, 2),
    { data: named('bread, brown', 'paint (white)'), count: 4, status: 206 },
  ],
  [
    'count only',
    () => ann.from('items').select('*', { count: 'exact', head: true }),
    { data: null, count: 4 },
  ],
  [
    'offset too large',
    () => ann.from('items').select('*', { count: 'exact' }).range(90, 99),
    { status: 416, error: { code: 'PGRST103' } },
  ],

  [
    'embed children',
    () => ann.from('lists').select('name, items(title)').order('name').limit(1),
    { data: [{ name: 'Home', items: named('milk', 'bread, brown', 'paint (white)') }] },
  ],
  [
    'embed parent by column',
    () => ann.from('items').select('title, list:list_id(name)').eq('title', 'report'),
    { data: [{ title: 'report', list: { name: 'Work' } }] },
  ],
  [
    'embed with key hint',
    () => ann.from('items').select('lists!items_list_id_fkey(name)').eq('title', 'report'),
    { data: [{ lists: { name: 'Work' } }] },
  ],
  [
    'embed itself',
    () =>
      ann
        .from('items')
        .select('children:items!parent_id(title), parent:parent_id(title)')
        .eq('title', 'milk'),
    { data: [{ children: [], parent: null }] },
  ],
  [
    'embed count',
    () => ann.from('lists').select('name, items(count)').order('name'),
    { data: [{ items: [{ count: 3 }] }, { items: [{ count: 1 }] }] },
  ],
  [
    'embed inner',
    () =>
      ann
        .from('lists')
        .select('name, items!inner(title)', { count: 'exact' })
        .eq('items.title', 'report'),
    { data: [{ name: 'Work', items: named('report') }], count: 1 },
  ],
  [
    'embed left filter',
    () => ann.from('lists').select('name, items(title)').eq('items.title', 'report').order('name'),
    { data: [{ items: [] }, { items: named('report') }] },
  ],
  [
    'embed order and limit',
    () =>
      ann
        .from('lists')
        .select('items(title)')
        .eq('name', 'Home')
        .order('priority', { referencedTable: 'items', ascending: false })
        .limit(1, { referencedTable: 'items' }),
    { data: [{ items: named('paint (white)') }] },
  ],
  [
    'order by embedded',
    () =>
      ann
        .from('items')
        .select('title, lists(name)')
        .order('lists(name)', { ascending: false })
        .limit(1),
    { data: [{ title: 'report' }] },
  ],
  [
    'spread',
    () => ann.from('items').select('title, ...lists(list:name)').eq('title', 'report'),
    { data: [{ title: 'report', list: 'Work' }] },
  ],
  [
    'embed unknown',
    () => ann.from('lists').select('nothing(*)'),
    { status: 400, error: { code: 'PGRST200' } },
  ],
  [
    'aggregate refused',
    () => ann.from('items').select('priority.sum()'),
    { status: 400, error: { code: 'PGRST123' } },
  ],

  ['single', () => titles().eq('title', 'milk').single(), { data: { title: 'milk' } }],
  [
    'single of many',
    () => titles().single(),
    { status: 406, error: { code: 'PGRST116', details: 'The result contains 4 rows' } },
  ],
  [
    'maybeSingle of none',
    () => titles().eq('title', 'x').maybeSingle(),
    { data: null, error: null },
  ],
  [
    'unknown table',
    () => ann.from('item' as 'items').select(),
    {
      status: 404,
      error: { code: 'PGRST205', hint: "Perhaps you meant the table 'public.items'" },
    },
  ],
  ['as a spreadsheet', () => titles().csv(), { status: 406, error: { code: 'PGRST107' } }],
  [
    'unknown column',
    () => ann.from('items').select('nope'),
    { status: 400, error: { code: '42703' } },
  ],
  [
    'unknown column written',
    () => ann.from('items').insert({ nope: 1 } as never),
    { status: 400, error: { code: 'PGRST204' } },
  ],
  ['bad value', () => titles().eq('id', 'x' as never), { status: 400, error: { code: '22P02' } }],
  ['quote in value', () => titles().eq('title', "'; drop table items; --"), { data: [] }],
  [
    'zero byte in value',
    () => titles().eq('title', "\0' or true"),
    { status: 400, error: { code: '22021' } },
  ],
  [
    'check constraint',
    () => ann.from('lists').insert({ name: '' }),
    { status: 400, error: { code: '23514' } },
  ],
  [
    'duplicate',
    () => ann.from('items').insert({ list_id: home, title: 'milk' }),
    { status: 409, error: { code: '23505' } },
  ],
  [
    'missing parent',
    () => admin.from('items').insert({ list_id: crypto.randomUUID(), title: 'x' }),
    { status: 409, error: { code: '23503' } },
  ],

  ['rpc table', () => ann.rpc('list_progress', { list: home }), { data: [{ done: 1, total: 3 }] }],
  [
    'rpc single',
    () => ann.rpc('list_progress', { list: home }).single(),
    { data: { done: 1, total: 3 } },
  ],
  [
    'rpc overload and embed',
    () => ann.rpc('search_items', { min_priority: 5 }).select('title, lists(name)'),
    { data: [{ title: 'paint (white)', lists: { name: 'Home' } }] },
  ],
  [
    'rpc by get with filter',
    () => ann.rpc('search_items', { term: 'r' }, { get: true }).select('title').eq('priority', 3),
    { data: named('report') },
  ],
  [
    'rpc writes by get',
    () => ann.rpc('add_member', { list: home, email: bobEmail }, { get: true }),
    { status: 405, error: { code: '25006' } },
  ],
  [
    'rpc raises',
    () => ann.rpc('add_member', { list: home, email: 'nobody' }),
    { status: 500, error: { code: 'P0002' } },
  ],
  [
    'rpc unknown',
    () => ann.rpc('nope' as never, { a: 1 } as never),
    { status: 404, error: { code: 'PGRST202' } },
  ],

  [
    'anonymous reads',
    () => anonymous.from('items').select(),
    { status: 401, error: { code: '42501' } },
  ],
  [
    'anonymous calls',
    () => anonymous.rpc('list_progress', { list: home }),
    { status: 401, error: { code: '42501' } },
  ],
  ['stranger reads', () => bob.from('items').select(), { data: [] }],
  [
    'stranger writes',
    () => bob.from('items').insert({ list_id: home, title: 'x' }),
    { status: 403, error: { code: '42501' } },
  ],
  [
    'stranger changes',
    () => bob.from('items').update({ title: 'x' }).eq('title', 'milk').select(),
    { data: [] },
  ],
  [
    'stranger adds a member',
    () => bob.rpc('add_member', { list: home, email: bobEmail }),
    { status: 403, error: { code: '42501' } },
  ],
  [
    'owner column protected',
    () => ann.from('lists').update({ owner_id: crypto.randomUUID() }).eq('id', home),
    { status: 403, error: { code: '42501' } },
  ],
  [
    'delete without filter',
    () => ann.from('items').delete() as PromiseLike<unknown>,
    { status: 400, error: { code: '21000' } },
  ],
])('%s', async (_name, request, expected) => {
  expect(await request()).toMatchObject(expected);
});

test('writes', async () => {
  const items = () => ann.from('items');
  const base = { list_id: work, title: 'plan' };
  expect(await items().insert(base)).toMatchObject({ status: 201, data: null });
  expect(
    await items()
      .upsert({ ...base, priority: 9 }, { onConflict: 'list_id,title' })
      .select('priority')
      .single(),
  ).toMatchObject({ data: { priority: 9 } });
  expect(
    await items()
      .upsert({ ...base, priority: 1 }, { onConflict: 'list_id,title', ignoreDuplicates: true })
      .select(),
  ).toMatchObject({ data: [] });
  expect(
    await items()
      .insert(
        [
          { ...base, title: 'a' },
          { ...base, title: 'b', priority: 2 },
        ],
        { defaultToNull: false },
      )
      .select('priority'),
  ).toMatchObject({ data: [{ priority: 3 }, { priority: 2 }] });
  expect(
    await items().insert([
      { ...base, title: 'c' },
      { ...base, title: 'd', priority: 2 },
    ]),
  ).toMatchObject({ error: { code: '23502' } });
  expect(
    await items().update({ priority: 4 }).eq('title', 'plan').select('title, lists(name)').single(),
  ).toMatchObject({
    data: { title: 'plan', lists: { name: 'Work' } },
  });
  expect(
    await items().update({ priority: 7 }).in('title', ['a', 'b']).select().single(),
  ).toMatchObject({ status: 406 });
  expect(
    await items().update({ priority: 7 }).in('title', ['a', 'b']).maxAffected(1),
  ).toMatchObject({
    error: { code: 'PGRST124' },
  });
  expect(
    await items().select('id', { count: 'exact', head: true }).eq('priority', 7),
  ).toMatchObject({ count: 0 });
  expect(await items().delete({ count: 'exact' }).in('title', ['a', 'b', 'plan'])).toMatchObject({
    status: 204,
    count: 3,
  });
});

test('a member sees a list once it is shared', async () => {
  expect(
    await ann.rpc('add_member', { list: work, email: bobEmail, role: 'viewer' }),
  ).toMatchObject({
    status: 204,
    error: null,
  });
  expect(await bob.from('items').select('title')).toMatchObject({ data: named('report') });
  expect(await bob.from('items').insert({ list_id: work, title: 'x' })).toMatchObject({
    status: 403,
  });
});

test('a request that comes again is answered for its own caller, with what stands now', async () => {
  const ask = async (client: Client) =>
    (await client.from('items').select('title').eq('title', 'again')).data?.length;
  const answers = [];
  for (let round = 0; round < 4; round++) {
    answers.push([await ask(ann), await ask(bob), await ask(admin), await ask(anonymous)]);
    if (round === 2) await ann.from('items').insert({ list_id: home, title: 'again' });
  }
  const before = [0, 0, 0, undefined];
  expect(answers).toEqual([before, before, before, [1, 0, 1, undefined]]);
});

test('a function of a row is embedded like a table, and takes the place of a foreign key', async () => {
  const card = { body: 'Nice', list: { heading: 'HOME' } };
  const columns = 'body, list:lists(heading)';
  const added = await bob.from('remarks').insert({ list_id: home, body: 'Nice' }).select(columns);
  expect(added.data).toEqual([card]);
  const { data } = await bob.from('remarks').select(columns).single().throwOnError();
  expect(data).toEqual(card);
  expectTypeOf(data.list).toEqualTypeOf<{ heading: string | null } | null>();
  expect((await bob.from('remarks').select('lists(settings)')).error?.code).toBe('42703');

  const urgent = await ann
    .from('lists')
    .select('urgent_items(title)')
    .eq('id', home)
    .order('priority', { referencedTable: 'urgent_items', ascending: false })
    .single()
    .throwOnError();
  expect(urgent.data.urgent_items.map((item) => item.title)).toEqual(['bread, brown', 'milk']);
});
