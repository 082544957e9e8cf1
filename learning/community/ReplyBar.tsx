import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useTranslation } from '#/i18n';
import { useAction } from '#/shell/data/useAction';
import { useRetryId } from '#/shell/data/useRetryId';
import { messageOf } from '#/shell/errors/failures';
import { Inline, PrimaryButton, TextField } from '#/ui/kit';
import { colors, spacing } from '#/ui/theme';
import { replyToPost } from './posts';

/** Stands under a thread, above the keyboard. */
export function ReplyBar({ postId }: { postId: string }) {
  const { t } = useTranslation();
  const [text, setText] = useState('');
  const once = useRetryId();
  const send = useAction(
    async () => {
      const body = text.trim();
      await once([postId, body], (id) => replyToPost(postId, body, id));
      setText('');
    },
    { failed: t('community.error'), explain: messageOf },
  );
  return (
    <Inline style={styles.bar}>
      <TextField
        grow
        grows
        onChange={setText}
        placeholder={t('post.replyPlaceholder')}
        style={styles.field}
        value={text}
      />
      <PrimaryButton small label={t('post.send')} action={send} disabled={!text.trim()} />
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
