import { now } from '#/platform/clock';
import { ask, backend, refuseIfUnchanged } from '#/shell/data/backend';
import { call } from '#/shell/data/call';
import { query } from '#/shell/data/queries';

// Posts to the open community and to a class. Mentions are the ids of the people named.

export type PostScope = 'batch' | 'community';

/** Answers the post's id. One sent again under the same `id` is stored once. */
export const createPost = (post: {
  id?: string;
  body: string;
  scope: PostScope;
  isQuery?: boolean;
  mentions?: string[];
  source?: 'ai' | null;
}) =>
  call('create_post', {
    p_body: post.body,
    p_scope: post.scope,
    p_is_query: post.isQuery ?? false,
    p_mentions: post.mentions ?? [],
    p_source: post.source ?? null,
    p_id: post.id,
  });

/** Answers the reply's id. */
export const replyToPost = (p_post: string, p_body: string, p_id: string) =>
  call('reply_to_post', { p_post, p_body, p_id });

/** Takes the people picked during this edit; earlier ones stay while the text names them. */
export const updatePost = (p_post: string, p_body: string, p_mentions: string[] = []) =>
  call('update_post', { p_post, p_body, p_mentions });

export const deletePost = async (id: string) =>
  refuseIfUnchanged(await ask(backend.from('posts').delete().eq('id', id).select('id')));

export const updateReply = async (id: string, body: string) =>
  refuseIfUnchanged(
    await ask(backend.from('post_replies').update({ body }).eq('id', id).select('id')),
  );

export const deleteReply = async (id: string) =>
  refuseIfUnchanged(await ask(backend.from('post_replies').delete().eq('id', id).select('id')));

const WITH_AUTHOR = '*, author:profiles(full_name, enrollment_no)';

const getPost = (id: string) =>
  ask(backend.from('posts').select(WITH_AUTHOR).eq('id', id).maybeSingle());

const listReplies = (post: string) =>
  ask(backend.from('post_replies').select(WITH_AUTHOR).eq('post_id', post).order('created_at'));

export type LearningPost = NonNullable<Awaited<ReturnType<typeof getPost>>>;
export type LearningReply = Awaited<ReturnType<typeof listReplies>>[number];

/** Null for a post that is gone or not the user's to read. */
export const threadOf = query('thread', async (id: string) => {
  if (!/^[\da-f-]{36}$/i.test(id)) return null; // a link that was cut off
  const [post, replies] = await Promise.all([getPost(id), listReplies(id)]);
  return post && { post, replies, loadedAt: now() };
});

const searchUsers = (q: string, p_scope: string) => call('search_users', { q, p_scope });

export type MentionUser = Awaited<ReturnType<typeof searchUsers>>[number];

export const usersMatching = query('mentionUsers', searchUsers);
