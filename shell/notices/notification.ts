import * as v from '@badrap/valita';

const maybeText = v.string().nullable();

export const Notification = v.object({
  id: v.string(),
  /** The addressee; null for a broadcast. */
  user_id: maybeText,
  /** Of a broadcast: the batch it is for; null for everyone. */
  batch_id: maybeText,
  sender_id: maybeText,
  title: v.string(),
  body: maybeText,
  route: maybeText,
  created_at: v.string(),
});
export type Notification = v.Infer<typeof Notification>;

export const timeOf = ({ created_at }: Notification): number => Date.parse(created_at);

type Reader = { id: string | null; batch_id?: string | null; isAdmin: boolean };

export function isFor(
  { user_id, batch_id }: Pick<Notification, 'user_id' | 'batch_id'>,
  reader: Reader,
): boolean {
  if (user_id !== null) return user_id === reader.id;
  return reader.isAdmin || batch_id === null || batch_id === reader.batch_id;
}

/** The text key and count that say how long ago something was. */
export function relativeTime(milliseconds: number) {
  const minutes = Math.floor(milliseconds / 60_000);
  const hours = Math.floor(minutes / 60);
  if (minutes < 1) return { key: 'notifications.justNow', count: 0 } as const;
  if (minutes < 60) return { key: 'notifications.minsAgo', count: minutes } as const;
  if (hours < 24) return { key: 'notifications.hrsAgo', count: hours } as const;
  return { key: 'notifications.daysAgo', count: Math.floor(hours / 24) } as const;
}

/** What the bell's badge says; nothing while all is read. */
export const badgeOf = (unread: number): string => (unread > 9 ? '9+' : String(unread || ''));
