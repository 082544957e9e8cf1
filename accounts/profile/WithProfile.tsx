import type { ReactNode } from 'react';
import { useAuth } from '#/shell/session/session';
import { EmptyState, SkeletonCard } from '#/ui/kit';

/** Holds back what would show empty, and could not be saved, while the person's profile is missing. */
export function WithProfile({ children }: { children: ReactNode }) {
  const { profile, profileLoading, refreshProfile } = useAuth();
  if (profile) return children;
  if (profileLoading) return <SkeletonCard />;
  return (
    <EmptyState
      icon="cloud_off"
      text="Could not load your profile."
      actionLabel="Try again"
      onAction={refreshProfile}
    />
  );
}
