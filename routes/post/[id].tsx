/*
 * Shows one post with its replies and lets them be edited, deleted and answered. The route's id
 * selects the thread, and the post and the replies are drawn by the same function. A single edit
 * form serves them all, so no more than one entry is open for editing at a time.
 */
import { router, useLocalSearchParams, useNavigation } from 'expo-router';
import { useTranslation } from '#/i18n';
import { EditBox } from '#/learning/community/EditBox';
import { Entry } from '#/learning/community/Entry';
import {
  deletePost,
  deleteReply,
  type LearningPost,
  type LearningReply,
  threadOf,
  updatePost,
  updateReply,
} from '#/learning/community/posts';
import { ReplyBar } from '#/learning/community/ReplyBar';
import { isSupabaseConfigured } from '#/shell/data/backend';
import { useChanges } from '#/shell/data/live';
import { useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import { messageOf } from '#/shell/errors/failures';
import { EmptyState, ListScreen, SectionTitle, useForm } from '#/ui/kit';

/** The id of the post or reply that is being edited. */
type EditTarget = string | null;

/**
 * Both the starting state and what a reset returns to; a null target matches no entry, so every
 * editor is closed.
 */
const NO_EDIT: { target: EditTarget; text: string; mentions: string[] } = {
  target: null,
  text: '',
  mentions: [],
};

export default function PostDetail() {
  const { id } = useLocalSearchParams<{ id: string }>();
  const { t } = useTranslation();
  const navigation = useNavigation();
  // Without a configured backend this is false and threadOf is not called.
  const data = useData({ thread: isSupabaseConfigured && threadOf(id) });
  const thread = data.data?.thread;
  // There is no channel name until the thread has loaded. Only new replies to this post are
  // listened for, not edits or deletions.
  useChanges(thread ? `replies:${id}` : null, [
    { table: 'post_replies', event: 'INSERT', filter: `post_id=eq.${id}` },
  ]);

  const edit = useForm(NO_EDIT);
  const { target, text, mentions } = edit.values;
  // The id is handed in by the editor and decides which call is made: the post's own id updates
  // the post along with its mentions, any other id is taken for a reply, which is saved without
  // them.
  const save = useAction(
    (entry: string) =>
      entry === thread?.post.id
        ? updatePost(entry, text.trim(), mentions)
        : updateReply(entry, text.trim()),
    { failed: t('community.error'), explain: messageOf, after: () => edit.reset() },
  );

  // Going back waits for the deletion, so if that fails the user stays on the page and the error
  // passes on to the caller.
  const removePost = async () => {
    await deletePost(id);
    if (navigation.isFocused()) router.back(); // on a slow line the user may have left already
  };

  // The time passed in is when the thread was loaded, so all entries are measured against the same
  // moment. Starting an edit replaces the form's values, so unsaved text in another entry is
  // dropped.
  const show = (
    entry: LearningPost | LearningReply,
    now: number,
    onDelete: () => Promise<void>,
  ) => (
    <Entry
      entry={entry}
      now={now}
      onDelete={onDelete}
      // An edit that began now would be closed by the one that is being saved.
      onEdit={() => save.busy || edit.set({ target: entry.id, text: entry.body, mentions: [] })}
      editor={
        entry.id === target && (
          <EditBox
            {...edit.field('text')}
            scope={thread?.post.scope ?? null}
            onMentionsChange={edit.field('mentions').onChange}
            save={{ busy: save.busy, run: () => save.run(entry.id) }}
            onCancel={() => edit.reset()}
          />
        )
      }
    />
  );

  // The thread takes the place of the query's data, so the callbacks receive the post and replies
  // directly. The reply bar needs a loaded thread, and the empty text tells a post without replies
  // from one that was not found.
  return (
    <ListScreen
      data={{ ...data, data: thread }}
      header={({ post, loadedAt }) => (
        <>
          {show(post, loadedAt, removePost)}
          <SectionTitle title={t('post.replies')} />
        </>
      )}
      rows={({ replies }) => replies}
      row={(reply, { loadedAt }) => show(reply, loadedAt, () => deleteReply(reply.id))}
      empty={<EmptyState icon="forum" text={t(thread ? 'post.noReplies' : 'post.notFound')} />}
    >
      {thread && <ReplyBar postId={id} />}
    </ListScreen>
  );
}
