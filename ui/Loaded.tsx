import type { UseQueryResult } from '@tanstack/react-query';
import { createContext, type ReactNode, useContext } from 'react';
import { EmptyState, SkeletonCard } from './display';

/** How an error reads to the user. The root layout puts the app's own wording here. */
export const ErrorText = createContext<(error: unknown) => string>(() => 'Could not load this.');

/**
 * Draws a query while it loads, when it failed and when it brought nothing; `children` draw the rest.
 * `empty` is a text, or an `EmptyState` with more to it.
 */
export function Loaded<T>(props: {
  query: UseQueryResult<T>;
  empty?: ReactNode;
  children: (data: NonNullable<T>) => ReactNode;
}) {
  const { query, empty = 'Nothing here yet', children } = props;
  const errorText = useContext(ErrorText);
  const { data } = query;

  if (data === undefined && query.isError) {
    return (
      <EmptyState
        icon="cloud_off"
        text={errorText(query.error)}
        actionLabel="Try again"
        onAction={query.refetch}
      />
    );
  }
  if (data === undefined) {
    return (
      <>
        <SkeletonCard />
        <SkeletonCard />
        <SkeletonCard />
      </>
    );
  }
  if (data === null || (Array.isArray(data) && data.length === 0)) {
    return typeof empty === 'string' ? <EmptyState icon="inbox" text={empty} /> : empty;
  }
  return children(data);
}
