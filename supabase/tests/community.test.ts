/*
 * Tests posts, replies, mentions, notices and the search for people, for the open community, a
 * class and a project. Six people are shared by the tests, and each differs in what decides
 * access: an administrator, three classmates, a supplier without a class and a rejected account.
 * Tests mostly write through procedures as one person and read as another, while the admin client
 * looks at what was really stored or sent. Because posts pile up in one database, checks go by the
 * id of a post, its route or the newest entry.
 */
import { expect, test } from 'vitest';
import { admin } from '#/backend/testing';
import { ok, person, refusal } from './people';

const clerk = await person('clerk@community.test', { app_role: 'super_admin' });
const batch = await ok(
  clerk.client.from('batches').insert({ name: 'Talkers', code: 'TALK' }).select().single(),
);
/**
 * The two enrolment numbers differ in "_" and "-" for the search test: as a LIKE wildcard, "talk_"
 * would match both.
 */
const asha = await person('asha@community.test', { batch_id: batch.id, enrollment_no: 'TALK_1' });
const ravi = await person('ravi@community.test', { batch_id: batch.id, enrollment_no: 'TALK-2' });
const meera = await person('meera@community.test', { batch_id: batch.id });
const outsider = await person('outsider@community.test', { role: 'supplier' });
const banned = await person('banned@community.test', { batch_id: batch.id, status: 'rejected' });

type Person = typeof asha;
const DENIED = /permission denied/;

/**
 * Returns the request without checking it, so that a caller can expect either success or refusal.
 */
const post = (by: Person, p_body: string, p_scope: string, mentioned: Person[] = []) =>
  by.client.rpc('create_post', { p_body, p_scope, p_mentions: mentioned.map(({ id }) => id) });

/** Who was told what about the thing at this address, as "ravi: asha mentioned you". */
async function told(route: string) {
  const notices = await ok(admin.from('notifications').select('user_id, title').eq('route', route));
  // The shorthand turns the variable names into labels. A person missing here would show up as
  // "undefined", so add new ones to this list.
  const names = Object.entries({ clerk, asha, ravi, meera, outsider, banned });
  // Sorted because the query sets no order, so expected lists are alphabetical.
  return notices
    .map(({ user_id, title }) => `${names.find(([, { id }]) => id === user_id)?.[0]}: ${title}`)
    .sort();
}

test.each([
  ['Write something first.', asha, ' \n ', 'community'],
  ['invalid input: the text is too long', asha, 'x'.repeat(20_001), 'community'],
  ['Unknown place to post.', asha, 'Hello', 'project'],
  ['You are not in a batch yet.', outsider, 'Hello', 'batch'],
  ['account is not active', banned, 'Hello', 'community'],
])('a post is refused with "%s"', async (text, by, body, scope) => {
  // Compares the whole message, so these texts cannot gain a prefix or a detail unnoticed.
  expect(await refusal(post(by, body, scope))).toBe(text);
});

test('a post to the class stays in the class, and tells each classmate once', async () => {
  const p_post = await ok(post(asha, 'Lap length, @ravi?', 'batch', [ravi, outsider, banned]));
  await ok(ravi.client.rpc('reply_to_post', { p_post, p_body: '50 d' }));
  await ok(asha.client.rpc('reply_to_post', { p_post, p_body: 'Thanks' }));
  // Ravi is a classmate and is mentioned, yet gets the mention alone. The outsider and the banned
  // student are mentioned but hear nothing, and Asha's own reply tells nobody.
  expect(await told(`/post/${p_post}`)).toEqual([
    'asha: ravi replied to your post',
    'meera: asha posted to your batch',
    'ravi: asha mentioned you',
  ]);

  // Adds the post and its replies: 1 + 2 = 3 for a reader with access. The administrator gets 3
  // without being in the batch.
  const rowsRead = async ({ client }: Person) =>
    (await ok(client.from('posts').select().eq('id', p_post))).length +
    (await ok(client.from('post_replies').select().eq('post_id', p_post))).length;
  expect(await Promise.all([meera, clerk, outsider, banned].map(rowsRead))).toEqual([3, 3, 0, 0]);
  for (const name of ['reply_to_post', 'reply_community_post'] as const) {
    expect(await refusal(outsider.client.rpc(name, { p_post, p_body: 'Hi' }))).toMatch(DENIED);
  }
  // Reading a hidden thread gives an empty list, whereas replying to it is an error.
  expect(await ok(outsider.client.rpc('list_community_post_replies', { p_post }))).toEqual([]);
  const feed = await ok(outsider.client.rpc('list_community_posts'));
  expect(feed.map(({ id }) => id)).not.toContain(p_post);
});

test('a thread names its authors to a student, who still reads no profile but her own', async () => {
  const p_post = await ok(post(asha, 'Who am I?', 'community'));
  await ok(ravi.client.rpc('reply_to_post', { p_post, p_body: 'Asha' }));
  const { client } = meera;
  // Embeds the author's row under the name author. The embedding offers only some fields: asking
  // it for the email fails below with an error that names the column.
  const card = 'author:profiles(full_name, enrollment_no)';
  expect(await ok(client.from('posts').select(card).eq('id', p_post))).toEqual([
    { author: { full_name: 'asha', enrollment_no: 'TALK_1' } },
  ]);
  expect(await ok(client.from('post_replies').select(card).eq('post_id', p_post))).toEqual([
    { author: { full_name: 'ravi', enrollment_no: 'TALK-2' } },
  ]);
  expect(await refusal(client.from('posts').select('profiles(email)'))).toMatch(/email/);
  expect(await refusal(client.from('author_cards').select())).toMatch(DENIED);
  // Shows that the names above did not come from a wider right to profiles: selecting them
  // directly still gives Meera one row, her own.
  expect(await ok(client.from('profiles').select('id'))).toEqual([{ id: meera.id }]);
});

test('an edit keeps the mentions that are still in the text, and tells only the new ones', async () => {
  const p_post = await ok(post(asha, '@ravi @meera look', 'community', [ravi, meera]));
  const edit = { p_post, p_body: '@ravi @outsider look', p_mentions: [outsider.id] };
  expect(await refusal(ravi.client.rpc('update_post', edit))).toMatch(DENIED);
  await ok(asha.client.rpc('update_post', edit));
  // The same edit again, by an administrator. The outsider is already mentioned by now, so no
  // second notice may appear.
  await ok(clerk.client.rpc('update_post', edit));

  const { mentions } = await ok(admin.from('posts').select().eq('id', p_post).single());
  expect(mentions.sort()).toEqual([ravi.id, outsider.id].sort());
  // Meera is no longer mentioned but keeps the notice from the first version, and Ravi is not told
  // twice.
  expect(await told(`/post/${p_post}`)).toEqual(
    ['meera', 'outsider', 'ravi'].map((name) => `${name}: asha mentioned you`),
  );
});

test('only its author and administrators change or delete what was written', async () => {
  const p_post = await ok(post(asha, 'Mine', 'community'));
  const reply = await ok(ravi.client.rpc('reply_to_post', { p_post, p_body: 'His' }));
  // Returns the changed rows, so an empty list means that the policy hid the reply from this
  // person. It also shows the stored text, here ' Better ' without its spaces.
  const change = ({ client }: Person, body: string) =>
    client.from('post_replies').update({ body }).eq('id', reply).select('body');
  const remove = ({ client }: Person) => client.from('posts').delete().eq('id', p_post).select();

  expect(await ok(change(asha, 'Hers'))).toEqual([]);
  expect(await ok(change(ravi, ' Better '))).toEqual([{ body: 'Better' }]);
  expect(await refusal(change(ravi, ' '))).toBe('Write something first.');
  expect(await ok(change(clerk, 'Moderated'))).toHaveLength(1);
  const forged = { post_id: p_post, author_id: asha.id, body: 'Forged' };
  expect(await refusal(ravi.client.from('post_replies').insert(forged))).toMatch(DENIED);

  // Must come before the author's own delete, or the empty result would only mean that the post
  // was gone.
  expect(await ok(remove(ravi))).toEqual([]);
  expect(await ok(remove(asha))).toHaveLength(1);
  // Read with the admin client, so empty means that the reply was deleted with its post and not
  // merely hidden.
  expect(await ok(admin.from('post_replies').select().eq('id', reply))).toEqual([]);
  for (const name of ['reply_to_post', 'reply_community_post', 'reply_project_post'] as const)
    expect(await refusal(ravi.client.rpc(name, { p_post, p_body: 'Late' }))).toBe(
      'no longer exists: post',
    );
});

test('the open feed shows who wrote, and counts the replies', async () => {
  const p_post = await ok(outsider.client.rpc('create_community_post', { p_body: 'Sand, cheap' }));
  await ok(asha.client.rpc('reply_community_post', { p_post, p_body: 'Rate?' }));
  const feed = await ok(ravi.client.rpc('list_community_posts'));
  // Relies on the newest post coming first, since earlier tests have left posts in the same feed.
  expect(feed[0]).toMatchObject({
    id: p_post,
    author_name: 'outsider',
    author_identity: 'supplier',
    reply_count: 1,
  });
  expect(await ok(ravi.client.rpc('list_community_post_replies', { p_post }))).toMatchObject([
    { body: 'Rate?', author_name: 'asha' },
  ]);
});

// An empty query matches everybody within the scope, and case is ignored: 'UTSID' finds
// 'outsider'. The administrator has no batch, so for her the batch scope does not narrow the
// search, and 'utsid' keeps the expected list to one name.
test.each([
  ['the class without oneself and the banned', meera, '', 'batch', ['asha', 'ravi']],
  ['"_" as a plain character', meera, 'talk_', 'community', ['asha']],
  ['any part of a name', asha, 'UTSID', 'community', ['outsider']],
  ['nobody for somebody without a class', outsider, '', 'batch', []],
  ['everybody for an administrator without a class', clerk, 'utsid', 'batch', ['outsider']],
])('the search for people finds %s', async (_, by, q, p_scope, names) => {
  const found = await ok(by.client.rpc('search_users', { q, p_scope }));
  expect(found.map((row) => row.full_name)).toEqual(names);
});

test("a project's feed belongs to its team", async () => {
  const p_org = await ok(clerk.client.rpc('create_organization', { p_name: 'Talk Builders' }));
  const p_project = await ok(clerk.client.rpc('create_project', { p_org, p_name: 'Talk Villa' }));
  const join = ({ id }: Person) => ({ project_id: p_project, user_id: id, project_role: 'client' });
  await ok(admin.from('project_members').insert([asha, ravi].map(join)));

  const hello = { p_project, p_body: 'Hello' };
  await ok(ravi.client.rpc('create_project_post', hello));
  const p_mentions = [ravi.id, outsider.id];
  // The outsider is mentioned but is no member, so the list of notices below leaves her out.
  // Notices of a project share one route, and Ravi's earlier post without mentions adds none.
  const p_post = await ok(asha.client.rpc('create_project_post', { ...hello, p_mentions }));
  await ok(ravi.client.rpc('reply_project_post', { p_post, p_body: 'Namaste' }));
  expect(await told(`/project/${p_project}/community`)).toEqual([
    'asha: ravi replied to your post',
    'ravi: asha mentioned you',
  ]);

  const membership = { project_id: p_project, user_id: asha.id };
  // Everything Asha writes with success must come before this. Afterwards her post stays in the
  // feed under her name, but with no role.
  await ok(admin.from('project_members').update({ status: 'removed' }).match(membership));
  expect(await ok(ravi.client.rpc('list_project_posts', { p_project }))).toMatchObject([
    { author_name: 'asha', author_role: null, reply_count: 1 },
    { author_name: 'ravi', author_role: 'client', reply_count: 0 },
  ]);
  // Four attempts come from the removed member. The last is by Ravi, who still belongs to the
  // team: even he reads project posts through the procedures and not from the table.
  for (const attempt of [
    asha.client.rpc('list_project_posts', { p_project }),
    asha.client.rpc('create_project_post', hello),
    asha.client.rpc('list_project_post_replies', { p_post }),
    asha.client.rpc('reply_project_post', { p_post, p_body: 'Still here' }),
    ravi.client.from('project_posts').select(),
  ]) {
    expect(await refusal(attempt)).toMatch(DENIED);
  }
});
