import type { ReactNode } from 'react';
import { useMembership } from '#/shell/session/membership';
import { useAuth } from '#/shell/session/session';
import { EmptyState, Screen } from '#/ui/kit';

/** A screen for some roles. The others read `text`, but not before their roles are known. */
export function Only(props: { when: boolean; text: string; children: ReactNode }) {
  const { ready, error, refresh } = useMembership();
  const { profile, refreshProfile } = useAuth();
  if (props.when) return props.children;
  const roles = {
    data: (ready && profile && !error) || undefined,
    error,
    refetch: () => Promise.all([refresh(), refreshProfile()]),
  };
  return <Screen data={roles}>{() => <EmptyState icon="lock" text={props.text} />}</Screen>;
}
