import { useEffect } from 'react';
import { Alert } from '#/platform/alert';
import { humanError } from './humanError';

/** Tells of a failure in its own words where the app has none: the backend's rules speak to users. */
export function alertFailure(title: string, error: unknown, fallback: string): void {
  Alert.alert(title, humanError(error, ownWords(error) || fallback));
}

function ownWords(error: unknown): string | undefined {
  if (!(error instanceof Error)) return undefined;
  if (error.message.startsWith('<')) return undefined; // the page of a server on the way
  const noSuchRow = 'code' in error && error.code === 'PGRST116';
  return noSuchRow
    ? 'It no longer exists. Perhaps it was deleted on another phone.'
    : error.message;
}

/** Says that a saved record could not be opened, once for each try. */
export function useOpenFailure(error: unknown): void {
  useEffect(() => {
    if (error) alertFailure('Could not open', error, 'Try again.');
  }, [error]);
}
