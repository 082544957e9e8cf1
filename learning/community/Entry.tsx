/*
 * Shows one entry of a thread with its author, age and text, and lets its author or an admin
 * change it. The caller decides whether it is being edited: a given `editor` replaces both the
 * text and the buttons. Deleting goes through an action that carries the words of a confirmation.
 */
import type { ReactNode } from 'react';
import { useTranslation } from '#/i18n';
import { useAction } from '#/shell/data/useAction';
import { relativeTime } from '#/shell/notices/notification';
import { useAuth } from '#/shell/session/session';
import { Avatar, Badge, Card, Inline, Row, TextButton, Txt } from '#/ui/kit';
import { spacing } from '#/ui/theme';
import type { LearningPost, LearningReply } from './posts';

/** The post of a thread, or one of its replies. */
export function Entry(props: {
  entry: LearningPost | LearningReply;
  /** The moment from which its age is counted. */
  now: number;
  /** Takes the place of the text and its buttons. */
  editor: ReactNode;
  onEdit: () => void;
  onDelete: () => Promise<void>;
}) {
  const { entry, now, editor, onEdit, onDelete } = props;
  const { t } = useTranslation();
  const { userId, isAdmin } = useAuth();
  const remove = useAction(onDelete, {
    confirm: {
      title: t('post.deleteConfirm'),
      label: t('post.delete'),
      cancel: t('common.cancel'),
      danger: true,
    },
    failed: 'Could not delete',
  });
  // The author may be missing or have no name. The title then falls back to the enrollment number,
  // and after that to the general word for a student.
  const { author } = entry;
  // Only a post has this key, so its presence tells the two types apart, whatever its value. A
  // post gets the larger avatar and perhaps the query badge.
  const isPost = 'is_query' in entry;
  const { key, count } = relativeTime(now - Date.parse(entry.created_at));
  return (
    <Card>
      <Row
        icon={<Avatar name={author?.full_name} size={isPost ? 44 : 32} />}
        title={author?.full_name || author?.enrollment_no || t('common.student')}
        meta={t(key, { count })}
        end={isPost && entry.is_query && <Badge label={t('community.query')} tone="warning" />}
      />
      {editor || <Txt selectable>{entry.body}</Txt>}
      {!editor && (isAdmin || entry.author_id === userId) && (
        <Inline style={{ margin: -spacing.sm }}>
          <TextButton label={`✏️ ${t('post.edit')}`} onPress={onEdit} />
          <TextButton label={`🗑️ ${t('post.delete')}`} tone="error" action={remove} />
        </Inline>
      )}
    </Card>
  );
}
