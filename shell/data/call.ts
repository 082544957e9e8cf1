import * as v from '@badrap/valita';
import type { Database } from '#/supabase/types';
import { ask, backend } from './backend';

type Procedures = Database['public']['Functions'];
type Name = keyof Procedures;

/**
 * Calls a procedure of the backend; a failure or refusal is thrown. A JSON answer is read with
 * `shape`. The notifications that the answer names are pushed, without keeping the caller waiting.
 */
export function call<N extends Name>(
  name: N,
  args?: Procedures[N]['Args'],
): Promise<Procedures[N]['Returns']>;
export function call<N extends Name, T>(
  name: N,
  args: Procedures[N]['Args'],
  shape: v.Type<T>,
): Promise<T>;
export async function call(name: Name, args?: Procedures[Name]['Args'], shape?: v.Type) {
  const answer: unknown = await ask(backend.rpc(name, args));
  const notified = Notified.try(answer, { mode: 'strip' });
  if (notified.ok) {
    const { notification_id, notification_ids } = notified.value;
    void firePushMany([notification_id, ...(notification_ids ?? [])]);
  }
  return shape ? shape.parse(answer, { mode: 'strip' }) : answer;
}

const Id = v.string().nullable();
const Notified = v.object({
  notification_id: Id.optional(),
  notification_ids: v.array(Id).nullable().optional(),
});

const MOST_PUSHES = 100;

/** Has notifications sent to their people's phones. One that fails still stands under their bell. */
export async function firePushMany(ids: readonly (string | null | undefined)[]): Promise<void> {
  await Promise.allSettled(
    ids
      .filter(Boolean)
      .slice(0, MOST_PUSHES)
      .map((notification_id) =>
        backend.functions.invoke('send-push', { body: { notification_id } }),
      ),
  );
}
