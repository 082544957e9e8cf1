import { useState } from 'react';
import { newUuid } from '#/platform/random';
import { isRefusal, wasRejected } from '#/shell/errors/failures';
import type { Confirm } from '#/ui/questions';
import { reload } from './queries';

/**
 * For a form that adds a record. A save whose answer was lost may be booked all the same: sent again
 * unchanged it keeps its id, and the backend takes it for a repeat. Any other entry is a new record, so
 * `entry` must hold all that was typed. Where no screen takes a record back, `doubt` asks before it adds one.
 */
export function useRetryId(makeId?: () => string) {
  const [once] = useState(() => sender(makeId));
  return once;
}

/**
 * The same for forms in sheets, made beside their data function: who closes the sheet after a failure
 * and types the entry again later has the same one in mind. So `entry` holds its day too, and what it belongs to.
 */
export const retryIds = (makeId?: () => string) => sender(makeId, { forgets: false });

const kept = new Map<string, ReturnType<typeof sender>>();

/**
 * `useRetryId` for money and labour, which nobody may count twice: it also knows an entry of who left the page
 * after a failure and came back. `of` tells what is added to whom, and `entry` holds its day too.
 */
export function keptRetryIds(of: string, makeId?: () => string) {
  const once = kept.get(of) ?? sender(makeId);
  kept.set(of, once);
  return once;
}

function sender(makeId: () => string = newUuid, { forgets } = { forgets: true }) {
  const unanswered = new Map<string, string>(); // the ids, by entry

  async function once<R>(entry: unknown, send: (id: string) => Promise<R>): Promise<R> {
    const typed = JSON.stringify(entry);
    const id = unanswered.get(typed) ?? makeId();
    unanswered.set(typed, id);
    try {
      const result = await send(id);
      // Who has sent another entry of the same form since has seen what became of this one.
      if (forgets) unanswered.clear();
      else unanswered.delete(typed);
      return result;
    } catch (error) {
      if (isRefusal(error)) unanswered.delete(typed);
      if (wasRejected(error)) return once(entry, send); // as a new one
      throw error;
    }
  }

  /** An action's `confirm`: asks when another entry may be booked already, and loads the list to look at. */
  function doubt(entry: unknown): Confirm | false {
    if (unanswered.size === 0 || unanswered.has(JSON.stringify(entry))) return false;
    void reload();
    return PERHAPS_BOOKED;
  }

  return Object.assign(once, { doubt });
}

const PERHAPS_BOOKED = {
  title: 'Pichli entry shayad darj ho chuki hai',
  message:
    'Uska jawab nahi aaya tha. Pehle list me dekh lein — ye entry uske alawa judegi, aur wapas nahi li ja sakti.',
  label: 'Alag se darj karein',
};
