/*
 * Checks against a live backend who may read, write and receive notifications, push tokens, error
 * reports and sounds. The accounts and the batch are created once, before the tests, and their
 * rows stay from one test to the next. `ok` unwraps calls that must succeed, while `refusal` gives
 * the error message of a call, or undefined when it went through. The `admin` client sets up rows
 * and inspects them where the users under test cannot.
 */
import { expect, test, vi } from 'vitest';
import { admin, anonymous, asUser, backend } from '#/backend/testing';
import { ok, person, refusal } from './people';

const clerk = await person('clerk@notifications.test', { app_role: 'admin' });
const batch = await ok(
  clerk.client.from('batches').insert({ name: 'August', code: 'AUG26' }).select().single(),
);
const student = await person('student@notifications.test', { batch_id: batch.id });
const client = await person('client@notifications.test');

test('notices reach the students they are for, and nobody reads the post of others', async () => {
  const post = (p_title: string, p_batch: string | null = null, p_route: string | null = null) =>
    clerk.client.rpc('post_notification', { p_title, p_batch, p_route });
  await ok(post('To everybody'));
  await ok(post('To August', batch.id, '/lectures'));
  expect(await refusal(post(' '))).toBe('Enter a title.');
  // Neither a full address nor one starting with two slashes is accepted; browsers resolve the
  // latter to another host as well. A path such as /lectures passes.
  expect(await refusal(post('Hi', null, 'https://evil.example'))).toBe('Invalid link.');
  expect(await refusal(post('Hi', null, '//evil.example'))).toBe('Invalid link.');
  const own = { title: 'Personal', user_id: client.id };
  await ok(admin.from('notifications').insert(own));

  const read = async ({ client }: typeof student) =>
    (await ok(client.from('notifications').select('title').order('title'))).map((row) => row.title);
  expect(await read(student)).toEqual(['To August', 'To everybody']);
  // This account belongs to no batch, so even the notice without a batch stays hidden from it.
  expect(await read(client)).toEqual(['Personal']);
  expect(await read(clerk)).toEqual(expect.arrayContaining(['To August', 'To everybody']));
  expect(await read(clerk)).not.toContain('Personal');
  // The message is about a missing table privilege, so the insert fails before any row policy
  // matters.
  expect(await refusal(client.client.from('notifications').insert({ title: 'Forged' }))).toMatch(
    /permission denied/,
  );
});

test('the live feed without a filter carries only what is meant for the listener', async () => {
  const heard: string[] = [];
  const channel = client.client
    .channel(`notif:${client.id}`)
    .on(
      'postgres_changes',
      { event: 'INSERT', schema: 'public', table: 'notifications' },
      (change) => heard.push(change.new.title),
    );
  // Inserts made before the subscription is confirmed could be missed, and the test would then
  // wait in vain.
  await new Promise<void>((resolve) =>
    channel.subscribe((state) => state === 'SUBSCRIBED' && resolve()),
  );
  // The foreign notice goes in first. Once the second one has arrived, a leaked first one should
  // already be in `heard`.
  await ok(admin.from('notifications').insert({ title: 'Not for you', user_id: student.id }));
  await ok(admin.from('notifications').insert({ title: 'For you', user_id: client.id }));
  await vi.waitFor(() => expect(heard).toContain('For you'));
  expect(heard).toEqual(['For you']);
  await client.client.removeAllChannels();
});

// The upsert conflicts on the token alone, so registering moves the one row to the new owner. The
// repeated call shows that registering again as the same owner is harmless.
test('a phone that changes hands takes its push token along', async () => {
  const register = ({ client, id }: typeof student) =>
    client
      .from('push_tokens')
      .upsert({ token: 'shared phone', user_id: id, platform: 'android' }, { onConflict: 'token' });
  await ok(register(student));
  await ok(register(client));
  await ok(register(client));
  expect(await ok(admin.from('push_tokens').select('user_id').eq('token', 'shared phone'))).toEqual(
    [{ user_id: client.id }],
  );
  // Uses a fresh token, so no conflict arises and the refusal is due to the foreign user id alone.
  const forged = { token: 'other', user_id: student.id, platform: 'android' };
  expect(await refusal(client.client.from('push_tokens').insert(forged))).toMatch(
    /row-level security/,
  );
});

// Two sessions of the same account stand for two phones. Changing the password in one must remove
// the push token registered by the other and keep its own.
test('a new PIN ends the pushes to every other phone, for good', async () => {
  const owner = await person('owner@notifications.test');
  const finder = await asUser(owner.email);
  const register = (client: typeof finder, token: string) =>
    client.from('push_tokens').insert({ token, user_id: owner.id, platform: 'android' });
  await ok(register(finder, 'lost phone'));
  await ok(register(owner.client, 'new phone'));
  expect(await refusal(owner.client.auth.updateUser({ password: 'local-975310' }))).toBeUndefined();
  const reached = () => ok(admin.from('push_tokens').select('token').eq('user_id', owner.id));
  expect(await reached()).toEqual([{ token: 'new phone' }]);
  // Its last access token is good for up to an hour more.
  expect(await refusal(register(finder, 'lost phone'))).toMatch(/foreign key/);
  expect(await reached()).toEqual([{ token: 'new phone' }]);
});

test('without a session errors can be reported, but not endlessly, and releases read', async () => {
  const report = { scope: 'global', message: 'Boom', platform: 'android', app_version: '1.0.0' };
  expect(await ok(anonymous.from('app_releases').select())).toEqual([]);
  await ok(anonymous.from('error_logs').insert(report));
  expect(
    await refusal(anonymous.from('error_logs').insert({ ...report, user_id: client.id })),
  ).toMatch(/row-level security/);
  expect(await refusal(anonymous.from('error_logs').select())).toMatch(/permission denied/);
  expect(await refusal(anonymous.from('notifications').select())).toMatch(/permission denied/);
  // With the single report above this makes 60 stored anonymous reports; the next one is refused.
  await ok(anonymous.from('error_logs').insert(Array(59).fill(report)));
  expect(await refusal(anonymous.from('error_logs').insert(report))).toBe('too many requests');
  // A signed-in user can still report after the anonymous limit is reached.
  await ok(client.client.from('error_logs').insert({ ...report, user_id: client.id }));
  // The flood comes as one insert, so the limit must also count the rows within a single
  // statement.
  const flood = Array(5000).fill({ ...report, user_id: client.id });
  expect(await refusal(client.client.from('error_logs').insert(flood))).toBe('too many requests');
  // Reading gives an empty list instead of an error: the user may query the table but sees no
  // rows, not even their own.
  expect(await ok(client.client.from('error_logs').select())).toEqual([]);
});

test('administrators change the sounds that everybody hears', async () => {
  const url = `${backend.url}/storage/v1/object/public/app-sounds/sounds/issue.mp3?v=1`;
  const upload = (who: typeof student) =>
    who.client.storage
      .from('app-sounds')
      .upload('sounds/issue.mp3', new Blob(['ding'], { type: 'audio/mpeg' }), { upsert: true });
  const save = (who: typeof student, change: object) =>
    who.client.from('app_sounds').upsert({ event: 'issue', ...change });
  // The first upload creates the file and the second overwrites it, which storage may judge by
  // different policies.
  for (const turn of ['add', 'replace']) expect(await refusal(upload(clerk)), turn).toBeUndefined();
  await ok(save(clerk, { url, updated_by: clerk.id }));
  // Names only the bundled sound, so the stored url must survive, as the select below confirms.
  await ok(save(clerk, { bundled: 'chime2' }));
  expect(await refusal(save(clerk, { url: 'https://evil.example/a.mp3' }))).toMatch(
    /app_sounds_url_check/,
  );
  expect(await refusal(upload(client))).toMatch(/row-level security/);
  expect(await refusal(save(client, { bundled: 'chime3' }))).toMatch(/row-level security/);
  expect(await ok(client.client.from('app_sounds').select('url, bundled'))).toEqual([
    { url, bundled: 'chime2' },
  ]);
  // Fetched without any session, as the bucket is public.
  expect(await (await fetch(url)).text()).toBe('ding');
});
