import { call } from '#/shell/data/call';

// Posts to the open community and to a class. Mentions are the ids of the people named.

export type PostScope = 'batch' | 'community';

/** Answers the post's id. */
export const createPost = (post: {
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
  });

/** Answers the reply's id. */
export const replyToPost = (p_post: string, p_body: string) =>
  call('reply_to_post', { p_post, p_body });

/** Takes the people picked during this edit; earlier ones stay while the text names them. */
export const updatePost = (p_post: string, p_body: string, p_mentions: string[] = []) =>
  call('update_post', { p_post, p_body, p_mentions });
