import { call } from '#/shell/data/call';
import { query } from '#/shell/data/queries';
import { humanError } from '#/shell/errors/humanError';
import { roleLabel } from '#/shell/session/projects';

// The open community, and the feed of each project's team. Both list their newest 200 posts.
// `p_id` names a new post or reply, so that one sent again is stored once.

export const listCommunityPosts = async () => (await call('list_community_posts')).map(counted);

export const createCommunityPost = (p_body: string, p_id: string) =>
  call('create_community_post', { p_body, p_id });

export const listCommunityReplies = (p_post: string) =>
  call('list_community_post_replies', { p_post });

export const replyCommunityPost = (p_post: string, p_body: string, p_id: string) =>
  call('reply_community_post', { p_post, p_body, p_id });

export const listProjectPosts = async (p_project: string) =>
  (await call('list_project_posts', { p_project })).map(counted);

type ProjectPostResult = { id: string; mentionsDelivered: boolean };

/** A backend that doesn't know mentions yet gets the post without them. */
export async function createProjectPost(
  p_project: string,
  p_body: string,
  p_mentions: string[],
  p_id: string,
): Promise<ProjectPostResult> {
  try {
    const id = await call('create_project_post', { p_project, p_body, p_mentions, p_id });
    return { id, mentionsDelivered: true };
  } catch (error) {
    if (!isFnShapeError(error)) throw error;
    const id = await call('create_project_post', { p_project, p_body });
    return { id, mentionsDelivered: p_mentions.length === 0 };
  }
}

export const listProjectReplies = (p_post: string) => call('list_project_post_replies', { p_post });

export const replyProjectPost = (p_post: string, p_body: string, p_id: string) =>
  call('reply_project_post', { p_post, p_body, p_id });

// A count may come as text.
const counted = <Post extends { reply_count: number }>(post: Post): Post => ({
  ...post,
  reply_count: Number(post.reply_count),
});

// What the screens show ---------------------------------------------------------------------------

/** A project's id, or null for the open community. */
export type FeedScope = string | null;

export type FeedItem = {
  id: string;
  body: string;
  author_name: string | null;
  tag: string | null | undefined;
  reply_count: number;
  created_at: string;
};

const AUTHOR_IDENTITY_LABEL: Record<string, string> = {
  builder: 'Builder',
  client: 'Client',
  engineer: 'Engineer',
  consultant: 'Consultant',
  supplier: 'Supplier',
};

export const feedOf = query(
  'feed',
  async (project: FeedScope): Promise<FeedItem[]> =>
    project === null
      ? (await listCommunityPosts()).map(({ author_identity, ...post }) => ({
          ...post,
          tag: author_identity && AUTHOR_IDENTITY_LABEL[author_identity],
        }))
      : (await listProjectPosts(project)).map(({ author_role, ...post }) => ({
          ...post,
          tag: author_role && roleLabel(author_role),
        })),
);

export const feedRepliesOf = query('feedReplies', (project: FeedScope, post: string) =>
  project === null ? listCommunityReplies(post) : listProjectReplies(post),
);

// When posting fails ------------------------------------------------------------------------------

export const MENTIONS_PENDING_MSG =
  'Post ho gaya, par mention notifications ke liye app ka database update pending hai.';

function ownMessage(error: unknown): string {
  if (typeof error !== 'object' || error === null) return String(error ?? '');
  return 'message' in error ? String(error.message ?? '') : '';
}

/** Whether the backend has no `create_project_post` that takes these arguments. */
export function isFnShapeError(error: unknown): boolean {
  if (typeof error !== 'object' || error === null) return false;
  if ('code' in error && ['PGRST202', 'PGRST203'].includes(String(error.code))) return true;
  const message = ownMessage(error);
  return message.includes('create_project_post') && /schema cache|could not find/i.test(message);
}

/** What the user can do, and under it the error's own words for whoever helps them. */
export function postFailure(error: unknown): string {
  const [human, own] = [humanError(error), ownMessage(error).slice(0, 200)];
  return own && own !== human ? `${human}\n\n(${own})` : human;
}
