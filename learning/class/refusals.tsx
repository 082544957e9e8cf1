import { useState } from 'react';
import { useAction } from '#/shell/data/useAction';
import { humanError } from '#/shell/errors/humanError';
import { Notice } from '#/ui/kit';

/** The backend's own words. A call that never got there has none worth reading. */
export const refusalText = (error: unknown): string =>
  error instanceof Error && error.name === 'PostgrestError' ? error.message : humanError(error);

export function ErrorLine({ text, title }: { text: string | undefined; title?: string }) {
  return text ? <Notice tone="error" title={title} text={text} /> : null;
}

/** A form's button in the class tools: what is wrong or refused goes into `error`, not an alert. */
export function useSubmit(
  work: () => Promise<unknown>,
  { check, after }: { check: () => string | false; after: () => void },
) {
  const [error, setError] = useState('');
  const { run, busy } = useAction(work, { failed: (why) => setError(refusalText(why)), after });
  return {
    busy,
    error,
    clearError: () => setError(''),
    run: async () => {
      const wrong = check();
      setError(wrong || '');
      if (!wrong) await run();
    },
  };
}

/** For a change whose failure shows by itself: the list loads again, and the row is as it was. */
export const UNTOLD = { failed: () => {} };
