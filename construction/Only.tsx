import type { ReactNode } from 'react';
import { useMembership } from '#/shell/session/membership';
import { EmptyState, Screen, SkeletonCard } from '#/ui/kit';

/** A screen for some roles. The others read `text`, but not before their roles are known. */
export function Only(props: { when: boolean; text: string; children: ReactNode }) {
  const { ready } = useMembership();
  if (props.when) return props.children;
  return <Screen>{ready ? <EmptyState icon="lock" text={props.text} /> : <SkeletonCard />}</Screen>;
}
