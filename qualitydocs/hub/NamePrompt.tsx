import { useRef, useState } from 'react';
import type { TextInput } from 'react-native';
import { useAction } from '#/shell/data/useAction';
import { FormSheet, TextField, useForm } from '#/ui/kit';

export type Prompt = {
  title: string;
  placeholder: string;
  /** The name that is being changed: it can't be left blank. */
  present?: string;
  /** Answers whether it is stored. */
  save: (name: string) => Promise<boolean>;
};

/** Asks for a name. A blank one adds nothing; after a failed save the name stays. */
export function NamePrompt({
  title,
  placeholder,
  present,
  save,
  onClose,
}: Prompt & { onClose: () => void }) {
  const input = useRef<TextInput>(null);
  const { values, field } = useForm({ name: present ?? '' });
  // The toast that tells of it lies under the sheet.
  const [failed, setFailed] = useState(false);
  const lacking = present !== undefined && !values.name.trim();
  const action = useAction(async () => !values.name.trim() || save(values.name), {
    failed: 'Save nahi hua',
    reloads: false,
    after: (done) => (done ? onClose() : setFailed(true)),
  });
  return (
    <FormSheet title={title} action={action} disabled={lacking} focus={input} onClose={onClose}>
      <TextField
        ref={input}
        placeholder={placeholder}
        error={failed && 'Save nahi hua'}
        onSubmitEditing={() => lacking || action.run()}
        {...field('name')}
      />
    </FormSheet>
  );
}
