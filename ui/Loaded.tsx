import { createContext, type ReactNode, useContext } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { EmptyState, SkeletonCard } from './display';
import { Icon } from './Icon';
import { ui } from './styles';
import { colors, spacing } from './theme';

/** How an error reads to the user. The root layout puts the app's own wording here. */
export const ErrorText = createContext<(error: unknown) => string>(() => 'Could not load this.');

/** What `useQuery` and its like return. */
type Query<T> = {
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
  children: (data: NonNullable<T>) => ReactNode;
}) {
  const { query, empty = 'Nothing here yet', children } = props;
  const { data, error, refetch } = query;
  const errorText = useContext(ErrorText);

  if (data === undefined) {
    return error ? (
      <EmptyState
        icon="cloud_off"
        text={errorText(error)}
        actionLabel="Try again"
        onAction={refetch}
      />
    ) : (
      <View accessible aria-label="Loading" role="progressbar">
        <SkeletonCard />
        <SkeletonCard />
        <SkeletonCard />
      </View>
    );
  }
  const nothing = data === null || (Array.isArray(data) && data.length === 0);
  const emptyState = typeof empty === 'string' ? <EmptyState icon="inbox" text={empty} /> : empty;
  return (
    <>
      {error ? <NotRefreshed text={errorText(error)} onPress={refetch} /> : null}
      {nothing ? emptyState : children(data)}
    </>
  );
}

/** Stands over what an earlier load brought. */
function NotRefreshed({ text, onPress }: { text: string; onPress: () => void }) {
  return (
    <Pressable role="button" onPress={onPress} style={styles.note}>
      <Icon name="cloud_off" size={18} color={colors.warning} />
      <Text style={styles.noteText}>{text}</Text>
      <Icon name="refresh" size={18} color={colors.warning} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  note: {
    alignItems: 'center',
    backgroundColor: colors.warningBg,
    flexDirection: 'row',
    gap: spacing.sm,
    marginBottom: spacing.sm,
    marginHorizontal: -spacing.lg,
    minHeight: 44,
    paddingHorizontal: spacing.lg,
    paddingVertical: spacing.sm,
  },
  noteText: { ...ui.muted, color: colors.warning, flex: 1 },
});
