import { expect, test, vi } from 'vitest';
import { backend, anonymous as client, newEmail } from './people.ts';

const posts = () => client.from('posts');

test.each<[string, () => PromiseLike<unknown>, object]>([
  [
    'many to many',
    () => posts().select('title, tags(name)').order('id'),
    {
      data: [
        { title: 'One', tags: [{ name: 'red' }, { name: 'blue' }] },
        { tags: [{ name: 'blue' }] },
      ],
    },
  ],
  [
    'many to many, inner',
    () => posts().select('title, tags!inner(name)').eq('tags.name', 'red'),
    { data: [{ title: 'One', tags: [{ name: 'red' }] }] },
  ],
  [
    'one to one',
    () => posts().select('details(body)').order('id'),
    { data: [{ details: { body: 'text' } }, { details: null }] },
  ],
  [
    'nested',
    () => client.from('tags').select('name, post_tags(posts(title, details(body)))').eq('id', 1),
    {
      data: [{ name: 'red', post_tags: [{ posts: { title: 'One', details: { body: 'text' } } }] }],
    },
  ],
  [
    'two ways',
    () => client.from('details').select('tags(name)'),
    { status: 300, error: { code: 'PGRST201' } },
  ],
  [
    'two ways, each named',
    () =>
      client
        .from('details')
        .select('author:tags!author(name), editor:tags!details_editor_fkey(name)'),
    { data: [{ author: { name: 'red' }, editor: { name: 'blue' } }] },
  ],
  [
    'without embedded',
    () => posts().select('title, details()').is('details', null),
    { data: [{ title: 'Three' }] },
  ],
  [
    'without any of many',
    () => posts().select('title, tags()').eq('tags.name', 'red').is('tags', null),
    { data: [{ title: 'Three' }] },
  ],
  [
    'spread inside a spread',
    () => client.from('post_tags').select('...posts(title, ...details(body))').eq('tag_id', 1),
    { data: [{ title: 'One', body: 'text' }] },
  ],
  [
    'spread of many',
    () => posts().select('title, ...tags(name)'),
    { status: 400, error: { code: 'PGRST119' } },
  ],
  [
    'with embedded, counted',
    () => posts().select('title, details()', { count: 'exact' }).not('details', 'is', null),
    { data: [{ title: 'One' }], count: 1 },
  ],
  ['view', () => client.from('long_posts').select(), { data: [{ id: 2, title: 'Three' }] }],
  [
    'odd name',
    () =>
      posts()
        .select('"odd name"')
        .eq('"odd name"' as 'odd name', 'x')
        .limit(1),
    { data: [{ 'odd name': 'x' }] },
  ],

  [
    'generated columns and defaults',
    () => posts().insert({ title: 'New' }).select().single(),
    { data: { id: 3, slug: 'new', size: 1, 'odd name': 'x' } },
  ],
  [
    'identity is not written',
    () => posts().insert({ id: 9, title: 'x' } as never),
    { status: 400, error: { code: '428C9' } },
  ],
  ['empty list', () => posts().insert([]).select(), { status: 201, data: [] }],
  ['nothing to update', () => posts().update({}).eq('id', 1).select(), { data: [] }],
  [
    'update to null',
    () => posts().update({ 'odd name': null }).eq('id', 3).select('"odd name"').single(),
    { data: { 'odd name': null } },
  ],

  ['scalar', () => client.rpc('add', { a: 1, b: 2 }), { data: 3 }],
  ['scalar with default, by get', () => client.rpc('add', { a: 1 }, { get: true }), { data: 11 }],
  [
    'missing argument',
    () => client.rpc('add', { b: 1 } as never),
    {
      status: 404,
      error: { code: 'PGRST202', hint: 'Perhaps you meant to call the function public.add(a, b)' },
    },
  ],
  ['set of scalars', () => client.rpc('tag_names'), { data: ['red', 'blue'] }],
  [
    'one row',
    () => client.rpc('first_post').select('title, tags(name)'),
    { data: { title: 'One', tags: [{ name: 'red' }, { name: 'blue' }] } },
  ],
  ['whole body', () => client.rpc('echo', { x: [1] } as never), { data: { x: [1] } }],
  ['variadic', () => client.rpc('total', { numbers: [1, 2, 3] }), { data: 6 }],
  ['own status', () => client.rpc('pay'), { status: 402, error: { message: 'Pay first' } }],
  [
    'function that writes',
    () => client.rpc('rename_post', { post: 3, title: 'Newer' }).select('slug').single(),
    { data: { slug: 'newer' } },
  ],
  [
    'what a function knows of the request',
    () => client.rpc('caller'),
    { data: { method: 'POST', agent: expect.stringContaining('supabase'), role: 'anon' } },
  ],
])('%s', async (_name, request, expected) => {
  expect(await request()).toMatchObject(expected);
});

test('large numbers are not rounded on their way', async () => {
  const headers = {
    apikey: backend.anonKey,
    'content-type': 'application/json',
    prefer: 'return=representation',
  };
  const answer = await fetch(`${backend.url}/rest/v1/posts?select=stars,size`, {
    method: 'POST',
    headers,
    body: '{"title":"Big","stars":9007199254740993,"size":12345678901234567890.5}',
  });
  expect(await answer.text()).toContain(
    '{"stars":9007199254740993,"size":12345678901234567890.5000000000}',
  );
});

test('a trigger on auth.users adds a profile, or undoes the sign-up', async () => {
  const signUp = (email: string, data: object) =>
    client.auth.signUp({ email, password: 'password', options: { data } });
  expect(await signUp(newEmail(), { name: 'Trigger' })).toMatchObject({ error: null });
  expect(await client.from('profiles').select('name').eq('name', 'Trigger')).toMatchObject({
    data: [{ name: 'Trigger' }],
  });
  const email = newEmail();
  const log = vi.spyOn(console, 'error').mockReturnValue();
  expect(await signUp(email, {})).toMatchObject({ error: { status: 500 } });
  expect(log.mock.lastCall?.join(' ')).toContain('null value in column "name"');
  log.mockRestore();
  expect(await signUp(email, { name: 'Bob' })).toMatchObject({ error: null });
});
