/*
 * Edits a text held by the caller, who also owns saving and cancelling. While the save runs,
 * `Held` is given its busy state and cancel is disabled, and a text of nothing but blanks can't be
 * saved.
 */
import { useTranslation } from '#/i18n';
import {
  type Action,
  type Bound,
  Held,
  Inline,
  Input,
  PrimaryButton,
  Stack,
  TextButton,
} from '#/ui/kit';
import { MentionInput } from './MentionInput';

/** Stands in place of a text while it is edited. With a `scope` it suggests people to mention. */
export function EditBox(
  props: Bound<string> & {
    /**
     * Null or an empty string gives the plain field, without suggestions.
     */
    scope: string | null;
    /**
     * Called only by the field with suggestions. Without a `scope` it stays silent, so the caller
     * must not wait for a first call.
     */
    onMentionsChange: (ids: string[]) => void;
    save: Action;
    onCancel: () => void;
  },
) {
  const { value, onChange, scope, onMentionsChange, save, onCancel } = props;
  const { t } = useTranslation();
  return (
    <Stack gap="sm">
      <Held value={save.busy}>
        {scope ? (
          <MentionInput
            label={t('post.edit')}
            minHeight={88}
            onChangeText={onChange}
            onMentionsChange={onMentionsChange}
            scope={scope}
            value={value}
          />
        ) : (
          <Input
            autoFocus
            multiline
            aria-label={t('post.edit')}
            onChange={onChange}
            value={value}
          />
        )}
      </Held>
      <Inline style={{ justifyContent: 'flex-end' }}>
        <TextButton
          label={t('common.cancel')}
          tone="neutral"
          disabled={save.busy}
          onPress={onCancel}
        />
        <PrimaryButton small label={t('common.save')} action={save} disabled={!value.trim()} />
      </Inline>
    </Stack>
  );
}
