/*
 * Lists the posts of one scope under a composer and opens the replies of one post at a time.
 * `Feed` holds the reply drafts by post id, above the part that is built anew for each scope.
 * `Posts` holds which thread is open and sends its reply, `PostCard` asks for opening or closing,
 * and `Replies` loads a thread once it is mounted.
 */
import { type ReactNode, useState } from 'react';
import { counted } from '#/i18n/words';
import { type Data, useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import { useRetryId } from '#/shell/data/useRetryId';
import {
  type Action,
  Badge,
  type Bound,
  Card,
  EmptyState,
  type Form,
  Inline,
  ListScreen,
  Spinner,
  Stack,
  TextButton,
  Thread,
  Txt,
  useForm,
} from '#/ui/kit';
import { spacing } from '#/ui/theme';
import { Composer, type ComposerProps } from './Composer';
import {
  type FeedItem,
  type FeedScope,
  feedRepliesOf,
  replyCommunityPost,
  replyProjectPost,
} from './feeds';

type Props = ComposerProps & { data: Data<{ posts: FeedItem[] }>; empty: string };

/** A composer over the posts of a scope. One post at a time shows its replies. */
export function Feed(props: Props) {
  // What is typed to a post waits there while the user looks at others, also in another scope.
  const replies = useForm<Record<string, string>>({});
  // All else begins anew with the scope, out of reach of a post that is still on its way.
  return <Posts key={props.project} {...props} replies={replies} />;
}

/**
 * `composer` is what remains of the props, passed on whole to the composer at the top.
 */
function Posts({
  data,
  empty,
  replies,
  ...composer
}: Props & { replies: Form<Record<string, string>> }) {
  const { project } = composer;
  // A single id, so opening one post closes the other. Null means that none is open.
  const [openId, setOpenId] = useState<string | null>(null);
  const once = useRetryId();
  const send = useAction(
    async (post: string) => {
      // A post to which nothing was typed yet has no draft, which counts as an empty one.
      const body = replies.values[post]?.trim() ?? '';
      const replyTo = project === null ? replyCommunityPost : replyProjectPost;
      // The key holds the post and the words, so "ok" under two posts makes two different keys.
      await once([post, body], (id) => replyTo(post, body, id));
      // Clears the draft of this post alone, and only after the reply went through. Drafts to
      // other posts stay, as does this one when sending fails.
      replies.reset(post);
    },
    { failed: 'Could not reply' },
  );
  return (
    <ListScreen
      data={data}
      top={<Composer {...composer} />}
      rows={({ posts }) => posts}
      row={(post) => (
        <PostCard post={post} onOpen={setOpenId}>
          {post.id === openId && (
            <Replies
              project={project}
              post={post}
              send={{ busy: send.busy, run: () => send.run(post.id) }}
              {...replies.field(post.id)}
            />
          )}
        </PostCard>
      )}
      empty={<EmptyState icon="forum" text={empty} />}
    />
  );
}

/**
 * With no replies the button invites to write one: 0 gives "Reply", while other counts are put
 * into words.
 */
const repliesLabel = (count: number) =>
  count === 0 ? 'Reply' : counted(count, 'reply', 'replies');

/** `children`: its thread, while that is open. */
function PostCard(props: {
  post: FeedItem;
  /**
   * Gets the post's id to open its thread, or null to close it.
   */
  onOpen: (id: string | null) => void;
  children: ReactNode;
}) {
  const { post, onOpen, children: thread } = props;
  return (
    <Card style={{ gap: spacing.xs, paddingBottom: thread ? spacing.lg : spacing.xs }}>
      <Stack gap="sm">
        <Inline wrap>
          <Txt kind="strong">{post.author_name || 'Someone'}</Txt>
          {post.tag ? <Badge label={post.tag} tone="primary" /> : null}
        </Inline>
        <Txt>{post.body}</Txt>
      </Stack>
      <TextButton
        label={repliesLabel(post.reply_count)}
        icon={thread ? 'expand_less' : 'expand_more'}
        onPress={() => onOpen(thread ? null : post.id)}
        style={{ alignSelf: 'flex-start', marginStart: -spacing.sm }}
      />
      {thread}
    </Card>
  );
}

function Replies({
  project,
  post,
  ...field
}: Bound<string> & { project: FeedScope; post: FeedItem; send: Action }) {
  // Runs only while the thread is open, as `Posts` mounts this for the open post alone. The
  // spinner waits for replies that `reply_count` promises; a post with none shows its empty thread
  // at once, and an error ends the spinner too.
  const { data, error } = useData({ replies: feedRepliesOf(project, post.id) });
  return (
    <>
      {!data && !error && post.reply_count > 0 && <Spinner />}
      <Thread replies={data?.replies ?? []} {...field} />
    </>
  );
}
