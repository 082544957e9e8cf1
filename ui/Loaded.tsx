import { createContext, type ReactNode, useContext } from 'react';
import { View } from 'react-native';
import { EmptyState, SkeletonCard } from './display';
import { Notice } from './Notice';
import { spacing } from './theme';

/** How an error reads to the user. The root layout puts the app's own wording here. */
export const ErrorText = createContext<(error: unknown) => string>(() => 'Something went wrong.');

const FAILED = 'Could not load';

/** What `useData` and its like return. */
export type Query<T> = {
  data: T | undefined;
  error: unknown;
  refetch: () => Promise<unknown>;
};

/**
 * Draws a query while it loads, when it failed and when it brought nothing; `children` draw what it
 * brought. `empty` is a text, or an `EmptyState` with more to it.
 */
export function Loaded<T>(props: {
  query: Query<T>;
  empty?: ReactNode;
  /** In place of a page of grey cards. */
  loading?: ReactNode;
  children: (data: NonNullable<T>) => ReactNode;
}) {
  const { query, empty = 'Nothing here yet', loading = <SkeletonPage />, children } = props;
  const { data, error, refetch } = query;
  const errorText = useContext(ErrorText);

  if (data === undefined) {
    return error ? (
      <EmptyState
        icon="cloud_off"
        title={FAILED}
        text={errorText(error)}
        actionLabel="Try again"
        onAction={refetch}
      />
    ) : (
      loading
    );
  }
  const nothing = data === null || (Array.isArray(data) && data.length === 0);
  const emptyState = typeof empty === 'string' ? <EmptyState icon="inbox" text={empty} /> : empty;
  return (
    <>
      {error ? <NotLoaded title={FAILED} text={errorText(error)} retry={refetch} /> : null}
      {nothing ? emptyState : children(data)}
    </>
  );
}

const SkeletonPage = () => (
  <View accessible aria-label="Loading" role="progressbar" style={{ gap: spacing.sm }}>
    <SkeletonCard />
    <SkeletonCard />
    <SkeletonCard />
  </View>
);

/** Says what failed to load beside things that are of use without it. A tap tries again. */
export function NotLoaded(props: { text: string; title?: string; retry: () => void }) {
  const { retry, ...words } = props;
  return <Notice {...words} tone="warning" icon="cloud_off" endIcon="refresh" onPress={retry} />;
}
