import { createContext, type ReactNode, useContext, useEffect, useState } from 'react';
import { DAY, now } from '#/platform/clock';
import { store } from '#/platform/store';
import { ask, backend } from '#/shell/data/backend';
import { useLive } from '#/shell/data/live';
import type { Data } from '#/shell/data/queries';
import { useAuth } from '#/shell/session/session';
import { isFor, Notification, timeOf } from './notification';
import { loadSoundConfig, playEvent } from './sounds';

const KEPT = 30 * DAY;

type Notifications = {
  /** The last 30 days, newest first. */
  items: Notification[];
  /** The same for a screen, which tells a list that is loading or has failed from an empty one. */
  list: Omit<Data<Notification[]>, 'refetch'>;
  /** How many came since the list was last opened. */
  unread: number;
  refresh: () => Promise<void>;
  markAllSeen: () => Promise<void>;
};

const NotificationsContext = createContext<Notifications | null>(null);

export function useNotifications(): Notifications {
  const notifications = useContext(NotificationsContext);
  if (!notifications) throw new Error('useNotifications must be used within NotificationsProvider');
  return notifications;
}

/** The row rules decide whose these are. */
const listNotifications = (): Promise<Notification[]> =>
  ask(
    backend
      .from('notifications')
      .select()
      .gte('created_at', new Date(now() - KEPT).toISOString())
      .order('created_at', { ascending: false })
      .order('id'),
  );

const lastSeenKey = (userId: string) => `notif:lastSeen:${userId}`;

/** Holds the signed-in user's notifications, and rings when one arrives. */
export function NotificationsProvider({ children }: { children: ReactNode }) {
  const { userId, profile, isAdmin } = useAuth();
  // All providers start afresh when a session ends, and so does this.
  const [lastSeen, setLastSeen] = useState(0);

  function mine(row: unknown): Notification | null {
    const read = Notification.try(row, { mode: 'strip' });
    return read.ok && isFor(read.value, { id: userId, batch_id: profile?.batch_id, isAdmin })
      ? read.value
      : null;
  }

  const { data, error, refresh } = useLive<Notification[]>({
    name: 'notif',
    userId,
    load: listNotifications,
    changes: [{ table: 'notifications', event: 'INSERT' }],
    onChange(row) {
      const arrived = mine(row);
      if (arrived && arrived.sender_id !== userId) playEvent('notification');
    },
    take(list, row) {
      const arrived = mine(row);
      return arrived && !list.some(({ id }) => id === arrived.id) ? [arrived, ...list] : list;
    },
  });

  const items = data ?? [];

  useEffect(() => {
    if (userId === null) return;
    void loadSoundConfig();
    store.get(lastSeenKey(userId)).then(
      (text) => setLastSeen((seen) => Math.max(seen, Number.parseInt(text ?? '', 10) || 0)),
      () => {},
    );
  }, [userId]);

  async function markAllSeen() {
    // On a phone whose clock is behind, what is in the list would otherwise stay unread.
    const seen = Math.max(now(), items[0] ? timeOf(items[0]) : 0);
    setLastSeen(seen);
    if (userId !== null) await store.set(lastSeenKey(userId), String(seen));
  }

  const unread = items.filter((item) => timeOf(item) > lastSeen).length;
  return (
    <NotificationsContext value={{ items, list: { data, error }, unread, refresh, markAllSeen }}>
      {children}
    </NotificationsContext>
  );
}
