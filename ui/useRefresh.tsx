import { useState } from 'react';
import { Platform, Pressable, RefreshControl, StyleSheet, Text } from 'react-native';
import { Icon } from './Icon';
import { ui } from './styles';
import { colors, fonts, spacing } from './theme';

/** A query, or anything else that can be loaded again. */
export type Refreshable = { refetch: () => Promise<unknown> };

function useRefetch(target: Refreshable | Refreshable[] = []) {
  const [busy, setBusy] = useState(false);
  const refetch = async () => {
    setBusy(true);
    await Promise.allSettled([target].flat().map((query) => query.refetch()));
    setBusy(false);
  };
  return { busy, refetch };
}

/** The `refreshControl` of a scroll view or list: a pull loads the queries again. */
export function useRefresh(target?: Refreshable | Refreshable[]) {
  const { busy, refetch } = useRefetch(target);
  if (!target || Platform.OS === 'web') return undefined;
  return <RefreshControl colors={[colors.primary]} refreshing={busy} onRefresh={refetch} />;
}

/** A browser knows no pull: there this stands at the end of the page or list. */
export function RefreshLink({ target }: { target?: Refreshable | Refreshable[] }) {
  const { busy, refetch } = useRefetch(target);
  if (!target || Platform.OS !== 'web') return null;
  return (
    <Pressable role="button" disabled={busy} onPress={refetch} style={styles.link}>
      <Icon name="refresh" size={18} color={colors.textMuted} />
      <Text style={styles.text}>{busy ? 'Refreshing…' : 'Refresh'}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  link: {
    alignItems: 'center',
    alignSelf: 'center',
    flexDirection: 'row',
    gap: spacing.xs,
    minHeight: 44,
    paddingHorizontal: spacing.lg,
  },
  text: { ...ui.muted, fontFamily: fonts.medium },
});
