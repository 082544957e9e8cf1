/*
 * Lists the notifications, and on coming into view refreshes them and marks them all as seen.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { useTranslation } from '#/i18n';
import { now } from '#/platform/clock';
import { NotificationCard } from '#/shell/notices/NotificationCard';
import { useNotifications } from '#/shell/notices/NotificationsProvider';
import { timeOf } from '#/shell/notices/notification';
import { EmptyState, ListScreen } from '#/ui/kit';
import { useInView } from '#/ui/useInView';

export default function Notifications() {
  const { t } = useTranslation();
  const { list, refresh, markAllSeen } = useNotifications();
  // The clock is read once, on mount, and then stays fixed, so items dated from that moment on
  // keep their new mark even after markAllSeen.
  const [opened] = useState(now);
  // The ages are those of the last refresh.
  const [refreshed, setRefreshed] = useState(opened);
  // The time moves on only when the refresh succeeds.
  const refetch = () => refresh().then(() => setRefreshed(now()));
  const inView = useInView();

  // As an effect event this sees the current functions without being a dependency, so the effect
  // below reruns only when inView changes.
  const look = useEffectEvent(() => {
    void refetch();
    // A failure here is dropped, because the list can be read without it.
    markAllSeen().catch(() => {});
  });
  useEffect(() => {
    if (inView) look();
  }, [inView]);

  return (
    <ListScreen
      data={{ ...list, refetch }}
      rows={(items) => items}
      row={(item) => (
        <NotificationCard
          item={item}
          age={refreshed - timeOf(item)}
          isNew={timeOf(item) >= opened}
        />
      )}
      empty={<EmptyState icon="notifications" text={t('notifications.empty')} />}
    />
  );
}
