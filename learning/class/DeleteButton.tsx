import { useAction } from '#/shell/data/useAction';
import { IconButton } from '#/ui/kit';
import { UNTOLD } from './refusals';

/** The red cross of a row. It deletes at the first tap. */
export function DeleteButton({ what, remove }: { what: string; remove: () => Promise<unknown> }) {
  const action = useAction(remove, UNTOLD);
  return <IconButton icon="close" tone="error" label={`Delete ${what}`} action={action} />;
}
