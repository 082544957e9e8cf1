import { useEffect } from 'react';
import { Alert } from '#/platform/alert';
import { humanError } from '#/shell/humanError';

/** Tells of a failure in its own words where the app has no better ones: the backend's are for users. */
export function alertFailure(title: string, error: unknown, fallback: string): void {
  const own = error instanceof Error ? error.message : '';
  Alert.alert(title, humanError(error, own || fallback));
}

/** Says that a saved record could not be opened, once for each try. */
export function useOpenFailure(error: unknown): void {
  useEffect(() => {
    if (error) alertFailure('Could not open', error, 'Try again.');
  }, [error]);
}
