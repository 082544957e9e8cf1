import { useAction } from '#/shell/data/useAction';
import { Inline, PrimaryButton, TextField, useForm } from '#/ui/kit';

/** A name and the button that adds it. The name stays until `add` answers that it is stored. */
export function AddByName(props: {
  placeholder: string;
  label: string;
  add: (name: string) => Promise<boolean>;
}) {
  const { values, field, reset } = useForm({ name: '' });
  const name = values.name.trim();
  const add = useAction(async () => name !== '' && props.add(name), {
    failed: 'Save nahi hua',
    reloads: false,
    after: (added) => added && reset(),
  });
  return (
    <Inline>
      <TextField
        grow
        placeholder={props.placeholder}
        onSubmitEditing={() => add.run()}
        {...field('name')}
      />
      <PrimaryButton small label={props.label} action={add} />
    </Inline>
  );
}
