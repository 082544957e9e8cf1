import { useEffect } from 'react';
import { Alert } from '#/platform/alert';
import { humanError } from './humanError';

const GONE = 'It no longer exists. Perhaps it was deleted on another phone.';

/** Whether an error says that the record asked for isn't there. */
export const isGone = (error: unknown): boolean =>
  error instanceof Error &&
  (('code' in error && error.code === 'PGRST116') || error.message.startsWith('no longer exists'));

/** A no to this very call. A lost network, an old token or a busy server is none: they pass. */
export const isRefusal = (error: unknown): boolean =>
  error instanceof Error &&
  'code' in error &&
  /^(2[23]...|42...|P0...|PGRST[12]..)$/.test(`${error.code}`);

/** The answer to a repeat whose first try the other side has rejected since, as `private.sent_before` gives it. */
export const wasRejected = (error: unknown): boolean =>
  error instanceof Error && error.message.endsWith('rejected in between');

/** The backend's own message or, where none answered, what the user can do. */
export function messageOf(error: unknown, fallback?: string): string {
  const unanswered = error instanceof Error && 'code' in error && error.code === 'ABORT_ERR';
  return (!unanswered && ownWords(error)) || humanError(error, fallback);
}

/** Why something could not be loaded. */
export const loadingFailure = (error: unknown): string =>
  isGone(error) ? GONE : humanError(error);

function ownWords(error: unknown): string | undefined {
  if (isGone(error)) return GONE;
  if (!(error instanceof Error)) return undefined;
  return error.message.startsWith('<') ? undefined : error.message; // the page of a server on the way
}

/** Says that a saved record could not be opened, once for each try. */
export function useOpenFailure(error: unknown): void {
  useEffect(() => {
    if (error) Alert.alert('Could not open', humanError(error, ownWords(error) || 'Try again.'));
  }, [error]);
}
