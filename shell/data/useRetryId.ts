import { useState } from 'react';
import { newUuid } from '#/platform/random';

/**
 * For a form that adds a record. A save whose answer was lost may be booked all the same, so `send` gets
 * the same id again while `entry` is unchanged. A changed entry gets a new id, or the backend would take
 * it for a repeat; so does the next one after a save that was answered.
 */
export function useRetryId(makeId: () => string = newUuid) {
  const [once] = useState(() => sender(makeId));
  return once;
}

function sender(makeId: () => string) {
  let unanswered: { id: string; content: string } | null = null;
  return async <R>(entry: unknown, send: (id: string) => Promise<R>): Promise<R> => {
    const content = JSON.stringify(entry);
    if (!unanswered || unanswered.content !== content) unanswered = { id: makeId(), content };
    const result = await send(unanswered.id);
    unanswered = null;
    return result;
  };
}
