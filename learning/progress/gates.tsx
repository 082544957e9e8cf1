import type { ReactNode } from 'react';
import { WithProfile } from '#/accounts/profile/WithProfile';
import { useTranslation } from '#/i18n';
import { type UserProfile, useAuth } from '#/shell/session/session';
import { EmptyState, Screen } from '#/ui/kit';

/** A page about the user, once it is known who that is. */
export function OwnPage({ children }: { children: (profile: UserProfile) => ReactNode }) {
  const { profile } = useAuth();
  if (profile) return children(profile);
  return (
    <Screen>
      <WithProfile>{null}</WithProfile>
    </Screen>
  );
}

const ICONS = { documents: 'menu_book', report: 'bar_chart', leaderboard: 'emoji_events' };

/** A page of the user's class. Whoever has no batch is told what will be here. */
export function ClassPage(props: {
  name: keyof typeof ICONS;
  children: (batch: string, student: string) => ReactNode;
}) {
  const { name, children } = props;
  const { t } = useTranslation();
  return (
    <OwnPage>
      {({ id, batch_id }) =>
        batch_id ? (
          children(batch_id, id)
        ) : (
          <Screen centered>
            <EmptyState icon={ICONS[name]} title={t(`${name}.title`)} text={t(`${name}.noBatch`)} />
          </Screen>
        )
      }
    </OwnPage>
  );
}
