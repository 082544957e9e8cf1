import { beforeAll, expect, test, vi } from 'vitest';
import { admin, anonymous, backend, newClient, newPerson, type Person } from './people.ts';

let ann: Person, bob: Person;
beforeAll(async () => {
  [ann, bob] = [await newPerson('ann'), await newPerson('bob')];
});

const photos = (person: Person) => person.client.storage.from('photos');
const text = (content: string, type = 'text/plain') => new Blob([content], { type });
const refused = (statusCode: string) => ({ error: { statusCode } });

test.each<[string, () => Promise<unknown>, object]>([
  [
    'upload',
    () => photos(ann).upload(`${ann.id}/trip/a b.txt`, text('one')),
    { data: { path: expect.stringContaining('a b.txt') } },
  ],
  ['upload twice', () => photos(ann).upload(`${ann.id}/trip/a b.txt`, text('two')), refused('409')],
  [
    'upsert',
    () => photos(ann).upload(`${ann.id}/trip/a b.txt`, text('two'), { upsert: true }),
    { error: null },
  ],
  [
    'replace what is missing',
    () => photos(ann).update(`${ann.id}/none.txt`, text('x')),
    refused('404'),
  ],
  [
    'upload bytes',
    () =>
      photos(ann).upload(`${ann.id}/b.png`, new Uint8Array([1, 2]), { contentType: 'image/png' }),
    { error: null },
  ],
  [
    'list',
    () => photos(ann).list(ann.id),
    {
      data: [
        { name: 'b.png', metadata: { size: 2, mimetype: 'image/png' } },
        { name: 'trip', id: null },
      ],
    },
  ],
  ['list folder', () => photos(ann).list(`${ann.id}/trip`), { data: [{ name: 'a b.txt' }] }],
  ['move', () => photos(ann).move(`${ann.id}/b.png`, `${ann.id}/c.png`), { error: null }],
  ['exists', () => photos(ann).exists(`${ann.id}/c.png`), { data: true }],
  [
    'too large',
    () =>
      photos(ann).upload(`${ann.id}/big.png`, new Uint8Array(1048577), {
        contentType: 'image/png',
      }),
    refused('413'),
  ],
  [
    'wrong kind',
    () => photos(ann).upload(`${ann.id}/x.pdf`, text('x', 'application/pdf')),
    refused('415'),
  ],
  ['unsafe path', () => photos(ann).upload(`${ann.id}/..%2f..%2fx.txt`, text('x')), refused('400')],
  ['unknown bucket', () => ann.client.storage.from('none').upload('x', text('x')), refused('404')],
  ["another's folder", () => photos(bob).upload(`${ann.id}/x.txt`, text('x')), refused('403')],
  ["another's list", () => photos(bob).list(ann.id), { data: [] }],
  ["another's file removed", () => photos(bob).remove([`${ann.id}/c.png`]), { data: [] }],
  [
    'no public link to a private bucket',
    async () => ({
      status: (await fetch(photos(ann).getPublicUrl(`${ann.id}/c.png`).data.publicUrl)).status,
    }),
    { status: 404 },
  ],
  [
    'remove',
    () => photos(ann).remove([`${ann.id}/c.png`]),
    { data: [{ name: expect.stringContaining('c.png') }] },
  ],
])('storage: %s', async (_name, request, expected) => {
  expect(await request()).toMatchObject(expected);
});

test('storage: read back by download, signed link and public link', async () => {
  const file = `${ann.id}/trip/a b.txt`;
  expect(await (await photos(ann).download(file)).data?.text()).toBe('two');
  expect((await photos(bob).download(file)).error).toBeTruthy();
  const signed = (await photos(ann).createSignedUrl(file, 60)).data?.signedUrl ?? '';
  expect(await (await fetch(signed)).text()).toBe('two');
  expect((await fetch(signed.replace('trip', 'other'))).status).toBe(400);
  await ann.client.storage.from('avatars').upload(`${ann.id}/me.txt`, text('me'));
  expect(
    await (
      await fetch(
        ann.client.storage.from('avatars').getPublicUrl(`${ann.id}/me.txt`).data.publicUrl,
      )
    ).text(),
  ).toBe('me');
});

test('storage: the app sends the bytes of a file as they are', async () => {
  const { data } = await ann.client.auth.getSession();
  const send = (body: string) =>
    fetch(`${backend.url}/storage/v1/object/photos/${ann.id}/raw.txt`, {
      method: 'POST',
      headers: {
        authorization: `Bearer ${data.session?.access_token}`,
        apikey: backend.anonKey,
        'content-type': 'text/plain',
        'x-upsert': 'true',
      },
      body,
    });
  expect([(await send('one')).status, (await send('two')).status]).toEqual([200, 200]);
  const stored = await photos(ann).download(`${ann.id}/raw.txt`);
  expect(await stored.data?.text()).toBe('two');
});

test('realtime: changes reach only those who may read the row', async () => {
  const { data: list } = await ann.client
    .from('lists')
    .insert({ name: 'Live' })
    .select()
    .single()
    .throwOnError();
  const heard: Record<string, unknown[]> = { ann: [], filtered: [], bob: [] };
  const listen = (person: Person, name: string, filter?: string) =>
    new Promise<void>((resolve) => {
      person.client
        .channel(`items-${name}`)
        .on(
          'postgres_changes',
          { event: '*', schema: 'public', table: 'items', filter },
          ({ eventType, new: row }) =>
            heard[name]?.push([eventType, 'title' in row ? row.title : null]),
        )
        .on('system', {}, () => resolve())
        .subscribe();
    });
  await Promise.all([
    listen(ann, 'ann'),
    listen(ann, 'filtered', 'title=eq.two'),
    listen(bob, 'bob'),
  ]);
  const items = () => ann.client.from('items');
  await items()
    .insert([
      { list_id: list.id, title: 'one' },
      { list_id: list.id, title: 'two' },
    ])
    .throwOnError();
  await items().insert({ list_id: list.id, title: 'one' });
  await items().update({ priority: 1 }).eq('title', 'two');
  await items().delete().eq('title', 'one');
  await expect
    .poll(() => heard)
    .toEqual({
      ann: [
        ['INSERT', 'one'],
        ['INSERT', 'two'],
        ['UPDATE', 'two'],
        ['DELETE', null],
      ],
      filtered: [
        ['INSERT', 'two'],
        ['UPDATE', 'two'],
        ['DELETE', null],
      ],
      bob: [['DELETE', null]],
    });
});

test('realtime: what can never be heard is refused', async () => {
  const subscribe = (table: string, filter?: string) =>
    new Promise<string>((resolve) => {
      ann.client
        .channel(`${table}-${filter}`)
        .on('postgres_changes', { event: '*', schema: 'public', table, filter }, () => {})
        .subscribe((status, error) => {
          if (status !== 'CLOSED') resolve(error?.message ?? status);
        });
    });
  expect(await subscribe('lists')).toContain('not in the publication');
  expect(await subscribe('items', 'colour=eq.red')).toContain('colour');
  expect(await subscribe('items', 'priority=eq.high')).toContain('"high"');
  expect(await subscribe('items', 'priority=1')).toContain("can't be filtered");
  await ann.client.removeAllChannels();
});

test('realtime: a channel closes when its token runs out', async () => {
  const { client } = await newPerson('eve');
  const states: string[] = [];
  client.channel('items').subscribe((status) => states.push(status));
  await expect.poll(() => states).toEqual(['SUBSCRIBED']);
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 3_600_000);
  await client.realtime.sendHeartbeat();
  await expect.poll(() => states).toEqual(['SUBSCRIBED', 'CLOSED']);
  vi.restoreAllMocks();
});

test('realtime: broadcast and presence', async () => {
  const heard: unknown[] = [];
  const join = (person: Person) =>
    new Promise<ReturnType<typeof person.client.channel>>((resolve) => {
      const channel = person.client.channel('room', { config: { presence: { key: person.id } } });
      channel
        .on('broadcast', { event: 'wave' }, ({ payload }) => heard.push(payload))
        .on('presence', { event: 'sync' }, () => {})
        .subscribe((status) => {
          if (status === 'SUBSCRIBED') resolve(channel);
        });
    });
  const [first, second] = [await join(ann), await join(bob)];
  await first.send({ type: 'broadcast', event: 'wave', payload: { hello: 'bob' } });
  await first.track({ typing: true });
  await expect.poll(() => heard).toEqual([{ hello: 'bob' }]);
  await expect.poll(() => second.presenceState()).toMatchObject({ [ann.id]: [{ typing: true }] });
  await first.unsubscribe();
  await expect.poll(() => second.presenceState()).toEqual({});
});

test('functions: an edge function deletes the account that calls it', async () => {
  expect(await anonymous.functions.invoke('nothing')).toMatchObject({
    error: { context: { status: 404 } },
  });
  expect(await anonymous.functions.invoke('delete-account')).toMatchObject({
    error: { context: { status: 401 } },
  });
  expect(await bob.client.functions.invoke('delete-account')).toMatchObject({
    data: { deleted: bob.id },
  });
  expect(await admin.auth.admin.getUserById(bob.id)).toMatchObject({
    error: { code: 'user_not_found' },
  });
});

test('the gateway wants a project key', async () => {
  expect((await fetch(`${backend.url}/rest/v1/items`)).status).toBe(401);
  expect(await newClient('wrong').from('items').select()).toMatchObject({ status: 401 });
});
