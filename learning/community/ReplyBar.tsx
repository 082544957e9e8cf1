/*
 * Sends a reply to one post of the class tools and empties the field afterwards. The trimmed text
 * is both what is sent and what enables the button, so blanks alone can't go out.
 */
import { StyleSheet } from 'react-native';
import { useTranslation } from '#/i18n';
import { useAction } from '#/shell/data/useAction';
import { useRetryId } from '#/shell/data/useRetryId';
import { messageOf } from '#/shell/errors/failures';
import { Inline, PrimaryButton, TextField, useForm } from '#/ui/kit';
import { colors, spacing } from '#/ui/theme';
import { replyToPost } from './posts';

/** Stands under a thread, above the keyboard. */
export function ReplyBar({ postId }: { postId: string }) {
  const { t } = useTranslation();
  const { values, field, reset } = useForm({ text: '' });
  const body = values.text.trim();
  const once = useRetryId();
  const send = useAction(
    async () => {
      // Post and words together form the key, so the same words under another post count as a
      // different reply.
      await once([postId, body], (id) => replyToPost(postId, body, id));
      // Stands after the await so that a refused or failed reply stays in the field.
      reset();
    },
    { failed: t('community.error'), explain: messageOf },
  );
  return (
    <Inline style={styles.bar}>
      <TextField
        grow
        grows
        placeholder={t('post.replyPlaceholder')}
        style={styles.field}
        {...field('text')}
      />
      <PrimaryButton small label={t('post.send')} action={send} disabled={!body} />
    </Inline>
  );
}

const styles = StyleSheet.create({
  bar: {
    backgroundColor: colors.surface,
    borderColor: colors.borderStrong,
    borderTopWidth: StyleSheet.hairlineWidth,
    paddingHorizontal: spacing.lg,
    paddingVertical: spacing.sm,
  },
  field: { maxHeight: 110 },
});
